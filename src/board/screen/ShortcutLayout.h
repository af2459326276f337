#pragma once

#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/canvas/Layout.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Shortcuts in a row, as high as it. Two narrow ones that follow each other share a place, the second above
// the first: so there is more room for customers. Who stands behind the row makes room for what comes, and
// moves up after what has gone, so gently that a finger on its way to them still finds them.
class ShortcutLayout final : public LayoutGroup {
 public:
  static const ComponentType Type;

  // The widest that still shares its place.
  float m_narrow = 160;
  // So high may one be that stands above another: points on top of it would lie under the awning.
  float m_low = 170;
  // From a card to the one above it, at the least.
  float m_step = 148;

  Lengths widths() override;
  Lengths heights(float width) override;

 protected:
  void onEnabled() override;

 private:
  struct Place {
    RectTransform* shortcut;
    float x, width;
    bool isAbove;
  };
  std::vector<Place> places() const;

  void place(Vector2 size) override;
  void addSettings(Fingerprint& input) const override;

  void giveRoom(float width);

  // Behind its shortcuts, and where those behind the row are seen on their way there.
  float m_end = 0, m_seenEnd = 0;
  double m_openedAt = 0;
  Ref<Tween> m_way;
};

}  // namespace mirrowen

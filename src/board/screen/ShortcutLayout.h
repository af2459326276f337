#pragma once

#include "engine/ComponentType.h"
#include "engine/canvas/Layout.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Shortcuts in a row, as high as it. Two narrow ones that follow each other share a place, the second above
// the first: so there is more room for customers.
class ShortcutLayout final : public LayoutGroup {
 public:
  static const ComponentType Type;

  // The widest that still shares its place.
  float m_narrow = 160;
  // So high may one be that stands above another: points on top of it would lie under the awning.
  float m_low = 170;
  // From a card to the one above it, at the least.
  float m_step = 148;
  // What stands before the row has at least so much room, so that the first shortcut there pushes nobody aside.
  // Until it comes, the row may be scrolled over that.
  Weak<RectTransform> m_before;
  float m_least = 0;

  Lengths widths() override;
  Lengths heights(float width) override;

 private:
  struct Place {
    RectTransform* shortcut;
    float x, width;
    bool isAbove;
  };
  float start() const;
  std::vector<Place> places() const;

  void place(Vector2 size) override;
  void addSettings(Fingerprint& input) const override;
};

}  // namespace mirrowen

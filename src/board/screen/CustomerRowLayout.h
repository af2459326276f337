#pragma once

#include <vector>

#include "engine/ComponentType.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Customers side by side, as high as the row. Who gets another place walks there, so that a finger on its way
// to a card still finds it.
class CustomerRowLayout final : public LayoutGroup {
 public:
  static const ComponentType Type;

  float m_spacing = 0;
  // How much of the way is left after a second: the less, the faster they walk.
  float m_leftAfterSecond = 0.00001f;

  // From where a customer is seen to where they belong.
  float wayLeft(const RectTransform& customer) const;

  Lengths widths() override;
  Lengths heights(float width) override;

 protected:
  void update() override;

 private:
  struct Guest {
    Weak<RectTransform> customer;
    float place, seenAt;
  };

  const Guest* find(const RectTransform& customer) const;
  void place(Vector2 size) override;
  void addSettings(Fingerprint& input) const override;

  std::vector<Guest> m_guests;
};

}  // namespace mirrowen

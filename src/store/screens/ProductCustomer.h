#pragma once

#include "engine/Component.h"
#include "engine/assets/Template.h"
#include "foundation/Engine.h"

namespace mirrowen {

class MergerUIGoalsCustomerItem;

// Beside a product's display: the customer who waits at the market for a short while, with their order. What
// the shop sells for it stands below.
class TimedCustomerProductDisplayFeature final : public Component {
 public:
  static const ComponentType Type;

  TemplateOf<MergerUIGoalsCustomerItem> m_customerGoalsItem;
  Weak<SceneObject> m_customerContainer;

  // Once they are seen they stay as they came, and only what was bought for them is ticked.
  void OnUpdateDisplay();

 protected:
  void onDestroyed() override;

 private:
  Weak<MergerUIGoalsCustomerItem> m_card;
};

}  // namespace mirrowen

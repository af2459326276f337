#pragma once

#include "board/hud/AbstractCoreDeeplinkItem.h"

namespace mirrowen {

class AssetImage;
class PredefinedNarrativeGameplayOrder;
class StoryCustomerOrderDefinition;

// Somebody of the story waits to be let in. A tap bids them welcome.
class CoreDeeplinkStoryCustomerItem final : public AbstractCoreDeeplinkItem {
 public:
  static const ComponentType Type;

  // Shows who it is.
  Weak<AssetImage> m_characterPlaceholder;

  void ActivateListeners() override;
  bool ShouldBeShown() const override;
  void OnDeeplinkButtonClicked() override;

 protected:
  void DoShow() override;

 private:
  // The first who waits; null for nobody.
  static const PredefinedNarrativeGameplayOrder* pendingOrder();
  static const StoryCustomerOrderDefinition* definition();
  void showCustomer();
};

}  // namespace mirrowen

#pragma once

#include <vector>

#include "engine/assets/Template.h"
#include "liveops/screens/LiveOpPhasePopups.h"
#include "meta/map/PrizePreview.h"
#include "store/screens/PurchaseSuccessPopup.h"

namespace mirrowen {

class AbstractStoreProduct;
class IStoreProduct;
class LocTextField;
class ProductDisplay;
class RewardImageDisplay;
class ShopGoalListLiveOpFeature;
class StoreProduct;

// What events sell, in popups of their own.

// The season's pass: each offer that the player can still have. It goes once he has bought one.
class SeasonPremiumPassPlusBuyPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<ProductDisplay> m_baseBundle, m_premiumPlusBundle, m_upgradeBundle;
  // What the pass itself brings, for those who haven't got it.
  std::vector<Weak<SceneObject>> m_passRows;
  // With {COUNT} for how far energy fills up.
  Weak<LocTextField> m_energy;

 protected:
  void DoShow() override;
  void DoHide() override;
};

// Beside the display of a pass: leads to all that can be had of it.
class SeasonPassLearnMoreProductDisplayFeature final : public Component {
 public:
  static const ComponentType Type;

  // Of the template's button.
  void ShowPopup();
};

// The golden side once more, with all prizes that were reached there. They pass by once, and the best
// stay in sight. Who closes it is asked again.
class LiveOpsLastChancePurchasePopup final : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;

  Weak<ProductDisplay> m_productDisplay;
  Weak<SceneObject> m_rewardAnchor;
  Weak<ScrollView> m_scrollRect;
  TemplateOf<RewardImageDisplay> m_rewardTemplate;

  void OnCloseButton();

 protected:
  void OnInitialise() override;
  // Only once it is closed: there is no other chance for whoever is interrupted.
  void markAsSeen() override {}
  void DoCompleteClose() override;

 private:
  // On sale for as long as the popup is open, as the event's own offers may be over.
  Weak<AbstractStoreProduct> m_product;
  const Ref<PrizePreview> m_preview = make<PrizePreview>();
};

// How a prize of an event's shop stands.
enum class ShopPrizeState { Locked, Purchased, Ready };

// A prize that an event's own currency buys.
class EventShopPrize final : public Component {
 public:
  static const ComponentType Type;

  Weak<RewardImageDisplay> m_reward;
  Weak<RewardsPanel> m_rewards;  // for more than one
  Weak<Label> m_cost, m_tooltipText;
  Weak<Button> m_buy;
  Weak<SceneObject> m_purchased, m_locked, m_tooltip;
  Weak<SceneObject> m_right, m_left, m_down;  // to the next one

  // What is missing, for a prize that can't be had now; empty for the others.
  void Setup(IStoreProduct& product, ShopPrizeState state, const std::string& hint);
  void PointTo(const SceneObject* arrow);
  bool IsLocked() const { return m_isLocked; }
  void OnBuy();

 private:
  Weak<StoreProduct> m_product;
  std::string m_hint;
  bool m_isLocked = false;
};

// The shop of an event: the way leads from prize to prize, to the right, down, and back to the left.
class LiveOpsRunningPopup_ItemShop final : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> m_progressBar;
  Weak<SceneObject> m_progressBarRewardContainer, m_itemContainer;
  Weak<ScrollView> m_scrollRect;
  Weak<Label> m_ticketCountText, m_progressText;
  TemplateOf<EventShopPrize> m_prize;
  TemplateOf<RewardImageDisplay> m_milestone;
  int32_t m_rowSize = 3;

 protected:
  void OnInitialise() override;
  void lateUpdate() override;

 private:
  void Refresh();
  void UpdateProducts(const ShopGoalListLiveOpFeature& shop);
  void UpdateProgressBar(const ShopGoalListLiveOpFeature& shop);

  std::vector<Weak<EventShopPrize>> m_prizes;
  std::vector<Weak<RewardImageDisplay>> m_milestones;
  Weak<EventShopPrize> m_next;  // to buy
  bool m_hasToScroll = false;
};

}  // namespace mirrowen

#pragma once

#include "liveops/ILiveOpsManager.h"
#include "liveops/features/GoalListFeatures.h"

namespace mirrowen {

class IStoreProduct;

// A shop that belongs to an event, beside its goals. What it has to offer once, such as a look for the town,
// gives way to something else as soon as the player owns it. Where the shop is a track, what he has bought in
// this event stays on show.
class ShopGoalListLiveOpFeature final : public CollectionGoalListLiveOpFeature,
                                        public IShopGoalListLiveOpFeature {
 public:
  using CollectionGoalListLiveOpFeature::CollectionGoalListLiveOpFeature;

  void Activate() override;
  // Notes which upgrades are owned already.
  void OnEventStarted() override;
  bool IsLogicComplete() const override;
  int32_t GetBreadcrumbNotifications() const override { return CanBuyProducts(); }
  float GetTotalProgress() const override;
  Ref<AbstractLiveOpFeatureDto> ToDto() const override;
  bool IsSavedAs(const AbstractLiveOpFeatureDto& record) const override;
  void FromDto(const AbstractLiveOpFeatureDto& record) override;

  struct ShopProduct {
    IStoreProduct* product;
    bool isReplacement;
  };
  // In the order in which they are offered.
  std::vector<ShopProduct> GetProducts() const;
  static bool IsBought(const ShopProduct& offered);
  // With what the player has now; null if there is none.
  IStoreProduct* GetBuyableProduct() const;
  bool CanBuyProducts() const { return GetBuyableProduct() != nullptr; }
  bool HasShopTrack() const;
  // Only the next one can be bought. Otherwise the looks come first, and all else when the player has these.
  bool IsInOrder() const;
  bool AreAllUpgradeRewardsOwned() const override;
  static bool IsUpgradeOwned(const IStoreProduct& product);

 private:
  const ShopGoalListLiveOpFeatureDefinition& content() const;
  // Of each slot that has one.
  std::vector<IStoreProduct*> upgrades() const;

  std::vector<std::string> m_previouslyOwnedUpgradesIds;
};

}  // namespace mirrowen

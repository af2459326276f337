#include <algorithm>

#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/store/StoreProductDefinition.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpGoal.h"
#include "liveops/ILiveOpsManager.h"
#include "meta/ITutorialManager.h"
#include "meta/map/MapUpgradeToggles.h"
#include "meta/story/ItemShopManager.h"
#include "meta/tutorials/TutorialTriggerKinds.h"
#include "save/IPlayerModel.h"
#include "state/features/FeatureModel.h"
#include "store/IBank.h"
#include "store/IStoreProduct.h"
#include "store/bank/IAPService.h"

namespace mirrowen {
namespace {

bool isLearnt(const char* lesson) {
  return Injection::Need<ITutorialManager>().IsTutorialCompleted(CmsId::parse(lesson));
}

// Energy for an ad, when there is none left, to those who know the usual ways.
bool canWatchForEnergy(const AdsTutorialTriggerDefinition& trigger) {
  const CurrencyStat* energy = Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Energy);
  const auto* bank = Injection::Get<IBank>();
  const auto* product = trigger.m_productRef.value();
  if (!energy || energy->GetValue() > 0 || !bank) return false;
  if (!FeatureModel::IsFeatureActive(GameFeature::Monetisation_Feature)) return false;
  const IStoreProduct* offered = product ? bank->GetProduct(*product) : nullptr;
  if (!offered) Log::Error("could not find adsEnergyChest for ad tutorial!");
  return offered && offered->IsActive() && isLearnt("Game-OutOfEnergy") &&
         isLearnt("Game-StoreIntroduction") &&
         Injection::Need<AdsManager>().CanShowAd(RewardedAdType::StoreItem);
}

bool isFeatureSo(const FeatureTutorialTriggerDefinition& trigger) {
  return FeatureModel::IsFeatureActive(trigger.m_feature.value()) == trigger.m_featureActive;
}

bool offersChoice(const MapUpgradeDefinition* upgrade) {
  return upgrade && GetAvailableVariants(*upgrade).size() > 1;
}

bool hasShopItem(const HasShopItemTriggerDefinition& trigger) {
  const ShopItemDefinition* item = trigger.m_shopItem.value();
  if (!item) return true;
  const auto* option = dynamic_cast<const ShopItemDefinitionUpgradeOption*>(item);
  const bool holds = trigger.m_requiresMultipleVariants && option
                         ? offersChoice(option->m_upgrade.value())
                         : Injection::Need<ItemShopManager>().IsItemPurchased(*item);
  return holds != trigger.m_negate;
}

bool canChooseUpgrade(const MapMultipleUpgradeUnlockTriggerDefinition& trigger) {
  return std::ranges::any_of(ExtractValues(trigger.m_potentialUpgrades), offersChoice);
}

bool hasEventReward(const LiveOpRewardReadyTriggerDefinition& trigger) {
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  const ILiveOpEvent* event = liveOps ? liveOps->GetLiveOpEvent(trigger.m_eventId.value()) : nullptr;
  const auto* goals = event ? event->TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>() : nullptr;
  return goals && std::ranges::any_of(goals->Goals(), [](const ILiveOpGoal* goal) {
           return goal->IsCompleted() && !goal->HasRewardBeenCollected();
         });
}

bool hasStoredItems(const StorageItemTriggerDefinition& trigger) {
  const auto* board = Injection::Get<IDefaultBoardManager>();
  if (!board || !board->inventory()) return false;
  const auto stored =
      std::ranges::count_if(board->inventory()->GetAllInventorySlots(),
                            [](const InventorySlot* slot) { return bool(slot->m_storedEntity); });
  return stored >= trigger.m_itemsInStorage &&
         Injection::Need<IPlayerModel>().CurrentPlayerLevel() >= trigger.m_playerLevel;
}

bool isStoreReady(const StoreInitialisedTriggerDefinition&) {
  const auto* store = Injection::Get<IIAPService>();
  return store && store->IsInitialized();
}

const TutorialTriggerKind kinds[] = {
    triggerKind<AdsTutorialTriggerDefinition, canWatchForEnergy>(),
    triggerKind<FeatureTutorialTriggerDefinition, isFeatureSo>(),
    triggerKind<HasShopItemTriggerDefinition, hasShopItem>(),
    triggerKind<LiveOpRewardReadyTriggerDefinition, hasEventReward>(),
    triggerKind<MapMultipleUpgradeUnlockTriggerDefinition, canChooseUpgrade>(),
    triggerKind<StorageItemTriggerDefinition, hasStoredItems>(),
    triggerKind<StoreInitialisedTriggerDefinition, isStoreReady>(),
};

}  // namespace

bool AskTownTrigger(const TutorialTriggerDefinition& trigger) {
  const auto kind = std::ranges::find(kinds, &trigger.recordType(), &TutorialTriggerKind::definition);
  return kind != std::end(kinds) && kind->ask(trigger);
}

}  // namespace mirrowen

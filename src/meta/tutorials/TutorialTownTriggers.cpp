/*
 * Answers, for each kind of trigger about the town, its store, popups and events, whether its
 * condition holds at this moment. Each predicate takes its own trigger definition and reads the
 * managers afresh on every call, so no state is kept between calls. What is fetched with
 * Injection::Get may be absent and is tested for null before use, while Injection::Need is used
 * where the manager has to exist. addTownTriggers hands the predicates over to the shared table,
 * through which TutorialTriggers asks them.
 */
#include <algorithm>
#include <cmath>

#include "board/grid/IGridHandler.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/store/StoreProductDefinition.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyManager.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "liveops/ILiveOpGoal.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/ITutorialManager.h"
#include "meta/MetaPriorityManager.h"
#include "meta/collection/CardLessons.h"
#include "meta/hud/LiveOpsEntryPoint.h"
#include "meta/hud/MetaHudController.h"
#include "meta/map/MapUpgradeToggles.h"
#include "meta/story/ItemShopManager.h"
#include "meta/tutorials/TutorialObjectReferenceUtil.h"
#include "meta/tutorials/TutorialTriggerKinds.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "services/IServiceManager.h"
#include "services/ISocialProfileService.h"
#include "state/conditions/ConditionComparisonUtil.h"
#include "state/features/FeatureModel.h"
#include "store/IBank.h"
#include "store/IStoreProduct.h"
#include "store/bank/IAPService.h"
#include "ui/popups/MoravelUIPopupController.h"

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
  // Even a part of one energy, say 0.4, counts as some left and ends the check here.
  if (!energy || energy->GetValue() > 0 || !bank) return false;
  if (!FeatureModel::IsFeatureActive(GameFeature::Monetisation_Feature)) return false;
  const IStoreProduct* offered = product ? bank->GetProduct(*product) : nullptr;
  // Reached only once the energy is out and the feature is on. A trigger without a product and a
  // product that the bank doesn't know both end up here, and the error is logged again on each
  // check.
  if (!offered) Log::Error("could not find adsEnergyChest for ad tutorial!");
  return offered && offered->IsActive() && isLearnt("Game-OutOfEnergy") &&
         isLearnt("Game-StoreIntroduction") &&
         Injection::Need<AdsManager>().CanShowAd(RewardedAdType::StoreItem);
}

// With nothing else on but the town or a board.
bool isFeatureSo(const FeatureTutorialTriggerDefinition& trigger) {
  const auto* priorities = Injection::Get<MetaPriorityManager>();
  // With m_featureActive false, the trigger waits for the feature to be off. Without a priority
  // manager the moment counts as quiet.
  return FeatureModel::IsFeatureActive(trigger.m_feature.value()) == trigger.m_featureActive &&
         (!priorities || priorities->IsQuiet(MetaIdleFlags::Core));
}

bool isBalanceSo(const CurrencyTutorialTriggerDefinition& trigger) {
  CurrencyId id = trigger.m_currency;
  // A trigger that names no currency means the one that the open board gives by default. With no
  // board open, the id stays None and is looked up as it is.
  if (const IGridHandler* board = id == CurrencyId::None ? TutorialTriggers::OpenBoard() : nullptr)
    id = board->boardManager()->definition()->m_defaultRewardCurrency;
  const CurrencyStat* currency = Injection::Need<CurrencyManager>().GetCurrency(id);
  // A currency that can't be found fails for every comparison, NotEquals included.
  if (!currency) return false;
  // What recharges has parts of one.
  const float apart = std::abs(currency->GetValue() - trigger.m_value);
  // With 5 wanted, both 4.2 and 5.9 count as equal, but 6 doesn't.
  if (trigger.m_logic == ConditionComparison::Equals) return apart < 1;
  if (trigger.m_logic == ConditionComparison::NotEquals) return apart > 1;
  return ConditionComparisonUtil::ResolveDouble(trigger.m_logic, trigger.m_value, currency->GetValue());
}

// While the event runs, with time enough left to play for it.
bool isEventOn(const ILiveOpEvent& event) {
  const ILiveOpPhase* phase = event.GetCurrentPhase();
  const DateTime now = Injection::Need<TimersManager>().GetServerPreferredNow();
  // The comparison of states relies on the order of the enum: whatever comes after Running is too
  // late. Exactly five minutes left are still enough, four minutes and 59 seconds are not. While
  // the manager is processing an event, only a phase that has a current action passes.
  return phase && phase->phaseId() == LiveOpPhaseId::Running && phase->state() <= LiveOpPhaseState::Running &&
         phase->endDate() - now >= TimeSpan::fromMinutes(5) &&
         (phase->HasCurrentAction() || !Injection::Need<ILiveOpsManager>().IsProcessingEvent());
}

// On a town that nothing else lies over.
bool isEntryPointShown(const EntrypointTutorialTriggerDefinition& trigger) {
  const auto* hud = Injection::Get<MetaHudController>();
  const auto* board = Injection::Get<IGridHandler>();
  const VeskTableItem* row = trigger.m_referenceObject.value();
  // The null tests must stay ahead of the calls on the same pointers. A board that exists but
  // isn't visible doesn't stand in the way, whereas a single active popup does.
  if (!row || !hud || !hud->isShown() || !hud->entryPointController() ||
      !hud->entryPointController()->isShown() || (board && board->isVisible()) ||
      Injection::Need<MoravelUIPopupController>().HasAnyActivePopups()) {
    return false;
  }
  // The row may stand for something other than an event. The cast then gives null, and the test of
  // the event's time is passed over.
  const auto* event = dynamic_cast<const ILiveOpEvent*>(TutorialObjectReferenceUtil::FindContextObject(row));
  if (event && !isEventOn(*event)) return false;
  const EntrypointPlaceholder* button = TutorialObjectReferenceUtil::FindEntryPoint(row);
  if (!button) return false;
  // One button waits for its event: there is nothing to see before.
  const auto* place = dynamic_cast<const LiveOpsEntryPoint*>(button->entrypointItem());
  return !place || place->liveOpEvent();
}

bool isPopupOpen(const PopupOpenTriggerDefinition& trigger) {
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  // A blank name has to be turned away here, because IsNamed takes a blank part as fitting every
  // object, and any open popup would do.
  if (!popups || MoravelStringUtil::IsBlank(trigger.m_popupName)) return false;
  const auto isWanted = [&](const Ref<PopupInstance>& popup) {
    // The state is asked before instance() is used, since a popup may be in the list while it has
    // no instance yet.
    return popup && popup->State() == PopupInstanceState::Instanced && popup->instance()->isShown() &&
           TutorialTriggers::IsNamed(popup->instance()->object(), trigger.m_popupName);
  };
  // Without active popups the answer is false for a popup at any depth. For one that must be on
  // top, all_of holds on an empty list, so the null test in isWanted decides.
  const auto active = popups->GetActivePopups();
  if (!trigger.m_popupMustBeOnTop) return std::ranges::any_of(active, isWanted);
  // Another that still loads is about to cover it.
  return std::ranges::all_of(active, &PopupInstance::instance) && isWanted(popups->GetTopActivePopup());
}

bool isLessonLearnt(const TutorialIsCompletedTriggerDefinition& trigger) {
  const VeskTableItem* lesson = trigger.m_referenceObject.value();
  // A trigger that refers to no lesson never holds.
  return lesson && Injection::Need<ITutorialManager>().IsTutorialCompleted(CmsId(*lesson));
}

bool hasCardTwice(const CollectionSameCardTwiceTriggerDefinition&) {
  return CardLessons::CanShowSameCardTwice();
}

bool hasProfile(const SocialProfileActiveTriggerDefinition& trigger) {
  const auto* profiles = IServiceManager::Find<ISocialProfileService>();
  // The inequality turns the answer round when m_negateLogic is set. A missing service counts as
  // having no profile, so the negated trigger holds then.
  return (profiles && profiles->HasSocialProfile()) != trigger.m_negateLogic;
}

bool offersChoice(const MapUpgradeDefinition* upgrade) {
  // One variant alone is no choice: it takes at least two. A null upgrade offers none.
  return upgrade && GetAvailableVariants(*upgrade).size() > 1;
}

bool hasShopItem(const HasShopItemTriggerDefinition& trigger) {
  const ShopItemDefinition* item = trigger.m_shopItem.value();
  // A trigger without an item asks for nothing and holds, whatever m_negate says.
  if (!item) return true;
  const auto* option = dynamic_cast<const ShopItemDefinitionUpgradeOption*>(item);
  // For an upgrade option with m_requiresMultipleVariants set, only the number of its variants
  // counts, not whether it was bought. Any other item is asked about its purchase, even when that
  // flag is set.
  const bool holds = trigger.m_requiresMultipleVariants && option
                         ? offersChoice(option->m_upgrade.value())
                         : Injection::Need<ItemShopManager>().IsItemPurchased(*item);
  return holds != trigger.m_negate;
}

bool canChooseUpgrade(const MapMultipleUpgradeUnlockTriggerDefinition& trigger) {
  // One upgrade with a choice is enough, and an empty list gives false.
  return std::ranges::any_of(ExtractValues(trigger.m_potentialUpgrades), offersChoice);
}

bool hasEventReward(const LiveOpRewardReadyTriggerDefinition& trigger) {
  const ILiveOpEvent* event = RunningEvent(trigger.m_eventId.value());
  const auto* goals = event ? event->TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>() : nullptr;
  // A goal counts from its completion until its reward is collected. An event that has no goals to
  // provide gives false.
  return goals && std::ranges::any_of(goals->Goals(), [](const ILiveOpGoal* goal) {
           return goal->IsCompleted() && !goal->HasRewardBeenCollected();
         });
}

bool hasStoredItems(const StorageItemTriggerDefinition& trigger) {
  const auto* board = Injection::Get<IDefaultBoardManager>();
  if (!board || !board->inventory()) return false;
  // Empty slots are in the list as well, so only those that hold an entity are counted.
  const auto stored =
      std::ranges::count_if(board->inventory()->GetAllInventorySlots(),
                            [](const InventorySlot* slot) { return bool(slot->m_storedEntity); });
  // With m_itemsInStorage at 3, three filled slots are enough and two are not. With 0, an empty
  // inventory passes too, but the player's level must still be reached.
  return stored >= trigger.m_itemsInStorage && TutorialTriggers::HasPlayerLevel(trigger.m_playerLevel);
}

bool isStoreReady(const StoreInitialisedTriggerDefinition&) {
  const auto* store = Injection::Get<IIAPService>();
  return store && store->IsInitialized();
}

}  // namespace

void addTownTriggers(TutorialTriggerKinds& kinds) {
  // The predicates are local to this file, so these lines are their only way into the table. The
  // type named in each is the one that its predicate takes.
  kinds.Add<AdsTutorialTriggerDefinition>(canWatchForEnergy);
  kinds.Add<CollectionSameCardTwiceTriggerDefinition>(hasCardTwice);
  kinds.Add<CurrencyTutorialTriggerDefinition>(isBalanceSo);
  kinds.Add<EntrypointTutorialTriggerDefinition>(isEntryPointShown);
  kinds.Add<FeatureTutorialTriggerDefinition>(isFeatureSo);
  kinds.Add<HasShopItemTriggerDefinition>(hasShopItem);
  kinds.Add<LiveOpRewardReadyTriggerDefinition>(hasEventReward);
  kinds.Add<MapMultipleUpgradeUnlockTriggerDefinition>(canChooseUpgrade);
  kinds.Add<PopupOpenTriggerDefinition>(isPopupOpen);
  kinds.Add<SocialProfileActiveTriggerDefinition>(hasProfile);
  kinds.Add<StorageItemTriggerDefinition>(hasStoredItems);
  kinds.Add<StoreInitialisedTriggerDefinition>(isStoreReady);
  kinds.Add<TutorialIsCompletedTriggerDefinition>(isLessonLearnt);
}

}  // namespace mirrowen

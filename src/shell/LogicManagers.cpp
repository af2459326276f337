/*
 * Builds the meta game's logic in one call. makeLogicManagers() maps the shared helpers, then
 * makes and maps the managers without starting them, hands the rewards to the RewardsManager, and
 * only then calls Initialize() on the managers in the order they were added. Since mapping comes
 * before initialising, a manager can look up one that is listed below it, but mustn't count on
 * that one's being ready. What needs initialised managers, such as segments, reward modifiers and
 * the refill of timers, comes at the end.
 */
#include "shell/LogicManagers.h"

#include "analytics/BankAnalyticsManager.h"
#include "analytics/CoreStateDiffManager.h"
#include "analytics/GameplayAnalyticsManager.h"
#include "analytics/MetaAnalyticsManager.h"
#include "analytics/PlayerSegmentsManager.h"
#include "board/BoardManagers.h"
#include "board/BoardRewards.h"
#include "board/RandomNumberGenerators.h"
#include "delivery/PackageDownloadManager.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardModifierManager.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "engine/TypeName.h"
#include "foundation/Injection.h"
#include "foundation/ManagerController.h"
#include "liveops/LiveOpRewards.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/ScheduleManager.h"
#include "liveops/leaderboards/LocalLeaderboards.h"
#include "meta/DeepLinks.h"
#include "meta/IdentifiedVariablesManager.h"
#include "meta/MetaPriorityManager.h"
#include "meta/SettingsManager.h"
#include "meta/accounts/CloudSaveManager.h"
#include "meta/characters/CharacterResponderProcessors.h"
#include "meta/collection/CollectionManager.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/inbox/InboxManager.h"
#include "meta/map/MapTasks.h"
#include "meta/notifications/MetaNotificationsManager.h"
#include "meta/popups/BoardQuestions.h"
#include "meta/popups/PopUpResponderProcessor.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/rewards/RewardSettingsController.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/MapUpgradeManager.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/ResponderProcessorIndex.h"
#include "meta/surveys/InGameSurveyManager.h"
#include "meta/surveys/SurveyManager.h"
#include "meta/tipjar/TipJarManager.h"
#include "meta/tutorials/TutorialManager.h"
#include "meta/tutorials/TutorialObjectReferenceUtil.h"
#include "services/MomentScope.h"
#include "store/Bank.h"
#include "store/bank/BankController.h"
#include "store/framework/StoreManager.h"
#include "ui/injection/InterfaceInjectionManager.h"
#include "ui/sound/HapticsController.h"

namespace mirrowen {

// In this order all are made, initialised and ended: each finds all others in Initialize(), and those above
// it already initialised. A new manager takes a line here.
static void addManagers(ManagerController& managers) {
  managers.AddManager(Injection::Map<MetaNotificationsManager>());
  managers.AddManager(Injection::Map<ProgressionManager>());
  managers.AddManager(Injection::Map<CurrencyManager>());
  managers.AddManager(Injection::Map<TimersManager>());
  managers.AddManager(Injection::Map<AdsManager>());
  managers.AddManager(Injection::Map<IdentifiedVariablesManager>());
  managers.AddManager(Injection::Map<InterfaceInjectionManager>());
  managers.AddManager(Injection::Map<MetaPriorityManager>());
  managers.AddManager(Injection::Map<MetaAnalyticsManager>());
  managers.AddManager(Injection::Map<GameplayAnalyticsManager>());
  managers.AddManager(Injection::Map<BankAnalyticsManager>());
  managers.AddManager(Injection::Map<CoreStateDiffManager>());
  // Map and board managers come as lists made elsewhere, each taken over in its own order at this
  // place in the whole.
  for (const Ref<IManager>& manager : MakeMapManagers()) managers.AddManager(manager);
  managers.AddManager(Injection::Map<MapUpgradeManager>());
  managers.AddManager(Injection::Map<ItemShopManager>());
  managers.AddManager(Injection::Map<ScheduleManager>());
  // Without it, all that the game has came with it.
  if (Injection::Get<AssetBundleContentDeliveryService>()) {
    // Mapped twice, by class and by interface, so both lead to the one instance; added to the
    // controller once, else it would be initialised twice.
    const auto packages = Injection::Map<PackageDownloadManager>();
    Injection::Map<IPackageDownloadManager>(packages);
    managers.AddManager(packages);
  }
  managers.AddManager(Injection::Map<LocalLeaderboards>());
  const auto liveOps = Injection::Map<LiveOpsManager>();
  Injection::Map<ILiveOpsManager>(liveOps);
  managers.AddManager(liveOps);
  managers.AddManager(Injection::Map<EndOfContentManager>());
  managers.AddManager(Injection::Map<RewardsManager>());
  managers.AddManager(Injection::Map<TipJarManager>());
  managers.AddManager(Injection::Map<SurveyManager>());
  managers.AddManager(Injection::Map<InGameSurveyManager>());
  managers.AddManager(Injection::Map<InboxManager>());
  managers.AddManager(Injection::Map<CollectionManager>());
  managers.AddManager(Injection::Map<SettingsManager>());
  managers.AddManager(Injection::Map<DeepLinkManager>());
  managers.AddManager(Injection::Map<CloudSaveManager>());
  for (const Ref<IManager>& manager : MakeBoardManagers()) managers.AddManager(manager);
  const auto segments = Injection::Map<PlayerSegmentsManager>();
  Injection::Map<IPlayerSegmentsManager>(segments);
  managers.AddManager(segments);
  const auto store = Injection::Map<StoreManager>();
  Injection::Map<IStoreManager>(store);
  managers.AddManager(store);
  managers.AddManager(Injection::Map<BankController>());
  // Made without mapping its class: look it up as IBank.
  const auto bank = make<Bank>();
  Injection::Map<IBank>(bank);
  managers.AddManager(bank);
  const auto tutorials = Injection::Map<TutorialManager>();
  Injection::Map<ITutorialManager>(tutorials);
  // Not added as a manager: it is mapped for lookups and gets no Initialize() from the loop in
  // makeLogicManagers().
  Injection::Map<IVeskObjectReferenceUtil, TutorialObjectReferenceUtil>();
  managers.AddManager(tutorials);
  managers.AddManager(Injection::Map<DailyQuestManager>());
}

void addRewards(RewardsManager& rewards) {
  addBoardRewards(rewards);
  addStoryRewards(rewards);
  addTipJarRewards(rewards);
  addCollectionRewards(rewards);
  addLiveOpRewards(rewards);
}

// What responders of the story do, where they do something.
static void addResponderProcessors(ResponderProcessorIndex& processors) {
  processors.Add<PopUpResponder, PopUpResponderProcessor>();
  addMapProcessors(processors);
}

void makeLogicManagers() {
  // Shared, but without a life of their own.
  Injection::Map<HapticsController>();
  Injection::Map<IBoardQuestions, BoardQuestions>();
  // Filled before there are managers, so that the processors are there for whichever manager asks
  // in Initialize().
  addResponderProcessors(*Injection::Map<ResponderProcessorIndex>());
  // Runs in three steps around the managers: mapped before they are made, initialised before they
  // are, activated when they are ready.
  const auto rewardSettings = Injection::Map<RewardSettingsController>();

  const auto managers = Injection::Map<ManagerController>();
  {
    // Ends with the block, so the measured time covers the making of the managers and not what
    // follows.
    const MomentScope moment("InitialiseManagerInjectionMapping");
    addManagers(*managers);
  }
  // Needs the RewardsManager that addManagers() has just mapped, and comes before the loop below,
  // so that what can be granted is known when the managers initialise.
  addRewards(Injection::Need<RewardsManager>());
  // It isn't added to the controller, so the loop below passes it by; its providers are registered
  // by hand at the end.
  const auto modifiers = Injection::Map<RewardModifierManager>(
      make<RewardModifierManager>(Injection::Need<RandomNumberGenerators>().gameplay));
  rewardSettings->Initialize();
  // The order of addManagers() counts here: CurrencyManager, say, is initialised after
  // ProgressionManager and before TimersManager.
  for (const Ref<IManager>& manager : managers->GetAllManagers()) {
    // One moment for each manager, named by the type of the object behind the IManager, so a slow
    // one stands out.
    const MomentScope moment("InitialiseComponents", typeName(typeid(*manager)));
    manager->Initialize();
  }
  // Waits for the loop, so it can use managers that are initialised.
  PlayerSegmentsManager::UpdateSegmentation();
  rewardSettings->Activate();
  // The providers are the managers themselves. They are registered after their Initialize(), so
  // whoever asks for modifiers finds them ready.
  modifiers->RegisterRewardModifierProvider(Injection::Need<EndOfContentManager>());
  modifiers->RegisterRewardModifierProvider(Injection::Need<LiveOpsManager>());
  modifiers->RegisterRewardModifierProvider(Injection::Need<TipJarManager>());
  // Whoever comes back finds what the time has brought, and doesn't see it jump a second later.
  Injection::Need<TimersManager>().Refill();
}

}  // namespace mirrowen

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

template <class T, class... Args>
static Ref<T> map(Args&&... args) {
  const Ref<T> made = make<T>(std::forward<Args>(args)...);
  Injection::Map<T>(made);
  return made;
}

// In this order all are made, initialised and ended: each finds all others in Initialize(), and those above
// it already initialised. A new manager takes a line here.
static void addManagers(ManagerController& managers) {
  managers.AddManager(map<MetaNotificationsManager>());
  managers.AddManager(map<ProgressionManager>());
  managers.AddManager(map<CurrencyManager>());
  managers.AddManager(map<TimersManager>());
  managers.AddManager(map<AdsManager>());
  managers.AddManager(map<IdentifiedVariablesManager>());
  managers.AddManager(map<InterfaceInjectionManager>());
  managers.AddManager(map<MetaPriorityManager>());
  managers.AddManager(map<MetaAnalyticsManager>());
  managers.AddManager(map<GameplayAnalyticsManager>());
  managers.AddManager(map<BankAnalyticsManager>());
  managers.AddManager(map<CoreStateDiffManager>());
  for (const Ref<IManager>& manager : MakeMapManagers()) managers.AddManager(manager);
  managers.AddManager(map<MapUpgradeManager>());
  managers.AddManager(map<ItemShopManager>());
  managers.AddManager(map<ScheduleManager>());
  // Without it, all that the game has came with it.
  if (Injection::Get<AssetBundleContentDeliveryService>()) {
    const auto packages = map<PackageDownloadManager>();
    Injection::Map<IPackageDownloadManager>(packages);
    managers.AddManager(packages);
  }
  managers.AddManager(map<LocalLeaderboards>());
  const auto liveOps = map<LiveOpsManager>();
  Injection::Map<ILiveOpsManager>(liveOps);
  managers.AddManager(liveOps);
  managers.AddManager(map<EndOfContentManager>());
  managers.AddManager(map<RewardsManager>());
  managers.AddManager(map<TipJarManager>());
  managers.AddManager(map<SurveyManager>());
  managers.AddManager(map<InGameSurveyManager>());
  managers.AddManager(map<InboxManager>());
  managers.AddManager(map<CollectionManager>());
  managers.AddManager(map<SettingsManager>());
  managers.AddManager(map<DeepLinkManager>());
  managers.AddManager(map<CloudSaveManager>());
  for (const Ref<IManager>& manager : MakeBoardManagers()) managers.AddManager(manager);
  const auto segments = map<PlayerSegmentsManager>();
  Injection::Map<IPlayerSegmentsManager>(segments);
  managers.AddManager(segments);
  const auto store = map<StoreManager>();
  Injection::Map<IStoreManager>(store);
  managers.AddManager(store);
  managers.AddManager(map<BankController>());
  const auto bank = make<Bank>();
  Injection::Map<IBank>(bank);
  managers.AddManager(bank);
  const auto tutorials = map<TutorialManager>();
  Injection::Map<ITutorialManager>(tutorials);
  Injection::Map<IVeskObjectReferenceUtil>(make<TutorialObjectReferenceUtil>());
  managers.AddManager(tutorials);
  managers.AddManager(map<DailyQuestManager>());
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
  map<HapticsController>();
  Injection::Map<IBoardQuestions>(make<BoardQuestions>());
  addResponderProcessors(*map<ResponderProcessorIndex>());
  const auto rewardSettings = map<RewardSettingsController>();

  const auto managers = map<ManagerController>();
  {
    const MomentScope moment("InitialiseManagerInjectionMapping");
    addManagers(*managers);
  }
  addRewards(Injection::Need<RewardsManager>());
  const auto modifiers = map<RewardModifierManager>(Injection::Need<RandomNumberGenerators>().gameplay);
  rewardSettings->Initialize();
  for (const Ref<IManager>& manager : managers->GetAllManagers()) {
    const MomentScope moment("InitialiseComponents", typeName(typeid(*manager)));
    manager->Initialize();
  }
  PlayerSegmentsManager::UpdateSegmentation();
  rewardSettings->Activate();
  modifiers->RegisterRewardModifierProvider(Injection::Need<EndOfContentManager>());
  modifiers->RegisterRewardModifierProvider(Injection::Need<LiveOpsManager>());
  modifiers->RegisterRewardModifierProvider(Injection::Need<TipJarManager>());
  // Whoever comes back finds what the time has brought, and doesn't see it jump a second later.
  Injection::Need<TimersManager>().Refill();
}

}  // namespace mirrowen

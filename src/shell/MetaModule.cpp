/*
 * Puts together the tasks that make up the town and announces each change in the module's life.
 * The tasks are made in one place and share two load queues that the module owns: a task given a
 * queue fills it, and the shell's states load the first queue before Construct and the second
 * after SecondaryConstruct. Once the module runs, its updates reach the tasks in the order in
 * which they were added. Changes of lifecycle go out through the EventDispatcher, so that
 * listeners need no link to the module itself.
 */
#include "shell/MetaModule.h"

#include "board/frame/EcsSystemsTask.h"
#include "board/frame/GameplayCameraControlTask.h"
#include "board/frame/GameplayOrdersTask.h"
#include "board/frame/MetaGameplayGridBuildTask.h"
#include "board/frame/MetaGameplayTask.h"
#include "board/frame/ModelSavingTask.h"
#include "board/hud/CorePopupCleanupTask.h"
#include "debug/StoreDebugTask.h"
#include "foundation/Injection.h"
#include "liveops/MetaLiveOpsTask.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/accounts/CloudSaveAtStart.h"
#include "meta/bubbles/MapBubbleTask.h"
#include "meta/bubbles/MapPendingMetaRewards.h"
#include "meta/bubbles/MetaBubblesTask.h"
#include "meta/characters/CharacterTasks.h"
#include "meta/hud/MetaHudTask.h"
#include "meta/inbox/InboxManager.h"
#include "meta/map/MapTasks.h"
#include "meta/map/MetaCameraTask.h"
#include "meta/popups/ApplicationExitTask.h"
#include "meta/popups/PopupsDuringDragTask.h"
#include "meta/popups/ProgressionIssuePopup.h"
#include "meta/quests/DailyQuestTask.h"
#include "meta/rewards/MetaRewardSequenceCleanupTask.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "meta/story/TaskForceUpdate.h"
#include "meta/surveys/InGameSurveyManager.h"
#include "meta/surveys/SurveyManager.h"
#include "meta/tipjar/MetaTipJarTask.h"
#include "meta/tutorials/TutorialManager.h"
#include "shell/MetaModuleTasks.h"
#include "shell/MetaPriorityManagerTask.h"
#include "shell/ResolveSupportGiftsTask.h"
#include "shell/ShellEvents.h"
#include "shell/StartScreens.h"
#include "store/framework/StoreManagerTask.h"
#include "store/screens/BankTasks.h"
#include "store/screens/MonetisationPopupTracking.h"
#include "ui/framework/UiControllerTask.h"
#include "ui/popups/ContextOverlays.h"

namespace mirrowen {

// Each step of the module goes through the tasks in this order. A new task takes a line here; what it has to
// load stands in one of the two queues, before the module is constructed or before it is entered.
void MetaModule::CreateTasks() {
  // Stands first because its Enter hands itself to the MetaPriorityManager as the source of the
  // idle flags. Tasks entered after it thus find the manager already active, and in each frame the
  // manager has its turn before they have theirs.
  AddTask(make<MetaPriorityManagerTask>());
  AddTask(make<UiControllerTask>());
  AddTask(make<UiPopupTrackingTask>());
  AddTask(make<ApplicationExitTask>());
  AddTask(make<PopupsDuringDragTask>());
  AddTask(make<ServerReconnectionRequiredTask>());
  // The task keeps only a weak reference to this queue, so it doesn't keep it alive; the module
  // does that through m_loadQueue.
  AddTask(make<GenericResourcesLoadTask>(*m_loadQueue->parallelQueue));
  AddTask(make<SaveIdModuleTask>());
  AddTask(make<TaskForceUpdate>());
  AddTask(make<MetaUpdateTask>());
  AddTask(make<MapManagerTask>());
  // Takes both queues, so its loading can be split between what must be there before Construct and
  // what may wait until SecondaryConstruct is through.
  AddTask(make<AreaHandlingTask>(*m_loadQueue->parallelQueue, *m_secondaryLoadQueue->parallelQueue));
  AddTask(make<MapUpgradeTask>());
  AddTask(make<MapLocationUpdateTask>());
  AddTask(make<CharacterHandlingTask>(*m_secondaryLoadQueue->parallelQueue));
  AddTask(make<GenericCustomersTask>());
  AddTask(make<MetaCameraTask>());
  AddTask(make<MetaBubblesTask>(*m_loadQueue->parallelQueue));
  AddTask(make<MapPendingMetaRewardsTask>());
  AddTask(make<MetaHudTask>(*m_loadQueue->parallelQueue));
  AddTask(make<ContextOverlaysTask>());
  AddTask(make<MetaRewardSequenceCleanupTask>());
  AddTask(make<CorePopupCleanupTask>());
  AddTask(make<BankUIShowPurchaseResultsTask>());
  AddTask(make<BankResumePendingPurchasesTask>());
  AddTask(make<SaleEntrypointsTask>());
  AddTask(make<ProgressionHandlingTask>());
  AddTask(make<ProgressionIssueTask>(*m_loadQueue->parallelQueue));
  AddTask(make<MapBubbleTask>());
  AddTask(make<StoreManagerTask>());
  AddTask(make<StoreDebugTask>());
  AddTask(make<EcsSystemsTask>());
  AddTask(make<MetaGameplayTask>());
  AddTask(make<MetaGameplayGridBuildTask>());
  AddTask(make<ModelSavingTask>());
  AddTask(make<GameplayCameraControlTask>());
  AddTask(make<GameplayOrdersTask>());
  AddTask(make<TutorialTask>());
  AddTask(make<MetaLiveOpsTask>());
  // Switches the reward modifiers on while the tasks are initialised and off again when they are
  // disposed of, so they last as long as this module and not as long as the program.
  AddTask(make<MetaRewardModifierTask>());
  AddTask(make<CloudSaveOnEntryTask>());
  AddTask(make<ResolveSupportGiftsTask>());
  AddTask(make<MetaTipJarTask>());
  AddTask(make<SurveyTask>());
  AddTask(make<InGameSurveyTask>());
  AddTask(make<FetchInboxTask>());
  AddTask(make<DailyQuestTask>());
  AddTask(make<WelcomeTask>());
}

void MetaModule::OnStateChanged(ModuleLifecycle lifecycle) {
  // The event carries a counted reference to the module, so a listener that keeps it also keeps
  // the module alive after the shell has let go of it.
  Injection::Need<EventDispatcher>().Dispatch(
      ModuleLifecycleEnabledEvent{{}, Ref<AbstractModule>(this), lifecycle});
}

}  // namespace mirrowen

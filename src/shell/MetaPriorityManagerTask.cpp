/*
 * Gathers from all over the game what it is busy with and gives it to the MetaPriorityManager as
 * one set of flags. Entering the town activates the manager with this task as its source, and each
 * frame then drives it. The flags are worked out afresh on every question and nothing is stored
 * here, so an answer holds only for the moment it was asked. Whoever waits for a quiet moment,
 * such as the reloader, depends on these flags being complete.
 */
#include "shell/MetaPriorityManagerTask.h"

#include "board/grid/GridHandlerManager.h"
#include "delivery/PackageDownloadManager.h"
#include "economy/AdsManager.h"
#include "foundation/Injection.h"
#include "foundation/Module.h"
#include "liveops/ILiveOpsManager.h"
#include "meta/ITutorialManager.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/map/MapRedecoration.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "services/SessionTracker.h"
#include "store/bank/BankController.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

void MetaPriorityManagerTask::Enter() { Injection::Need<MetaPriorityManager>().Activate(*this); }

void MetaPriorityManagerTask::Update() { Injection::Need<MetaPriorityManager>().Update(); }

// Starts from Idle and adds a flag for each thing that is going on, so several can stand together.
// With a popup open during a purchase the result is Popups | IAP; only when nothing is raised does
// it stay Idle.
MetaIdleFlags MetaPriorityManagerTask::GetMetaIdleFlags() const {
  MetaIdleFlags busy = MetaIdleFlags::Idle;
  const auto raise = [&busy](MetaIdleFlags flag, bool isBusy) {
    if (isBusy) busy = busy | flag;
  };
  const auto& sessions = Injection::Need<SessionTracker>();
  const auto& modules = Injection::Need<ModuleManager>();
  // Also raised once a next module is set, so nothing new begins in a town that is about to be
  // left.
  raise(MetaIdleFlags::MetaReload, sessions.pendingGameRefresh() || modules.nextModule());
  // There is none where all of the game came with it.
  const auto* packages = Injection::Get<PackageDownloadManager>();
  raise(MetaIdleFlags::PendingImmediateDownload, packages && packages->AnyImmediateDownloadsPending());
  raise(MetaIdleFlags::Popups, Injection::Need<MoravelUIPopupController>().HasAnyActivePopups());
  const auto& progression = Injection::Need<ProgressionHandlingQueue>();
  // Both are asked, as the queue can be empty while its last entry still runs.
  raise(MetaIdleFlags::ProgressionQueue, (progression.isRunning() || !progression.empty()));
  // Who decorates the town has it for themselves as well.
  raise(MetaIdleFlags::Cutscenes,
        Injection::Need<MetaUpdateExecutor>().hasExecutors() ||
            Injection::Need<MapUpgradeRedecorationState>().isRedecorating());
  raise(MetaIdleFlags::Ads, Injection::Need<AdsManager>().HasAdShown());
  // Also while the curtain is drawn for a board: the town's news would come up over it.
  const bool isOnItsWay = Injection::Need<MoravelLoadingScreenController>().isShown();
  raise(MetaIdleFlags::Core, isOnItsWay || Injection::Need<GridHandlerManager>().hasActiveHandler());
  // MetaReloader puts a reload off while this flag or Ads is up, so it must stay raised until the
  // purchase is really through.
  raise(MetaIdleFlags::IAP, Injection::Need<BankController>().HasPurchaseInProgress());
  raise(MetaIdleFlags::LiveOps, Injection::Need<ILiveOpsManager>().IsProcessingEvent());
  const auto& tutorials = Injection::Need<ITutorialManager>();
  raise(MetaIdleFlags::ActiveTutorial, tutorials.hasActiveTutorial());
  // Kept apart from ActiveTutorial, as a chain can still be open between two of its tutorials,
  // when none is active.
  raise(MetaIdleFlags::PendingChainedTutorial, tutorials.hasActiveTutorialChain());
  raise(MetaIdleFlags::RewardUIQueue, Injection::Need<MergerUIRewardController>().HasSequences());
  return busy;
}

}  // namespace mirrowen

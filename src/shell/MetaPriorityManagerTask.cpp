#include "shell/MetaPriorityManagerTask.h"

#include "board/grid/GridHandlerManager.h"
#include "economy/AdsManager.h"
#include "delivery/PackageDownloadManager.h"
#include "foundation/Injection.h"
#include "foundation/Module.h"
#include "liveops/ILiveOpsManager.h"
#include "meta/ITutorialManager.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "services/SessionTracker.h"
#include "store/bank/BankController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

void MetaPriorityManagerTask::Enter() { Injection::Get<MetaPriorityManager>()->Activate(*this); }

void MetaPriorityManagerTask::Update() { Injection::Get<MetaPriorityManager>()->Update(); }

MetaIdleFlags MetaPriorityManagerTask::GetMetaIdleFlags() const {
  MetaIdleFlags busy = MetaIdleFlags::Idle;
  const auto raise = [&busy](MetaIdleFlags flag, bool isBusy) {
    if (isBusy) busy = busy | flag;
  };
  const auto* sessions = Injection::Get<SessionTracker>();
  const auto* modules = Injection::Get<ModuleManager>();
  raise(MetaIdleFlags::MetaReload,
        (sessions && sessions->pendingGameRefresh()) || (modules && modules->nextModule()));
  const auto* packages = Injection::Get<PackageDownloadManager>();
  raise(MetaIdleFlags::PendingImmediateDownload, packages && packages->AnyImmediateDownloadsPending());
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  raise(MetaIdleFlags::Popups, popups && popups->HasAnyActivePopups());
  const auto* progression = Injection::Get<ProgressionHandlingQueue>();
  raise(MetaIdleFlags::ProgressionQueue, progression && (progression->isRunning() || !progression->empty()));
  const auto* cutscenes = Injection::Get<MetaUpdateExecutor>();
  raise(MetaIdleFlags::Cutscenes, cutscenes && cutscenes->hasExecutors());
  const auto* ads = Injection::Get<AdsManager>();
  raise(MetaIdleFlags::Ads, ads && ads->HasAdShown());
  const auto* boards = Injection::Get<GridHandlerManager>();
  raise(MetaIdleFlags::Core, boards && boards->hasActiveHandler());
  const auto* bank = Injection::Get<BankController>();
  raise(MetaIdleFlags::IAP, bank && bank->HasPurchaseInProgress());
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  raise(MetaIdleFlags::LiveOps, liveOps && liveOps->IsProcessingEvent());
  const auto* tutorials = Injection::Get<ITutorialManager>();
  raise(MetaIdleFlags::ActiveTutorial, tutorials && tutorials->hasActiveTutorial());
  const auto* rewards = Injection::Get<MergerUIRewardController>();
  raise(MetaIdleFlags::RewardUIQueue, rewards && rewards->HasSequences());
  return busy;
}

}  // namespace mirrowen

#include "meta/story/MetaEndOfContent.h"

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

ILiveOpEvent* EndOfContentLiveOpEvent() {
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  for (ILiveOpEvent* event : liveOps ? liveOps->GetLiveOpEvents() : std::vector<ILiveOpEvent*>()) {
    if (event->isEndOfContentEvent()) return event;
  }
  return nullptr;
}

void MetaEndOfContent::ShowAppropriatePopup() {
  const ILiveOpEvent* event = EndOfContentLiveOpEvent();
  ILiveOpPhase* phase = event ? event->GetCurrentPhase() : nullptr;
  const bool isOver =
      phase && phase->phaseId() == LiveOpPhaseId::Complete && phase->state() == LiveOpPhaseState::Complete;
  if (phase && !isOver) {
    // It has something to show, or will have in a moment.
    if (phase->state() == LiveOpPhaseState::Running && !phase->HasCurrentAction()) phase->ShowPhasePopup();
    return;
  }
  auto& popups = Injection::Need<MoravelUIPopupController>();
  const LiveOpSettings* settings = CMS::liveOps()->m_settings.get();
  if (!settings) return;
  const auto* time = IServiceManager::Find<IServerTimeService>();
  const bool knowsTime = time && time->HasTimeSyncedThisSession();
  popups.ShowPopup<PopupBase>(assetGuid(knowsTime ? settings->m_notLivePopup : settings->m_offlinePopup));
}

}  // namespace mirrowen

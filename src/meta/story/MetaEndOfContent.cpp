#include "meta/story/MetaEndOfContent.h"

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpUtil.h"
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
  DateTime now;
  const bool knowsTime = LiveOpUtil::GetCurrentTime(now);
  popups.ShowPopup<PopupBase>(assetGuid(knowsTime ? settings->m_notLivePopup : settings->m_offlinePopup));
}

}  // namespace mirrowen

/*
 * Finds the running end-of-content event and decides what the player sees when asking for it. The
 * request runs as a coroutine over several frames: it first gives a visit that is due a short time
 * to appear, then looks the event up again. A live event is left to its current phase; otherwise a
 * popup from the settings is shown.
 */
#include "meta/story/MetaEndOfContent.h"

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/LiveOpUtil.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

ILiveOpEvent* EndOfContentLiveOpEvent() {
  for (ILiveOpEvent* event : RunningEvents()) {
    if (event->isEndOfContentEvent()) return event;
  }
  return nullptr;
}

// An event without a phase counts as over. One in its Complete phase does not until that phase's
// own state is Complete too.
static bool isOver(const ILiveOpEvent& event) {
  const ILiveOpPhase* phase = event.GetCurrentPhase();
  return !phase ||
         (phase->phaseId() == LiveOpPhaseId::Complete && phase->state() == LiveOpPhaseState::Complete);
}

// Visits follow each other. The next one has begun, and its event is there in a moment.
static bool isNextOnItsWay() {
  const ILiveOpEvent* event = EndOfContentLiveOpEvent();
  const auto next = Injection::Need<ILiveOpsManager>().GetNextEndOfContentStart();
  DateTime now;
  // A finished event that started at the very date given as next is that visit itself, so there is
  // nothing to wait for. Without a next date, or a known time, the answer is no as well.
  return (!event || (isOver(*event) && event->GetStartDate() != next)) && next &&
         LiveOpUtil::GetCurrentTime(now) && *next <= now;
}

static Async<> showAppropriatePopup(MoravelUIPopupController& popups) {
  const auto& time = popups.world().time;
  constexpr double patience = 3;
  // Asked again each frame, so the wait ends as soon as the event is there, and after 3 on the
  // world's clock at the latest.
  for (const double end = time.now + patience; isNextOnItsWay() && time.now < end;)
    co_await popups.world().nextFrame;
  const ILiveOpEvent* event = EndOfContentLiveOpEvent();
  if (event && !isOver(*event)) {
    // It has something to show, or will have in a moment.
    ILiveOpPhase& phase = *event->GetCurrentPhase();
    // A phase that isn't running yet, or is already busy with an action, gets no popup from here,
    // and neither does the fallback appear.
    if (phase.state() == LiveOpPhaseState::Running && !phase.HasCurrentAction()) phase.ShowPhasePopup();
    co_return;
  }
  const LiveOpSettings* settings = CMS::liveOps()->m_settings.get();
  if (!settings) co_return;
  DateTime now;
  const bool knowsTime = LiveOpUtil::GetCurrentTime(now);
  // Without a known time nothing can be said about the next visit, so the offline popup is chosen.
  popups.ShowPopup<PopupBase>(assetGuid(knowsTime ? settings->m_notLivePopup : settings->m_offlinePopup));
}

void MetaEndOfContent::ShowAppropriatePopup() {
  (void)showAppropriatePopup(Injection::Need<MoravelUIPopupController>());
}

std::string MetaEndOfContent::Debug_GetDonationInfo() {
  const ILiveOpEvent* event = EndOfContentLiveOpEvent();
  const auto* donation = event ? event->TryGetFeatureProcessor<ICoinDonationLiveOpFeature>() : nullptr;
  if (!donation) return "Event Not Running";
  return "Uses: " + std::to_string(donation->donationUses()) +
         ", Cost: " + std::to_string(donation->GetCostForStarDonation().value_or(0));
}

}  // namespace mirrowen

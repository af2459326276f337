/*
 * Fills the popup just before it is shown, with the day the story reaches and a timer for the next
 * event of its kind. The timer is cleaned up when closing is complete.
 */
#include "liveops/screens/EndOfContentForeshadowingPopup.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "liveops/LiveOpScheduleOccurrence.h"
#include "liveops/LiveOpUtil.h"
#include "liveops/ScheduleManager.h"
#include "meta/hud/LiveOpsTimer.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/ProgressionManager.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

SCREEN_TYPE(EndOfContentForeshadowingPopup, DefaultSoundsPopupBase, (m_bodyText, m_next, m_timer))

void EndOfContentForeshadowingPopup::DoShow() {
  // A gate behind the last day holds nobody back.
  const int32_t gate = EndOfContentManager::StoryContentGate();
  const auto* progression = Injection::Get<ProgressionManager>();
  const int32_t days = progression ? progression->storyProgressionPath()->path().totalOfGameDays() : 0;
  // The last day itself still counts: with 30 days a gate of 30 is written, while 31 leaves the
  // label alone.
  if (m_bodyText && gate <= days) {
    const std::string text = Loc::GetTranslationById("ui-quiet-day-gate");
    m_bodyText->m_text = Loc::DoReplacement(text, "0", std::to_string(gate));
  }
  const auto* schedules = Injection::Get<ScheduleManager>();
  const DateTime now = LiveOpUtil::now();
  const LiveOpScheduleOccurrence* next = schedules ? schedules->FindNextEndOfContentEvent(now) : nullptr;
  // An event that starts at this very moment is no longer ahead. Being ahead implies that next
  // isn't null, which the timer below relies on.
  const bool isAhead = next && next->StartTime() > now;
  setActive(m_next, isAhead);
  if (m_timer && isAhead) m_timer->Initialise(next->StartTime());
  DefaultSoundsPopupBase::DoShow();
}

void EndOfContentForeshadowingPopup::DoCompleteClose() {
  if (m_timer) m_timer->Cleanup();
  DefaultSoundsPopupBase::DoCompleteClose();
}

}  // namespace mirrowen

/*
 * Lets objects in town follow an event: UpdateLiveOpState brings its news, and taps act on the
 * event last told of.
 */
#include "liveops/screens/LiveOpMapAreas.h"

#include "engine/ComponentType.h"
#include "liveops/ILiveOpEvent.h"
#include "meta/map/MapPicture.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/MetaEndOfContent.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpMapAreaClickResponder, Component, (m_openOnComplete))
SCREEN_TYPE(LiveOpEoCMapAreaClickResponder, Component, ())
SCREEN_TYPE(LiveOpVisibilityController, Component, (m_phaseId, m_objects))

void LiveOpMapAreaClickResponder::UpdateLiveOpState(ILiveOpEvent& liveOpEvent) {
  // Kept for later taps, but weakly: the event may be gone by then.
  m_liveOpEvent = &liveOpEvent;
}

void LiveOpMapAreaClickResponder::OnClick() {
  const ILiveOpPhase* phase = m_liveOpEvent ? m_liveOpEvent->GetCurrentPhase() : nullptr;
  // Before the first update, or without a current phase, a tap does nothing.
  if (phase && (phase->phaseId() != LiveOpPhaseId::Complete || m_openOnComplete)) m_liveOpEvent->Open();
}

void LiveOpEoCMapAreaClickResponder::OnClick() {
  if (EndOfContentManager::IsAtEndOfContent()) MetaEndOfContent::ShowAppropriatePopup();
}

void LiveOpVisibilityController::UpdateLiveOpState(ILiveOpEvent& liveOpEvent) {
  auto* picture = object().findAbove<MapPicture>();
  const ILiveOpPhase* phase = liveOpEvent.GetCurrentPhase();
  const bool isShown = phase && phase->phaseId() == m_phaseId;
  for (const std::string& mapObject : m_objects) {
    // Objects already in the right state are left alone, so hearing of the same phase twice
    // changes nothing.
    if (!picture || picture->isShown(mapObject) == isShown) continue;
    // What was there before the start is not built once more.
    const bool isSeen = !picture->isWaiting && !picture->hurries;
    // Passed as seen only when the picture is neither waiting nor hurrying.
    picture->setShown(mapObject, isShown, isSeen);
  }
}

}  // namespace mirrowen

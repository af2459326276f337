#include "liveops/screens/LiveOpMapAreas.h"

#include "board/BoardEvents.h"
#include "board/managers/IBoardOwner.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "engine/ComponentType.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpEvent.h"
#include "meta/map/MapPicture.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/MetaEndOfContent.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpMapAreaClickResponder, Component, (m_openOnComplete))
SCREEN_TYPE(LiveOpEoCMapAreaClickResponder, Component, ())
SCREEN_TYPE(LiveOpVisibilityController, Component, (m_phaseId, m_objects))

void LiveOpMapAreaClickResponder::UpdateLiveOpState(ILiveOpEvent& liveOpEvent) {
  m_liveOpEvent = &liveOpEvent;
}

void LiveOpMapAreaClickResponder::OnClick() {
  ILiveOpPhase* phase = m_liveOpEvent ? m_liveOpEvent->GetCurrentPhase() : nullptr;
  if (!phase) return;
  const IBoardOwner* board = m_liveOpEvent->board();
  const BoardDefinition* definition = board ? board->definition() : nullptr;
  if (phase->phaseId() == LiveOpPhaseId::Running && definition && definition->m_gamplayScreen) {
    tellMeta(GameEvents::RequestPlayCore(board->boardId()));
  } else if (!phase->phasePopup().empty() &&
             (phase->phaseId() != LiveOpPhaseId::Complete || m_openOnComplete)) {
    phase->ShowPhasePopup();
  }
}

void LiveOpEoCMapAreaClickResponder::OnClick() {
  if (EndOfContentManager::IsAtEndOfContent()) MetaEndOfContent::ShowAppropriatePopup();
}

void LiveOpVisibilityController::UpdateLiveOpState(ILiveOpEvent& liveOpEvent) {
  auto* picture = object().findAbove<MapPicture>();
  const ILiveOpPhase* phase = liveOpEvent.GetCurrentPhase();
  const bool isShown = phase && phase->phaseId() == m_phaseId;
  for (const std::string& mapObject : m_objects) {
    if (!picture || picture->isShown(mapObject) == isShown) continue;
    // What was there before the start is not built once more.
    const bool isSeen = !picture->isWaiting && !picture->hurries;
    picture->setShown(mapObject, isShown, isSeen);
  }
}

}  // namespace mirrowen

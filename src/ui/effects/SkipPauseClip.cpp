#include "ui/effects/SkipPauseClip.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Button.h"
#include "foundation/Log.h"

namespace mirrowen {

COMPONENT_TYPE(SkipPauseTimelineClip, TimelineClip, (m_skipButton, m_skipPauseType))

ITimelineSkipPauser* SkipPauseTimelineClip::pauser() const {
  return target() ? target()->find<ITimelineSkipPauser>() : nullptr;
}

void SkipPauseTimelineClip::clipStarted() {
  m_isSkipped = false;
  if (m_skipButton) m_skipButton->clicked.add(*this, [this] { m_isSkipped = true; });
  m_speed = director().m_speed;
  if (m_skipPauseType != SkipPauseType::SkipToClipEnd) director().m_speed = 0;
  if (m_skipPauseType != SkipPauseType::PauseForPopup) return;
  if (pauser()) return pauser()->StartPause();
  Log::Error(
      "Unable to find an ITimelineSkipPauser deriving component on the game object bound to a SkipPause "
      "track: " +
      object().name);
  m_isSkipped = true;
}

void SkipPauseTimelineClip::clipUpdated() {
  ITimelineSkipPauser* const popup = m_skipPauseType == SkipPauseType::PauseForPopup ? pauser() : nullptr;
  if (popup && std::exchange(m_isSkipped, false)) popup->Skip();
  if (popup ? !popup->IsPauseCompleted() : !m_isSkipped) return;
  director().m_speed = m_speed;
  director().setTime(m_to);
  if (m_skipPauseType == SkipPauseType::PauseSkipToEnd && pauser()) pauser()->End();
}

void SkipPauseTimelineClip::clipEnded() {
  director().m_speed = m_speed;
  stopListening();
}

}  // namespace mirrowen

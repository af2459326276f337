/*
 * Puts up a blocker when a touch begins and drops it when the touch ends. Holding one also serves
 * as the memory of the last state.
 */
#include "meta/popups/PopupsDuringDragTask.h"

#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"

namespace mirrowen {

void PopupsDuringDragTask::Update() {
  const bool isTouched = Injection::Need<Stage>().isTouched();
  if (isTouched == bool(m_blocker)) return;
  auto& popups = Injection::Need<MoravelUIPopupController>();
  if (!isTouched) return m_blocker.reset();
  m_blocker = make<PopupBlocker>(popups, PopupIntentFlags::None);
  m_blocker->Enable();
}

}  // namespace mirrowen

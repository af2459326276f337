#include "meta/popups/PopupsDuringDragTask.h"

#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"

namespace mirrowen {

void PopupsDuringDragTask::Update() {
  const bool isTouched = Injection::Get<Stage>()->isTouched();
  if (isTouched == bool(m_blocker)) return;
  auto* popups = Injection::Get<MoravelUIPopupController>();
  if (!isTouched || !popups) return m_blocker.reset();
  m_blocker = make<PopupBlocker>(*popups, PopupIntentFlags::None);
  m_blocker->Enable();
}

}  // namespace mirrowen

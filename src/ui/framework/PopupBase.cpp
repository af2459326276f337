#include "ui/framework/PopupBase.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"

namespace mirrowen {

COMPONENT_TYPE(PopupBase,
               AnimatedLayerElement,
               (showUnderlyingPopups, disableFade, m_track, hideTopBar, allowTapThrough))

void PopupBase::beginShow() {
  m_visitId = Guid::unique();
  AnimatedLayerElement::beginShow();
}

bool PopupBase::isReady() {
  auto* const stage = Injection::Get<Stage>();
  auto* const group = object().find<CanvasGroup>();
  // What fades in as one picture is clear until then.
  if (!stage || !group || !group->m_asOne || group->m_alpha > 0) return true;
  if (!isToClose()) group->letGo(*this);
  if (stage->prepare(object())) return true;
  // It is there already, but can't be tapped.
  group->holdOff(*this);
  object().setActive(true);
  return false;
}

}  // namespace mirrowen

#include "ui/framework/PopupBase.h"

#include "engine/ComponentType.h"

namespace mirrowen {

COMPONENT_TYPE(PopupBase,
               AnimatedLayerElement,
               (showUnderlyingPopups, disableFade, hideTopBar, allowTapThrough))

void PopupBase::beginShow() {
  m_visitId = Guid::unique();
  AnimatedLayerElement::beginShow();
}

}  // namespace mirrowen

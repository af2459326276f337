#include "ui/popups/BootstrapPopupBase.h"

#include "engine/ComponentType.h"
#include "ui/framework/MoravelLoadingScreenController.h"

namespace mirrowen {

COMPONENT_TYPE(BootstrapPopupBase, PopupBase, ())

MoravelUIPopupController* BootstrapPopupBase::loadingScreensPopups() {
  const auto* loading = Injection::Get<MoravelLoadingScreenController>();
  return loading ? loading->object().find<MoravelUIPopupController>() : nullptr;
}

}  // namespace mirrowen

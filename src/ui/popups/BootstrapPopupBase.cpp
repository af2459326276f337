#include "ui/popups/BootstrapPopupBase.h"

#include "engine/ComponentType.h"
#include "ui/framework/LoadingScreenMonitor.h"
#include "ui/framework/MoravelLoadingScreenController.h"

namespace mirrowen {

COMPONENT_TYPE(BootstrapPopupBase, PopupBase, ())

void BootstrapPopupBase::drawUntilClosed(PopupBase& popup) {
  auto* monitor = Injection::Get<LoadingScreenMonitor>();
  if (!monitor) return;
  monitor->LoadingScreenHidden();
  popup.onClosed.add(*monitor, [monitor](BaseLayerElement&) { monitor->LoadingScreenDisplayed(); });
}

MoravelUIPopupController* BootstrapPopupBase::loadingScreensPopups() {
  const auto* loading = Injection::Get<MoravelLoadingScreenController>();
  return loading ? loading->object().find<MoravelUIPopupController>() : nullptr;
}

}  // namespace mirrowen

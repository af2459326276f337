/*
 * Shows all layers at the second construction step and closes their elements on disposal.
 */
#include "ui/framework/UiControllerTask.h"

#include "foundation/Injection.h"
#include "ui/framework/BaseLayerElement.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {

void UiControllerTask::SecondaryConstruct() { Injection::Need<OstrelUIController>().ShowAllLayers(); }

void UiControllerTask::Dispose() {
  // Works on a copy, so closing elements can't disturb the loop over layers.
  for (BaseUILayer* layer : std::vector(Injection::Need<OstrelUIController>().GetLayers())) {
    for (const auto& element : layer->GetElements()) element->Close();
  }
}

}  // namespace mirrowen

#include "ui/framework/UiControllerTask.h"

#include "foundation/Injection.h"
#include "ui/framework/BaseLayerElement.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {

void UiControllerTask::SecondaryConstruct() { Injection::Get<OstrelUIController>()->ShowAllLayers(); }

void UiControllerTask::Dispose() {
  for (BaseUILayer* layer : std::vector(Injection::Get<OstrelUIController>()->GetLayers())) {
    for (const auto& element : layer->GetElements()) element->Close();
  }
}

}  // namespace mirrowen

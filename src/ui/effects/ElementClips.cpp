#include "ui/effects/ElementClips.h"

#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "ui/framework/BaseLayerElement.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/input/MoravelUIInputInterceptorController.h"

namespace mirrowen {

COMPONENT_TYPE(ShowElementClip, TimelineClip, ())
COMPONENT_TYPE(HideElementClip, TimelineClip, ())
COMPONENT_TYPE(BlockInputClip, TimelineClip, ())

static BaseLayerElement* elementOf(const TimelineClip& clip) {
  const SceneObject* object = clip.target();
  return object ? object->find<BaseLayerElement>() : nullptr;
}

void ShowElementClip::clipUpdated() {
  auto* element = elementOf(*this);
  if (element && !element->isShown()) element->Show();
}

void HideElementClip::clipUpdated() {
  auto* element = elementOf(*this);
  if (element && element->isShown()) element->Hide();
}

static MoravelUIInputInterceptorController* interceptor() {
  const auto* screen = Injection::Get<OstrelUIController>();
  return screen ? screen->inputInterceptor() : nullptr;
}

void BlockInputClip::clipStarted() {
  if (auto* input = interceptor()) input->InterceptEverything(this);
}

void BlockInputClip::clipEnded() {
  if (auto* input = interceptor()) input->InterceptNothing(this);
}

}  // namespace mirrowen

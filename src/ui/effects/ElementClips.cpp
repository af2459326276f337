#include "ui/effects/ElementClips.h"

#include "engine/ComponentType.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

COMPONENT_TYPE(ShowElementClip, TimelineClip, ())
COMPONENT_TYPE(HideElementClip, TimelineClip, ())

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

}  // namespace mirrowen

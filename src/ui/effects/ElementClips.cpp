/*
 * Timeline clips for whole interface elements: they show or hide one, shake the screen they stand
 * in, or hold back input. Showing and hiding act on the clip's target, whereas shaking looks
 * upwards from the clip's own object.
 */
#include "ui/effects/ElementClips.h"

#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "ui/framework/BaseLayerElement.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/input/MoravelUIInputInterceptorController.h"

namespace mirrowen {

COMPONENT_TYPE(ShowElementClip, TimelineClip, ())
COMPONENT_TYPE(HideElementClip, TimelineClip, ())
COMPONENT_TYPE(ShakeClip, TimelineClip, (m_strength))
COMPONENT_TYPE(BlockInputClip, TimelineClip, ())

static BaseLayerElement* elementOf(const TimelineClip& clip) {
  const SceneObject* object = clip.target();
  return object ? object->find<BaseLayerElement>() : nullptr;
}

void ShowElementClip::clipUpdated() {
  auto* element = elementOf(*this);
  // Updates come repeatedly, so the test for isShown keeps Show from being called again on an
  // element already shown.
  if (element && !element->isShown()) element->Show();
}

void HideElementClip::clipUpdated() {
  auto* element = elementOf(*this);
  if (element && element->isShown()) element->Hide();
}

// Reports a misplaced clip once per start; show() then silently does nothing.
void ShakeClip::clipStarted() {
  if (!object().findAbove<BaseLayerElement>()) {
    Log::Error("\"" + object().name + "\" stands in no screen that it could shake.");
  }
}

void ShakeClip::show(float strength) {
  const auto* screen = object().findAbove<BaseLayerElement>();
  if (!screen) return;
  const Vector3 offset{strength * m_random.between(-1.f, 1.f), strength * m_random.between(-1.f, 1.f), 0};
  Vector3& place = screen->object().place.position;
  // Adds the new offset and takes back the last one, so only this clip's own share changes. After
  // 5, an offset of -3 moves the screen by -8. Strength 0 makes the new offset zero, which is how
  // clipEnded puts the screen back.
  place = place + offset - std::exchange(m_offset, offset);
}

static MoravelUIInputInterceptorController* interceptor() {
  const auto* screen = Injection::Get<OstrelUIController>();  // none where a page is shown alone
  return screen ? screen->inputInterceptor() : nullptr;
}

// The clip hands itself over both here and in clipEnded, so that block and release name the same
// holder.
void BlockInputClip::clipStarted() {
  if (auto* input = interceptor()) input->InterceptEverything(this);
}

void BlockInputClip::clipEnded() {
  if (auto* input = interceptor()) input->InterceptNothing(this);
}

}  // namespace mirrowen

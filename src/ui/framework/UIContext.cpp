/*
 * Binds objects on the screen to what they are about and reports changes of availability and of
 * the enabled flag. SetContext hands a target to a whole subtree, and SetTarget swaps listeners
 * from the old target to the new one.
 */
#include "ui/framework/UIContext.h"

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "store/IStoreProduct.h"
#include "ui/framework/UIPurchaseContext.h"

namespace mirrowen {

COMPONENT_TYPE(UIContext, Component, ())

// A product has contexts of its own; all others take anything.
static bool isMeantFor(const UIContext& context, const Object& target) {
  return !dynamic_cast<const IStoreProduct*>(&target) || dynamic_cast<const UIPurchaseContext*>(&context);
}

void UIContext::SetIsAvailable(bool available) {
  m_isAvailable = available;
  onStateChange.raise(*this);
}

void UIContext::SetIsEnabled(bool enabled) {
  m_isEnabled = enabled;
  onStateChange.raise(*this);
}

void UIContext::SetTarget(Object* target) {
  // The old target must still be set while its listeners are removed, and the new one before its
  // own are attached. Availability falls back to false without an event.
  detach();
  m_target = target;
  if (target) AttachTargetListeners();
}

void UIContext::detach() {
  if (m_target) RemoveTargetListeners();
  m_target.reset();
  m_isAvailable = false;
}

void UIContext::onDestroyed() { detach(); }

UIContext& UIContext::SetContext(SceneObject& object, Object* target) {
  UIContext* own = object.find<UIContext>();
  // Clearing touches only the object's own context; those below keep their targets.
  if (!target) {
    if (!own) own = &object.add<UIContext>();
    own->SetTarget(nullptr);
    return *own;
  }
  for (UIContext* context : object.findAllBelow<UIContext>(Inactive::Include)) {
    if (!isMeantFor(*context, *target)) continue;
    context->SetTarget(target);
    if (&context->object() == &object) own = context;
  }
  if (!own) {
    own = dynamic_cast<IStoreProduct*>(target) ? &object.add<UIPurchaseContext>() : &object.add<UIContext>();
    own->SetTarget(target);
  }
  return *own;
}

}  // namespace mirrowen

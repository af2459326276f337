#include "ui/framework/UIContext.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "store/IStoreProduct.h"
#include "ui/framework/UIPurchaseContext.h"

namespace mirrowen {

COMPONENT_TYPE(UIContext, Component, ())

namespace {

// Which contexts are meant for which targets.
struct Mapping {
  bool (*isTarget)(const Object& target);
  bool (*isContext)(const UIContext& context);
  UIContext& (*add)(SceneObject& object);
};

template <class T, class Base>
bool is(const Base& object) {
  if constexpr (std::is_same_v<T, Base>) {
    return true;
  } else {
    return dynamic_cast<const T*>(&object) != nullptr;
  }
}

template <class Target, class Context>
constexpr Mapping mapping{[](const Object& target) { return is<Target>(target); },
                          [](const UIContext& context) { return is<Context>(context); },
                          [](SceneObject& object) -> UIContext& { return object.add<Context>(); }};

// The last one takes what the others don't.
constexpr Mapping mappings[] = {mapping<IStoreProduct, UIPurchaseContext>, mapping<Object, UIContext>};

const Mapping& mappingFor(const Object& target) {
  return *std::find_if(
      std::begin(mappings), std::end(mappings), [&](const Mapping& m) { return m.isTarget(target); });
}

}  // namespace

void UIContext::SetIsAvailable(bool available) {
  m_isAvailable = available;
  onStateChange.raise(*this);
}

void UIContext::SetIsEnabled(bool enabled) {
  m_isEnabled = enabled;
  onStateChange.raise(*this);
}

void UIContext::SetTarget(Object* target) {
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
  if (!target) {
    if (!own) own = &object.add<UIContext>();
    own->SetTarget(nullptr);
    return *own;
  }
  const Mapping& mapping = mappingFor(*target);
  for (UIContext* context : object.findAllBelow<UIContext>(Inactive::Include)) {
    if (!mapping.isContext(*context)) continue;
    context->SetTarget(target);
    if (&context->object() == &object) own = context;
  }
  if (!own) {
    own = &mapping.add(object);
    own->SetTarget(target);
  }
  return *own;
}

}  // namespace mirrowen

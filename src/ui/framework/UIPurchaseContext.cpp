#include "ui/framework/UIPurchaseContext.h"

#include "engine/ComponentType.h"
#include "engine/TypeName.h"
#include "foundation/Log.h"
#include "store/AbstractStoreProduct.h"

namespace mirrowen {

COMPONENT_TYPE(UIPurchaseContext, UIContext, ())

AbstractStoreProduct* UIPurchaseContext::product() const {
  return static_cast<AbstractStoreProduct*>(Target());
}

void UIPurchaseContext::SetTarget(Object* target) {
  if (!dynamic_cast<AbstractStoreProduct*>(target)) {
    Log::Error("UIContext target " + (target ? typeName(typeid(*target)) : "") +
               " does not conform to T AbstractStoreProduct");
    return;
  }
  UIContext::SetTarget(target);
}

void UIPurchaseContext::AttachTargetListeners() {
  product()->OnStateChanged.add(*this, [this] {
    const std::optional<StoreStock> stock = product()->stock();
    SetIsAvailable(product()->IsActive() && (!stock || stock->hasStock));
  });
  SetIsAvailable(product()->IsActive());
}

void UIPurchaseContext::RemoveTargetListeners() { product()->OnStateChanged.remove(*this); }

}  // namespace mirrowen

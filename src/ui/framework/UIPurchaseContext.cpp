/*
 * Accepts only store products as targets and works availability out anew whenever the product
 * reports a change.
 */
#include "ui/framework/UIPurchaseContext.h"

#include "engine/ComponentType.h"
#include "engine/TypeName.h"
#include "foundation/Log.h"
#include "store/IStoreProduct.h"

namespace mirrowen {

COMPONENT_TYPE(UIPurchaseContext, UIContext, ())

IStoreProduct* UIPurchaseContext::product() const { return dynamic_cast<IStoreProduct*>(Target()); }

void UIPurchaseContext::SetTarget(Object* target) {
  // Null is refused like any other wrong target: the error is logged, and the previous target
  // stays bound.
  if (!dynamic_cast<IStoreProduct*>(target)) {
    Log::Error("UIContext target " + (target ? typeName(typeid(*target)) : "") +
               " does not conform to T AbstractStoreProduct");
    return;
  }
  UIContext::SetTarget(target);
}

void UIPurchaseContext::AttachTargetListeners() {
  product()->onStateChanged.add(*this, [this] {
    const std::optional<StoreStock> stock = product()->stock();
    // A product that gives no stock counts as in stock; one that gives it needs hasStock as well
    // as being active.
    SetIsAvailable(product()->IsActive() && (!stock || stock->hasStock));
  });
  SetIsAvailable(product()->IsActive());
}

}  // namespace mirrowen

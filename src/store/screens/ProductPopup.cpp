#include "store/screens/ProductPopup.h"

#include "engine/ComponentType.h"
#include "store/framework/AbstractStoreProduct.h"
#include "store/screens/ProductDisplay.h"
#include "ui/framework/UIContext.h"

namespace mirrowen {

COMPONENT_TYPE(ProductPopup, DefaultSoundsPopupBase, (m_productDisplay))

void ProductPopup::SetProduct(AbstractStoreProduct& product) {
  if (m_productDisplay) m_productDisplay->SetProduct(product, nullptr);
}

void ProductPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  const auto* context = object().find<UIContext>();
  auto* offer = context ? dynamic_cast<AbstractStoreProduct*>(context->Target()) : nullptr;
  if (offer) SetProduct(*offer);
}

}  // namespace mirrowen

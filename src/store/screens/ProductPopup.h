#pragma once

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AbstractStoreProduct;
class ProductDisplay;

// One product by itself: an offer that comes up, or what became of a purchase. An offer is given as the
// popup's context, and closes with the offer.
class ProductPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<ProductDisplay> m_productDisplay;

  void SetProduct(AbstractStoreProduct& product);

 protected:
  void DoShow() override;
};

}  // namespace mirrowen

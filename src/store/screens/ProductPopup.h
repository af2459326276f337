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
  // The player has what it was about.
  bool m_closeOnPurchaseSuccess = false;

  void SetProduct(AbstractStoreProduct& product);

 protected:
  void DoShow() override;
  void DoHide() override;

 private:
  Weak<AbstractStoreProduct> m_offer;
};

// Beside a popup: tells the store that it was closed, for offers that wait for that moment.
class PopupTriggerPlacementHelper final : public Component {
 public:
  static const ComponentType Type;

  std::string m_closeTrigger;  // the placement's id
  // Only when something was bought while the popup was there.
  bool m_afterPurchase = false;

  // For the conditions of these offers, once.
  void SetCloseData(Ref<Object> data) { m_closeTriggerData = std::move(data); }

 protected:
  void onEnabled() override;

 private:
  Ref<Object> m_closeTriggerData;
  bool m_hasBought = false;
};

}  // namespace mirrowen

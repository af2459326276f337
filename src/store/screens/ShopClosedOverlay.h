#pragma once

#include "ui/popups/ContextOverlays.h"

namespace mirrowen {

// Covers the shop, or a popup about a product, while the platform's store can't be reached. Whoever closes it
// leaves the product, too; when the store opens, it goes by itself.
class ShopClosedOverlay final : public AbstractContextOverlay {
 public:
  static const ComponentType Type;

  bool IsNeededFor(const PopupBase& popup) const override;
  void ShowForUIContextElement(BaseLayerElement& element) override;
  // The button.
  void OnLearnMoreClicked();

 protected:
  void DoCompleteShow() override;
  void DoHide() override;

 private:
  void leave();
  void uncover();

  Weak<BaseLayerElement> m_overlaidElement;
};

}  // namespace mirrowen

#pragma once

#include "meta/hud/MetaEntrypointController.h"

namespace mirrowen {

class AbstractStoreProduct;
class AssetImage;

// An offer at the side of the town's screen, with the time that is left of it. It is gone with the offer.
class MetaHudSaleEntrypoint final : public AbstractEntrypointItem {
 public:
  static const ComponentType Type;

  Weak<Label> m_timeLabel;  // on a sign that only offers with an end have
  Weak<AssetImage> m_picture;

  // Shows those of all offers that want one, and takes away the others.
  static void ShowAll();
  // For an offer whose template is no entry point.
  static void RemoveInvalid(MetaEntrypointController& entryPoints,
                            EntrypointPlaceholder& placed,
                            const std::string& offer);

  void SetProduct(AbstractStoreProduct& product);
  TimeSpan GetTimeLeft() const override;
  void UpdateViewState() override;
  // Of the template's button.
  void OnEntryPointButton();

 private:
  Weak<AbstractStoreProduct> m_product;
};

}  // namespace mirrowen

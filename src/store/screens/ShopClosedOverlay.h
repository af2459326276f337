#pragma once

#include "foundation/ModuleTask.h"
#include "ui/framework/PopupBase.h"

namespace mirrowen {

// Covers the shop, or a popup about a product, while the platform's store can't be reached. Whoever closes it
// leaves the product, too; when the store opens, it goes by itself.
class ShopClosedOverlay final : public PopupBase {
 public:
  static const ComponentType Type;

  void ShowForUIContextElement(BaseLayerElement& element);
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

// Looks at each popup that comes up, and covers those that need it.
class ContextOverlaysTask final : public IModuleTask, public ISecondaryConstructTask, public IExitTask {
 public:
  void SecondaryConstruct() override;
  void Exit() override;

 private:
  void look(PopupBase& popup);
};

}  // namespace mirrowen

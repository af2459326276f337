#pragma once

#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

// A part of the HUD that is made of other elements: they come with it, and it is gone when they are.
class HudElement : public BaseLayerElement {
 protected:
  // Those that come by themselves.
  virtual std::vector<Weak<BaseLayerElement>> shownChildren() const { return children(); }
  void DoShow() override;
  void DoHide() override;

 private:
  void OnChildHidden();
};

}  // namespace mirrowen

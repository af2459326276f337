#pragma once

#include <vector>

#include "ui/framework/IUiShowHide.h"

namespace mirrowen {

class BaseLayerElement;
class PopupUILayer;

// Keeps a part of the HUD out of sight while a popup is open, whoever asks for it.
class PopupHudHider : public Object, public IUiShowHideInterceptor {
 public:
  explicit PopupHudHider(BaseLayerElement& target);
  ~PopupHudHider() override;

  bool CanShow(IUiShowHide&) override { return VerifyCanShow(); }

 protected:
  virtual bool VerifyCanShow() const;
  const std::vector<Weak<PopupUILayer>>& popupLayers() const { return m_popupLayers; }

 private:
  void UpdateVisibility();

  const Weak<BaseLayerElement> m_target;
  std::vector<Weak<PopupUILayer>> m_popupLayers;
};

// Only while a popup asks for it: the counters stay up.
class TopBarPopupHudHider final : public PopupHudHider {
 public:
  using PopupHudHider::PopupHudHider;

 protected:
  bool VerifyCanShow() const override;
};

}  // namespace mirrowen

#pragma once

#include <vector>

#include "engine/Component.h"
#include "ui/framework/IUIControllerComponent.h"

namespace mirrowen {

class PopupUILayer;

// Puts an effect, such as the dark, on all that lies behind the popups while one of them asks for it: the
// animator's value "Active" says so. The counters on top stay clear of it, unless popups lie on popups: then
// only the foremost is. Weak devices go without.
class MoravelUICameraEffectController final : public Component, public IUIControllerComponent {
 public:
  static const ComponentType Type;

  Weak<Animator> m_effectAnimator;

  void Initialize(MoravelUIController& controller) override;
  void OnSortLayers() override { place(); }
  // From the moment on at which somebody asks for it, until it has faded.
  bool isSeen() const;
  // Takes the effect away, and brings it back as it was.
  void InstantHide();
  void InstantShow();

 private:
  void UpdateState();
  void place();

  Weak<MoravelUIController> m_uiController;
  std::vector<Weak<PopupUILayer>> m_popupUiLayers;
  bool m_wasActive = false;
  bool m_postEffectSupported = true;
};

}  // namespace mirrowen

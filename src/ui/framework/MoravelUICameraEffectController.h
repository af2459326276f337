#pragma once

#include <vector>

#include "engine/Component.h"
#include "ui/framework/IUIControllerComponent.h"

namespace engine {
class Animator;
struct ComponentType;
}  // namespace engine

namespace mirrowen {

class PopupUILayer;

// Puts an effect, such as a blur, on all that lies behind the popups while one of them darkens the screen:
// the animator's value "Active" says so. Weak devices go without.
class MoravelUICameraEffectController final : public Component, public IUIControllerComponent {
 public:
  static const ComponentType Type;

  Weak<Animator> m_effectAnimator;

  void Initialize(MoravelUIController& controller) override;
  // Takes the effect away, and brings it back as it was.
  void InstantHide();
  void InstantShow();

 private:
  void UpdateState();

  std::vector<Weak<PopupUILayer>> m_popupUiLayers;
  bool m_wasActive = false;
  bool m_postEffectSupported = true;
};

}  // namespace mirrowen

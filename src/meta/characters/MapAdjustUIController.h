#pragma once

#include <vector>

#include "engine/Component.h"
#include "foundation/Engine.h"
#include "ui/framework/IUIControllerComponent.h"

namespace mirrowen {

class PopupUILayer;

// Lets the people of the town stand still while it lies in the dark behind a popup. In talks they are seen.
class MapAdjustUIController final : public Component, public IUIControllerComponent {
 public:
  static const ComponentType Type;

  void Initialize(MoravelUIController& controller) override;

 private:
  void UpdateState();

  std::vector<Weak<PopupUILayer>> m_popupUiLayers;
};

}  // namespace mirrowen

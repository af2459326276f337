#include "ui/framework/MoravelLoadingScreenController.h"

#include "engine/canvas/Canvas.h"

namespace mirrowen {

COMPONENT_TYPE(LoadingScreen, AnimatedLayerElement, ())
COMPONENT_TYPE(MoravelLoadingScreenController, MoravelUIController, (m_templateDefaultLoadingScreen))

constinit const UILayerDefinition MoravelLoadingScreenController::LayerLoadingScreens{
    "Loading Screens", UILayerPurpose::Screen, 750, false};

void LoadingScreen::beginShow() {
  letTouchesThrough(false);
  AnimatedLayerElement::beginShow();
}

void LoadingScreen::letTouchesThrough(bool isOnItsWay) {
  if (auto* group = object().find<CanvasGroup>()) group->m_blocksTouches = !isOnItsWay;
}

void MoravelLoadingScreenController::CreateDefaultLayers() {
  // For what goes wrong during the start.
  CreateLayer(DefaultLayers::Popups);
  BaseUILayer& layer = CreateLayer(LayerLoadingScreens);
  layer.onShow.add(*this, [this](IUiShowHide& shown) {
    rootCanvas().object().setActive(true);
    onShow.raise(shown);
  });
  layer.onShown.add(*this, [this](IUiShowHide& shown) { onShown.raise(shown); });
  layer.onHide.add(*this, [this](IUiShowHide& hidden) { onHide.raise(hidden); });
  layer.onHidden.add(*this, [this](IUiShowHide& hidden) {
    rootCanvas().object().setActive(false);
    onHidden.raise(hidden);
  });
}

void MoravelLoadingScreenController::DoInitialize() {
  ShowAllLayers();
  if (!m_templateDefaultLoadingScreen) return;
  m_defaultLoadingScreen = m_templateDefaultLoadingScreen.instantiate(layer().object());
  layer().AddElement(*m_defaultLoadingScreen);
  m_defaultLoadingScreen->Show();
}

LoadingScreen* MoravelLoadingScreenController::currentLoadingScreen() const {
  return m_customLoadingScreen ? m_customLoadingScreen.get() : m_defaultLoadingScreen.get();
}

void MoravelLoadingScreenController::SetCustomLoadingScreen(LoadingScreen* screen) {
  if (m_customLoadingScreen) {
    m_customLoadingScreen->object().destroy();
    if (m_defaultLoadingScreen) {
      if (std::exchange(m_isDefaultAside, false)) layer().AddElement(*m_defaultLoadingScreen);
      m_defaultLoadingScreen->Show();
    }
  }
  m_customLoadingScreen = screen;
  if (!screen) return;
  layer().AddElement(*screen);
  screen->Show();
  if (!m_defaultLoadingScreen) return;
  m_defaultLoadingScreen->Hide();
  // Else it would come back with the layer.
  if (isVisible()) return;
  layer().RemoveElement(*m_defaultLoadingScreen);
  m_isDefaultAside = true;
}

}  // namespace mirrowen

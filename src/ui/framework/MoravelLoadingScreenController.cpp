#include "ui/framework/MoravelLoadingScreenController.h"

#include "engine/canvas/Canvas.h"

namespace mirrowen {

COMPONENT_TYPE(LoadingScreen, AnimatedLayerElement, ())
COMPONENT_TYPE(MoravelLoadingScreenController, MoravelUIController, (m_TemplateDefaultLoadingScreen))

constinit const UILayerDefinition MoravelLoadingScreenController::LayerLoadingScreens{
    "Loading Screens", UILayerPurpose::Screen, 750, false};

void MoravelLoadingScreenController::CreateDefaultLayers() {
  // For what goes wrong during the start.
  CreateLayer(DefaultLayers::Popups);
  BaseUILayer& layer = CreateLayer(LayerLoadingScreens);
  layer.OnShow.add(*this, [this](IUiShowHide& shown) {
    rootCanvas().object().setActive(true);
    OnShow.raise(shown);
  });
  layer.OnShown.add(*this, [this](IUiShowHide& shown) { OnShown.raise(shown); });
  layer.OnHide.add(*this, [this](IUiShowHide& hidden) { OnHide.raise(hidden); });
  layer.OnHidden.add(*this, [this](IUiShowHide& hidden) {
    rootCanvas().object().setActive(false);
    OnHidden.raise(hidden);
  });
}

void MoravelLoadingScreenController::DoInitialize() {
  ShowAllLayers();
  if (!m_TemplateDefaultLoadingScreen) return;
  m_DefaultLoadingScreen = m_TemplateDefaultLoadingScreen.instantiate(layer().object());
  layer().AddElement(*m_DefaultLoadingScreen);
  m_DefaultLoadingScreen->Show();
}

LoadingScreen* MoravelLoadingScreenController::currentLoadingScreen() const {
  return m_CustomLoadingScreen ? m_CustomLoadingScreen.get() : m_DefaultLoadingScreen.get();
}

void MoravelLoadingScreenController::SetCustomLoadingScreen(LoadingScreen* screen) {
  if (m_CustomLoadingScreen) {
    m_CustomLoadingScreen->object().destroy();
    if (m_DefaultLoadingScreen) m_DefaultLoadingScreen->Show();
  }
  m_CustomLoadingScreen = screen;
  if (!screen) return;
  layer().AddElement(*screen);
  screen->Show();
  if (m_DefaultLoadingScreen) m_DefaultLoadingScreen->Hide();
}

}  // namespace mirrowen

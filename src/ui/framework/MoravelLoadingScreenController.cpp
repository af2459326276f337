/*
 * Runs the loading screen as a UI controller with layers of its own, and offers free coroutines
 * that raise it, move its bar and take it down. They find the controller through Injection and
 * wait frame by frame on the state of its layer, and they tell the LoadingScreenMonitor when the
 * screen is up and when it starts to go. A custom screen replaces the default one until the load
 * ends: hideLoadingScreen drops it once nothing of the layer is visible any more.
 */
#include "ui/framework/MoravelLoadingScreenController.h"

#include "engine/World.h"
#include "engine/canvas/Canvas.h"
#include "foundation/Injection.h"
#include "ui/framework/LoadingScreenMonitor.h"

namespace mirrowen {

COMPONENT_TYPE(LoadingScreen, AnimatedLayerElement, ())
COMPONENT_TYPE(MoravelLoadingScreenController, MoravelUIController, (m_templateDefaultLoadingScreen))

constinit const UILayerDefinition MoravelLoadingScreenController::LayerLoadingScreens{
    "Loading Screens", UILayerPurpose::Screen, 750, false};

// The last hide let touches through, so they have to be blocked anew before the base class starts
// the show.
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
  // The canvas is on before listeners of onShow run, and already off when those of onHidden do.
  // These handlers exist before DoInitialize shows the layers, so the first show passes through
  // them as well.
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
  // Without a template there is no default screen, so currentLoadingScreen may return null and its
  // callers check for that.
  if (!m_templateDefaultLoadingScreen) return;
  m_defaultLoadingScreen = m_templateDefaultLoadingScreen.instantiate(layer().object());
  layer().AddElement(*m_defaultLoadingScreen);
  m_defaultLoadingScreen->Show();
}

LoadingScreen* MoravelLoadingScreenController::currentLoadingScreen() const {
  return customLoadingScreen() ? customLoadingScreen() : defaultLoadingScreen();
}

void MoravelLoadingScreenController::SetCustomLoadingScreen(LoadingScreen* screen) {
  if (m_customLoadingScreen) {
    m_customLoadingScreen->object().destroy();
    if (m_defaultLoadingScreen) {
      // The flag tells whether the default screen was taken out of the layer, so it is added again
      // only in that case and never twice.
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

static LoadingScreen* shownScreen() {
  return Injection::Need<MoravelLoadingScreenController>().currentLoadingScreen();
}

void showLoadingProgress(float progress) {
  if (LoadingScreen* screen = shownScreen()) screen->SetProgress(progress);
}

Async<> showLoadingScreen() {
  auto& loading = Injection::Need<MoravelLoadingScreenController>();
  // One that is about to go stays, since it is no longer full.
  if (LoadingScreen* screen = shownScreen()) screen->Restart();
  // A layer that is shown already is not waited for, and the monitor is not told a second time.
  if (loading.isShown()) co_return;
  loading.ShowLoadingScreen();
  while (!loading.isThere()) co_await Injection::Need<World>().nextFrame;
  Injection::Need<LoadingScreenMonitor>().LoadingScreenDisplayed();
}

Async<> fadeLoadingScreen() {
  auto& loading = Injection::Need<MoravelLoadingScreenController>();
  if (!loading.isVisible()) co_return;
  Injection::Need<LoadingScreenMonitor>().LoadingScreenHidden();
  // A screen may hold the fade back until isFull, so it is told first that the load is complete.
  // The loop below asks for the current screen anew each frame, because it can be swapped or
  // destroyed meanwhile.
  showLoadingProgress(1);
  World& world = Injection::Need<World>();
  while (shownScreen() && !shownScreen()->isFull()) co_await world.nextFrame;
  loading.HideLoadingScreen();
  co_await world.nextFrame;
}

Async<> hideLoadingScreen() {
  auto& loading = Injection::Need<MoravelLoadingScreenController>();
  if (!loading.isVisible()) co_return;
  co_await fadeLoadingScreen();
  World& world = Injection::Need<World>();
  while (loading.isVisible()) co_await world.nextFrame;
  // Comes after the wait, since it destroys the custom screen, which would otherwise vanish in the
  // middle of its fade.
  loading.SetCustomLoadingScreen(nullptr);
}

}  // namespace mirrowen

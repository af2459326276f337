#pragma once

#include "engine/Async.h"
#include "engine/ComponentType.h"
#include "engine/assets/Template.h"
#include "ui/framework/AnimatedLayerElement.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/framework/MoravelUIController.h"
#include "ui/framework/UILayerDefinition.h"

namespace mirrowen {

class LoadingScreen : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  // How far the load has come, from 0 to 1, for those that tell. Only a full one goes away.
  virtual void SetProgress(float /*progress*/) {}
  virtual bool isFull() const { return true; }
  virtual void Restart() {}

 protected:
  // It is to be seen from the first frame on.
  bool deactivateOnPlace() const override { return false; }
  // What is behind it can be touched while it still fades.
  void OnBeforeHideWait() override { letTouchesThrough(true); }
  void beginShow() override;

 private:
  void letTouchesThrough(bool isOnItsWay);
};

// The root of a screen of its own, in front of all others, for what the player sees while the game loads. It
// is up from its first moment on, and switched off altogether while it is hidden.
class MoravelLoadingScreenController final : public MoravelUIController {
 public:
  static const ComponentType Type;
  static const UILayerDefinition LayerLoadingScreens;

  // Of the layer that holds the loading screens.
  Event<IUiShowHide&> onShow, onShown, onHide, onHidden;

  TemplateOf<LoadingScreen> m_templateDefaultLoadingScreen;

  void ShowLoadingScreen() { ShowAllLayers(); }
  void HideLoadingScreen() { HideAllLayers(); }
  bool isShown() const { return layer().isShown(); }
  bool isVisible() const { return layer().isVisible(); }
  // Nothing else can be seen any more.
  bool isThere() const { return layer().state() == UiShowHideState::Shown; }

  // Shows it in place of the default one, for one load. Null goes back to the default one.
  void SetCustomLoadingScreen(LoadingScreen* screen);
  LoadingScreen* defaultLoadingScreen() const { return m_defaultLoadingScreen.get(); }
  LoadingScreen* customLoadingScreen() const { return m_customLoadingScreen.get(); }
  // The custom one where there is one.
  LoadingScreen* currentLoadingScreen() const;

 protected:
  void CreateDefaultLayers() override;
  void DoInitialize() override;

 private:
  BaseUILayer& layer() const { return *GetLayer(LayerLoadingScreens); }

  Weak<LoadingScreen> m_defaultLoadingScreen, m_customLoadingScreen;
  bool m_isDefaultAside = false;
};

// Puts the bar of the loading screen to its place, from 0 to 1.
void showLoadingProgress(float progress);
// Brings the loading screen up, with an empty bar, or takes it away.
Async<> showLoadingScreen();
Async<> hideLoadingScreen();
// Ends with the first frame that shows what is behind it: from then on the player can touch that.
Async<> fadeLoadingScreen();

}  // namespace mirrowen

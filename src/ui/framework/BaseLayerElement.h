#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/SceneObject.h"
#include "ui/framework/IUiShowHide.h"

namespace mirrowen {

// A piece of the screen that stands in a layer: a popup, a button of the HUD, a whole board. Callers ask it
// to Show, Hide or Close and listen to its events; how it comes and goes is its own business.
//
// A closed element leaves its layer, and its listeners are done with. Closing one that is still on its way in
// waits until it is there; a hide asked meanwhile waits too. Elements below this one that stand in no layer
// of their own are its children.
class BaseLayerElement : public Component, public IUiShowHide {
 public:
  static const ComponentType Type;

  bool m_destroyOnClose = false;

  Event<BaseLayerElement&> onClosed, onDestroyedCallback;
  // An interceptor kept it from coming or going.
  Event<IUiShowHide&> onShowIntent, onHideIntent;

  // Closing while it hides for the last time.
  UiShowHideState state() const override;
  // Also while it is still on its way in.
  bool isToClose() const { return m_closing; }
  void Show() override;
  void Hide() override;
  void Close();
  Async<> CloseAsync();

  // Begins its life anew, out of sight, in a layer or another element.
  void Place(IUiShowHide* parent);
  IUiShowHide* parent() const { return m_parent.get(); }
  const std::vector<Weak<BaseLayerElement>>& children() const { return m_children; }

  // Both are asked before the element comes or goes, until one of them refuses.
  void RegisterInterceptor(IUiShowHideInterceptor& interceptor);
  void UnregisterInterceptor(IUiShowHideInterceptor& interceptor);

  // The component of the element's object that a caller is after, or null.
  template <class T>
  T* GetContext() const {
    return object().find<T>();
  }

 protected:
  // What derived elements fill in. The motion in and out ends with CompleteShow and CompleteHide; by default
  // it takes no time.
  virtual void DoPlace() {}
  virtual void DoShow() { CompleteShow(); }
  virtual void DoCompleteShow() {}
  virtual void DoHide() { CompleteHide(); }
  // Also on the way to its close.
  virtual void DoCompleteHide() {}
  virtual void DoCompleteClose() {}

  void CompleteShow();
  void CompleteHide();
  void CompleteClose();

  virtual bool deactivateOnPlace() const { return true; }
  // One that stays on has something to show when it is hidden, too.
  virtual bool deactivateOnHide() const { return true; }
  // Switches the object on, then DoShow.
  virtual void beginShow();
  virtual void beginHide() { DoHide(); }

  void onDestroyed() override;

 private:
  bool isAllowed(bool (IUiShowHideInterceptor::*question)(IUiShowHide&));
  // While it leaves, it takes touches and does nothing with them.
  void setInteractable(bool interactable);

  Weak<IUiShowHide> m_parent;
  std::vector<Weak<BaseLayerElement>> m_children;
  std::vector<Weak<IUiShowHideInterceptor>> m_showHideInterceptors;
  UiShowHideState m_state = UiShowHideState::None;
  bool m_closing = false, m_queuedHide = false;
};

}  // namespace mirrowen

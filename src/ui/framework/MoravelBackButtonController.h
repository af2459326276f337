#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"
#include "ui/framework/IUIControllerComponent.h"

namespace mirrowen {

class PopupBase;

// While one of these says so, the back key does nothing.
class IBackButtonInterceptor {
 public:
  virtual bool ShouldInterceptBackButton() = 0;

 protected:
  ~IBackButtonInterceptor() = default;
};

// May take the back key before any popup does.
class IBackButtonHook {
 public:
  // Block goes before all that Use.
  enum class Action : int32_t { None, Use, Block };

  virtual Action DesiredAction() const = 0;
  virtual void InvokeHook() = 0;

 protected:
  ~IBackButtonHook() = default;
};

// Something else than a popup that the back key closes.
class IBackButtonClosable {
 public:
  virtual void Close() = 0;

 protected:
  ~IBackButtonClosable() = default;
};

// The back key passes over a popup with this beside it, and over those below it in its layer.
class IBackButtonIgnore {
 protected:
  ~IBackButtonIgnore() = default;
};

// The phone's back key, or Escape, closes what the player expects: the topmost popup, in the way that its own
// close button does.
class MoravelBackButtonController final : public Component, public IUIControllerComponent {
 public:
  static const ComponentType Type;
  // Null where no screen of the game is shown.
  static MoravelBackButtonController* Current();

  // With the component that it was used on.
  Event<Component&> onBackButtonUsed;
  Event<> onBackButtonNoTargetUsed;

  void Initialize(MoravelUIController& controller) override;
  void RegisterHook(IBackButtonHook& hook);
  void UnregisterHook(IBackButtonHook& hook);
  void EvaluateBackButton();

 private:
  bool invokeHook();
  void EvaluateBackButtonForPopup(PopupBase& popup);

  Weak<MoravelUIController> m_uiController;
  std::vector<Weak<IBackButtonInterceptor>> m_backButtonInterceptors;
  std::vector<Weak<IBackButtonHook>> m_backButtonHooks;
};

}  // namespace mirrowen

#pragma once

#include <optional>

#include "engine/Async.h"
#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

enum class UiShowHideState : int32_t { None, Showing, Shown, Hiding, Hidden, Closing, Closed };

// Whatever comes and goes on the screen and takes its time about it: a popup, a counter, a whole layer.
class IUiShowHide {
 public:
  // On its way in, there, on its way out, gone.
  Event<IUiShowHide&> onShow, onShown, onHide, onHidden;

  virtual UiShowHideState state() const = 0;
  virtual void Show() = 0;
  virtual void Hide() = 0;

  // There, or on its way in.
  bool isShown() const;
  // Anything of it can be seen.
  bool isVisible() const;

  // To be awaited. Nobody waits for ever: the wait also ends when the element is closed or destroyed.
  Async<> ShowAsync();
  Async<> HideAsync();
  Async<> untilHidden();

 protected:
  ~IUiShowHide() = default;

  // Tell the listeners, then those who wait.
  void raiseShown();
  void raiseHidden();
  void endWaits();

 private:
  std::optional<AsyncSource<>> m_shown, m_hidden;
};

// Has a say in whether something may come or go.
class IUiShowHideInterceptor {
 public:
  virtual bool CanShow(IUiShowHide& item) = 0;
  virtual bool CanHide(IUiShowHide& /*item*/) { return true; }

 protected:
  ~IUiShowHideInterceptor() = default;
};

}  // namespace mirrowen

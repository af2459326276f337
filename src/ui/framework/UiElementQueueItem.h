#pragma once

#include "engine/Async.h"
#include "foundation/ExecutionQueue.h"

namespace mirrowen {

class IUiShowHide;

// A step that shows something on the screen and ends once it is gone again. Without an element it fails.
class UiElementQueueItem final : public AbstractQueueItem {
 public:
  explicit UiElementQueueItem(IUiShowHide* element) : m_element(element) {}

 protected:
  void Execute() override { endWith(show()); }

 private:
  Async<> show();

  const Weak<IUiShowHide> m_element;
};

// A step that waits until something has left the screen. It sends nobody away.
class UIHideQueueItem final : public AbstractQueueItem {
 public:
  explicit UIHideQueueItem(IUiShowHide& element) : m_element(&element) {}

 protected:
  void Execute() override { endWith(wait()); }

 private:
  Async<> wait();

  const Weak<IUiShowHide> m_element;
};

}  // namespace mirrowen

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

}  // namespace mirrowen

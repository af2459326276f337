#pragma once

#include "engine/World.h"
#include "foundation/ExecutionQueue.h"
#include "foundation/Injection.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// A step that shows a popup and ends once it is gone again. Cancelled, it closes it. Without a popup it
// fails.
template <class T>
class ShowPopupQueueItem : public AbstractQueueItem {
 public:
  explicit ShowPopupQueueItem(const Guid& source,
                              std::function<void(T&)> setup = {},
                              AutoUnloadRule unloadRule = AutoUnloadRule::UnloadOnClose,
                              const UILayerDefinition* layer = nullptr)
      : m_source(source), m_parameters(make<PopupInstanceParameters<T>>()) {
    m_parameters->SetupFunction = std::move(setup);
    m_parameters->UnloadRule = unloadRule;
    m_parameters->LayerDefinition = layer;
  }

 protected:
  virtual Ref<PopupInstance> ShowPopupInstance() {
    return Injection::Need<MoravelUIPopupController>().template ShowPopup<T>(m_source, m_parameters);
  }

  void Execute() override { endWith(show()); }
  void OnCancel() override {
    if (m_popup) m_popup->Dismiss();
  }

 private:
  Async<> show() {
    m_popup = ShowPopupInstance();
    while (isWanted()) {
      PopupBase* const popup = m_popup->instance();
      if (popup && popup->isVisible()) {
        co_await popup->untilHidden();  // what comes next is there at once
      } else {
        co_await Injection::Need<World>().nextFrame;
      }
    }
    End(std::exchange(m_popup, nullptr)->result() == ExecutionQueueResult::Fail
            ? ExecutionQueueResult::Fail
            : ExecutionQueueResult::Success);
  }

  // Also while it has to wait, is covered by another, or leaves. Once this step is cancelled, somebody else
  // may want it.
  bool isWanted() const {
    const PopupBase* const popup = m_popup->instance();
    if (popup && popup->isToClose()) return true;
    const bool hasToWait = m_popup->ShowIntention() && m_popup->State() == PopupInstanceState::Idle;
    return (m_popup->IsActive() || hasToWait) && !isCancelled();
  }

  const Guid m_source;
  const Ref<PopupInstanceParameters<T>> m_parameters;
  Ref<PopupInstance> m_popup;
};

}  // namespace mirrowen

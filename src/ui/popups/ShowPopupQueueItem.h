#pragma once

#include "engine/World.h"
#include "foundation/ExecutionQueue.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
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
  // Also null when there is no popup after all.
  virtual Ref<PopupInstance> ShowPopupInstance() {
    auto* popups = Injection::Get<MoravelUIPopupController>();
    return popups ? popups->template ShowPopup<T>(m_source, m_parameters) : nullptr;
  }

  void Execute() override { endWith(show()); }
  void OnCancel() override {
    if (m_popup) m_popup->Dismiss();
  }

 private:
  Async<> show() {
    m_popup = ShowPopupInstance();
    World& world = Injection::Need<World>();
    while (true) {
      while (m_popup && m_popup->isRunning()) co_await world.nextFrame;
      const Weak<PopupBase> popup = m_popup ? m_popup->instance() : nullptr;
      if (!popup) {
        Log::Error("There is no popup to show");
        co_return End(ExecutionQueueResult::Fail);
      }
      if (isCancelled()) {
        if (!m_popup->ShowIntention()) popup->Close();  // else somebody has wanted it since
        break;
      }
      // It may have to wait for others, also when it was there before.
      const auto waits = [&] {
        return popup->state() == UiShowHideState::None ||
               (m_popup->ShowIntention() && m_popup->State() == PopupInstanceState::Idle);
      };
      while (popup && waits()) co_await world.nextFrame;
      while (popup && popup->state() != UiShowHideState::Closed) {
        co_await popup->untilHidden();
        // Another popup may only have covered it.
        while (popup && popup->state() == UiShowHideState::Hidden) co_await world.nextFrame;
      }
      // One that was on its way out when it was wanted comes back.
      if (isCancelled() || !m_popup->IsActive()) break;
      co_await world.nextFrame;
    }
    m_popup.reset();
    End();
  }

  const Guid m_source;
  const Ref<PopupInstanceParameters<T>> m_parameters;
  Ref<PopupInstance> m_popup;
};

}  // namespace mirrowen

/*
 * Decides what a press of the back button does and stops at the first taker. A press goes past the
 * services' focus check, the interceptors, the hooks, the top popup of each popup layer and at
 * last a closable below the root canvas. Initialize has to run before EvaluateBackButton, which
 * reads m_uiController.
 */
#include "ui/framework/MoravelBackButtonController.h"

#include <algorithm>
#include <string_view>

#include "engine/ComponentType.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "services/ServiceManager.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/PopupBase.h"
#include "ui/framework/PopupUILayer.h"

namespace mirrowen {

COMPONENT_TYPE(MoravelBackButtonController, Component, ())

// What the close button of a popup may call on it.
static constexpr std::string_view closeMethods[] = {
    "Close", "OnCloseButton", "OnCloseButtonClick", "OnCloseButtonClicked", "OnQuitButton", "OnCancel"};

MoravelBackButtonController* MoravelBackButtonController::Current() {
  const auto* screen = Injection::Get<OstrelUIController>();
  return screen ? screen->object().findBelow<MoravelBackButtonController>() : nullptr;
}

void MoravelBackButtonController::Initialize(MoravelUIController& controller) {
  m_uiController = &controller;
  for (IBackButtonInterceptor* interceptor : controller.object().findAllBelow<IBackButtonInterceptor>()) {
    m_backButtonInterceptors.emplace_back(interceptor);
  }
  Injection::Need<Stage>().back.add(*this, [this] {
    const auto intercepts = [](const auto& i) { return i && i->ShouldInterceptBackButton(); };
    // What lies over the game then has a way back of its own.
    const auto* services = Injection::Get<ServiceManager>();
    if (services && services->isFocusTaken()) return;
    if (std::ranges::none_of(m_backButtonInterceptors, intercepts)) {
      EvaluateBackButton();
    }
  });
}

void MoravelBackButtonController::RegisterHook(IBackButtonHook& hook) {
  // Registering twice leaves one entry, moved to the end, which matters for the order in
  // invokeHook.
  UnregisterHook(hook);
  m_backButtonHooks.emplace_back(&hook);
}

void MoravelBackButtonController::UnregisterHook(IBackButtonHook& hook) {
  std::erase_if(m_backButtonHooks, [&](const auto& known) { return !known || known == &hook; });
}

// Picks the first hook that wants something, unless a later one answers Block, which wins and ends
// the search. If the hooks answer None, another action and Block in turn, the second is chosen at
// first, then the third, and only the third is invoked.
bool MoravelBackButtonController::invokeHook() {
  IBackButtonHook* chosen = nullptr;
  for (const Weak<IBackButtonHook>& hook : m_backButtonHooks) {
    const auto action = hook ? hook->DesiredAction() : IBackButtonHook::Action::None;
    if (action == IBackButtonHook::Action::None) continue;
    if (!chosen || action == IBackButtonHook::Action::Block) chosen = hook.get();
    if (action == IBackButtonHook::Action::Block) break;
  }
  // Called after the loop, so that a hook may unregister itself in it without upsetting the walk.
  if (chosen) chosen->InvokeHook();
  return chosen;
}

void MoravelBackButtonController::EvaluateBackButton() {
  if (invokeHook()) return;
  const auto& layers = m_uiController->GetLayers();
  // Goes from the last layer to the first. One popup is looked at per layer, so one with
  // IBackButtonIgnore also keeps the button from those under it in its layer. The popup found uses
  // up the press, even if nothing comes of it.
  for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
    auto* popups = dynamic_cast<PopupUILayer*>(*layer);
    PopupBase* popup = popups ? popups->topPopup() : nullptr;
    if (popup && !popup->object().find<IBackButtonIgnore>()) return EvaluateBackButtonForPopup(*popup);
  }
  if (auto* closable = m_uiController->rootCanvas().object().findBelow<IBackButtonClosable>()) {
    onBackButtonUsed.raise(dynamic_cast<Component&>(*closable));
    return closable->Close();
  }
  onBackButtonNoTargetUsed.raise();
}

void MoravelBackButtonController::EvaluateBackButtonForPopup(PopupBase& popup) {
  if (popup.state() != UiShowHideState::Shown) {
    Log::MessageRelease("Ignoring back button as the popup is transitioning. Current popup " +
                        popup.object().name +
                        ", state: " + std::string(enumName<UiShowHideState>(int32_t(popup.state()))));
    return;
  }
  for (const Button* button : popup.object().findAllBelow<Button>()) {
    for (const ComponentCall& call : button->m_calls) {
      const bool closes =
          std::find(std::begin(closeMethods), std::end(closeMethods), call.method) != std::end(closeMethods);
      if (call.target != &popup || !closes) continue;
      // A copy, since listeners or the close itself may destroy the button that holds the call.
      // Just this call runs, not the button's others.
      const ComponentCall close = call;
      onBackButtonUsed.raise(popup);
      // A failure in the popup's own handler must not leave it standing, so a plain Close follows.
      try {
        return close();
      } catch (const std::exception& error) {
        Log::Exception("The popup " + popup.object().name + " can't close in its own way", error);
        return popup.Close();
      }
    }
  }
}

}  // namespace mirrowen

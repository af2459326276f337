#pragma once

#include "foundation/EventDispatcher.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

// The question was answered, or closed without an answer. On the shell's bus.
struct NotificationsPopupCancelledEvent : IEvent {};

// Asks whether the game may call the player back.
class NotificationPermissionsPopupHandler final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // The buttons.
  void OnConfirmClicked() { answer(true); }
  void OnCancelClicked() { answer(false); }

 protected:
  void DoCompleteClose() override;

 private:
  void answer(bool mayCall);
};

}  // namespace mirrowen

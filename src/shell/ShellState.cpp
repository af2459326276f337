/*
 * Runs the work of a step as a coroutine: its end completes the state, while an exception is
 * logged and shown in a popup on the loading screen. Closing that popup leads, one frame later, to
 * TryAgain, which subclasses may override.
 */
#include "shell/ShellState.h"

#include "engine/Hash.h"
#include "engine/TypeName.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "shell/StartScreens.h"

namespace mirrowen {

Async<> ShellState::run() {
  try {
    co_await Work();
    EndState();
  } catch (const std::exception& error) {
    Log::Exception("While in " + typeName(typeid(*this)), error);
    offerRetry(error.what());
  }
}

void ShellState::offerRetry(const std::string& reason) {
  BootstrapPopupBase::ShowPopupOnLoadingScreen<StartErrorPopup>(
      guidOfPath("templates/StartErrorPopup"),
      [this, reason, self = Weak<ShellState>(this)](StartErrorPopup& popup) {
        // The popup may outlive the state, so the weak handle is checked first.
        popup.Initialise(reason, [this, self] {
          if (self) (void)tryAgainOnceClosed();
        });
      });
}

// What fails at once could not be told beside the last popup.
Async<> ShellState::tryAgainOnceClosed() {
  co_await Injection::Need<World>().nextFrame;
  TryAgain();
}

}  // namespace mirrowen

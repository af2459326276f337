/*
 * Drives a popup that signs the player in where needed, runs a request and closes itself once that
 * has succeeded. DoShow makes the first attempt; a login comes back through OnLoginSuccess into
 * TryToReconnect, which is also where the button and the timed repeats arrive. SetState turns each
 * step into what is visible. Init has to run before DoShow, which already uses the retry to choose
 * its path. untilConnected wraps all of this for a coroutine.
 */
#include "meta/popups/ServerConnectionRequiredPopup.h"

#include <filesystem>

#include "engine/ComponentType.h"
#include "engine/Device.h"
#include "engine/Hash.h"
#include "engine/Tween.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "services/IAuthenticationService.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "ui/localisation/LocTextField.h"

namespace mirrowen {

SCREEN_TYPE(ServerConnectionRequiredPopup,
            BootstrapPopupBase,
            (title,
             offlineTitle,
             accountDeletedTitle,
             deviceFullTitle,
             retryButton,
             message,
             connectingMessage,
             accountDeletedMessage,
             deviceFullMessage),
            (TryToReconnect))

void ServerConnectionRequiredPopup::Init(std::function<Ref<IServiceRequest>()> retry,
                                         std::function<void()> restored) {
  Log::MessageRelease("FontMaterialBug::ServerConnectionRequiredPopup:Init");
  m_onConnectionRetry = std::move(retry);
  m_onConnectionRestored = std::move(restored);
  // The caller hears of it from onClosed, so it doesn't matter which path has called Close.
  onClosed.set(*this, [this](BaseLayerElement&) {
    Log::MessageRelease("FontMaterialBug::ServerConnectionRequiredPopup:OnFullyClosed");
    if (m_onConnectionRestored) m_onConnectionRestored();
  });
}

void ServerConnectionRequiredPopup::DoShow() {
  BootstrapPopupBase::DoShow();
  const auto* signIn = IServiceManager::Find<IAuthenticationService>();
  m_isAuthenticated = signIn && signIn->GetLoggedInUser();
  auto* callbacks = IServiceManager::Find<IAuthenticationServiceCallbacks>();
  if (!m_isAuthenticated && callbacks) {
    // Has to be in place before TryToReconnect starts a sign-in: the handler in signIn deals with
    // errors, and a success goes on only through this event.
    callbacks->onLoginSuccess.set(*this, [this](const auto&) { OnLoginSuccess(); });
  }
  TryToReconnect();
  // Not with a retry of the caller's: an answer from the server alone would close the popup while
  // that request is still to be made.
  if (m_isAuthenticated && !m_onConnectionRetry) listenForServer();
}

void ServerConnectionRequiredPopup::OnLoginSuccess() {
  if (auto* callbacks = IServiceManager::Find<IAuthenticationServiceCallbacks>()) {
    callbacks->onLoginSuccess.remove(*this);
  }
  m_isAuthenticated = true;
  TryToReconnect();
}

void ServerConnectionRequiredPopup::TryToReconnect() {
  if (!m_isAuthenticated) return signIn();
  SetState(ConnectionState::GettingServerTime);
  // The caller's request goes first. Without one, or when it returns null, the server's time is
  // asked for; when there is no service for that either, the button stays.
  Ref<IServiceRequest> request = m_onConnectionRetry ? m_onConnectionRetry() : nullptr;
  auto* time = IServiceManager::Find<IServerTimeService>();
  if (!request && time) request = time->RefreshServerTime();
  if (!request) return SetState(ConnectionState::WaitingOnRetry);
  request->OnGenericComplete(*this, [this](IServiceRequest& done) {
    if (done.isSuccess()) return Close();
    // The button returns first, because tryAgainSoon may then put the connecting message over it.
    SetState(ConnectionState::WaitingOnRetry);
    tryAgainSoon(done.error());
  });
}

void ServerConnectionRequiredPopup::signIn() {
  auto* service = IServiceManager::Find<IAuthenticationService>();
  if (!service) return SetState(ConnectionState::WaitingOnRetry);
  SetState(ConnectionState::Authenticating);
  service->RetryLogin()->OnComplete(*this, [this](ServiceRequest<User>& request) {
    const ServiceError& error = request.error();
    // DuplicateRequest only means that this attempt came too soon, so the former reason is kept.
    // If lastError came in as Authentication_PendingAccountDeletion, the popup still shows the
    // deleted account after such an answer.
    if (error.frameworkError != FrameworkError::DuplicateRequest) lastError = error.frameworkError;
    const bool isDeleted = lastError == FrameworkError::Authentication_PendingAccountDeletion;
    SetState(isDeleted ? ConnectionState::AccountDeleted : ConnectionState::WaitingOnRetry);
    if (!isDeleted) tryAgainSoon(error);
  });
}

void ServerConnectionRequiredPopup::tryAgainSoon(const ServiceError& error) {
  // Only a popup that is fully shown repeats by itself. An answer that comes earlier leaves the
  // button to the player.
  const bool isTapped = state() == UiShowHideState::Shown;
  if (!isTapped || error.frameworkError != FrameworkError::DuplicateRequest) return;
  SetState(ConnectionState::Authenticating);
  // Unscaled, so a stopped game clock doesn't hold it up. Another DuplicateRequest leads back
  // here, which repeats the attempt every half second or so until it is accepted.
  tweenWait(world(), *this, 0.5f)->unscaled().completed.add(*this, [this] { TryToReconnect(); });
}

// Rarely enough for a tap to get through at once, mostly.
void ServerConnectionRequiredPopup::listenForServer() {
  tweenWait(world(), *this, 8)->unscaled().completed.add(*this, [this] {
    auto* time = IServiceManager::Find<IServerTimeService>();
    if (!time || !isShown()) return;
    // The next wait begins only after a failed answer, so requests of this chain don't overlap.
    // The popup may close during the wait or the request; both checks then end the chain.
    time->RefreshServerTime()->OnComplete(*this, [this](const auto& request) {
      if (isShown()) request.isSuccess() ? Close() : listenForServer();
    });
  });
}

// The backend of this machine needs some room, too.
static bool isDeviceFull() {
  const auto* device = Injection::Get<Device>();
  if (!device) return false;
  std::error_code ignored;  // then there seems to be room
  // With an error_code, a failed query doesn't throw but fills each member with the largest value,
  // so the comparison below is false.
  const std::filesystem::space_info space = std::filesystem::space(device->dataFolder, ignored);
  return space.capacity > 0 && space.available < 65536;  // not every disk tells its size
}

// Exactly one of the four messages is active after this. The button is there only in
// WaitingOnRetry, which keeps a tap from starting a second request beside a running one. The disk
// is looked at anew on each call, except while signing in or for a deleted account.
void ServerConnectionRequiredPopup::SetState(ConnectionState state) {
  const bool connects = state == ConnectionState::Authenticating;
  const bool isDeleted = state == ConnectionState::AccountDeleted;
  const bool isFull = !connects && !isDeleted && isDeviceFull();
  retryButton->object().setActive(state == ConnectionState::WaitingOnRetry);
  message->object().setActive(!connects && !isDeleted && !isFull);
  deviceFullMessage->object().setActive(isFull);
  connectingMessage->object().setActive(connects);
  accountDeletedMessage->object().setActive(isDeleted);
  title->m_locText = isDeleted ? accountDeletedTitle : isFull ? deviceFullTitle : offlineTitle;
  title->UpdateText();
}

Async<> untilConnected(std::function<Ref<IServiceRequest>()> retry, FrameworkError lastError) {
  // The coroutine goes on only when answer is called, which Init receives as `restored`. The inner
  // callback copies what it needs and so doesn't depend on when it runs.
  co_await reply<bool>([&](auto answer) {
    // Also before there is any content.
    BootstrapPopupBase::ShowPopupOnLoadingScreen<ServerConnectionRequiredPopup>(
        guidOfPath("templates/ServerConnectionRequiredPopup"),
        [retry, lastError, answer](ServerConnectionRequiredPopup& popup) {
          popup.lastError = lastError;
          popup.Init(retry, [answer] { answer(true); });
        });
  });
}

}  // namespace mirrowen

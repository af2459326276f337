#pragma once

#include "engine/Async.h"
#include "services/ServiceRequest.h"
#include "ui/localisation/EngineLocTextReference.h"
#include "ui/popups/BootstrapPopupBase.h"

namespace mirrowen {

class LocTextField;

// Stands in the way until the game has reached its backend again: signs in, then does what its caller waits
// for. When that fails, the player may have it tried again. Where only the connection is missing, it goes by
// itself once that is back.
class ServerConnectionRequiredPopup final : public BootstrapPopupBase {
 public:
  static const ComponentType Type;
  // The start with cloud saves never goes on with local data alone.
  static constexpr bool IsOfflinePlayAllowed = false;

  Weak<Button> retryButton;
  Weak<Label> message, connectingMessage, accountDeletedMessage, deviceFullMessage;
  Weak<LocTextField> title;
  EngineLocTextReference offlineTitle, accountDeletedTitle, deviceFullTitle;

  // `retry` makes the request that has to succeed; without one it is that for the server's time. `restored`
  // runs once the popup has gone.
  void Init(std::function<Ref<IServiceRequest>()> retry, std::function<void()> restored);
  // What the last sign-in has failed with. Too soon after it there is no other.
  FrameworkError lastError = FrameworkError::None;
  // Also the button.
  void TryToReconnect();

 protected:
  void DoShow() override;

 private:
  enum class ConnectionState { None, Authenticating, GettingServerTime, WaitingOnRetry, AccountDeleted };

  void SetState(ConnectionState state);
  void signIn();
  void OnLoginSuccess();
  // The server may be asked only every few seconds. A tap that comes sooner counts as soon as it may.
  void tryAgainSoon(const ServiceError& error);
  void listenForServer();

  std::function<Ref<IServiceRequest>()> m_onConnectionRetry;
  std::function<void()> m_onConnectionRestored;
  bool m_isAuthenticated = false;
};

// Shows it on the loading screen, until there is a connection and the request has succeeded.
Async<> untilConnected(std::function<Ref<IServiceRequest>()> retry = {},
                       FrameworkError lastError = FrameworkError::None);

}  // namespace mirrowen

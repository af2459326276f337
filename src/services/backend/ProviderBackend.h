#pragma once

#include <optional>

#include "services/AbstractProvider.h"
#include "services/IAuthenticationService.h"
#include "services/backend/BackendClient.h"
#include "services/backend/SequentialRequestService.h"

namespace mirrowen {

class Backend_AuthenticationService;
class Backend_CommunityGoalService;
class Backend_PlayerDataService;
class Backend_ServerTimeService;
class Backend_TitleDataService;

// The player's account on the backend.
struct BackendUser : User {
  std::string masterAccountId;  // the same as the provider's id
  // What the backend calls the player where it speaks of one game.
  std::string titlePlayerAccountId;
  std::string entityType;
  std::optional<DateTime> lastLoggedInAt;  // before this time
  bool isNewlyCreated = false;
  // By which the account can be found again from another device; none where only devices lead to it.
  AuthenticationMethod outsideSignIn = AuthenticationMethod::None;
};

// The game's own backend: accounts, time, configuration, player data, cloud saves, leaderboards, events.
class ProviderBackend final : public AbstractProvider {
 public:
  // `file` is where the backend keeps all it knows; installs that share it meet.
  ProviderBackend(ServiceManager& manager, const std::filesystem::path& file, Json configuration);
  // With assets/backend.json; without a file it has one of its own.
  ProviderBackend(ServiceManager& manager, const std::filesystem::path& file);
  ~ProviderBackend() override;

  void Initialize() override;
  void Update() override;

  // Null before the first sign-in of this run.
  const BackendUser* loggedInUser() const { return m_loggedInUser ? &*m_loggedInUser : nullptr; }
  bool hasLoggedInThisSession() const { return m_loggedInUser.has_value(); }
  bool hasAttemptedLoginThisSession = false;

  // A refusal that time cures, one that no repetition does, and one that a new sign-in does.
  static bool IsThrottlingErrorCode(const ServiceError& error);
  static bool IsNeverRetryRequestErrorCode(const ServiceError& error);
  static bool IsErrorRequiringReauthentication(const ServiceError& error);

  // For its services.
  BackendClient& client() { return *m_client; }
  SequentialRequestService& sequentialRequests() { return *m_sequentialRequests; }
  // Under which the device keeps the id that it signs in with: each file that somebody has chosen knows it by
  // another one.
  std::string deviceKey = StorageKeys::DeviceId;
  void setLoggedInUser(BackendUser user, const Json& loginData);
  void setOutsideSignIn(AuthenticationMethod method) { m_loggedInUser->outsideSignIn = method; }
  // What the last sign-in brought along.
  const Json& loginCombinedInfo() const { return m_loginCombinedInfo; }
  // Whatever the backend answers tells the time, too.
  void OnSuccessfulResponse(const BackendResult& result);
  // Signs in again, quietly, if that may help.
  void ConnectionIssueDetected(FrameworkError error);

 private:
  const Ref<BackendClient> m_client;
  const Ref<SequentialRequestService> m_sequentialRequests;
  const Ref<Backend_AuthenticationService> m_authenticationService;
  const Ref<Backend_ServerTimeService> m_serverTimeService;
  const Ref<Backend_TitleDataService> m_titleDataService;
  const Ref<Backend_PlayerDataService> m_playerDataService;
  const Ref<Backend_CommunityGoalService> m_communityGoalService;
  std::optional<BackendUser> m_loggedInUser;
  Json m_loginCombinedInfo;
};

}  // namespace mirrowen

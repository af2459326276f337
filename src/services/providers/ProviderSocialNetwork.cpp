/*
 * Signs players in to the social network through the backend and keeps the token that comes back.
 * Login checks whether a sign-in may begin and hands its request to the coroutine login, which
 * calls the backend, checks the answer, has keepToken store it and settles the request. The user
 * who is signed in lives in the provider; the service itself holds the last parameters and the
 * flag that lets only one sign-in run at a time. Without a ProviderBackend the request fails at
 * once.
 */
#include "services/providers/ProviderSocialNetwork.h"

#include "engine/Guid.h"
#include "foundation/Log.h"
#include "services/IAuthenticationService.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {
namespace {

class SocialNetwork_AuthenticationService final : public ServiceBase<ProviderSocialNetwork>,
                                                  public IAuthenticationService {
 public:
  using ServiceBase::ServiceBase;

  Request<User> Login(const AuthenticationParameters& parameters) override;
  Request<User> RetryLogin() override {
    // Passes a copy, since Login assigns to this very member while its parameter is a reference.
    return Login(AuthenticationParameters(m_lastUsedAuthenticationParameters));
  }
  Request<bool> Logout() override;
  bool IsLoggedIn() const override { return m_provider.loggedInUser.has_value(); }
  // Points into the provider's optional, so Logout or a new limited Login makes the pointer
  // invalid. Null while nobody is signed in.
  const User* GetLoggedInUser() const override {
    return m_provider.loggedInUser ? &*m_provider.loggedInUser : nullptr;
  }
  void SetEnvironment(const IEnvironmentConfig&) override {}
  std::optional<DateTime> lastLoggedInAt() const override { return {}; }

 private:
  Async<> login(bool isLimited, Request<User> request);
  void keepToken(const std::string& userId, const std::string& token, bool isLimited);

  AuthenticationParameters m_lastUsedAuthenticationParameters;
  bool m_isAttemptingToLogIn = false;
};

Request<User> SocialNetwork_AuthenticationService::Login(const AuthenticationParameters& parameters) {
  const Request<User> request = CreateServiceRequest<User>();
  if (!m_provider.serviceManager().GetProvider<ProviderBackend>()) {
    request->RaiseError(FrameworkError::NotInitialised);
    return request;
  }
  // Comes before the parameters are remembered, so a refused call doesn't change what RetryLogin
  // repeats.
  if (m_isAttemptingToLogIn) {
    request->RaiseError(FrameworkError::DuplicateRequest);
    return request;
  }
  m_lastUsedAuthenticationParameters = parameters;
  const bool isLimited = parameters.method == AuthenticationMethod::SocialNetworkLimited;
  // A limited sign-in always starts afresh.
  if (isLimited) m_provider.loggedInUser.reset();
  // A full sign-in is content with the user who is there, even one from a limited sign-in, and
  // doesn't call the backend.
  if (m_provider.loggedInUser) {
    Log::MessageRelease("The player is signed in to the social network already");
    request->RaiseSuccess(*m_provider.loggedInUser);
  } else {
    (void)login(isLimited, request);
  }
  return request;
}

// The network vouches for its members where the backend can ask it.
Async<> SocialNetwork_AuthenticationService::login(bool isLimited, Request<User> request) {
  Log::MessageRelease(isLimited ? "Signing in to the social network, limited"
                                : "Signing in to the social network");
  // Set before the wait below, during which other calls of Login can come in.
  m_isAttemptingToLogIn = true;
  m_provider.serviceManager().setFocusTaken(true);
  // New for each attempt. The backend has to send it back, which ties the answer to this call.
  const std::string nonce = Guid::unique().toString();
  Json call = Json::object();
  call.set("Name", m_provider.member);
  call.set("IsLimited", isLimited);
  call.set("Nonce", nonce);
  const BackendResult result =
      co_await m_provider.serviceManager().GetProvider<ProviderBackend>()->client().Call("SocialNetworkLogin",
                                                                                         std::move(call));
  // Both are undone before the answer is judged, so a failure doesn't leave the focus taken or
  // block the next attempt.
  m_provider.serviceManager().setFocusTaken(false);
  m_isAttemptingToLogIn = false;
  std::string reason;
  if (result.error) {
    // An empty member stands for a player who refuses, so the backend's own message is replaced.
    reason = m_provider.member.empty() ? "Cancelled" : result.error->message;
  } else if (result.data["Nonce"].text() != nonce) {
    reason = "The answer belongs to another sign-in";
  }
  if (!reason.empty()) {
    Log::MessageRelease("The sign-in to the social network failed: " + reason);
    // All failures of this coroutine carry the same code; only the reason tells them apart.
    request->RaiseError({FrameworkError::Cancelled, reason, 0, {}});
    co_return;
  }
  const std::string userId = result.data["UserId"].text();
  // Stored before success is raised, so whoever hears of it finds the token in the storage.
  keepToken(userId, result.data["Token"].text(), isLimited);
  m_provider.loggedInUser = SocialNetworkUser{{userId, "SNUser"}, isLimited};
  request->RaiseSuccess(*m_provider.loggedInUser);
}

void SocialNetwork_AuthenticationService::keepToken(const std::string& userId,
                                                    const std::string& token,
                                                    bool isLimited) {
  ProviderStorage& storage = m_provider.storage();
  // A limited sign-in leaves the access token as it was, while a full one empties the limited
  // token below. The flag tells which kind came last.
  if (!isLimited) storage.Set(StorageKeys::SocialNetworkAccessToken, token);
  storage.Set(StorageKeys::SocialNetworkLimitedAuthenticationToken, isLimited ? token : std::string());
  storage.Set(StorageKeys::SocialNetworkId, userId);
  storage.Set(StorageKeys::IsSocialNetworkLoginLimited, isLimited);
  storage.Save();
}

// Empties both tokens but leaves the network id and the limited flag in the storage. The backend
// isn't called.
Request<bool> SocialNetwork_AuthenticationService::Logout() {
  m_provider.loggedInUser.reset();
  m_provider.storage().Set(StorageKeys::SocialNetworkAccessToken, "");
  m_provider.storage().Set(StorageKeys::SocialNetworkLimitedAuthenticationToken, "");
  m_provider.storage().Save();
  return succeededRequest(false);
}

}  // namespace

void ProviderSocialNetwork::Initialize() {
  AbstractProvider::Initialize();
  RegisterService<IAuthenticationService>(make<SocialNetwork_AuthenticationService>(*this), true);
}

}  // namespace mirrowen

/*
 * Answers for seven outside services from within the process: calls are met with constants or with
 * a few flags held in memory, and nothing is sent or saved. Initialize makes one object for each
 * interface and registers it there. The objects share no state, so a login in one has no effect on
 * the others. Requests succeed at once, so a flow of the game that waits for one can go on to its
 * end.
 */
#include "services/providers/ProviderDummy.h"

#include "services/IAdvertisingService.h"
#include "services/IConsentManagementService.h"
#include "services/IDeepLinkService.h"
#include "services/IPlayerSupportService.h"

namespace mirrowen {
namespace {

class Dummy_AdvertisingService final : public AbstractService, public IAdvertisingService {
 public:
  void InitialiseSdk() override { m_isInitialised = true; }
  bool IsInitialized() const override { return m_isInitialised; }
  void DisplayDebugger() override {}
  void InitialiseRewardedAds() override {}
  // Loading is done as soon as it is asked for. ShowRewardedAd doesn't take the flag back, so one
  // load makes the ad count as ready from then on.
  void LoadRewardedAd() override { m_isRewardedAdReady = true; }
  std::string GetMostRecentLoadedAdNetwork() const override { return "DummyAdNetwork"; }
  std::string GetMostRecentLoadedAdCreativeId() const override { return "DummyAdCreativeId"; }
  bool IsRewardedAdReady() const override { return m_isRewardedAdReady; }
  bool HasAdTrackingPermissionsSet() const override { return m_hasAdTrackingPermissions; }
  // The permission is granted without a question to the player; until then
  // HasAdTrackingPermissionsSet is false.
  Async<> RequestAdTrackingPermission() override {
    m_hasAdTrackingPermissions = true;
    co_return;
  }
  // Asks neither for InitialiseSdk nor for a loaded ad: each show succeeds with an ad that was
  // dismissed, under the same names that the two getters give.
  Request<MoravelAdInfoAndEndState> ShowRewardedAd(const Ref<Object>&) override {
    return succeededRequest<MoravelAdInfoAndEndState>({RewardedAdEndState::Dismissed,
                                                       GetMostRecentLoadedAdNetwork(),
                                                       GetMostRecentLoadedAdCreativeId(),
                                                       0});
  }

 private:
  bool m_isInitialised = false, m_isRewardedAdReady = false, m_hasAdTrackingPermissions = false;
};

// Whoever logs in becomes the same fixed user. The optional is the whole state: filled by Login,
// emptied by Logout.
class Dummy_AuthenticationService final : public AbstractService, public IAuthenticationService {
 public:
  Request<User> Login(const AuthenticationParameters&) override {
    m_loggedInUser = User{"DummyProvider", "DummyUser"};
    return succeededRequest(*m_loggedInUser);
  }
  // Login doesn't look at its parameters, so empty ones will do, even if no login came before.
  Request<User> RetryLogin() override { return Login({}); }
  Request<bool> Logout() override {
    m_loggedInUser.reset();
    return succeededRequest(true);
  }
  bool IsLoggedIn() const override { return m_loggedInUser.has_value(); }
  // Points into the optional, so the pointer must not be used after Logout. Null while nobody is
  // logged in.
  const User* GetLoggedInUser() const override { return m_loggedInUser ? &*m_loggedInUser : nullptr; }
  void SetEnvironment(const IEnvironmentConfig&) override {}
  std::optional<DateTime> lastLoggedInAt() const override { return {}; }

 private:
  std::optional<User> m_loggedInUser;
};

class Dummy_ConsentManagementService final : public AbstractService, public IConsentManagementService {
 public:
  void ShowConsentIfRequired(const Object&, OnComplete onComplete) override {
    // Runs before ShowConsentIfRequired returns, so the caller has to be ready for the answer by
    // then. An empty callback is skipped.
    if (onComplete) onComplete({true, true, false});
  }
  void OnConsentAlreadyAsked() override {}
  std::optional<bool> IsConsentRequired() const override { return false; }
};

class Dummy_CrashReportingService final : public AbstractService, public ICrashReportingService {
 public:
  void SetBreadcrumb(const std::string&, const std::string&) override {}
  void StartMoment(const std::string&, const Parameters&) override {}
  void EndMoment(const std::string&, const Parameters&) override {}
};

class Dummy_EventTrackingService final : public AbstractService, public IEventTrackingService {
 public:
  Request<bool> SubmitEvent(const AnalyticsEventData&) override { return succeededRequest(true); }
};

class Dummy_PlayerSupportService final : public AbstractService, public IPlayerSupportService {
 public:
  void Login(const std::string&) override {}
  void NoteCallForHelp(Json) override {}
  int32_t unreadMessages() const override { return 0; }
};

class Dummy_DeepLinkService final : public AbstractService, public IDeepLinkService {
 public:
  std::string GetDeepLinkValue() const override { return {}; }
  std::string GetDeepLinkSubValue(int32_t) const override { return {}; }
  bool GetDeferredValue() const override { return false; }
  // Gives a reference, which is why the empty map is a member and not made in here: it has to
  // outlive the call.
  const std::map<std::string, std::string>& GetDeepLinkParameters() const override { return m_none; }

 private:
  const std::map<std::string, std::string> m_none{};
};

}  // namespace

// Makes new objects at each call, so no login and no loaded ad is carried over from earlier ones.
void ProviderDummy::Initialize() {
  AbstractProvider::Initialize();
  RegisterService<IAdvertisingService>(make<Dummy_AdvertisingService>(), true);
  RegisterService<IAuthenticationService>(make<Dummy_AuthenticationService>(), true);
  RegisterService<IConsentManagementService>(make<Dummy_ConsentManagementService>(), true);
  RegisterService<ICrashReportingService>(make<Dummy_CrashReportingService>(), true);
  RegisterService<IEventTrackingService>(make<Dummy_EventTrackingService>(), true);
  RegisterService<IPlayerSupportService>(make<Dummy_PlayerSupportService>(), true);
  RegisterService<IDeepLinkService>(make<Dummy_DeepLinkService>(), true);
}

}  // namespace mirrowen

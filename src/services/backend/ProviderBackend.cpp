/*
 * Builds the backend's client and services, registers them under their interfaces and spreads the
 * result of a sign-in among them. The configuration is read from files first, the constructor
 * makes the client and those services that the provider itself calls, and Initialize makes the
 * others. After a sign-in, setLoggedInUser stores user and login data, tells all services, and
 * then hands the data to those that load from it. The functions at the end sort errors by the
 * backend's codes, to tell whether a retry or a new sign-in makes sense.
 */
#include "services/backend/ProviderBackend.h"

#include <algorithm>
#include <iterator>

#include "engine/Files.h"
#include "foundation/Log.h"
#include "services/backend/Backend_AuthenticationService.h"
#include "services/backend/Backend_CloudModelStorageService.h"
#include "services/backend/Backend_CommunityGoalService.h"
#include "services/backend/Backend_EventTrackingService.h"
#include "services/backend/Backend_GiftLinkService.h"
#include "services/backend/Backend_LeaderboardService.h"
#include "services/backend/Backend_PlayerDataService.h"
#include "services/backend/Backend_PushNotificationService.h"
#include "services/backend/Backend_SegmentationService.h"
#include "services/backend/Backend_ServerTimeService.h"
#include "services/backend/Backend_SetLanguageService.h"
#include "services/backend/Backend_SocialProfileService.h"
#include "services/backend/Backend_TitleDataService.h"

namespace mirrowen {

// What the stand-in for the backend is configured with. A broken file is one that we have just edited.
static Json readConfiguration() {
  // A missing file counts as an empty object and is no error. One that can't be parsed, be it the
  // configuration or the schedules, leaves the whole configuration empty.
  try {
    Json configuration = Json::parse(readFile(assetPath("backend.json")).value_or("{}"));
    // The dates of events are written with the content.
    const Json schedules = Json::parse(readFile(programPath("Cms") / "schedules.json").value_or("{}"));
    // Works on a copy that is put back at the end. A configuration that lists "race" under
    // schedules gets the title data entry "liveOpSchedule:race", with what schedules.json holds
    // for race.
    Json titleData = configuration["titleData"];
    for (const Json& name : configuration["schedules"].elements()) {
      titleData.set("liveOpSchedule:" + name.text(), schedules[name.text()]);
    }
    configuration.set("titleData", std::move(titleData));
    return configuration;
  } catch (const std::exception& e) {
    Log::Exception("assets/backend.json can't be read.", e);
    return Json::object();
  }
}

ProviderBackend::ProviderBackend(ServiceManager& manager, const std::filesystem::path& file)
    : ProviderBackend(
          manager, file.empty() ? manager.dataFolder() / "backend.db" : file, readConfiguration()) {
  // The path is made absolute and normalized, so that "a/../x.db" and "x.db" lead to the same
  // device id. Without a chosen file the key stays as it is.
  if (!file.empty()) deviceKey += std::filesystem::absolute(file).lexically_normal().string();
}

// The services get a reference to a provider that is still under construction, and the lambda
// reads m_loggedInUser, which is constructed after the members listed here. Neither may be put to
// use before the constructor is done. The client is declared first and therefore exists before the
// services do.
ProviderBackend::ProviderBackend(ServiceManager& manager,
                                 const std::filesystem::path& file,
                                 Json configuration)
    : AbstractProvider(manager, "Backend"),
      m_client(make<BackendClient>(manager.clock(), manager.network(), file, std::move(configuration))),
      m_sequentialRequests(
          make<SequentialRequestService>(manager.clock(), [this] { return m_loggedInUser.has_value(); })),
      m_authenticationService(make<Backend_AuthenticationService>(*this)),
      m_serverTimeService(make<Backend_ServerTimeService>(*this)),
      m_titleDataService(make<Backend_TitleDataService>(*this)),
      m_playerDataService(make<Backend_PlayerDataService>(*this)),
      m_communityGoalService(make<Backend_CommunityGoalService>(*this)) {}

// Runs before the members are destroyed, so the client stops while the services are still there.
ProviderBackend::~ProviderBackend() { m_client->stop(); }

void ProviderBackend::Initialize() {
  AbstractProvider::Initialize();
  // One object stands behind all five account interfaces, so they share one state.
  RegisterService<IAuthenticationService>(m_authenticationService, true);
  RegisterService<IAuthenticationServiceCallbacks>(m_authenticationService, false);
  RegisterService<IIdentityLinkingService>(m_authenticationService, false);
  RegisterService<IAccountDeletionService>(m_authenticationService, false);
  RegisterService<IGameAccountTokenService>(m_authenticationService, false);
  RegisterService<IEventTrackingService>(make<Backend_EventTrackingService>(*this), true);
  RegisterService<ICloudModelStorageService>(make<Backend_CloudModelStorageService>(*this), true);
  RegisterService<IServerTimeService>(m_serverTimeService, true);
  RegisterService<ITitleDataService>(m_titleDataService, true);
  RegisterService<ISegmentationService>(make<Backend_SegmentationService>(*this), false);
  RegisterService<IPlayerDataService>(m_playerDataService, true);
  RegisterService<ISocialProfileService>(make<Backend_SocialProfileService>(*this), false);
  RegisterService<IPushNotificationService>(make<Backend_PushNotificationService>(*this), false);
  RegisterService<ILanguageService>(make<Backend_SetLanguageService>(*this), false);
  // Made once and registered twice, so that both interfaces reach the same leaderboards.
  const auto leaderboards = make<Backend_LeaderboardService>(*this);
  RegisterService<ILeaderboardService>(leaderboards, false);
  RegisterService<IRemoteLeaderboardService>(leaderboards, false);
  RegisterService<ICommunityGoalService>(m_communityGoalService, false);
  RegisterService<IGiftLinkService>(make<Backend_GiftLinkService>(*this), false);
  // Comes last, when the services that add sequential requests are registered.
  m_sequentialRequests->Start();
}

void ProviderBackend::Update() {
  m_client->Update();
  AbstractProvider::Update();
}

// The order matters. User and login data have to be in place before the services hear of the new
// identity, because some read them right then, as the social profile does. Player data, title data
// and community goals follow only after every service has been told.
void ProviderBackend::setLoggedInUser(BackendUser user, const Json& loginData) {
  m_loggedInUser = std::move(user);
  m_isOnline = true;
  m_loginCombinedInfo = loginData;
  // The cast is unchecked: whatever gets registered with this provider has to derive from
  // Backend_Service.
  for (const Ref<AbstractService>& service : services())
    static_cast<Backend_Service&>(*service).OnIdentityChanged();
  m_playerDataService->LoadFromLoginData(loginData["PlayerData"]);
  m_titleDataService->LoadFromLogin(loginData);
  m_communityGoalService->Login();
}

// An answer without a time leaves the server time as it was.
void ProviderBackend::OnSuccessfulResponse(const BackendResult& result) {
  if (result.serverTime) m_serverTimeService->SetServerTime(*result.serverTime);
}

// Does nothing before the first attempt to sign in, when there is none to repeat. After that, only
// a missing sign-in and a lost connection lead to a retry; other errors are left to whoever made
// the call.
void ProviderBackend::ConnectionIssueDetected(FrameworkError error) {
  if (!hasAttemptedLoginThisSession) return;
  if (error != FrameworkError::Authentication_NotLoggedIn && error != FrameworkError::NotConnected) return;
  m_authenticationService->RetryLogin();
}

// Compares the backend's own code, which HandleBackendError passes along, and not the framework's
// error, which is Unknown for many of them. The length of the list is deduced, so a code can be
// added without a count to adjust.
template <size_t count>
static bool isOneOf(const int32_t (&codes)[count], const ServiceError& error) {
  return std::find(std::begin(codes), std::end(codes), error.providerCode) != std::end(codes);
}

// Shares no code with the other two lists, so an error found here is neither hopeless nor a matter
// of signing in.
bool ProviderBackend::IsThrottlingErrorCode(const ServiceError& error) {
  static constexpr int32_t codes[] = {1127, 1130, 1131, 1133, 1199, 1214, 1287, 1342, 1392};
  return isOneOf(codes, error);
}

bool ProviderBackend::IsNeverRetryRequestErrorCode(const ServiceError& error) {
  static constexpr int32_t codes[] = {
      1000, 1001, 1002, 1004, 1039, 1071, 1074, 1089, 1144, 1191, 1295, 1298, 1322, 1347, 1372};
  return isOneOf(codes, error);
}

// Code 1074 is also among those never to be retried, so both functions say yes to it: the order in
// which a caller asks them decides what happens. The other four are found only here.
bool ProviderBackend::IsErrorRequiringReauthentication(const ServiceError& error) {
  static constexpr int32_t codes[] = {1074, 1100, 1243, 1328, 1336};
  return isOneOf(codes, error);
}

}  // namespace mirrowen

/*
 * Builds the service layer, signs the player in and lets a script play the world outside. The
 * constructor maps the environment and the ServiceManager, registers the providers, initializes
 * and enables them, and then joins them to the world's frames, the incoming links and the content
 * network. signIn tries the login and, if that fails, once more; each success comes back through
 * handleLogin, which hands the backend's news to the features and the crash log. Obey takes one
 * spoken wish apart and passes it to the provider or service that it concerns.
 */
#include "shell/GameServices.h"

#include <algorithm>
#include <charconv>

#include "delivery/ContentNetwork.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/TimeText.h"
#include "engine/World.h"
#include "foundation/BuildSettings.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelSettings.h"
#include "meta/DeepLinks.h"
#include "meta/popups/ServerConnectionRequiredPopup.h"
#include "services/AnalyticsEvents.h"
#include "services/IAuthenticationService.h"
#include "services/IDeepLinkService.h"
#include "services/ILanguageService.h"
#include "services/ILeaderboardService.h"
#include "services/IPlayerSupportService.h"
#include "services/IPushNotificationService.h"
#include "services/IServerTimeService.h"
#include "services/Providers.h"
#include "services/ServiceManager.h"
#include "services/backend/Backend_PushNotificationService.h"
#include "services/backend/Backend_TitleDataService.h"
#include "services/backend/Backend_TitleDataWrapper.h"
#include "services/backend/ProviderBackend.h"
#include "services/providers/ProviderAdMediation.h"
#include "services/providers/ProviderAttribution.h"
#include "services/providers/ProviderEngine.h"
#include "services/providers/ProviderSocialNetwork.h"
#include "services/providers/ProviderSupport.h"
#include "shell/CrashLogController.h"
#include "state/environment/EnvironmentModel.h"
#include "state/features/FeatureModel.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

// Gives the services their turn in each frame.
class ServiceManagerUpdateBehaviour final : public Component {
 protected:
  void update() override { Injection::Need<ServiceManager>().Update(); }
};

GameServices::GameServices(App& app)
    : m_manager(make<ServiceManager>(Ref<const Clock>(Injection::Get<Clock>()),
                                     Injection::Need<Device>().dataFolder)) {
  const auto& settings = Injection::Need<MoravelSettings>();
  const auto environment =
      make<EnvironmentModel>(Json::parse(readFile(assetPath("environments.json")).value_or("[]")), settings);
  Injection::Map<EnvironmentModel>(environment);
  Injection::Map<IEnvironmentConfig>(environment);

  Injection::Map<ServiceManager>(m_manager);
  Injection::Map<IServiceManager>(m_manager);
  registerProviders(*m_manager, settings.GetText("backend.file"));
  // The game stands still while a service has the screen.
  m_manager->Initialize([&world = app.world()](bool isTaken) { world.time.scale = isTaken ? 0 : 1; });
  // The player has tapped a notification.
  if (app.launchLink.starts_with("wrenmoor://deeplink"))
    m_manager->GetProvider<ProviderEngine>()->setLaunchNotification(std::exchange(app.launchLink, {}));
  // The environment is set, and noted for crash reports, after Initialize and before Enable, so
  // that it is known when the services begin their work.
  m_manager->aggregates.authentication.SetEnvironment(*environment);
  m_manager->aggregates.crashReporting.SetBreadcrumb("ServerEnvironment", environment->environmentId());
  m_manager->aggregates.crashReporting.SetBreadcrumb("BuildTimestamp", BuildSettings::buildTimestamp);
  // The cast is unchecked: it holds as long as the service registered for ITitleDataService is the
  // backend's.
  auto& titleData = static_cast<Backend_TitleDataService&>(*m_manager->GetService<ITitleDataService>());
  Injection::Map<ITitleDataProvider>(titleData.wrapper());
  m_manager->Enable();
  app.world().root().createChild("ServiceManager").add<ServiceManagerUpdateBehaviour>();
  // A link that comes before the town, or between two, waits for the next.
  const auto open = [&app](const std::string& link) {
    auto* links = Injection::Get<DeepLinkManager>();
    // One link is kept at most: without a DeepLinkManager a second one overwrites the first. Both
    // sources come through here, the app's own links and those the IDeepLinkService reports.
    links ? links->HandleDeepLink(link) : void(app.launchLink = link);
  };
  app.linkOpened.add(*this, open);
  auto& arrivals = *m_manager->GetService<IDeepLinkService>();
  arrivals.onDeepLinkValueReceived.add(*this, [open, &arrivals](const std::string& value) {
    // A friend's invitation comes with the gift's id beside it.
    open(value == "friends" ? MakeDeepLink("giftlinks", "add", "id", arrivals.GetDeepLinkSubValue(1))
                            : value);
  });

  const std::string published = settings.GetText("delivery.folder", programPath("net").string());
  // With an error code is_directory answers false instead of throwing, so a folder that can't be
  // looked at gets the warning as well.
  std::error_code unreadable;
  if (!std::filesystem::is_directory(published, unreadable))
    Log::Warning("There is no folder " + published + ", so nothing is published for the game");
  m_network = make<ContentNetwork>(Injection::Need<Clock>(), m_manager->downloads(), published);
  Injection::Map<ContentNetwork>(m_network);
  Injection::Map<IPictureNetwork>(m_network);
  // Can't come earlier: setConnection writes into m_network, which is null until the lines above.
  setConnection(settings.GetText("backend.connection", "online"));
  m_manager->GetProvider<ProviderAdMediation>()->library().isConsentRequired =
      settings.GetBool("terms.required", true);
}

GameServices::~GameServices() = default;

// How they are said.
static constexpr std::pair<std::string_view, const char*> wishes[] = {
    {"connection", "connection offline"},
    {"title", "title NAME=VALUE"},
    {"score", "score NAME=5"},
    {"leaderboard", "leaderboard NAME"},
    {"message", "message TYPE ID"},
    {"token", "token TEXT"},
    {"support", "support answer"},
    {"attribution", "attribution LINK DETAIL"},
    {"conversion", "conversion TEXT"}};

bool GameServices::Obey(const std::string& verb, const std::string& rest) {
  // Just an unknown verb gives false. A known one with bad words is answered with an error in the
  // log and still gives true, for it was meant for this class.
  const auto wish = std::ranges::find(wishes, verb, &std::pair<std::string_view, const char*>::first);
  if (wish == std::end(wishes)) return false;
  const std::string name = rest.substr(0, rest.find('='));
  // "lanternNight=70" gives the name "lanternNight" and the value "70". Without a '=' the name is
  // the whole text, and min keeps substr from starting beyond the end, which would throw; the
  // value is then empty.
  const std::string value = rest.substr(std::min(name.size() + 1, rest.size()));
  const std::string firstWord = rest.substr(0, rest.find(' '));
  const std::string secondWord = rest.substr(std::min(firstWord.size() + 1, rest.size()));
  const char* const end = value.data() + value.size();
  int32_t points = 0;
  // The digits must reach the end of the value, so "7a" is refused: from_chars stops at the 'a'.
  const bool isNumber = !value.empty() && std::from_chars(value.data(), end, points).ptr == end;
  const auto pushMessages = [&]() -> Backend_PushNotificationService& {
    return static_cast<Backend_PushNotificationService&>(*m_manager->GetService<IPushNotificationService>());
  };
  // name == rest tells that no '=' was said. "title NAME=" passes, and sets an empty text. A
  // second word is asked for with message alone; attribution may do without.
  if (rest.empty() || (verb == "title" && name == rest) || (verb == "score" && !isNumber) ||
      (verb == "message" && secondWord.empty())) {
    Log::Error(std::string("It is \"") + wish->second + "\", not \"" + verb + ' ' + rest + '"');
  } else if (verb == "connection") {
    setConnection(rest);
  } else if (verb == "title") {
    (void)setTitleData(name, value);
  } else if (verb == "token") {
    pushMessages().OnTokenReceived(rest);
  } else if (verb == "message") {
    pushMessages().OnMessageReceived(rest, {{"notificationType", firstWord}, {"notificationId", secondWord}});
  } else if (verb == "attribution") {
    m_manager->GetProvider<ProviderAttribution>()->OnDeepLinkReceived(
        {.value = firstWord, .parameters = {{"deep_link_sub1", secondWord}}});
  } else if (verb == "conversion") {
    m_manager->GetProvider<ProviderAttribution>()->OnConversionDataSuccess(rest);
  } else if (verb == "support") {
    if (!m_manager->GetProvider<ProviderSupport>()->Hear(rest)) {
      Log::Error(
          "What can happen in a talk with support is answer, conversationStart, conversationReopened or "
          "messageAdd, but not " +
          rest);
      return true;
    }
    const int32_t unread = m_manager->GetService<IPlayerSupportService>()->unreadMessages();
    Log::MessageRelease("The talk with support goes on: " + rest +
                        ". Answers to be read: " + std::to_string(unread));
  } else if (verb == "score") {
    m_manager->GetService<IRemoteLeaderboardService>()->SetScore(name, points);
    Log::MessageRelease("The player has " + value + " points more on " + name);
  } else {
    // Only leaderboard is left here. A new entry in wishes needs a branch of its own above, or its
    // text ends up as a leaderboard's name.
    listLeaderboard(name);
  }
  return true;
}

void GameServices::listLeaderboard(const std::string& name) {
  const auto loading = m_manager->GetService<IRemoteLeaderboardService>()->LoadLeaderboard(name);
  loading->OnComplete(*this, [name](ServiceRequest<Ref<ILeaderboard>>& loaded) {
    if (loaded.isError()) return Log::Error("The leaderboard can't be loaded: " + loaded.error().ToString());
    const std::vector<LeaderboardEntry>& entries = loaded.GetResponseData()->GetEntries();
    if (entries.empty()) Log::MessageRelease("Nobody has points on " + name);
    for (const LeaderboardEntry& entry : entries) {
      // Ranks count from 0 and are shown from 1, so rank 0 reads as 1. A player without a name
      // appears under their id.
      Log::MessageRelease(entry.leaderboardId + " " + std::to_string(entry.rank + 1) + ": " +
                          (entry.playerName.empty() ? entry.playerId : entry.playerName) + " has " +
                          std::to_string(entry.score));
    }
  });
}

// As whoever runs the backend would do it.
Async<> GameServices::setTitleData(std::string key, std::string value) {
  // Obey doesn't wait for this coroutine, and its strings may be gone when the backend answers. So
  // key and value are taken as copies, which live in the coroutine until it ends.
  Json call = Json::object();
  call.set("Key", key);
  call.set("Value", value);
  const BackendResult result =
      co_await m_manager->GetProvider<ProviderBackend>()->client().Call("SetTitleData", std::move(call));
  if (result.error) {
    Log::Error("The backend doesn't hear of " + key + ": " + result.error->message);
    co_return;
  }
  // The title data has to be fetched again before the FeatureModel is updated, or it would still
  // work with the old texts.
  co_await answerOf(m_manager->GetService<ITitleDataService>()->FetchTitleData());
  Injection::Need<FeatureModel>().UpdateTitleData();
  Log::MessageRelease("The backend tells all players that " + key + " is \"" + value + '"');
  // For "feature_Store-Feature" the prefix of 8 characters goes, and the feature "Store-Feature"
  // is written out as it stands after the update.
  constexpr std::string_view feature = "feature_";
  if (key.starts_with(feature))
    Log::MessageRelease(FeatureModel::GetFeature(key.substr(feature.size()))->ToString());
}

void GameServices::setConnection(const std::string& connection) {
  BackendConnection& backend = m_manager->GetProvider<ProviderBackend>()->client().connection;
  // parse writes straight into the client's connection, so the backend has it first; the content
  // network and the advertisements follow below, to see the same world. A word that parse refuses
  // leaves those two as they were.
  if (!BackendConnection::parse(connection, backend)) {
    Log::Error("There is no connection \"" + connection +
               "\", but online, offline, failing, slow and muddled, and seconds after it: slow 2.5");
    return;
  }
  m_network->connection = backend;
  m_manager->GetProvider<ProviderAdMediation>()->library().hasConnection =
      backend.state == BackendConnection::State::Online;
  Log::MessageRelease("The connection is " + connection);
}

Async<> GameServices::signIn() {
  // Stops before a login is tried. With an account that can't be read, the steps below could end
  // in making a new one.
  if (m_manager->storage().isUnreadable()) {
    throw std::runtime_error("The account on this device can't be read. Please start the game again");
  }
  // Added before the first login, so that handleLogin hears of it, and of later ones too.
  m_manager->GetService<IAuthenticationServiceCallbacks>()->onLoginSuccess.add(
      *this, [this](const auto&) { handleLogin(); });
  auto* authentication = m_manager->GetService<IAuthenticationService>();
  Request<User> login = co_await answerOf(authentication->Login({}));
  if (login->isError()) {
    AuthenticationParameters parameters;
    if (login->error().frameworkError == FrameworkError::Authentication_AccountNotFound) {
      Log::MessageRelease("There is no account yet: a new one is made");
      parameters.canCreateNewAccount = true;
    } else if (login->error().frameworkError == FrameworkError::IdentityLink_InvalidToken) {
      // The player has taken back what they allowed the social network.
      parameters.method = AuthenticationMethod::DeviceId;
      auto* network = m_manager->GetProvider<ProviderSocialNetwork>();
      if (network) network->GetService<IAuthenticationService>()->Logout();
    }
    // Any error leads to this second try, with the parameters unchanged if neither case above
    // applied. There is no third here: what fails again goes to untilConnected.
    login = co_await answerOf(authentication->Login(parameters));
  }
  track(BackendAuthenticationLogin{login->isSuccess()});
  if (login->isError()) co_await untilConnected({}, login->error().frameworkError);
}

// Each sign-in may have brought news, and the backend may have forgotten what it was told.
void GameServices::handleLogin() {
  const auto time = m_manager->GetService<IServerTimeService>()->GetServerTime();
  const auto& titleData = Injection::Need<ITitleDataProvider>().GetAllTitleData();
  Log::MessageRelease("Signed in to the backend, where it is " + toIsoText(time.value_or(DateTime())) +
                      ", with " + std::to_string(titleData.size()) + " texts of title data");
  const BackendUser* user = m_manager->GetProvider<ProviderBackend>()->loggedInUser();
  m_manager->aggregates.crashReporting.SetBreadcrumb("BackendMasterId",
                                                     user ? user->masterAccountId : "NO VALID USER");
  // The features and the crash log's rules both draw on title data, so each login has them look
  // again.
  Injection::Need<FeatureModel>().UpdateTitleData();
  Injection::Need<CrashLogController>().UpdateTitleDataRejectionRules();
  m_manager->GetService<IPushNotificationService>()->Register();
  // Null as long as no language has been selected; the backend then hears of none.
  if (const auto* language = Loc::selectedLanguage()) {
    m_manager->GetService<ILanguageService>()->SetLanguage(language->code);
  }
}

}  // namespace mirrowen

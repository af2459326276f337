/*
 * Runs the providers of the game together and checks what the outside services behind them would
 * have been told. A GameRun is one start of the game, and another one on the same folder is a
 * restart that finds the files of the first. The providers leave reports and notifications in
 * files there, which the tests read back, often after the run has ended. Ads and consent are moved
 * on with pass(), and the test of the social account uses two installs on one backend file
 * instead.
 */
#include "engine/Files.h"
#include "engine/Guid.h"
#include "services/AnalyticsEvents.h"
#include "services/BackendTest.h"
#include "services/IAdvertisingService.h"
#include "services/IConsentManagementService.h"
#include "services/IDeepLinkService.h"
#include "services/ILocalNotificationService.h"
#include "services/IPlayerSupportService.h"
#include "services/IServerTimeService.h"
#include "services/Providers.h"
#include "services/providers/ProviderAdMediation.h"
#include "services/providers/ProviderAttribution.h"
#include "services/providers/ProviderEngine.h"
#include "services/providers/ProviderSocialNetwork.h"
#include "services/providers/ProviderSupport.h"
#include "services/providers/ReportFile.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

// All providers of the game, as the shell has them.
class OutsideServicesTest : public testing::Test {
 protected:
  struct GameRun {
    // The order matters: the providers are registered first, then initialised, and enabled last.
    explicit GameRun(const std::filesystem::path& folder) : services(folder) {
      registerProviders(*services.manager);
      services.manager->Initialize({});
      services.manager->Enable();
    }
    // Does not check for null, so it is only for services that an enabled provider has. Where none
    // is expected, the manager is asked directly.
    template <class I>
    I& get() {
      return *services.manager->GetService<I>();
    }
    // The clock jumps once and two frames follow. What begins in these frames and takes time
    // itself needs another call.
    void pass(double seconds) {
      services.clock->advance(TimeSpan::fromSeconds(seconds));
      services.runFrames(2);
    }
    Services services;
  };
  // What the service would have been told, one line each.
  size_t count(const std::string& service, const std::string& text) {
    // A report that was never written counts as an empty one.
    const std::string report = readFile(folder.path / "Reports" / (service + ".jsonl")).value_or("");
    size_t found = 0;
    // Goes on one byte after the last match, so it counts occurrences and not lines.
    for (size_t at = 0; (at = report.find(text, at)) != report.npos; ++at) ++found;
    return found;
  }

  TemporaryFolder folder;
};

TEST_F(OutsideServicesTest, TheFirstProviderThatHasAServiceGivesIt) {
  GameRun game(folder.path);
  ServiceManager& manager = *game.services.manager;
  auto& backend = *manager.GetProvider<ProviderBackend>();
  auto& network = *manager.GetProvider<ProviderSocialNetwork>();
  EXPECT_EQ(&game.get<IAuthenticationService>(), backend.GetService<IAuthenticationService>());
  // The manager looks for the provider on every call, so switching one off takes effect at once.
  // Sign-in passes to the social network, while nobody else has the server time.
  backend.isEnabled = false;
  EXPECT_EQ(&game.get<IAuthenticationService>(), network.GetService<IAuthenticationService>());
  EXPECT_EQ(manager.GetService<IServerTimeService>(), nullptr);
}

TEST_F(OutsideServicesTest, NotificationsAreTakenBackByTheirSource) {
  LocalNotification daily{
      "daily", {2026, 1, 2}, "Good morning", "The kettle is on.", "morning", "quest-7", ""};
  {
    GameRun game(folder.path);
    auto& notifications = game.get<ILocalNotificationService>();
    notifications.ScheduleNotification(daily);
    // The same notification once more, with the same id but another source. Both are kept, and
    // clearing one source must not touch the other.
    daily.sourceId = "other";
    notifications.ScheduleNotification(daily);
  }
  GameRun game(folder.path);
  const std::string scheduled = readFile(folder.path / "notifications.json").value();
  // Channel and source of the notification come back as c and s in its link.
  EXPECT_NE(scheduled.find("wrenmoor://deeplink?c=morning&s=quest-7"), std::string::npos);
  // The notification comes from the run before, so its source has to be known from the file.
  game.get<ILocalNotificationService>().ClearNotificationsFromSource("quest-7");
  game.services.runFrames();
  const std::string rest = readFile(folder.path / "notifications.json").value();
  EXPECT_EQ(rest.find("quest-7"), std::string::npos);
  EXPECT_NE(rest.find("s=other"), std::string::npos);

  auto& engine = *game.services.manager->GetProvider<ProviderEngine>();
  EXPECT_EQ(game.get<ILocalNotificationService>().GetDeepLinkInfoForLaunchNotification(), "");
  engine.setLaunchNotification("wrenmoor://deeplink?c=a&s=b");
  // Only the part after the question mark is handed on.
  EXPECT_EQ(game.get<ILocalNotificationService>().GetDeepLinkInfoForLaunchNotification(), "c=a&s=b");
}

TEST_F(OutsideServicesTest, TheDeviceKeepsWhatWasScheduledBeforeThereWereChannels) {
  const std::filesystem::path file = folder.path / "notifications.json";
  // The earlier layout is a bare list. It has to become an object with channels and notifications
  // without losing its entry.
  replaceFile(file, R"([{ "id": 7, "time": "2096-01-02T00:00:00Z", "title": "Old", "data": "link" }])");
  for (int start = 0; start < 2; ++start) {
    GameRun game(folder.path);
    game.get<ILocalNotificationService>().ScheduleNotification({"a", {2096, 1, 2}, "New", "", "", "", ""});
    game.services.runFrames();
  }
  const Json device = Json::parse(*readFile(file));
  ASSERT_EQ(device["channels"].elements().size(), 1u);
  EXPECT_EQ(device["channels"].elements()[0]["importance"].integer(), 4);
  const std::vector<Json>& scheduled = device["notifications"].elements();
  // The old one and one "New" from each of the two starts. The channel, however, was made only
  // once.
  ASSERT_EQ(scheduled.size(), 3u);
  EXPECT_EQ(scheduled[0]["title"].text(), "Old");
  EXPECT_EQ(scheduled[2]["channel"], device["channels"].elements()[0]["id"]);
}

TEST_F(OutsideServicesTest, AdvertisersHearOfMilestonesOnly) {
  {
    GameRun game(folder.path);
    const auto tell = [&](auto event) {
      // Goes to all providers that listen and not only to the first, so one event can show up in
      // both the Attribution and the AppAnalytics report.
      game.services.manager->aggregates.eventTracking.SubmitEvent(AnalyticsEventData(std::move(event)));
    };
    // Gives 51 levels, from 1 to 51, and 31 game days, from 0 to 30. Only 11 and 13 of them are
    // passed on.
    for (int32_t i = 0; i <= 50; ++i) {
      tell(LevelUpEvent{i + 1});
      if (i <= 30) tell(GameDayCompletedEvent{i});
    }
    // Nine spendings hold two full groups of four, so the report comes twice and the ninth adds
    // nothing.
    for (int i = 0; i < 9; ++i) tell(CurrencySpentEvent{.context = "popup-energy-gems"});
    // Two equal rounds tell apart what is reported each time, the low balance and the price, from
    // what is reported once, the first purchase.
    for (int i = 0; i < 2; ++i) {
      tell(GemBalanceChangedEvent{8, 0});
      tell(IapSuccessEvent{{.localizedPrice = 4.99}});
    }
    // A revenue that is not a number is left out: of the two ads only the first is reported.
    for (const char* const revenue : {"0.012", "a lot"}) tell(AdWatchedEvent{.revenue = revenue});
  }
  EXPECT_EQ(count("Attribution", "Level"), 11u);
  EXPECT_EQ(count("Attribution", "Gameday"), 13u);
  EXPECT_EQ(count("Attribution", "Spentgems_energy_4times"), 2u);
  EXPECT_EQ(count("Attribution", "gems_under"), 2u);
  EXPECT_EQ(count("Attribution", "first_purchase"), 1u);
  EXPECT_EQ(count("Attribution", "\"revenue\":\"4.99\""), 2u);
  EXPECT_EQ(count("AppAnalytics", "\"value\":0.012"), 1u);
  EXPECT_EQ(count("AppAnalytics", "custom_ad_impression"), 1u);
}

TEST_F(OutsideServicesTest, ReportsCutLongTextsBetweenCharacters) {
  std::string bells;
  for (int i = 0; i < 1100; ++i) bells += "鐘";
  // The run ends with this statement, before the report is read. The sign takes three bytes in
  // UTF-8, so the text has 3,300 bytes. 1,024 whole signs are kept, which is 3,072 bytes: the
  // limit counts characters, and none is cut in two.
  GameRun(folder.path).services.manager->aggregates.crashReporting.SetBreadcrumb("Popup", bells);
  EXPECT_EQ(count("AppAnalytics", "鐘"), 1024u);
}

TEST_F(OutsideServicesTest, AnAnswerWaitsForWhoHasAsked) {
  GameRun game(folder.path);
  const auto unreadBy = [&](const std::string& player) {
    game.services.manager->UpdateUserId(player);
    return game.get<IPlayerSupportService>().unreadMessages();
  };
  // Also makes "first" the current player, to whom the answer below then belongs.
  EXPECT_EQ(unreadBy("first"), 0);
  game.services.manager->GetProvider<ProviderSupport>()->Hear("answer");
  // Changing the player must neither show the answer to the wrong one nor lose it: it is still
  // unread when "first" returns.
  EXPECT_EQ(unreadBy("second"), 0);
  EXPECT_EQ(unreadBy("first"), 1);
}

TEST_F(OutsideServicesTest, ADeepLinkTellsItsValue) {
  GameRun game(folder.path);
  auto& links = game.get<IDeepLinkService>();
  std::string heard;
  const auto listener = make<Object>();
  links.onDeepLinkValueReceived.add(*listener, [&](const std::string& value) { heard = value; });
  game.services.manager->GetProvider<ProviderAttribution>()->OnDeepLinkReceived(
      {DeepLinkEvent::Status::Found, "friends", false, {{"deep_link_sub1", "Mara"}}});
  EXPECT_EQ(heard, "friends");
  // The number is appended to "deep_link_sub" to find the entry. One that the link does not have
  // gives an empty text.
  EXPECT_EQ(links.GetDeepLinkSubValue(1), "Mara");
  EXPECT_EQ(links.GetDeepLinkSubValue(2), "");
}

TEST_F(OutsideServicesTest, AnAdIsLoadedShownAndPaidFor) {
  GameRun game(folder.path);
  auto& ads = game.get<IAdvertisingService>();
  AdLibrary& library = game.services.manager->GetProvider<ProviderAdMediation>()->library();
  // Starting the library works without a connection, only loading an ad does not. So it is
  // initialised after two passes while no ad is ready.
  library.hasConnection = false;
  ads.InitialiseSdk();
  EXPECT_FALSE(ads.IsInitialized());
  game.pass(1);
  game.pass(1);
  EXPECT_TRUE(ads.IsInitialized());
  EXPECT_FALSE(ads.IsRewardedAdReady());
  library.hasConnection = true;
  // Nobody asks again for an ad. The failed attempt is repeated by itself after a wait, and the
  // next pass completes it.
  game.pass(5);
  game.pass(1);
  ASSERT_TRUE(ads.IsRewardedAdReady());

  const auto shown = ads.ShowRewardedAd(nullptr);
  ConsoleRecorder console;
  // While one ad is on the screen there is no second request, not even a failed one, so callers
  // have to check for null.
  EXPECT_EQ(ads.ShowRewardedAd(nullptr), nullptr);
  game.pass(5);
  EXPECT_EQ(shown->GetResponseData().endState, RewardedAdEndState::RewardGiven);
  // The next ad is fetched without being asked for once the last one is over.
  game.pass(5);
  game.pass(1);
  EXPECT_TRUE(ads.IsRewardedAdReady());
}

TEST_F(OutsideServicesTest, WhoeverAsksForConsentGetsAnAnswerEachTime) {
  GameRun game(folder.path);
  auto& consent = game.get<IConsentManagementService>();
  const auto listener = make<Object>();
  int answers = 0;
  consent.ShowConsentIfRequired(*listener, [&](const ConsentManagementResponse&) { ++answers; });
  EXPECT_FALSE(consent.IsConsentRequired());
  game.pass(1);
  // Consent is not required here, yet the callback is called all the same, so a caller may wait
  // for it. No time passes after this second question: its answer comes within the call.
  consent.ShowConsentIfRequired(*listener, [&](const ConsentManagementResponse&) { ++answers; });
  EXPECT_EQ(answers, 2);
}

TEST_F(OutsideServicesTest, ASocialAccountFindsThePlayerFromAnotherDevice) {
  // Both devices have folders of their own but share this backend, which is how the second can
  // find the player of the first.
  const auto shared = folder.path / "backend.db";
  const auto signIn = [](Install& install, ProviderSocialNetwork& network) {
    install.services.finish(network.GetService<IAuthenticationService>()->Login({}));
  };
  Install old(folder.path / "old", shared);
  auto& oldNetwork = old.services.add<ProviderSocialNetwork>();
  oldNetwork.Initialize();
  old.login();
  auto& linking = old.get<IIdentityLinkingService>();
  // Being signed in to the game is not enough; without a sign-in to the network linking fails at
  // once.
  EXPECT_EQ(linking.LinkIdentity(IdentityProviderType::SocialNetwork, false)->error().frameworkError,
            FrameworkError::Authentication_NotLoggedIn);
  signIn(old, oldNetwork);
  EXPECT_TRUE(
      old.services.finish(linking.LinkIdentity(IdentityProviderType::SocialNetwork, false))->isSuccess());
  const std::string player = old.backend.loggedInUser()->masterAccountId;

  {
    Install fresh(folder.path / "fresh", shared);
    auto& network = fresh.services.add<ProviderSocialNetwork>();
    network.Initialize();
    signIn(fresh, network);
    const auto login = fresh.login(false, AuthenticationMethod::SocialNetworkClassic);
    EXPECT_EQ(login->GetResponseData().providerId, player);
    // After the sign-in through the network the device itself is remembered as the way in, so the
    // next start does not depend on the network.
    EXPECT_EQ(fresh.backend.storage().GetEnum<AuthenticationMethod>(StorageKeys::AuthenticationMethod),
              AuthenticationMethod::DeviceId);
  }
  // From now on without the network.
  Install fresh(folder.path / "fresh", shared);
  // This run has no network provider at all and still reaches the same player, by the device
  // alone.
  EXPECT_EQ(fresh.login(false)->GetResponseData().providerId, player);
}

TEST_F(OutsideServicesTest, ReportsHoldNoSecrets) {
  const std::string id = Guid::unique().toString();
  // The id is new in every run, so it can only be recognised by its form. The words around it
  // stay.
  EXPECT_EQ(withoutSecrets("can't read " + id + " of Mara"), "can't read *** of Mara");
  EXPECT_EQ(withoutSecrets(" - instance id: " + id), " - instance id: " + id) << "that of an event";
  // Long, and with a digit among its letters, but a field name. It and the class name below must
  // stay readable in a report, so length alone does not make a secret.
  const std::string field = "m_iapSpendInTheLast7DaysOfPlay";
  EXPECT_EQ(withoutSecrets(field + " = 3"), field + " = 3");
  EXPECT_EQ(withoutSecrets("MoravelUIPopupController:12 in frame 3"),
            "MoravelUIPopupController:12 in frame 3");
}

}  // namespace
}  // namespace mirrowen

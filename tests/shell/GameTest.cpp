/*
 * Plays the game through the RunningGame fixture, from its first start to its end. The tests raise
 * commands such as "reload", "away 61" or "connection offline" on app.said, let frames pass, and
 * then look at popups, managers, the backend or the files on the disk. A reload or a long absence
 * tears the town down and builds another, so a CurrencyManager or a HUD from before is gone
 * afterwards and has to be fetched from Injection again, once waitForGreeting() has returned.
 * Tests that end the game with game.reset() can look only at what was written down.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <optional>

#include "board/BoardEvents.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/ItemDetailsPopup.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/CMSService.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/VeskJson.h"
#include "debug/DebugOptions.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "engine/Database.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/Json.h"
#include "engine/Preferences.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/CallFunctionQueueItem.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "foundation/Module.h"
#include "meta/MetaPriorityManager.h"
#include "meta/accounts/AccountDeletion.h"
#include "meta/accounts/AccountPopups.h"
#include "meta/bubbles/MapPendingMetaRewards.h"
#include "meta/collection/PackDropRates.h"
#include "meta/cutscenes/CutsceneEvents.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/cutscenes/CutsceneScreens.h"
#include "meta/hud/MetaHudController.h"
#include "meta/hud/MetaHudTopBarController.h"
#include "meta/hud/RewardContents.h"
#include "meta/map/MapPicture.h"
#include "meta/popups/ApplicationExitConfirmationPopup.h"
#include "meta/popups/ForceUpdatePopupController.h"
#include "meta/popups/MetaSettingsPopup.h"
#include "meta/popups/SaveFileErrorPopup.h"
#include "meta/popups/ServerConnectionRequiredPopup.h"
#include "meta/popups/TermsAndConditionsPopup.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/DailyQuestScreens.h"
#include "meta/quests/Quest.h"
#include "meta/quests/QuestDisplays.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/story/PlayerLevelUpPopup.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryCustomerPopups.h"
#include "meta/story/StoryEvents.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/CloudSaves.h"
#include "save/IdentityLinkageModel.h"
#include "save/ModelManager.h"
#include "save/player/PlayerModel.h"
#include "services/FocusManager.h"
#include "services/IAuthenticationService.h"
#include "services/ILocalNotificationService.h"
#include "services/ILocalStorageService.h"
#include "services/IPlayerDataService.h"
#include "services/IServiceManager.h"
#include "services/ModelFile.h"
#include "services/PlayerDataKeys.h"
#include "services/ServiceManager.h"
#include "services/SessionTracker.h"
#include "services/backend/ProviderBackend.h"
#include "shell/CrashLogController.h"
#include "shell/Game.h"
#include "shell/ResolveSupportGiftsTask.h"
#include "shell/ShellEvents.h"
#include "shell/StartScreens.h"
#include "state/features/FeatureModel.h"
#include "store/IBank.h"
#include "store/screens/MainBankPopup.h"
#include "store/screens/ShopClosedOverlay.h"
#include "support/ConsoleRecorder.h"
#include "support/Phone.h"
#include "support/RunningGame.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/popups/PagePopup.h"
#include "ui/popups/ShowPopupQueueItem.h"
#include "ui/settings/SelectLanguagePopup.h"

namespace mirrowen {
namespace {

using GameTest = RunningGame;

TEST_F(GameTest, BeginsWithAFilmAndOneWayOn) {
  ASSERT_TRUE(popup<WelcomePopup>());
  // The game is built anew in the chosen language, and begins once more.
  Injection::Get<MoravelUIPopupController>()->ShowPopup<SelectLanguagePopup>(
      guidOfPath("templates/SelectLanguagePopup"));
  frames(60);
  const SceneObject& languages = popup<SelectLanguagePopup>()->object();
  // The second language in the list is the one that is expected as "ja" below. Nothing is rebuilt
  // before "done" is tapped.
  tap(*languages.child("languages")->children().at(1));
  tap(*languages.child("done"));
  waitForGreeting();
  ASSERT_TRUE(popup<WelcomePopup>());
  EXPECT_EQ(Loc::selectedLanguage()->code, "ja");

  // The film ends by itself. Then the way to the board is open, and no other.
  for (int i = 0; i < 3000 && popup<WelcomePopup>(); ++i) frames(1);
  // The loop gives up after 3000 frames, which is 50 seconds, so this tells a film that ended from
  // one that hangs.
  ASSERT_FALSE(popup<WelcomePopup>());
  frames(10);
  // A long absence builds the game anew, and that must not count as another first start.
  app.said.raise("away 61");
  frames(5);
  waitForGreeting();
  EXPECT_FALSE(popup<WelcomePopup>()) << "once is enough";
  const auto& hud = *Injection::Get<MetaHudController>();
  EXPECT_FALSE(hud.storyProgressButton()->isVisible());
  tap(hud.playButton()->object());
  EXPECT_TRUE(Injection::Get<IGridHandler>()->isShown());
}

TEST_F(GameTest, BeginsAnewAfterAnHourAway) {
  // A weak reference doesn't keep the manager alive. It turns empty when the town it belonged to
  // is torn down, which makes it the test for whether the game was built anew.
  const Weak<CurrencyManager> before = Injection::Get<CurrencyManager>();
  const std::string session = Injection::Get<SessionTracker>()->sessionId();
  Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Coins)->SetValue(12, true);
  // The short absence must change nothing: the same manager and the same session go on. Only then
  // does the long one follow.
  app.said.raise("away 4");
  frames(60);
  EXPECT_TRUE(before);
  EXPECT_EQ(Injection::Get<SessionTracker>()->sessionId(), session);

  auto& preferences = Injection::Need<Preferences>();
  preferences.setInt(MetaSettingsPopup::s_notifPrefsKey, 0);
  // The state is set by hand, as if the account had turned out to belong to another game as well.
  // No frame runs between the return and the next check, so saving to the cloud has to stop at
  // once and not only when the rebuilding begins.
  Injection::Need<IdentityLinkageModel>().state = IdentityLinkageState::IdentityLinked;
  app.said.raise("away 61");
  EXPECT_FALSE(Injection::Need<ModelManager>().cloud().enableCloudSaving) << "not over another device's game";
  frames(5);
  waitForGreeting();
  EXPECT_FALSE(before);
  EXPECT_NE(Injection::Get<SessionTracker>()->sessionId(), session);
  EXPECT_FALSE(Injection::Get<SessionTracker>()->pendingGameRefresh());
  EXPECT_EQ(preferences.getInt(MetaSettingsPopup::s_notifPrefsKey), 0) << "who wants no calls gets none";
  // The coins were never saved by the test itself, so they have come through the rebuilding by way
  // of the game's own saving.
  EXPECT_EQ(Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Coins)->GetValue(), 12);
}

// Counts the object itself too, so a leaf gives 1 and a parent of two leaves gives 3.
static size_t countBelow(const SceneObject& object) {
  size_t count = 1;
  for (const Ref<SceneObject>& child : object.children()) count += countBelow(*child);
  return count;
}

TEST_F(GameTest, AReloadLeavesNothingBehind) {
  // The first round only sets the measure, as there is nothing to compare it with. From the second
  // on, the number of objects must equal that of the round before, so even a single object left
  // over by a reload is noticed.
  size_t before = 0;
  // The player may have taken up another game, in which this was never built.
  constexpr const char* parasol = "quickParasol";
  // The parasol is shown on the picture alone and not noted in the saved game, while the coins
  // are. After the reloads the first must be gone and the second still there.
  Injection::Need<MapPicture>().setShown(parasol, true);
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Coins)->SetValue(70, true);
  for (int reload = 0; reload < 4; ++reload) {
    // The loop below waits until the old HUD is gone. Without it, what follows could meet the town
    // that is being left instead of the new one.
    app.said.raise("reload");
    while (Injection::Get<MetaHudController>()) frames(1);
    waitForGreeting();
    const size_t objects = countBelow(app.world().root());
    if (reload > 0) {
      EXPECT_EQ(objects, before);
    }
    before = objects;
  }
  EXPECT_FALSE(Injection::Need<MapPicture>().isShown(parasol));
  EXPECT_EQ(Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Coins)->GetValue(), 70)
      << "earned in the last moment";
}

TEST_F(GameTest, ATownIsNotBuiltAnewBeforeTheLastOneIsWrittenDown) {
  // The manager is asked for at each call, because the one that takes the 70 coins doesn't outlive
  // the reload.
  const auto coins = [] { return Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Coins); };
  coins()->SetValue(70, true);
  // This is a reference into the storage service, so setting it changes what the running service
  // does. It is used again after the reload has begun, which works only as long as that service
  // isn't rebuilt with the town.
  bool& failsToSave = IServiceManager::Find<ILocalStorageService>()->Hooks().failsToSave;
  failsToSave = true;
  app.said.raise("reload");
  // In the first round the disk is still full when the player tries again, so the game has to go
  // on waiting. In the second there is room before the button is pressed, and the town may be
  // built.
  for (const bool isStillFull : {true, false}) {
    frames(200);
    failsToSave = isStillFull;
    if (auto* isFull = popupOnLoadingScreen<SaveFileErrorPopup>()) isFull->OnTryAgain();
  }
  waitForGreeting();
  EXPECT_EQ(coins()->GetValue(), 70);
  EXPECT_FALSE(popup<SaveFileErrorPopup>()) << "they were asked before";
}

TEST_F(GameTest, SaysWhenItsBackendCannotBeReached) {
  back();
  const ConsoleRecorder console;
  app.said.raise("connection offline");
  app.said.raise("away 6");
  frames(300);
  // To be without a connection is an ordinary state. It is told to the player in a popup and not
  // to the console as an error.
  EXPECT_EQ(console.errors, std::vector<std::string>());
  const Weak<ServerConnectionRequiredPopup> lost = popup<ServerConnectionRequiredPopup>();
  ASSERT_TRUE(lost);
  app.said.raise("connection online");
  // Nobody presses the button to reconnect here. The game has a little over 18 seconds to find out
  // for itself.
  frames(1100);
  EXPECT_FALSE(popup<ServerConnectionRequiredPopup>()) << "it sees by itself that there is one";
}

TEST_F(GameTest, GoesNoFurtherThanARequiredUpdate) {
  app.said.raise("title appVersion:required=99.0");
  // The title's data needs some frames to arrive. The version is then compared during the reload,
  // so the command has to come first.
  frames(60);
  app.said.raise("reload");
  frames(300);
  // The loading screen must stay, with the popup on top of it. Waiting for a greeting would be in
  // vain, as the start never gets that far.
  EXPECT_TRUE(Injection::Get<MoravelLoadingScreenController>()->isShown());
  EXPECT_TRUE(popupOnLoadingScreen<ForceUpdatePopupController>());
}

// Another device has played on with a newer version, and its progress can't be read here.
TEST_F(GameTest, GoesNoFurtherThanAVersionThatThePlayerHasLeftBehind) {
  // Written through the player's data, where another device of the same account would have left
  // it. No title data asks for an update here, so the popup can come only from this value.
  IServiceManager::Find<IPlayerDataService>()->SavePlayerDataValue(
      PlayerDataKeys::Client_LastSeenAppVersion, "99.0", UserDataValuePermission::Private);
  app.said.raise("reload");
  frames(300);
  EXPECT_TRUE(popupOnLoadingScreen<ForceUpdatePopupController>());
}

// An older phone of that account must not go on with what a newer one saves there.
TEST_F(GameTest, EachAccountKnowsTheNewestVersionThatPlaysThere) {
  auto& playerData = *IServiceManager::Find<IPlayerDataService>();
  const auto seen = [&](const PlayerDataKey& key) { return playerData.GetData(key, ""); };
  // A device is known by the id in its storage. To change the id and log in again is therefore
  // enough to become another account within the same running game.
  const auto signIn = [this](const char* account) {
    Injection::Need<ServiceManager>().storage().GetStorage("Device").Set(StorageKeys::DeviceId, account);
    IServiceManager::Find<IAuthenticationService>()->Login({AuthenticationMethod::DeviceId, true});
    frames(60);
  };
  const std::string content = seen(PlayerDataKeys::Client_LastSeenCmsVersion);
  signIn("another");
  // The new account has never been played, so both versions must have been noted for it on signing
  // in, and not only at the start of the game.
  EXPECT_EQ(seen(PlayerDataKeys::Client_LastSeenAppVersion), MIRROWEN_VERSION);
  EXPECT_EQ(seen(PlayerDataKeys::Client_LastSeenCmsVersion), content);

  // This plays the newer phone, which shares the account "another". The frames after it let the
  // value go out before the account is changed.
  playerData.SavePlayerDataValue(
      PlayerDataKeys::Client_LastSeenAppVersion, "99.0", UserDataValuePermission::Private);
  frames(60);
  // The way leads through a third account, so that the 99.0 has to come back with the data of its
  // own account. Signing in must then leave the higher number alone and not write the lower one of
  // this game over it.
  signIn("a third");
  signIn("another");
  EXPECT_EQ(seen(PlayerDataKeys::Client_LastSeenAppVersion), "99.0") << "this is the older phone";
}

TEST_F(GameTest, TheShopIsCoveredWhileThePlatformsStoreIsClosed) {
  back();
  app.said.raise("store closed");
  // There are two ways out of the overlay. If the store opens, the overlay goes and the shop
  // beneath it is free. If the player closes the overlay, the shop closes with it, since nothing
  // can be bought there.
  for (const bool opens : {true, false}) {
    Injection::Get<IBank>()->ShowBank();
    frames(60);
    ASSERT_TRUE(popup<ShopClosedOverlay>());
    opens ? app.said.raise("store open") : popup<ShopClosedOverlay>()->Close();
    frames(60);
    const auto* shop = popup<MainBankPopup>();
    EXPECT_EQ(shop && shop->isShown(), opens);
    const auto* overlay = popup<ShopClosedOverlay>();
    // A popup that was closed may be gone or merely hidden, and either is right.
    EXPECT_FALSE(overlay && overlay->isShown());
    back();
    // The first round has opened the store, so it is closed again for the second.
    app.said.raise("store closed");
  }
}

TEST_F(GameTest, WhoHasReadWhyTheShopIsClosedIsBackThere) {
  back();
  app.said.raise("store closed");
  Injection::Get<IBank>()->ShowBank();
  frames(60);
  // The page is laid over the overlay. Going back has to take away the page alone, and leave the
  // shop and its cover as they were.
  popup<ShopClosedOverlay>()->OnLearnMoreClicked();
  frames(60);
  ASSERT_TRUE(popup<PagePopup>());
  back();
  frames(60);
  const auto* overlay = popup<ShopClosedOverlay>();
  EXPECT_TRUE(overlay && overlay->isShown());
  EXPECT_TRUE(popup<MainBankPopup>());
}

TEST_F(GameTest, TheShopIsFreeWhenTheStoreOpensBeforeItIsCovered) {
  back();
  app.said.raise("store closed");
  Injection::Get<IBank>()->ShowBank();
  // Five frames are enough for the shop to be asked for, but the overlay isn't up yet.
  frames(5);
  app.stage().pointerDown(0, {1, 1});  // nothing comes up under a finger
  frames(60);
  // The store opens while the finger still holds the overlay back. When it is lifted, the reason
  // for the overlay has passed, and one that came up all the same would cover an open shop.
  app.said.raise("store open");
  app.stage().pointerUp(0, {1, 1});
  frames(60);
  const auto* overlay = popup<ShopClosedOverlay>();
  EXPECT_FALSE(overlay && overlay->isShown());
  ASSERT_TRUE(popup<MainBankPopup>());
  EXPECT_TRUE(popup<MainBankPopup>()->isShown());
}

// Wraps a single reward in the list that support sends, and writes it as text in the form in which
// the player's data keeps it.
static std::string giftOf(const Ref<RewardItem>& gift) {
  const Ref<SupportGiftsDto> gifts = make<SupportGiftsDto>();
  gifts->m_gifts = {gift};
  return VeskJson::Write(*gifts);
}

static std::string giftOfCoins(float coins) { return giftOf(CreateCurrencyReward(CurrencyId::Coins, coins)); }

// The gift travels as a text inside the object Data, and not as JSON of its own. It goes straight
// to the backend, past the game's own player data, so the game doesn't know of it until that data
// is fetched again.
static void sendGift(const std::string& gift) {
  Json gifts = Json::object(), call = Json::object();
  gifts.set("CSGifts", gift);
  call.set("Data", std::move(gifts));
  auto* backend = Injection::Get<ServiceManager>()->GetProvider<ProviderBackend>();
  (void)backend->client().Call("UpdatePlayerData", std::move(call));
}

// Also when the player has left in the middle of a scene, which goes on at the next start.
TEST_F(GameWithoutLessons, TheTownFollowsAStoryThatSupportHasMoved) {
  back();
  Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Coins)->SetValue(500, true);
  tellMeta(StartStoryProgressionNodeEvent());
  frames(400);
  // Without a scene on the screen the player would not be leaving in the middle of one, and the
  // rest would prove less than it says.
  ASSERT_TRUE(app.world().root().findBelow<CutsceneOverlay>());
  const auto day = make<RewardItemSupportProgressionAdjustment>();
  day->m_progression = "3.2";
  sendGift(giftOf(day));
  frames(30);
  int built = 0;
  // The listener is added before the absence and has to hear both modules that come after it, so
  // it relies on a dispatcher that outlives the rebuilding.
  Injection::Need<EventDispatcher>().Add<ChangeModuleEvent>(*day, [&](const auto&) { ++built; });
  app.said.raise("away 61");
  frames(900);
  EXPECT_EQ(built, 2) << "as it was saved, and as it is now";
}

// Two scenes at once would talk over each other.
TEST_F(GameWithoutLessons, AStoryThatWaitsInTownComesAfterTheSceneThatWasBegun) {
  back();
  // A reward that waits in town shows itself as a bubble on the map. This one holds a scene, which
  // begins when the bubble is pressed.
  const auto waiting = make<PendingMetaRewardItemDto>();
  waiting->m_cutscene = CmsId(*CMS::content()->m_cutscenes->GetById("oneLantern"));
  Injection::Need<PlayerModel>().pendingMetaRewardsModel.AddPendingReward(waiting, "summer-fair");
  frames(60);
  const auto* bubble = app.world().root().findBelow<MapPendingMetaRewardBubbleController>();
  ASSERT_TRUE(bubble);
  int begun = 0;
  metaBus()->Add<CutsceneStartedEvent>(*waiting, [&](const auto&) { ++begun; });
  auto& scene = dynamic_cast<CutsceneDefinition&>(*CMS::content()->m_cutscenes->GetById("windAndBell"));
  // The other scene is queued and the bubble pressed without a frame in between, which is the
  // tightest case. Were both begun, the count would be 2 after the five seconds.
  Injection::Need<ProgressionHandlingQueue>().Add(make<CutsceneQueueItem>(scene));
  bubble->m_button->clicked.raise();
  frames(300);
  EXPECT_EQ(begun, 1);
}

// Also when an event calls the player away before it is there.
TEST_F(GameWithoutLessons, TheScreenIsClearAfterASceneThatLeadsToTheBoard) {
  back();
  auto& scene = dynamic_cast<CutsceneDefinition&>(*CMS::content()->m_cutscenes->GetById("windAndBell"));
  // Being called away comes first, because that round ends in town, where the next can begin. The
  // other one ends on the board.
  for (const bool isCalledAway : {true, false}) {
    Injection::Need<ProgressionHandlingQueue>().Add(make<CutsceneQueueItem>(scene, nullptr, true));
    const auto* fade = app.world().root().findBelow<CutsceneFade>();
    for (int i = 0; i < 600 && !fade; ++i) {
      frames(1);
      fade = app.world().root().findBelow<CutsceneFade>();
    }
    ASSERT_TRUE(fade);
    const auto& curtain = Injection::Need<MoravelLoadingScreenController>();
    // Skipping is tried in each frame until the loading screen covers the change to the board.
    // That is the moment at which the call has to come: the scene is over, and the board isn't
    // there yet.
    for (int i = 0; i < 600 && !curtain.isVisible(); ++i) {
      if (auto* overlay = app.world().root().findBelow<CutsceneOverlay>()) overlay->OnClickSkip();
      frames(1);
    }
    ASSERT_TRUE(curtain.isVisible());
    if (isCalledAway) tellMeta(GameEvents::RequestCloseCore());
    frames(300);
    EXPECT_EQ(Injection::Get<IGridHandler>()->isShown(), !isCalledAway);
    // The fade is looked up again, since the one found before may have been destroyed in the
    // meantime.
    fade = app.world().root().findBelow<CutsceneFade>();
    EXPECT_FALSE(fade && fade->isShown()) << isCalledAway;
  }
}

TEST_F(GameTest, WhoWasAwayForLongWaitsForAllNews) {
  back();
  sendGift(giftOfCoins(25));
  frames(30);
  // The gift is at the backend, but the connection is lost before the game comes back. If it went
  // on with what it has on the disk, the coins would be missing from the greeting.
  app.said.raise("connection offline");
  app.said.raise("away 61");
  const auto lost = [] { return popupOnLoadingScreen<ServerConnectionRequiredPopup>(); };
  frames(300);
  ASSERT_TRUE(lost());
  app.said.raise("connection online");
  // The popup is asked for anew each time, because it goes away once the connection is there. A
  // press counts only while it is shown, and after 20 rounds the test gives up.
  for (int i = 0; i < 20 && lost(); ++i) {
    if (lost()->isShown()) lost()->TryToReconnect();
    frames(60);
  }
  waitForGreeting();
  EXPECT_EQ(Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Coins)->GetValue(), 25);
}

TEST_F(GameTest, ReportsErrorsButForThoseThatAreNotWorthIt) {
  app.said.raise(R"(title rejectionRules={"rules": [{"ruleType": 1, "ruleValue": "seagull"}]})");
  frames(60);
  // The rules are taken over by hand here, so that they are in force before the first of the two
  // errors is logged.
  Injection::Get<CrashLogController>()->UpdateTitleDataRejectionRules();
  Log::Error("A seagull took it");
  Log::Error("The tide took it");
  frames(30);
  game.reset();
  const std::string reports =
      readFile(Device::detect("mirrowen").dataFolder / "Reports/CrashLog.jsonl").value_or("");
  // The search leaves out the closing quote, so a message with something added to its end would be
  // found too.
  EXPECT_EQ(reports.find(R"("message":"A seagull took it)"), reports.npos);
  EXPECT_NE(reports.find(R"("message":"The tide took it)"), reports.npos);
  EXPECT_NE(reports.find(R"("ShellState":"mirrowen::ShellStateRunModule")"), reports.npos) << reports;
}

TEST_F(GameTest, ThePhoneIsPutAwayWhileTheBoardOpens) {
  back();
  // The two numbers of frames put the absence at different points of the board's opening. After
  // each, the town has to be there with its HUD, from which the next round starts.
  for (const int soon : {6, 8}) {
    Injection::Get<MetaHudController>()->playButton()->object().findBelow<Button>()->clicked.raise();
    frames(soon);
    app.said.raise("away 61");
    frames(5);
    waitForGreeting();
    ASSERT_TRUE(Injection::Get<MetaHudController>()) << soon;
  }
}

// Reads the copy of the saved game out of the backend's database and loads it into a model of its
// own. Nothing of the running game is used, so this works after game.reset() as well. Without a
// copy it gives -1, which can't be mistaken for an empty purse.
static float coinsInCloud() {
  Database backend(Device::detect("mirrowen").dataFolder / "backend.db");
  Rows copies = backend.ask("select content from file where name = 'Player.dat'");
  if (!copies.next()) return -1;
  const auto player = make<PlayerModel>();
  player->Initialize();
  player->LoadFromDto(*ModelFile::read(*player, copies.text(0)));
  return player->currency.GetValue(CurrencyId::Coins);
}

TEST_F(GameTest, TheCloudHasWhatWasPlayedLast) {
  // No frame runs between the coins and the end, so only what the game does on ending can bring
  // them to the cloud.
  Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Coins)->SetValue(70, true);
  game.reset();
  EXPECT_EQ(coinsInCloud(), 70);
}

// Some devices take it ill when a game ends with all of it still open.
TEST_F(GameTest, ClosesEverySceneBeforeItEndsWhereThatIsWanted) {
  back();
  Injection::Get<TutorialManager>()->Destroy();  // a lesson would keep the key for itself
  frames(60);
  back();
  auto* question = popup<ApplicationExitConfirmationPopup>();
  ASSERT_TRUE(question);
  Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Coins)->SetValue(70, true);
  // The feature is switched on from outside, first by the override and then by making it active,
  // and before the question is answered.
  GameFeature& delayed = *FeatureModel::GetFeature(GameFeature::Settings_UseDelayedQuitMethod);
  delayed.SetRemoteActivationOverride(true);
  delayed.SetActive(true);
  question->OnConfirm();
  // A frame that returns false is the last one. By then the scenes must be destroyed already,
  // although the Game object itself still exists.
  EXPECT_FALSE(app.runFrame());
  EXPECT_TRUE(app.world().root().destroyed());
  game.reset();
  EXPECT_EQ(coinsInCloud(), 70);
}

// A pack would be opened behind the question.
TEST_F(GameTest, NobodyLeavesBeforeTheirRewardsHaveArrived) {
  back();
  Injection::Get<TutorialManager>()->Destroy();  // a lesson would keep the key for itself
  frames(60);
  app.said.raise("pack treasure");
  frames(15);
  // The rewards must still be on their way when the key is pressed, or the missing question would
  // prove nothing.
  ASSERT_TRUE(Injection::Get<MergerUIRewardController>()->IsPlaying());
  back();
  EXPECT_FALSE(popup<ApplicationExitConfirmationPopup>());
}

// What follows would be noted as seen, such as the end of a contest, and never come again.
TEST_F(GameTest, NothingFollowsAPopupThatARebuiltTownCameBefore) {
  back();
  const Guid info = guidOfPath("templates/DailyQuestInfoPopup");
  bool hasGoneOn = false;
  const auto queue = make<ExecutionQueue>();
  queue->Add(make<ShowPopupQueueItem<PopupBase>>(info));
  // The function runs once the popup before it in the queue is done. It notes only a call in which
  // the town has idle flags set, as something going on behind the reload would.
  queue->Add(make<CallFunctionQueueItem>(
      [&] {
        const auto& town = Injection::Need<MetaPriorityManager>();
        hasGoneOn = town.GetMetaIdleFlags() != MetaIdleFlags::None;
      },
      "After the popup:"));
  queue->Start();
  app.said.raise("reload");
  frames(30);
  waitForGreeting();
  EXPECT_FALSE(hasGoneOn);
  // The same popup is asked for once more, to show that the one cut short by the reload doesn't
  // stand in its way.
  const auto shown = Injection::Need<MoravelUIPopupController>().ShowPopup(info);
  frames(60);
  EXPECT_TRUE(shown->IsActive()) << "in the new town";
}

// Nobody could close it any more.
TEST_F(GameTest, WhatIsAskedForAsATownIsLeftDoesntComeUpInTheNext) {
  back();
  const Guid info = guidOfPath("templates/DailyQuestInfoPopup");
  app.said.raise("reload");
  // The popup is asked for in each frame until the old town's manager is gone, so that no moment
  // of the leaving is missed. None of these requests may turn up among the popups of the new town.
  for (; Injection::Get<MetaPriorityManager>(); frames(1))
    (void)Injection::Need<MoravelUIPopupController>().ShowPopup(info);
  waitForGreeting();
  for (const auto& shown : Injection::Need<MoravelUIPopupController>().GetActivePopups())
    EXPECT_NE(shown->assetReference(), info);
}

TEST_F(GameTest, GrantsWhatSupportHasSentOnce) {
  const auto coins = [] {
    return Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Coins)->GetValue();
  };
  // The gift is given 30 frames to reach the backend, and the data is then fetched so that the
  // game knows of it. The coins themselves are granted only during a reload.
  const auto send = [this] {
    sendGift(giftOfCoins(25));
    frames(30);
    IServiceManager::Find<IPlayerDataService>()->FetchPlayerData();
    frames(30);
  };
  const auto reload = [this] {
    app.said.raise("reload");
    frames(5);
    waitForGreeting();
  };
  send();
  // The first reload grants the 25 coins. The second must find the gift used up, or there would be
  // 50.
  for (int i = 0; i < 2; ++i) {
    reload();
    EXPECT_EQ(coins(), 25);
  }

  // The same once more, and the game is left before the backend has heard that it has arrived.
  send();
  app.said.raise("connection offline");
  reload();
  EXPECT_EQ(coins(), 50);
  game.reset();
  // A second game starts from the same folder, where the 50 coins are saved, while the backend may
  // still hold the gift. It has to remember by itself that the gift was granted, or the sum would
  // be 75.
  App another{"Mirrowen", {.window = false, .size = {270, 480}, .touches = {}}};
  const Game begun(another);
  const auto isOpen = [] {
    const auto* modules = Injection::Get<ModuleManager>();
    return modules && modules->currentModule() &&
           modules->currentModule()->lifecycle() == ModuleLifecycle::Update;
  };
  for (int i = 0; i < 3000 && !isOpen(); ++i) another.runFrame();
  EXPECT_EQ(coins(), 50);
}

TEST_F(GameTest, AGiftOfSupportWaitsUntilItIsGivenAndSaved) {
  sendGift(giftOf(make<RewardItemStorage>()));
  frames(30);
  auto& playerData = *IServiceManager::Find<IPlayerDataService>();
  playerData.FetchPlayerData();
  // Asking also runs 30 frames, so whatever the task has set going can finish before the answer is
  // read.
  const auto waits = [&] {
    frames(30);
    return playerData.TryGetData(PlayerDataKeys::CSGiftsKey) != nullptr;
  };
  ASSERT_TRUE(waits());
  const auto task = make<ResolveSupportGiftsTask>();
  // The reference keeps the manager alive while it is unmapped. Without the manager nobody can
  // take in a reward for the storage, so the gift has to stay where it is.
  const Ref<MultipleBoardsManager> boards(Injection::Get<MultipleBoardsManager>());
  Injection::Unmap<MultipleBoardsManager>();
  task->Enter();
  Injection::Map<MultipleBoardsManager>(boards);
  EXPECT_TRUE(waits()) << "nobody could give it";
  bool& failsToSave = IServiceManager::Find<ILocalStorageService>()->Hooks().failsToSave;
  failsToSave = true;
  task->Enter();
  EXPECT_TRUE(waits()) << "it is not on the disk";
  failsToSave = false;
  // The same task is entered a third time, now with a manager to give the gift to and a disk to
  // save it on. Only this time may the gift disappear from the player's data.
  task->Enter();
  EXPECT_FALSE(waits());
}

// There is nothing to compare at the end: the test passes if no start, broken off after 1 to 64
// frames, crashes or hangs while it is taken down.
TEST_F(GameTest, CanBeLeftAtAnyMoment) {
  game.reset();
  for (const int frames : {1, 2, 4, 8, 16, 32, 64}) {
    // With its folder emptied, each round is a first start again and takes the same path as the
    // one before it, only further.
    std::filesystem::remove_all(device.folder.path / "mirrowen");
    App another{"Mirrowen", {.window = false, .size = {270, 480}, .touches = {}}};
    const Game begun(another);
    for (int i = 0; i < frames; ++i) {
      another.runFrame();
      // The terms are accepted only in the rounds of 32 and 64 frames. The shorter ones end with
      // the question still open, if it has come up by then.
      if (auto* terms = termsPopup(); terms && frames > 16 && i % 4 == 0) terms->OnConfirmButton();
    }
  }
}

TEST_F(GameTest, CountersRiseWithWhatLandsOnThem) {
  back();
  const SceneObject& coins = *Injection::Get<MetaHudTopBarController>()->object().child("coins");
  const auto shown = [&] { return coins.child("number")->find<Label>()->m_text; };
  ASSERT_EQ(shown(), "0");
  const ApplyRewardData grant({CreateCurrencyReward(CurrencyId::Coins, 10)});
  const auto flight =
      Injection::Get<RewardsManager>()->ApplyRewardWithRewardUIQueue(grant, {}, FlySourceType::Core).flight;
  ASSERT_TRUE(flight);
  // The player has them already, whatever becomes of the flight.
  EXPECT_EQ(Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Coins)->GetValue(), 10);
  frames(30);
  // The purse holds 10, but the counter stays at 0 until the flight is played and the coins land
  // on it.
  EXPECT_EQ(shown(), "0");
  MergerUIRewardController::Play(flight.get());
  const auto numbers = [&] {
    std::string seen;
    for (int frame = 0; frame < 120; ++frame) {
      frames(1);
      // Notes a number only when it differs from the last one. The space in front belongs to the
      // comparison: without it, a 0 that came after 10 would be taken for the end of that 10 and
      // be left out.
      if (!seen.ends_with(" " + shown())) seen += " " + shown();
    }
    return seen;
  };
  EXPECT_EQ(numbers(), " 0 1 2 3 4 5 10");

  // Given without a flight, the coins are counted at once and the counter stands at 20 before the
  // next flight begins. The coins that then land are the same ones, and must not lift it to 30.
  Injection::Get<RewardsManager>()->ApplyReward(grant);
  frames(30);
  const Rewards late = {nullptr, CreateCurrencyReward(CurrencyId::Coins, 10)};  // content may have gaps
  MergerUIRewardController::Play(
      Injection::Get<IRewardPresenter>()->QueueRewards(late, {}, FlySourceType::Core).get());
  EXPECT_EQ(numbers(), " 20") << "it was counted before it flew";
  EXPECT_FALSE(Injection::Get<MergerUIRewardController>()->HasSequences());
}

TEST_F(GameWithoutLessons, PlaysWhatNobodyPlaysAtItsMoment) {
  auto moment = make<Object>();
  const auto fly = [](CurrencyId currency) {
    const ApplyRewardData grant({CreateCurrencyReward(currency, 10)});
    auto& rewards = *Injection::Get<RewardsManager>();
    return rewards.ApplyRewardWithRewardUIQueue(grant, {}, FlySourceType::Core).flight;
  };
  const auto coins = fly(CurrencyId::Coins), gems = fly(CurrencyId::Gems);
  // The flight of the coins is bound to the moment, and that of the gems to nothing. Neither is
  // played by the test, so the gems have to set off by themselves while the coins stay stopped.
  coins->WaitFor(*moment);
  frames(300);
  EXPECT_EQ(gems->state(), ExecutionQueueState::Completed);
  EXPECT_EQ(coins->state(), ExecutionQueueState::Stopped);
  // When the object that was waited for is destroyed, nobody is left to start the flight, and it
  // must then go by itself rather than never.
  moment.reset();
  frames(300);
  EXPECT_EQ(coins->state(), ExecutionQueueState::Completed);
}

TEST_F(GameWithoutLessons, ANewLevelWaitsForAllThatComesWithItsStars) {
  const ApplyRewardData grant(
      {CreateCurrencyReward(CurrencyId::Experience, 10), CreateCurrencyReward(CurrencyId::Coins, 10)});
  auto& rewards = *Injection::Get<RewardsManager>();
  MergerUIRewardController::Play(
      rewards.ApplyRewardWithRewardUIQueue(grant, {}, FlySourceType::Core).flight.get());
  const auto& flights = *Injection::Get<MergerUIRewardController>();
  // The popup is looked for before each frame in which something still flies, so it can't come up
  // between the stars and the coins unnoticed.
  for (int i = 0; i < 600 && flights.IsPlaying(); ++i) {
    ASSERT_FALSE(popup<PlayerLevelUpPopup>());
    frames(1);
  }
  frames(60);
  EXPECT_TRUE(popup<PlayerLevelUpPopup>());
}

TEST_F(GameWithoutLessons, TheEndOfTheStoryLeadsToWhatCoinsStillBuy) {
  // The story is moved to its end by force, and the popup is shown by hand with the template that
  // the settings name. Only the way from its button to the shop is under test.
  Injection::Need<ProgressionManager>().ForceProgressionToAddress("15.Intro");
  frames(60);
  Injection::Need<MoravelUIPopupController>().ShowPopup(
      assetGuid(CMS::settings()->m_metaModule->m_endOfStoryPopup));
  frames(60);
  ASSERT_TRUE(popup<StoryEndOfContentPopup>());
  tap(*popup<StoryEndOfContentPopup>()->object().child("shop"));
  frames(60);
  EXPECT_FALSE(popup<StoryEndOfContentPopup>());
  EXPECT_TRUE(Injection::Need<IBank>().IsBankOpen());
}

TEST_F(GameWithoutLessons, TheNewDaysListWaitsForWhatIsOpenAtMidnight) {
  ASSERT_TRUE(setDebugOption("ProgressionStory 20") && setDebugOption("PlayerLevel 9"));
  frames(60);
  const TutorialDefinition& lesson = *DailyQuestManager::settings()->m_tutorial.value();
  // The lesson that belongs to the daily list is marked as done, so that it doesn't step in front
  // of the popup.
  Injection::Need<TutorialManager>().SetTutorialCompleted(CmsId(*lesson.m_identifier.value()));
  Injection::Need<IBank>().ShowBank();
  frames(60);
  ASSERT_TRUE(popup<MainBankPopup>());
  // The new day begins while the shop is open. Two seconds later the list must still be waiting,
  // and it comes only as the player goes back.
  Injection::Need<DailyQuestManager>().BeginDay();
  frames(120);
  EXPECT_FALSE(popup<DailyQuestPopup>());
  // A greeting may go first.
  for (int i = 0; i < 3 && !popup<DailyQuestPopup>(); ++i) back(), frames(60);
  EXPECT_TRUE(popup<DailyQuestPopup>());
}

TEST_F(GameWithoutLessons, WhatIsLeftOfADayIsPaidOnceThePlayerHasTimeForIt) {
  ASSERT_TRUE(setDebugOption("ProgressionStory 20") && setDebugOption("PlayerLevel 9"));
  frames(60);
  auto& quests = Injection::Need<DailyQuestManager>();
  quests.Activate();
  const int32_t day = quests.GetDaySet();
  ASSERT_TRUE(setDebugOption("Quest1 999"));
  DailyQuestPopup::ShowPopup();
  frames(60);
  EXPECT_TRUE(popup<DailyQuestPopup>()->m_timeRemaining->object().activeInHierarchy());
  // The cast is to a reference, so it throws if the test runs with a clock that can't be set.
  auto& clock = dynamic_cast<SettableClock&>(Injection::Need<Clock>());
  clock.utc = clock.utcNow() + TimeSpan::fromDays(1);
  frames(120);
  // A day has passed, but the open list keeps the old one, so that its rewards don't change under
  // the player's eyes. The next set begins after the list is closed, and what wasn't claimed is
  // offered in a popup of its own.
  EXPECT_EQ(quests.GetDaySet(), day);
  ASSERT_TRUE(popup<DailyQuestPopup>());
  EXPECT_FALSE(popup<DailyQuestPopup>()->m_timeRemaining->object().activeInHierarchy()) << "its day is over";
  EXPECT_FALSE(popup<DailyQuestMissedRewardsPopup>());
  for (int i = 0; i < 3 && !popup<DailyQuestMissedRewardsPopup>(); ++i) back(), frames(60);
  auto* missed = popup<DailyQuestMissedRewardsPopup>();
  ASSERT_TRUE(missed);
  EXPECT_GT(quests.GetDaySet(), day);
  // Who looks what a pack may hold hasn't taken it yet.
  missed->object().findBelow<RewardContentsButton>()->Show();
  frames(60);
  EXPECT_TRUE(popup<CollectionPackDropRatePopup>());
  // To look into the pack must not start the rewards. Only the claim below does.
  EXPECT_FALSE(Injection::Need<MergerUIRewardController>().IsPlaying());
  back();
  frames(60);
  missed->ClaimYesterdaysRewards();
  frames(20);
  EXPECT_TRUE(Injection::Need<MergerUIRewardController>().IsPlaying());
}

TEST_F(GameWithoutLessons, WhoHasDoneAQuestIsCalledForTheNextListAlsoAfterAReturn) {
  ASSERT_TRUE(setDebugOption("ProgressionStory 20") && setDebugOption("PlayerLevel 9"));
  frames(60);
  auto& quests = Injection::Need<DailyQuestManager>();
  quests.Activate();
  ASSERT_TRUE(setDebugOption("Quest1 999"));
  // The call is recognised by its translated title among those booked with the phone.
  const auto isBooked = [] {
    return std::ranges::any_of(Phone::bookedBy(*Injection::Get<IServiceManager>()), [](const auto& call) {
      return call.title == Loc::GetTranslationById("notification-quests-waiting-title");
    });
  };
  EXPECT_FALSE(isBooked());
  quests.Claim(*quests.quests()[0], app.world().root());
  EXPECT_TRUE(isBooked());
  // The claim was made in the old town, so after the reload the booking has to rest on what was
  // saved.
  app.said.raise("reload");
  frames(30);
  waitForGreeting();
  EXPECT_TRUE(isBooked());
}

// Three seconds are long for who wants to go on.
TEST_F(GameWithoutLessons, WhoTouchesTheScreenWhilePrizesHoldItSeesThemLandAtOnce) {
  const auto secondsUntilLanded = [this](bool isTouched) {
    // Returns how long the flight holds the screen, at 60 frames a second. One that never lands
    // gives 10 seconds. The touch comes in frame 36, which is 0.6 seconds after the start.
    const ApplyRewardData grant(
        {CreateCurrencyReward(CurrencyId::Gems, 10), CreateCurrencyReward(CurrencyId::Coins, 10)});
    const auto flight =
        Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(grant, {}, FlySourceType::Core).flight;
    flight->BlockTouches();
    MergerUIRewardController::Play(flight.get());
    int frame = 0;
    for (; frame < 600 && flight->isRunning(); ++frame) {
      frames(1);
      if (isTouched && frame == 36) app.stage().pointerDown(0, {10, 10}), app.stage().pointerUp(0, {10, 10});
    }
    return double(frame) / 60;
  };
  const double calm = secondsUntilLanded(false);
  // What is left after the touch must take less than half as long as it does without one. If the
  // calm flight took 3 seconds, the touched one would have to land within 0.6 + 2.4 / 2 = 1.8.
  EXPECT_LT(secondsUntilLanded(true), 0.6 + (calm - 0.6) / 2);
}

TEST_F(GameWithoutLessons, TheDaysListStillPaysOnceItComesBackFromBehindAnotherPopup) {
  ASSERT_TRUE(setDebugOption("ProgressionStory 20") && setDebugOption("PlayerLevel 9"));
  frames(60);
  Injection::Need<DailyQuestManager>().BeginDay();
  ASSERT_TRUE(setDebugOption("Quest1 999"));
  DailyQuestPopup::ShowPopup();
  frames(60);
  auto* list = popup<DailyQuestPopup>();
  ASSERT_TRUE(list);
  // The reference is kept while the other popup is open, so the cell must be the same object
  // afterwards and not one that was built again.
  const auto& claim = *list->object().findBelow<DailyQuestCell>()->object().find<Animator>();
  ASSERT_TRUE(claim.state());
  EXPECT_EQ(claim.state()->m_name, "Ready");
  list->OnInfoPopup();
  frames(60);
  // Behind the other popup the animator has no state at all. On the way back it has to be set to
  // Ready again at once, as no frame is run before the check.
  ASSERT_FALSE(claim.state());
  back();
  ASSERT_TRUE(claim.state());
  EXPECT_EQ(claim.state()->m_name, "Ready");
}

TEST_F(GameWithoutLessons, WhatAQuestWantsTellsHowItIsMade) {
  ASSERT_TRUE(setDebugOption("ProgressionStory 20") && setDebugOption("PlayerLevel 9"));
  frames(60);
  const GameEntityQuestTargetDisplay* wanted = nullptr;
  // Which quests a day brings isn't fixed here, so new days are begun until one asks for an item,
  // but no more than 20.
  for (int day = 0; day < 20 && !wanted; ++day) {
    Injection::Need<DailyQuestManager>().BeginDay();
    DailyQuestPopup::ShowPopup();
    frames(60);
    ASSERT_TRUE(popup<DailyQuestPopup>());
    wanted = popup<DailyQuestPopup>()->object().findBelow<GameEntityQuestTargetDisplay>();
  }
  ASSERT_TRUE(wanted);
  tap(*wanted->m_container->children()[0]);
  EXPECT_TRUE(popup<ItemDetailsPopup>());
}

TEST_F(GameTest, WhoClosesTheGameDuringAnAdIsCalledBack) {
  // During an ad the game takes no notice of losing the focus. The calls must therefore be booked
  // on quitting as well, and not only when the focus goes.
  Injection::Need<FocusManager>().IgnoreFocusChanges();
  app.world().quit();
  EXPECT_FALSE(Phone::bookedBy(Injection::Need<IServiceManager>()).empty());
}

TEST_F(GameWithoutLessons, ADeletedGameCallsNobodyBackAndShowsNobodyItsTown) {
  app.said.raise("away 1");
  const std::filesystem::path town = Device::detect("mirrowen").dataFolder / "town.png";
  frames(1);
  // The picture of the town is written when the player leaves. It has to exist here, or its
  // absence at the end would say nothing about the deletion.
  ASSERT_TRUE(std::filesystem::exists(town));
  const auto& services = Injection::Need<IServiceManager>();
  // A call is booked on purpose, so that the deletion has one to take back. Quitting afterwards
  // must not book any new ones either.
  IServiceManager::Find<ILocalNotificationService>()->ScheduleNotification(
      {.id = "fair_ends", .triggerTime = DateTime(2027, 1, 1), .sourceId = "fair", .definitionId = "ends"});
  ConfirmAccountDeletion();
  frames(60);
  popup<DeleteAccountPopup>()->OnConfirmDeleteClicked();
  frames(60);
  app.world().quit();
  EXPECT_TRUE(Phone::bookedBy(services).empty());
  game.reset();
  EXPECT_FALSE(std::filesystem::exists(town));
}

TEST_F(GameTest, KeepsItsPreferencesWhenItIsLeft) {
  Injection::Get<Preferences>()->setInt("shells", 3);
  game.reset();
  // A second object reads the file from the disk, so the 3 can't come from the memory of the game
  // that has ended.
  const Preferences kept(Device::detect("mirrowen").dataFolder / "preferences.json");
  EXPECT_EQ(kept.getInt("shells"), 3);
}

}  // namespace
}  // namespace mirrowen

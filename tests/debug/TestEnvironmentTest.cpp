/*
 * Enters, leaves and restarts a test environment in a whole running game. The environments are
 * files in a folder that stands for the net; a command forces one of them, and a reload enters it.
 * The tests then answer the window that asks for a world. Coins, title data and skipped time tell
 * the worlds apart.
 */
#include "debug/TestEnvironmentSelectorWindow.h"
#include "economy/CurrencyManager.h"
#include "engine/Files.h"
#include "services/IPlayerDataService.h"
#include "services/ITitleDataService.h"
#include "services/PlayerDataKeys.h"
#include "services/backend/Backend_ServerTimeService.h"
#include "support/RunningGame.h"

namespace mirrowen {
namespace {

class TestEnvironmentTest : public RunningGame {
 protected:
  void publish(const std::string& file, const std::string& text) {
    replaceFile(device.net / "data.mirrowen.invalid" / file, text);
  }
  static void setCoins(float coins) {
    Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Coins)->SetValue(coins, true);
  }
  static float coins() {
    return Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Coins)->GetValue();
  }
  // Null if the world has no such title data, which is how the tests recognise the players' own.
  static const std::string* weather() {
    return Injection::Get<ITitleDataProvider>()->GetTitleData("weather");
  }
  static bool isTimeSkipped() {
    return dynamic_cast<Backend_ServerTimeService&>(*IServiceManager::Find<IServerTimeService>())
        .HasQaTimeSkip();
  }
  void reload(const std::string& command) {
    app.said.raise(command);
    // Lets the command take hold before the caller waits for what follows from it.
    frames(5);
  }
  void enterTheStorm() {
    // Both are in the list, but calm gets no title data.
    publish("envmanifest.json", R"([{"m_id": "storm"}, {"m_id": "calm"}])");
    publish("storm/title-data.json", R"({"weather": "rough"})");
    setCoins(5);
    // The name is found although the manifest writes it in small letters.
    app.said.raise("title forcedEnvironment=Storm");
    frames(60);
    reload("reload");
    waitForGreeting();
  }
  TestEnvironmentSelectorWindow* ask() {
    const auto* popups = Injection::Get<MoravelLoadingScreenController>()->popupController();
    // Waits up to 300 frames for the window, then 60 more for it to settle. The result is null if
    // it didn't come.
    for (int i = 0; i < 300 && !popups->GetPopupOfType<TestEnvironmentSelectorWindow>(); ++i) frames(1);
    frames(60);
    return popups->GetPopupOfType<TestEnvironmentSelectorWindow>();
  }
  // The first is the players' own world.
  void choose(size_t entry) {
    const auto* window = ask();
    ASSERT_TRUE(window);
    window->m_list->children().at(entry)->find<Button>()->click();
  }
};

TEST_F(TestEnvironmentTest, WhatIsPlayedThereLeavesThePlayersProgressAlone) {
  IServiceManager::Find<IPlayerDataService>()->SavePlayerDataValue(
      PlayerDataKeys::QA_TimeSkip, "01:00:00", UserDataValuePermission::Private);
  enterTheStorm();
  // The hour saved above counts in the test environment, and no longer once the player is back.
  EXPECT_TRUE(isTimeSkipped());
  ASSERT_TRUE(weather());
  EXPECT_EQ(*weather(), "rough");
  // The storm begins with a copy of the player's progress, so the 99 set next must stay there.
  EXPECT_EQ(coins(), 5);
  setCoins(99);

  reload("environments");
  choose(0);
  waitForGreeting();
  EXPECT_FALSE(weather());
  EXPECT_FALSE(isTimeSkipped());
  EXPECT_EQ(coins(), 5);

  // A world without title data can't be played.
  reload("environments");
  // This choice ends in the players' world with its 5 coins; the storm was left with 99.
  choose(1);
  waitForGreeting();
  EXPECT_EQ(coins(), 5);
}

TEST_F(TestEnvironmentTest, AsksAgainWhoeverOnlyClosesTheQuestion) {
  enterTheStorm();
  reload("environments");
  // Closing without a choice stays in the storm for now, and the next plain reload asks again.
  ask()->Close();
  waitForGreeting();
  EXPECT_TRUE(weather());
  reload("reload");
  choose(0);
  waitForGreeting();
  EXPECT_FALSE(weather());
}

// What is in the cloud is the player's own game: nobody is asked to choose between that and this one.
TEST_F(TestEnvironmentTest, GoesOnThereAtTheNextStart) {
  enterTheStorm();
  setCoins(99);
  frames(60);
  const DateTime now = app.clock()->utcNow();
  // The first game has to end before the second starts, as both use the same injected objects.
  game.reset();

  App later("Mirrowen", {.window = false, .size = {270, 480}, .touches = {}});
  // The second app gets the time of the first, so none seems to have passed between them.
  dynamic_cast<SettableClock&>(*later.clock()).utc = now;
  const Game again(later,
                   {.page = {}, .settings = "delivery.folder=" + device.net.string() + "\n" + settings});
  for (int i = 0; i < 3000 && !Injection::Get<MetaHudController>(); ++i) later.runFrame();
  ASSERT_TRUE(Injection::Get<MetaHudController>());
  EXPECT_EQ(coins(), 99);
}

}  // namespace
}  // namespace mirrowen

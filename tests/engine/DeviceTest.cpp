/*
 * Checks what the engine takes from the system it runs on: files, the claim on a data folder,
 * preferences, local time, language, covered edges and random numbers. Tests that touch the disk
 * work in a temporary folder. Those that depend on the environment set its variables before they
 * detect the device or ask the clock, and unset them at the end.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <thread>

#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Random.h"
#include "support/ConsoleRecorder.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

TEST(Device, FilesHoldTheOldContentOrTheNew) {
  TemporaryFolder folder;
  const fs::path file = folder.path / "saves/player";
  EXPECT_EQ(readFile(file), std::nullopt);
  // The folder "saves" doesn't exist yet, so replaceFile has to create it.
  replaceFile(file, "a long first save");
  replaceFile(file, "short");
  EXPECT_EQ(readFile(file), "short");
  EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);

  // A folder where the draft would go, so that it can't be written.
  fs::create_directory(folder.path / "saves/player.new");
  EXPECT_THROW(replaceFile(file, "never"), std::system_error);
  EXPECT_EQ(readFile(file), "short");
  // Only a missing file reads as nullopt; something there that can't be read is an error.
  EXPECT_THROW(readFile(folder.path), std::system_error);
}

// Who has closed the game by mistake starts it again at once.
TEST(Device, AStartWaitsForTheLastRunToEnd) {
  const TemporaryFolder folder;
  auto last = std::make_unique<FolderClaim>(folder.path);
  EXPECT_THROW(FolderClaim second(folder.path), std::runtime_error) << "it is still played";
  // Tells others that this run is ending though it still holds the folder. A new claim then waits
  // for the release 50 milliseconds later instead of throwing.
  last->end();
  std::thread end([&last] {
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    last.reset();
  });
  EXPECT_NO_THROW(FolderClaim next(folder.path));
  end.join();
}

TEST(Device, PreferencesComeBackAtTheNextStart) {
  TemporaryFolder folder;
  const fs::path file = folder.path / "preferences.json";
  {
    Preferences preferences(file);
    preferences.setInt("HintOn", 0);
    // Too large for 32 bits, so the number has to be kept in 64 all the way through the file.
    preferences.setInt("seen", 9'000'000'000);
    preferences.setText("name", "Ada \"the\" gardener\n");
    preferences.setText("old", "x");
    preferences.remove("old");
    EXPECT_TRUE(preferences.save());
  }
  Preferences preferences(file);
  EXPECT_EQ(preferences.getInt("HintOn", 1), 0);
  EXPECT_EQ(preferences.getInt("seen"), 9'000'000'000);
  EXPECT_EQ(preferences.getText("name"), "Ada \"the\" gardener\n");
  // A value of another type counts as missing: a number asked for as text gives the fallback.
  EXPECT_EQ(preferences.getText("seen", "none"), "none");
  EXPECT_FALSE(preferences.has("old"));

  // The temporary stream closes at the end of this line, so the torn text is on the disk before it
  // is read. The preferences then start empty instead of throwing.
  std::ofstream(file) << "{ torn";
  EXPECT_EQ(Preferences(file).getInt("HintOn", 1), 1);
}

TEST(Device, PreferencesOutlastADiskThatFailsForAWhile) {
  TemporaryFolder folder;
  const fs::path file = folder.path / "preferences.json";
  Preferences preferences(file);
  preferences.setInt("HintOn", 0);
  fs::create_directory(file);  // in the way
  EXPECT_FALSE(preferences.save());
  // Made while the folder is in the way, so its reading fails, which is not the same as finding no
  // file.
  Preferences unread(file);
  fs::remove(file);
  // The failed save lost nothing: the value is still in memory and is written now.
  EXPECT_TRUE(preferences.save());
  EXPECT_EQ(Preferences(file).getInt("HintOn", 1), 0);

  // Who couldn't read them at the start knows too little to replace them.
  unread.setText("name", "Ada");
  EXPECT_FALSE(unread.save());
  EXPECT_EQ(Preferences(file).getInt("HintOn", 1), 0);
}

TEST(Device, LocalTimeKnowsTheSummer) {
  // The rules are spelled out, so no time zone files are needed: one hour ahead of UTC, two from
  // the end of March to the end of October. tzset makes the C library take them over.
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  const DeviceClock clock;
  EXPECT_EQ(clock.localOffset(DateTime(2026, 1, 15)).totalHours(), 1);
  // 23:00 in July plus two hours falls on the next day.
  EXPECT_EQ(clock.toLocal(DateTime(2026, 7, 15, 23)), DateTime(2026, 7, 16, 1));
  unsetenv("TZ");
  tzset();
}

TEST(Device, TellsLanguageAndDataFolder) {
  TemporaryFolder folder;
  setenv("LANG", "pt_BR.UTF-8", 1);
  // LANGUAGE could otherwise win over LANG.
  unsetenv("LANGUAGE");
  setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
  const Device device = Device::detect("mirrowen");
  EXPECT_EQ(device.language, "pt-BR");
  // fs::equivalent needs existing paths, so this also shows that detect has created the folder.
  EXPECT_TRUE(fs::equivalent(device.dataFolder, folder.path / "mirrowen"));
  unsetenv("LANG");
  unsetenv("XDG_DATA_HOME");
}

TEST(Device, ChanceKeepsToItsRangeAndItsSeed) {
  Random random(7), same(7);
  int seen[3] = {};
  for (int i = 0; i < 300; ++i) {
    const int32_t number = random.between(-1, 2);
    // The upper end is excluded. Asserted and not just expected, because the number becomes an
    // index into seen.
    ASSERT_TRUE(number >= -1 && number < 2);
    ++seen[number + 1];
    EXPECT_EQ(same.between(-1, 2), number);
  }
  // About 100 of 300 draws should fall on each number; 60 leaves room for chance, and the fixed
  // seed keeps the result the same.
  EXPECT_GT(std::min({seen[0], seen[1], seen[2]}), 60);
  EXPECT_EQ(random.between(5, 5), 5);
  // The width of this range doesn't fit into a signed 32-bit number.
  const int32_t any = random.between(INT32_MIN, INT32_MAX);
  EXPECT_LT(any, INT32_MAX);
}

TEST(Device, ASafeAreaLargerThanTheScreenIsNone) {
  TemporaryFolder folder;
  setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
  ConsoleRecorder console;
  // A negative edge is fine while its pair stays at zero or more: 40 - 20 is 20. But 10 - 11 and 0
  // - 1 are below zero, so all edges fall back to none, with one message each.
  for (const auto& [text, edges] : {std::pair("0,0,40,-20", Insets{0, 0, 40, -20}),
                                    std::pair("10,-11,40,20", Insets()),
                                    std::pair("0,0,0,-1", Insets())}) {
    setenv("COVERED_EDGES", text, 1);
    EXPECT_EQ(Device::detect("mirrowen").coveredEdges, edges) << text;
  }
  EXPECT_EQ(console.messages.size(), 2u);
  unsetenv("COVERED_EDGES");
  unsetenv("XDG_DATA_HOME");
}

}  // namespace
}  // namespace engine

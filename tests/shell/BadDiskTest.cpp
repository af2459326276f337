#include <cstdlib>
#include <fstream>
#include <iostream>

#include "economy/CurrencyManager.h"
#include "meta/hud/MetaHudController.h"
#include "save/player/PlayerModel.h"
#include "support/EverydayPlayer.h"
#include "support/KilledRun.h"

namespace mirrowen {
namespace {

enum class Fault : uint8_t { CantBeRead, CantBeWritten, IsCutOff };

// One file of the player's is damaged, or its place on the disk is. The next start without that has all of
// their progress, and only progress that can't be read keeps anybody out of the game meanwhile.
//
//   FILES=all ./test --gtest_filter='*BadDiskTest*'
//
// tries each file, a number from 0 to 7 every eighth. Otherwise it is a few.
class BadDiskTest : public EverydayPlayer, public testing::WithParamInterface<Fault> {
 protected:
  using Path = std::filesystem::path;

  static void copyAll(const Path& from, const Path& to) {
    std::filesystem::remove_all(to);
    std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
  }
  static CurrencyStat& gems() { return *Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems); }

  // False where the game has stayed closed.
  bool opens() {
    game.reset();
    town.reset();
    const DateTime now = app->clock()->utcNow();
    app = make<App>("Mirrowen", App::Options{.window = false, .size = {270, 480}, .touches = {}});
    dynamic_cast<SettableClock&>(*app->clock()).utc = now;
    app->stage().drawInterval = 1'000'000;
    game.emplace(*app, Game::Options{{}, std::string("terms.required = false\n") + WithoutLessons});
    for (int i = 0; i < 1500 && !Injection::Get<MetaHudController>(); ++i) frame();
    return Injection::Get<MetaHudController>();
  }

  // Nobody begins anew where their progress or account may only be out of reach, or can't be saved.
  static bool isNeeded(const std::string& name) {
    const bool isProgress = name.starts_with("Models/") && !name.starts_with("Models/CoreStateDiff");
    const bool isAccount = name == "Providers/key" || name == "Providers/Backend.dat" ||
                           name == "Providers/Device.dat" || name == "backend.db.key";
    return GetParam() == Fault::CantBeRead ? isProgress || isAccount
                                           : GetParam() == Fault::CantBeWritten && name.ends_with(".spare");
  }

  const Path data = folder.path / "mirrowen";
};

TEST_P(BadDiskTest, CostsNobodyTheirGame) {
  gems().SetValue(777, true);
  frame(600);
  startGame(app->clock()->utcNow() + TimeSpan::fromHours(1));
  frame(600);
  const std::string place = Injection::Need<PlayerModel>().CurrentStoryAddress();
  game.reset();
  const TemporaryFolder sound;
  copyAll(data, sound.path / "data");
  std::vector<Path> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(data)) {
    if (entry.is_regular_file() && !entry.is_symlink()) files.push_back(entry.path());
  }
  std::ranges::sort(files);
  const char* const wanted = std::getenv("FILES");
  for (size_t i = 0; i < files.size(); ++i) {
    const Path& file = files[i];
    const std::string name = file.lexically_relative(data);
    const bool isOften =
        name == "Models/Player.dat" || name == "preferences.json" || name == "Providers/Backend.dat";
    const bool isWanted =
        wanted ? std::string_view(wanted) == "all" || i % 8 == size_t(std::atoi(wanted)) : isOften;
    if (!isWanted) continue;
    game.reset();
    copyAll(sound.path / "data", data);
    bool isOpen = false;
    if (GetParam() == Fault::IsCutOff) {
      std::filesystem::resize_file(file, std::filesystem::file_size(file) / 2);
      isOpen = opens();
    } else {
      const BadSector bad(
          file, GetParam() == Fault::CantBeRead ? BadSector::Refuses::Reading : BadSector::Refuses::Writing);
      isOpen = opens();
      if (isOpen) frame(400);
      game.reset();
    }
    if (wanted) std::cout << name << (isOpen ? "" : ": closed") << std::endl;
    EXPECT_TRUE(isOpen || isNeeded(name)) << name << " could be done without";
    ASSERT_TRUE(opens()) << name;
    EXPECT_EQ(gems().GetValue(), 777) << name;
    EXPECT_EQ(Injection::Need<PlayerModel>().CurrentStoryAddress(), place) << name;
  }
}
INSTANTIATE_TEST_SUITE_P(Faults,
                         BadDiskTest,
                         testing::Values(Fault::CantBeRead, Fault::CantBeWritten, Fault::IsCutOff));

}  // namespace
}  // namespace mirrowen

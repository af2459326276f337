#include <cstdlib>
#include <iostream>
#include <map>

#include "economy/CurrencyManager.h"
#include "engine/Console.h"
#include "meta/story/ProgressionManager.h"
#include "support/BoardPlayer.h"
#include "support/CuriousPlayer.h"
#include "support/EverydayPlayer.h"
#include "support/Wish.h"

namespace mirrowen {
namespace {

const int stormSeed = wish("SEED", 2);

// The whole game in the hands of a child, in bad weather: fingers rest on the screen, the connection comes
// and goes, the phone is turned, put away for a moment or for days, and the game is left at any time. Odd
// seeds have lessons; each begins on another day of the year, with other events, at another place of the
// story.
//
//   SEED=7 FRAMES=200000 build/dev/mirrowen_tests --gtest_filter='*StormTest*'
//
// goes on for longer, and tells what was written to the console as an error, and where it has been.
class StormTest : public EverydayPlayer {
 protected:
  StormTest()
      : EverydayPlayer(stormSeed % 2 ? "" : WithoutLessons,
                       DateTime(2027, 1, 5) + TimeSpan::fromDays(stormSeed * 9 % 360)) {
    Console::written().add(*listener, [this](const ConsoleEntry& entry) {
      if (entry.level == ConsoleLevel::Error) ++errors[std::string(entry.text.substr(0, 150))];
    });
    if (stormSeed % 2) return;
    const char* const days[] = {"2.1", "4.1", "6.1", "9.1", "11.1"};
    Injection::Need<ProgressionManager>().ForceProgressionToAddress(days[stormSeed / 2 % 5]);
    for (int i = 0; i < 8; ++i) PlayableBoard::levelUp();
    for (const CurrencyId currency : {CurrencyId::Coins, CurrencyId::Gems, CurrencyId::Energy})
      Injection::Need<CurrencyManager>().GetCurrency(currency)->SetValue(10'000, true);
  }

  Vector2 anywhere() {
    const Vector2 size = app->stage().size();
    return {size.x * chance.unit(), size.y * chance.unit()};
  }

  void change() {
    constexpr const char* connections[] = {"online", "offline", "failing", "slow 2", "muddled 2"};
    switch (chance.between(0, 16)) {
      case 0:
        return app->said.raise("reload");
      case 1:
        return app->said.raise("away " + std::to_string(chance.between(1, 90)));
      case 2:
        return app->said.raise("away " + std::to_string(chance.between(1, 5 * 24 * 60)));
      case 3:
        return startGame(app->clock()->utcNow());
      case 4:
      case 5:
        return app->resize({chance.between(200, 900), chance.between(200, 900)});
      case 6:
      case 7:
      case 8:
        return app->said.raise(std::string("connection ") + connections[chance.between(0, 5)]);
      case 9:
        return app->stage().releaseAll();
      default:
        const int finger = chance.between(0, 5);
        if (chance.unit() < 0.5f) return app->stage().pointerDown(finger, anywhere());
        app->stage().pointerMove(finger, anywhere());
        if (chance.unit() < 0.5f) app->stage().pointerUp(finger, anywhere());
    }
  }

  const char* const wanted = std::getenv("FRAMES");
  Random chance{uint64_t(stormSeed)};
  const Ref<Object> listener = make<Object>();
  std::map<std::string, int> errors, visits;
};

TEST_F(StormTest, LeavesTheGameAsGoodAsNew) {
  int64_t left = wanted ? std::atoll(wanted) : 1500;
  while (left > 0 && !HasFailure()) {
    CuriousPlayer player(*app, chance.next());
    const Weak<App> same = app.get();
    while (left > 0 && same && !HasFailure()) {
      app->stage().drawInterval = 20;
      const int64_t before = app->world().time.frame;
      player.play(1);
      left -= app->world().time.frame - before;
      if (chance.unit() < 0.2f) change();
    }
    for (const auto& [place, count] : player.visits()) visits[place] += count;
  }
  startGame(app->clock()->utcNow());
  closePopups();
  openBoard(BoardId(BoardId::Default));
  for (const auto& [text, count] : errors) {
    EXPECT_FALSE(text.starts_with("std::")) << text;
    if (wanted) std::cout << count << " times: " << text << std::endl;
  }
  for (const auto& [place, count] : visits) {
    if (wanted) std::cout << place << " " << count << ", ";
  }
}

}  // namespace
}  // namespace mirrowen

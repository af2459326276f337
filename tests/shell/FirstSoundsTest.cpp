#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <deque>
#include <map>

#include "engine/audio/Heard.h"
#include "support/EverydayPlayer.h"

namespace mirrowen {
namespace {

// What somebody hears in their first ten minutes.
//
//   SOUNDS=all build/dev/mirrowen_tests --gtest_filter=FirstSoundsTest.*
//
// prints how often each sound was heard; `./play --sound` tells when. SEED=7 is another game.
class FirstSoundsTest : public EverydayPlayer {
 protected:
  // The most that anybody could want of the same recording within a second.
  static constexpr size_t Enough = 8;

  FirstSoundsTest() : EverydayPlayer("") {
    board.isDisturbed = true;  // by lessons
    heard().add(*app, [this](const std::string& name, float) {
      const double now = app->world().time.unscaledNow;
      std::deque<double>& times = lately[name];
      times.push_back(now);
      while (times.front() < now - 1) times.pop_front();
      most[name] = std::max(most[name], times.size());
      ++counts[name];
    });
  }

  std::map<std::string, std::deque<double>> lately;
  std::map<std::string, size_t> most;
  std::map<std::string, int> counts;
};

TEST_F(FirstSoundsTest, NothingRattles) {
  constexpr int64_t tenMinutes = 10 * 60 * 60;
  while (frames < tenMinutes && !HasFailure()) {
    const int64_t before = frames;
    playSession(60);
    lookAround();
    if (frames - before < 600) goAway(1);  // no energy is left
  }
  for (const auto& [name, count] : most) {
    // Coins and stars that land together may purr.
    if (!name.starts_with("vibration"))
      EXPECT_LE(count, Enough) << "within a second, " << name << " was heard " << count << " times";
  }
  // Things that are moved about are lifted and put down.
  EXPECT_GT(counts["pick-up"], 0);
  EXPECT_GT(counts["put-down"], 0);
  if (!std::getenv("SOUNDS")) return;
  for (const auto& [name, count] : counts)
    std::printf("%5d  %s, at most %zu within a second\n", count, name.c_str(), most[name]);
}

}  // namespace
}  // namespace mirrowen

/*
 * Checks the watch over a main loop that stands still: a note appears on disk when no beat comes
 * within the patience, goes away during rest, and is read by the next run. The test waits for the
 * note by polling, since another thread writes it.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/Heartbeat.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

TEST(HeartbeatTest, ANoteTellsTheNextRunOfTroubleThatNobodySurvived) {
  const TemporaryFolder folder;
  const auto file = folder.path / "Reports" / "Trouble", copy = folder.path / "Copy";
  constexpr auto patience = std::chrono::milliseconds(20);
  Heartbeat heart(file, patience);
  EXPECT_FALSE(heart.lastRun());
  while (!std::filesystem::exists(file)) std::this_thread::sleep_for(patience);
  std::ofstream(copy) << "7.5 12 1";
  EXPECT_GT(heart.beat(), 0.02);

  // In the background nothing is expected.
  heart.setResting(true);
  while (std::filesystem::exists(file)) std::this_thread::sleep_for(patience);
  std::this_thread::sleep_for(patience * 3);
  // Taken before the rest ends, so it bounds the measured stillness from above; time spent resting
  // would exceed it.
  const auto back = std::chrono::steady_clock::now();
  heart.setResting(false);
  const double still = heart.beat();
  EXPECT_LE(still, std::chrono::duration<double>(std::chrono::steady_clock::now() - back).count());

  Heartbeat next(copy);
  EXPECT_EQ(next.beat(), 0);
  ASSERT_TRUE(next.lastRun());
  EXPECT_EQ(next.lastRun()->secondsStill, 7.5);
  EXPECT_TRUE(next.lastRun()->isMemoryLow);
  // Reading a note also removes it, so it is told only once.
  EXPECT_FALSE(std::filesystem::exists(copy));
}

}  // namespace
}  // namespace engine

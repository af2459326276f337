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
  EXPECT_EQ(heart.beat(), 0);
  while (!std::filesystem::exists(file)) std::this_thread::sleep_for(patience);
  std::ofstream(copy) << "7.5 12 1";
  EXPECT_GT(heart.beat(), 0.02);

  // In the background nothing is expected.
  heart.setResting(true);
  while (std::filesystem::exists(file)) std::this_thread::sleep_for(patience);
  std::this_thread::sleep_for(patience * 3);
  heart.setResting(false);
  EXPECT_EQ(heart.beat(), 0);

  const Heartbeat next(copy);
  ASSERT_TRUE(next.lastRun());
  EXPECT_EQ(next.lastRun()->secondsStill, 7.5);
  EXPECT_TRUE(next.lastRun()->isMemoryLow);
  EXPECT_FALSE(std::filesystem::exists(copy));
}

}  // namespace
}  // namespace engine

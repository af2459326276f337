#include <gtest/gtest.h>
#include <unistd.h>

#include <atomic>
#include <chrono>

#include "engine/Crew.h"
#include "support/KilledRun.h"

namespace engine {
namespace {

// It would wait for a helper that it doesn't have.
TEST(CrewTest, AProcessIsNotSplitOffInTheMiddleOfAHelpersWork) {
  using namespace std::chrono_literals;
  std::atomic<bool> isBegun = false, isDone = false;
  Crew::shared().leave([&] {
    isBegun = true;
    std::this_thread::sleep_for(50ms);
    isDone = true;
  });
  for (int i = 0; i < 1000 && !isBegun; ++i) std::this_thread::sleep_for(1ms);
  EXPECT_FALSE(mirrowen::killedRun(0, [&](const auto&) {
    if (isBegun != isDone) _exit(1);
    // And has helpers of its own.
    std::atomic<int> sum = 0;
    Crew::shared().each(100, [&](size_t i) { sum += int(i); });
    if (sum != 4950) _exit(2);
  }));
}

}  // namespace
}  // namespace engine

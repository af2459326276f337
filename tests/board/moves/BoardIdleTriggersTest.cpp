/*
 * Runs the idle trigger system in frames of one second with two triggers that write into one
 * shared diary. A "+" marks a start, a "-" an end and the bare name an execution, so the text of a
 * frame shows what ran and in which order.
 */
#include <gtest/gtest.h>

#include "board/entities/MoveActions.h"
#include "board/moves/BoardIdleTriggers.h"
#include "engine/World.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

class Told final : public AbstractBoardIdleTrigger {
 public:
  Told(float time, std::string name, std::string& diary)
      : AbstractBoardIdleTrigger(time), m_name(std::move(name)), m_diary(diary) {}
  void OnIdleStarted() override { m_diary += "+" + m_name; }
  void OnIdleExecute() override { m_diary += m_name; }
  void OnIdleEnded() override { m_diary += "-" + m_name; }

 private:
  const std::string m_name;
  std::string& m_diary;
};

TEST(BoardIdleTriggersTest, StartEachAtItsTimeAndEndWithTheRest) {
  const auto world = make<World>();
  Injection::Map<World>(world);
  Contexts contexts;
  BoardIdleTriggerSystem system(contexts);
  std::string diary;
  const auto later = make<Told>(2.f, "b", diary);
  system.RegisterTrigger(later);
  system.RegisterTrigger(make<Told>(0.f, "a", diary));
  EXPECT_THROW(system.RegisterTrigger(later), std::logic_error);
  // The world has to advance before the system runs, or no time would have passed for it. The
  // exchange empties the diary, so each result covers one frame.
  const auto second = [&] {
    world->runFrame(TimeSpan::fromSeconds(1));
    system.Execute();
    return std::exchange(diary, {});
  };

  EXPECT_EQ(second(), "+aa");
  EXPECT_EQ(second(), "a");
  PlayerMoveEntity& move = contexts.playerMove().entityFactory().CreateMove();
  // A player move ends the idling. Only "a" gets an end, because "b" with its two seconds had not
  // started.
  EXPECT_EQ(second(), "-a");
  EXPECT_EQ(second(), "");
  move.Destroy();
  EXPECT_EQ(second(), "+aa");
  EXPECT_EQ(second(), "a");
  // Idle time counts from 0 again after the move, so the third frame reaches 2 and starts "b".
  // Starts come before executions, and "a" runs ahead of "b" although it was registered later.
  EXPECT_EQ(second(), "+bab");
  EXPECT_EQ(second(), "ab");
  Injection::DestroyProvider(InjectionContext::Shell);
}

}  // namespace
}  // namespace mirrowen

/*
 * Checks when coroutines run, who keeps their objects alive and where their results and errors go.
 * Popup offers a member coroutine that waits one frame, and next passes a result on, so chains can
 * be watched from both ends. Waits are ended by hand through an AsyncSource or by running frames
 * of a World.
 */
#include <gtest/gtest.h>

#include "engine/Async.h"
#include "engine/Console.h"
#include "engine/World.h"

namespace engine {
namespace {

struct Popup : Object {
  explicit Popup(World& world, bool& freed) : world(world), freed(freed) {}
  ~Popup() override { freed = true; }
  void close() { markDestroyed(); }

  // The counter shows how far the body came: 1 while it waits for the frame, 2 once it has
  // resumed.
  Async<int> choose() {
    ++steps;
    co_await world.nextFrame;
    ++steps;
    co_return 7;
  }
  World& world;
  bool& freed;
  int steps = 0;
};

Async<int> next(Async<int> number) { co_return co_await number + 1; }

TEST(Async, RunsAtOnceUpToItsFirstWait) {
  AsyncSource<int> source;
  const Async<int> waiting = next(source.async());
  EXPECT_FALSE(waiting.done());
  source.finish(1);
  EXPECT_EQ(waiting.value(), 2);
  // Waiting for a source that has already finished doesn't suspend, so the result is there at
  // once.
  EXPECT_EQ(next(source.async()).value(), 2);
}

TEST(Async, AMemberCoroutineOwnsItsObjectUntilItEnds) {
  World world;
  bool freed = false;
  // The only Ref is a temporary that ends with this line; from then on the waiting coroutine keeps
  // the popup alive.
  const Async<int> choice = make<Popup>(world, freed)->choose();
  EXPECT_FALSE(freed);
  world.runFrame(TimeSpan());
  EXPECT_TRUE(freed);
  EXPECT_EQ(choice.value(), 7);
}

TEST(Async, AMemberCoroutineEndsWhereItsObjectWasDestroyed) {
  World world;
  bool freed = false;
  const Ref<Popup> popup = make<Popup>(world, freed);
  const Async<int> caller = next(popup->choose());
  popup->close();
  world.runFrame(TimeSpan());
  EXPECT_EQ(popup->steps, 1);
  // The body isn't resumed after close. Its caller still goes on, with a default 0 as the result,
  // and 0 + 1 is 1.
  EXPECT_EQ(caller.value(), 1);
}

TEST(Async, ErrorsReachWhoWaitsOrElseTheConsole) {
  const auto fail = [](Async<> when) -> Async<int> {
    co_await when;
    throw std::runtime_error("no such popup");
  };
  Object listener;
  std::vector<std::string> errors;
  Console::written().add(listener, [&](const ConsoleEntry& entry) { errors.emplace_back(entry.text); });

  AsyncSource<> source;
  {
    const Async<int> caller = next(fail(source.async()));
    (void)fail(source.async());
    source.finish();
    EXPECT_THROW(caller.value(), std::runtime_error);
  }
  // Both calls fail, but the first error was handed to its caller, so only the one nobody held is
  // written.
  EXPECT_EQ(errors, std::vector<std::string>({"std::runtime_error: no such popup"}));
}

TEST(Async, WaitsForTheirMomentOfTheFrame) {
  World world;
  std::string order;
  // The closure is named because its coroutines reach order through it after each wait; a
  // temporary one would be gone by then.
  const auto wait = [&](WaitingRoutines& moment, char mark) -> Async<> {
    for (int i = 0; i < 2; ++i) {
      co_await moment;
      order += mark;
    }
  };
  (void)wait(world.endOfFrame, 'e');
  (void)wait(world.nextFrame, 'n');
  world.draw.add(world, [&] { order += 'd'; });
  world.runFrame(TimeSpan());
  world.runFrame(TimeSpan());
  // A routine that waits again for the same moment gets it in the next frame, not twice in this
  // one.
  EXPECT_EQ(order, "ndende");
}

// The sanitizer reports what stays behind.
TEST(Async, AnEndingWorldFreesWhatStillWaits) {
  // Declared outside the block, since the popup's destructor writes to it while the world ends.
  bool freed = false;
  {
    World world;
    (void)next(make<Popup>(world, freed)->choose());
  }
  EXPECT_TRUE(freed);
}

}  // namespace
}  // namespace engine

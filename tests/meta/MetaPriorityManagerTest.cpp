/*
 * Checks how MetaPriorityManager hands out turns, one owner at a time. A test asks for promises,
 * sets what the game reports through its busy flags, and calls Update to let the manager act. Each
 * promise that becomes ready appends its name to turns, so that string is the order in which turns
 * were given.
 */
#include <gtest/gtest.h>

#include "engine/Clock.h"
#include "foundation/Injection.h"
#include "meta/MetaPriorityManager.h"

namespace mirrowen {
namespace {

using Flags = MetaIdleFlags;

class MetaPriorityManagerTest : public testing::Test {
 protected:
  struct Game : Object, IMetaUsageFlagsProvider {
    MetaIdleFlags GetMetaIdleFlags() const override { return busy; }
    MetaIdleFlags busy = Flags::Idle;
  };

  // Members are built before this body runs, so the manager already exists when the clock is
  // mapped.
  MetaPriorityManagerTest() { Injection::Map<Clock>(clock); }
  ~MetaPriorityManagerTest() override { Injection::DestroyProvider(InjectionContext::Shell); }

  Ref<MetaPriorityManager::Promise> ask(Object& owner, int32_t priority, const std::string& name) {
    // Allows Idle and Core. Popups is not among them, so a game that reports it holds the turn
    // back.
    auto promise = priorities->CreatePromise(owner, priority, Flags::Idle | Flags::Core, Flags::None);
    promise->OnReady(*this->game, [this, name](auto&) { turns += name; });
    return promise;
  }

  const Ref<SettableClock> clock = make<SettableClock>();
  const Ref<Game> game = make<Game>();
  const Ref<MetaPriorityManager> priorities = make<MetaPriorityManager>();
  const Ref<Object> survey = make<Object>(), sale = make<Object>(), reload = make<Object>();
  std::string turns;
};

TEST_F(MetaPriorityManagerTest, GivesTurnsByPriorityOnceTheGameIsIdle) {
  const auto first = ask(*survey, 0, "survey ");
  priorities->Update();
  EXPECT_EQ(turns, "");  // the town is not there yet

  priorities->Activate(*game);
  game->busy = Flags::Idle | Flags::Popups;
  const auto second = ask(*sale, 2, "sale ");
  // An owner has one promise at a time: asking again returns the one that waits.
  EXPECT_EQ(ask(*sale, 5, ""), second);
  priorities->Update();
  EXPECT_EQ(turns, "");
  game->busy = Flags::Idle;
  priorities->Update();
  EXPECT_EQ(turns, "sale ");

  // Its popup ends the turn, but the next has to wait until that is closed.
  game->busy = Flags::Idle | Flags::Popups;
  priorities->Update();
  EXPECT_TRUE(second->IsDisposed());
  priorities->Update();
  EXPECT_EQ(turns, "sale ");
  game->busy = Flags::Idle;
  priorities->Update();
  EXPECT_EQ(turns, "sale survey ");

  // Nobody keeps the turn for ever, whatever is done to the device's date.
  clock->advance(TimeSpan::fromSeconds(5.1));
  // The turn still ends, although utc now reads almost a day before it began.
  clock->utc = clock->utc - TimeSpan::fromDays(1);
  priorities->Update();
  EXPECT_TRUE(first->IsDisposed());
  priorities->Update();
  EXPECT_TRUE(ask(*reload, 9, "reload ")->IsReady());
}

TEST_F(MetaPriorityManagerTest, ForgetsOwnersThatAreGone) {
  priorities->Activate(*game);
  // The game is active and idle, so this turn is given within ask itself, before any Update.
  const auto running = ask(*survey, 0, "survey ");
  {
    const Ref<Object> gone = make<Object>();
    // The highest priority of all, but its owner is gone after this block, and the turn goes to
    // sale.
    ask(*gone, 9, "gone ");
  }
  ask(*sale, 1, "sale ");
  running->Dispose();
  priorities->Update();
  priorities->Update();
  EXPECT_EQ(turns, "survey sale ");
}

}  // namespace
}  // namespace mirrowen

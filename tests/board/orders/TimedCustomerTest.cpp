/*
 * Follows a timed customer across the whole open board: levelling up brings the order, its card
 * appears among the goals, and after four hours both are gone and the closing sound is playing.
 */
#include "board/grid/SpawnSolver.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "engine/audio/Audio.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

// From the schedule to the card on the screen, and back into nothing.
class TimedCustomerTest : public OpenBoard {
 protected:
  // Gives null both when there is no timed slot and when the slot is empty.
  GameplayOrder* timedOrder() const {
    const GameplayOrderSlot* slot = board().orders()->timedOrderManager()->timedSlot();
    return slot && slot->hasOpenOrder() ? slot->order() : nullptr;
  }
};

TEST_F(TimedCustomerTest, WhoWaitsTooLongLeavesTheScreen) {
  // Timed customers want nothing that most of the others want, too.
  for (const char* path : {"garden", "catch"})
    gameplay->itemDiscovery().SetItemCreated(*CMS::gameplay()->m_entityMergePaths->GetById(path), 4);
  const GameEntityDefinition* rod = CMS::gameplay()->m_gameEntities->GetById("fishing-rod");
  SpawnSolver::SpawnGameEntityDefinition({3, 4}, *rod);
  levelUp();
  levelUp();
  frame(180);
  // Held weakly, because the order may be destroyed when the customer leaves. The last check
  // allows for that.
  const Weak<GameplayOrder> order = timedOrder();
  ASSERT_TRUE(order);
  EXPECT_TRUE(goals().GetCustomerForOrder(*order));
  // Has to be set before the time runs out, so that the closing sound is started on this silent
  // output.
  Audio::use(make<Audio>(Audio::Output::None));
  pass(TimeSpan::fromHours(4));
  frame(300);
  EXPECT_TRUE(Audio::current().isPlaying("chat-closes"));
  EXPECT_FALSE(timedOrder());
  EXPECT_TRUE(!order || !goals().GetCustomerForOrder(*order));
}

}  // namespace
}  // namespace mirrowen

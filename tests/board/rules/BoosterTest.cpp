/*
 * Plays boosters on a test board: scissors, a mirror and an alarm clock are tapped, given a target
 * where they need one, and confirmed. A tap leaves an attempt among the player moves, a selection
 * gives it a target, and confirm() extends that same move with the trigger and runs the frames
 * that carry it out. The order matters, because confirm() dereferences the attempt without asking
 * whether there is one. Several tests end by checking that no restriction, move or lock has stayed
 * behind. The last two merge items that carry a count of uses.
 */
#include <gtest/gtest.h>

#include "board/GameEvents.h"
#include "board/rules/BoosterTargeting.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/tutorials/TutorialBoardCommands.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "meta/tutorials/TutorialProcessors.h"
#include "meta/tutorials/TutorialState.h"
#include "support/BoardGame.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

class BoosterTest : public BoardGame {
 protected:
  PlayerMoveEntity* attempt() const {
    return contexts->playerMove()
        .GetGroup(PlayerMoveMatcher().AllOf<BoosterAttemptAction>())
        .GetSingleEntity();
  }
  void choose(GameEntity& item) {
    item.set<SelectedComponent>();
    frame();
  }
  // As the panel does.
  void confirm() {
    PlayerMoveEntity& move = *attempt();
    // Both handles are read before the move is extended. The alarm clock is confirmed without a
    // choice, and a chosen item may die before the confirmation, so the target can't be relied on
    // here.
    const Weak<GameEntity> booster = move.get<BoosterAttemptAction>().booster;
    const Weak<GameEntity> target = move.get<BoosterAttemptAction>().target;
    auto& trigger = contexts->playerMove()
                        .entityFactory()
                        .CreateNewActionOrExtend<BoosterTriggerAction>(&move)
                        .get<BoosterTriggerAction>();
    trigger.entity = trigger.booster = booster;
    trigger.target = target;
    frame(5);
  }
  // A booster that was played or given up may leave three things behind: restricted input, an
  // unfinished move, or a lock on an item. The next tap would suffer from each of them.
  void expectFreeBoard() {
    EXPECT_FALSE(restrictions->HasInputRestrictions());
    EXPECT_EQ(contexts->playerMove().count(), 0u);
    for (const GameEntity* item : contexts->game().GetEntities()) EXPECT_EQ(item->lockCount(), 0);
  }
};

TEST_F(BoosterTest, ScissorsMakeTwoOfTheLevelBelowThreeTimes) {
  GameEntity& scissors = put("scissors", {0, 0});
  const Weak<GameEntity> kept(&scissors);
  // The scissors must outlast the first two cuts and go with the third, so the weak handle is
  // still set at the start of each round and empty after the loop.
  for (int use = 1; use <= 3; ++use) {
    ASSERT_TRUE(kept);
    GameEntity& rose = put("rose", {4, 4});
    GameEntity& seedling = put("seedling", {6, 6});
    GameEntity& basket = put("basket", {6, 0});
    frame();
    tap(scissors);
    ASSERT_TRUE(attempt());
    EXPECT_TRUE(restrictions->IsSelectionRestricted(seedling));
    EXPECT_TRUE(restrictions->IsSelectionRestricted(basket));
    EXPECT_FALSE(restrictions->IsSelectionRestricted(rose));
    choose(rose);
    confirm();
    EXPECT_EQ(census()["tulip"], 2);
    EXPECT_EQ(census()["rose"], 0);
    expectFreeBoard();
    // The scissors stay for the next round and the rest goes. Otherwise the second round would
    // count four tulips instead of two.
    for (GameEntity* item : contexts->game().GetEntities()) {
      if (item != &scissors) item->Destroy();
    }
  }
  EXPECT_FALSE(kept);
}

// Before the last cut, the scissors take the place of one of them.
TEST_F(BoosterTest, NeitherHalfIsLostOnAFullBoard) {
  // The count tells how many uses are behind the scissors, not how many are left. At 2 the next
  // cut is the last, the scissors vanish, and both tulips have a cell. At 1 the scissors stay and
  // need a cell themselves, so one item has to wait in the queue.
  for (const int32_t uses : {2, 1}) {
    GameEntity& scissors = put("scissors", {0, 0});
    scissors.set<ActivationCountComponent>(uses);
    GameEntity& rose = put("rose", {4, 4});
    // Peaches take the cells that are still empty, so that the cells of the scissors and the rose
    // are the sole places for the result.
    for (const GameGridNode* cell : CurrentGrid()->GetNodes()) {
      if (cell->GetEntities().empty()) put("peach", cell->position);
    }
    frame();
    tap(scissors);
    choose(rose);
    confirm();
    EXPECT_EQ(at({0, 0}) + " " + at({4, 4}), uses == 2 ? "tulip tulip" : "tulip scissors");
    EXPECT_EQ(board->itemQueue()->GetAllItems().size(), uses == 2 ? 0u : 1u);
    contexts->game().DestroyAllEntities();
  }
}

TEST_F(BoosterTest, NothingElseIsChosenWhileOneWorks) {
  GameEntity& scissors = put("scissors", {0, 0});
  GameEntity& rose = put("rose", {4, 4});
  GameEntity& other = put("rose", {6, 6});
  frame();
  tap(scissors);
  choose(rose);
  LockObject sequence("sequence");
  const Weak<PlayerMoveEntity> move = attempt();
  // The lock keeps the confirmed move from finishing, which leaves time to select another rose
  // while the scissors are still at work.
  move->Lock(sequence);
  confirm();
  int questions = 0;
  // Added after the first choice, so that the count starts at zero and covers just the selection
  // of the other rose.
  metaBus->Add<BoosterActivatedEvent>(*clock, [&](const auto&) { ++questions; });
  choose(other);
  EXPECT_EQ(questions, 0);
  move->Unlock(sequence);
  frame(5);
  expectFreeBoard();
}

TEST_F(BoosterTest, AMirrorMakesASecondOneAndIsGone) {
  GameEntity& mirror = put("mirror", {0, 0});
  GameEntity& tulip = put("tulip", {4, 4});
  put("octopus", {5, 5});  // too good for it
  frame();
  tap(mirror);
  choose(tulip);
  confirm();
  EXPECT_EQ(census(), (std::map<std::string, int>{{"octopus", 1}, {"tulip", 2}}));
  expectFreeBoard();
}

TEST_F(BoosterTest, AnAlarmClockBringsAllTimersForwardOnce) {
  GameEntity& clockItem = put("alarm-clock", {0, 0});
  GameEntity& bucket = put("bucket", {3, 3});
  GameEntity& luggage = put("luggage", {5, 5});
  frame();
  // The bucket is charging by itself after the frame, but the luggage needs its timer set by hand:
  // begun now, with no time passed.
  luggage.set<ChargeTimerComponent>(boardNow(), TimeSpan());
  ASSERT_TRUE(bucket.has<ChargeTimerComponent>());
  tap(clockItem);
  confirm();
  EXPECT_EQ(bucket.get<GeneratorInventoryComponent>().items,
            bucket.get<GeneratorComponent>().inventoryCapacity());
  EXPECT_EQ(luggage.get<GeneratorInventoryComponent>().items, 8);
  EXPECT_EQ(at({0, 0}), "");
  expectFreeBoard();
}

TEST_F(BoosterTest, AnAlarmClockStaysWhenAllIsReadyByItself) {
  GameEntity& clockItem = put("alarm-clock", {0, 0});
  GameEntity& bucket = put("bucket", {3, 3});
  frame();
  tap(clockItem);
  // The bucket gets its items between the tap and the confirmation. By then no timer is left to
  // bring forward, and the clock must not be used up for nothing.
  generators->FillInventory(bucket, true);
  confirm();
  EXPECT_EQ(at({0, 0}), "alarm-clock");
}

TEST_F(BoosterTest, ALessonLetsFullGeneratorsRestForTheClock) {
  GameEntity& clockItem = put("alarm-clock", {0, 0});
  GameEntity& bucket = put("bucket", {3, 3});
  // With inventory and buffer full no charge timer runs, so the clock would have nothing to do
  // without the lesson's command.
  generators->FillInventoryAndBuffer(bucket);
  frame();
  ASSERT_FALSE(bucket.has<ChargeTimerComponent>());
  int uses = 0;
  metaBus->Add<GameEvents::BoosterActivated>(*clock, [&](const GameEvents::BoosterActivated&) { ++uses; });
  TutorialDefinition lesson;
  TutorialState state(lesson);
  const TutorialCommandRestrictAndSetChargeTimer command;
  // Making the processor is enough to give the full bucket a tutorial timer and to restrict charge
  // timers. The booster later has to remove that timer.
  Ref<TutorialCommandProcessor> rest = MakeTutorialCommand(state, command);
  EXPECT_TRUE(bucket.has<TutorialChargeTimerComponent>());
  EXPECT_TRUE(restrictions->IsChargeTimerRestricted());
  rest.reset();
  tap(clockItem);
  confirm();
  EXPECT_FALSE(bucket.has<TutorialChargeTimerComponent>());
  EXPECT_EQ(uses, 0) << "quests don't count what was only shown";
  expectFreeBoard();
}

TEST_F(BoosterTest, AnAttemptLeavesNothingBehind) {
  GameEntity& scissors = put("scissors", {0, 0});
  GameEntity& mirror = put("mirror", {1, 0});
  frame();
  tap(scissors);  // nothing to cut
  frame(3);
  expectFreeBoard();

  GameEntity& tulip = put("tulip", {4, 4});
  frame();
  tap(scissors);
  tap(mirror);  // only one at a time
  EXPECT_TRUE(scissors.has<LockedComponent>());
  EXPECT_FALSE(mirror.has<LockedComponent>());
  // Closing the board in the middle of an attempt has to end it and release the scissors, or they
  // would still be locked after the board opens again.
  systems->Deactivate();  // the board is closed
  systems->Activate();
  frame(4);
  expectFreeBoard();

  tap(scissors);
  attempt()->set<CompletedComponent>();  // a popup comes over it
  frame(3);
  expectFreeBoard();

  tap(scissors);
  choose(mirror);  // by a tutorial
  choose(tulip);
  // The target dies between choice and confirmation. The attempt must still be there afterwards
  // instead of ending on an item that no longer exists.
  tulip.Destroy();
  confirm();
  EXPECT_TRUE(attempt());
}

TEST_F(BoosterTest, MergedBoostersKeepTheirUses) {
  // No two boosters of the content merge, so two flowers play them.
  GameEntity& first = put("rose", {0, 0});
  GameEntity& second = put("rose", {1, 1});
  first.set<ActivationCountComponent>(1);
  second.set<ActivationCountComponent>(2);
  frame();
  drop(first, {1, 1});
  frame(3);
  // The uses of both items add up: 1 + 2 = 3.
  EXPECT_EQ(contexts->game().GetEntities().front()->get<ActivationCountComponent>().count, 3);
}

TEST_F(BoosterTest, AMergedBoosterHasAUseLeft) {
  const auto limit = make<ActivationLimitComponent::Definition>();
  limit->m_maxActivations = 3;
  definition("sunflower")->m_components.push_back(limit);
  // The second rose has no count, so the sum is 2 or 3. Under the limit of 3, a sum of 2 passes
  // unchanged, while 3 is cut to 2 and reported on the console. Without the cut, the merged item
  // would arrive already used up.
  for (const int32_t uses : {2, 3}) {
    ConsoleRecorder console;
    GameEntity& first = put("rose", {0, 2});
    first.set<ActivationCountComponent>(uses);
    put("rose", {1, 2});
    frame();
    drop(first, {1, 2});
    frame(3);
    EXPECT_EQ(handler->grid()->GetEntity({1, 2})->get<ActivationCountComponent>().count, 2);
    const bool isTold = std::ranges::any_of(
        console.messages, [](const std::string& text) { return text.starts_with("Had to clamp"); });
    EXPECT_EQ(isTold, uses == 3);
    contexts->game().DestroyAllEntities();
  }
}

}  // namespace
}  // namespace mirrowen

/*
 * Checks which items leave the game when an event or a board ends, and which must stay. An item
 * may be an entity on the board, a record in the saved model, part of a queue entry or the content
 * of an inventory slot, and a clean-up has to reach it in each of these. The fake live ops say
 * whether the event runs and whether that is known at all. openAgain() closes and opens the board
 * to set off the clean-up that belongs to opening, while other tests call the solver directly and
 * count what it returns.
 */
#include <gtest/gtest.h>

#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/managers/GridManager.h"
#include "board/managers/InventoryManager.h"
#include "board/rules/EntityCleanupSolver.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "save/records/board/BoardPartSaveRecords.h"
#include "support/BoardGame.h"
#include "support/FakeLiveOps.h"

namespace mirrowen {
namespace {

// Yarn and kites belong to an event that runs; a peach doesn't.
class LiveOpItemsTest : public BoardGame {
 protected:
  void makeManagers() override {
    BoardGame::makeManagers();
    // Mapped after the base has made its managers, so that the fake is the one that the board's
    // systems find.
    Injection::Map<ILiveOpsManager>(liveOps);
  }
  void SetUp() override {
    BoardGame::SetUp();
    cleanup = Injection::Get<EntityCleanupSolver>();
  }

  // Without a run the record is left out, and the item says nothing about which run of the event
  // it came from.
  static Ref<GameEntityDto> saved(const char* id, const char* run = nullptr) {
    const Ref<GameEntityDto> item = GameEntityDtoUtil::CreateGameEntityDto(std::string(id));
    if (run) {
      const auto record = make<LiveOpItemComponentDto>();
      record->m_liveOpInstanceId = run;
      item->m_components.push_back(record);
    }
    return item;
  }
  void queue(std::vector<Ref<GameEntityDto>> items) { board->itemQueue()->AddItems(std::move(items), false); }
  // How many items each entry has.
  std::vector<size_t> queued() const {
    std::vector<size_t> sizes;
    for (const auto& entry : board->itemQueue()->GetAllItems()) {
      // The cast is to a reference, so an entry of another kind throws and fails the test instead
      // of being skipped.
      sizes.push_back(dynamic_cast<GameEntityGameplayItemQueueItem&>(*entry).gameEntityDto().size());
    }
    return sizes;
  }
  void openAgain() {
    systems->Deactivate();
    systems->Activate();
    frame(3);
  }

  // Made with the fixture itself, because makeManagers() already needs it during SetUp().
  const Ref<FakeLiveOps> liveOps = make<FakeLiveOps>();
  EntityCleanupSolver* cleanup = nullptr;
};

TEST_F(LiveOpItemsTest, GoWithTheirEventFromEverywhere) {
  put("yarn", {1, 1});
  put("peach", {2, 1});
  board->inventory()->GetStandardSlots()[0]->m_storedEntity = saved("kite");
  queue({saved("yarn"), saved("peach"), saved("kite")});
  queue({saved("yarn")});
  frame();

  openAgain();
  EXPECT_EQ(at({1, 1}), "yarn") << "the event runs";
  // Two entries with 3 and 1 items. After the event the first keeps its peach and shrinks to 1,
  // and the second, which held just yarn, disappears as an entry.
  EXPECT_EQ(queued(), (std::vector<size_t>{3, 1}));

  liveOps->isRunning = false;
  openAgain();
  EXPECT_EQ(at({1, 1}) + at({2, 1}), "peach");
  EXPECT_FALSE(board->inventory()->GetStandardSlots()[0]->m_storedEntity);
  EXPECT_EQ(queued(), std::vector<size_t>{1}) << "the peach was won together with others, and stays";
}

TEST_F(LiveOpItemsTest, LeaveTheSaveAsWell) {
  queue({saved("yarn"), saved("peach")});
  EXPECT_EQ(cleanup->CleanupLiveOpEntities(*board, *liveOps->event).size(), 1u);
  // Read from the model and not from the running queue, since an item left in the save would
  // return with the next load.
  const auto& kept = board->model()->itemQueue().GetQueuedItems();
  ASSERT_EQ(kept.size(), 1u);
  EXPECT_EQ(dynamic_cast<const GameplayGameEntityItemQueueDto&>(*kept[0]).m_entities.size(), 1u);
}

TEST_F(LiveOpItemsTest, ACleanUpLooksOnlyWhereItIsTold) {
  using enum EntityCleanupSolver::RunFlags;
  InventorySlot& slot = *board->inventory()->GetStandardSlots()[0];
  slot.m_storedEntity = saved("peach");
  queue({saved("peach")});
  put("peach", {1, 1});
  frame();
  const auto all = [](const auto&) { return true; };
  // The first filter chooses among saved records and the second among live entities. With the
  // first one empty nothing in the model matches, even though the flags name all of it.
  EXPECT_TRUE(cleanup->CleanupEntities(*board, {}, all, AllModel).empty());
  // Both filters accept everything, but the flag confines the search to the inventory, so the
  // queue and the board keep their peaches.
  EXPECT_EQ(cleanup->CleanupEntities(*board, all, all, ModelInventory).size(), 1u);
  EXPECT_FALSE(slot.m_storedEntity);
  frame(3);
  EXPECT_EQ(at({1, 1}), "peach");
  EXPECT_EQ(cleanup->CleanupEntities(*board, all, {}).size(), 2u)
      << "what waits, and what was saved of the board";
  EXPECT_TRUE(queued().empty());
  frame(3);
  EXPECT_EQ(at({1, 1}), "peach");
  // The flags can be combined. RuntimeBoard is what finally takes the live peach away.
  cleanup->CleanupEntities(*board, all, all, ModelInventory | RuntimeBoard);
  frame(3);
  EXPECT_EQ(at({1, 1}), "");
}

TEST_F(LiveOpItemsTest, OfAnEarlierRunGoWhileTheNextOneIsOn) {
  queue({saved("yarn", "an earlier run")});
  queue({saved("yarn", "this run")});
  openAgain();
  // Opening the board drops the yarn of the earlier run and keeps that of the current one. The
  // direct call below ends the current run too, and its yarn goes as well.
  EXPECT_EQ(queued().size(), 1u);
  EXPECT_EQ(cleanup->CleanupLiveOpEntities(*board, *liveOps->event).size(), 1u);
  EXPECT_TRUE(queued().empty());
}

TEST_F(LiveOpItemsTest, StayWhileNobodyKnowsWhatRuns) {
  // Not running and not loaded means that the state is unknown, which isn't the same as over.
  // Neither opening the board nor a tap may remove items then.
  liveOps->isRunning = liveOps->isLoaded = false;
  put("yarn", {1, 1});
  GameEntity& tickets = put("ticket-found", {2, 1});
  frame();
  openAgain();
  tap(tickets);
  frame(3);
  EXPECT_EQ(at({1, 1}) + " " + at({2, 1}), "yarn ticket-found");
}

TEST_F(LiveOpItemsTest, PointsThatLieOnTheBoardAreTakenAsSoonAsTheyCount) {
  struct Counter : Object, IBoardPointsLiveOpFeature {
    bool IsTargetValid(const RewardItem&) const override { return true; }
    // The target is valid from the start, but claiming is refused until isOn is set. A tap before
    // that must leave the tickets where they are.
    bool MayClaim(const RewardItem&) override { return isOn; }
    bool isOn = false;
  };
  const auto counter = make<Counter>();
  liveOps->event->itsFeatures = {counter};
  GameEntity& tickets = put("ticket-found", {1, 1});
  frame();
  EXPECT_TRUE(tickets.has<LiveOpTargetComponent>());
  tap(tickets);
  frame(3);
  EXPECT_EQ(at({1, 1}), "ticket-found");
  counter->isOn = true;
  tap(tickets);
  frame(3);
  EXPECT_EQ(at({1, 1}), "");
}

// Coins under sand can't be had, and nobody is paid for them.
TEST_F(LiveOpItemsTest, RewardsAreCollectedWhereTheyCanBeReached) {
  put("coin", {1, 1});
  put("coin", {2, 1});
  put("sand", {2, 1});
  frame();
  board->grid()->Save(contexts->game().GetEntities());
  EXPECT_EQ(cleanup->CleanupRewardEntities(*board).size(), 1u);
  frame(3);
  EXPECT_EQ(at({1, 1}), "");
  EXPECT_EQ(at({2, 1}), "coin+sand");
}

TEST_F(LiveOpItemsTest, TheEndOfAnotherBoardTakesNothingFromThisOne) {
  put("coin", {1, 1});
  frame();
  const auto model = make<BoardModel>();
  model->SetBoardId(BoardId{"of an event"});
  // A second board of the same definition with its own model and id. Its clean-up must not reach
  // the coin, which is live on the board of the test.
  const auto ended = make<BoardManager>(*board->definition());
  ended->SetModel(*model);
  ended->Initialize();
  cleanup->CleanupRewardEntities(*ended);
  frame(3);
  EXPECT_EQ(at({1, 1}), "coin");
}

}  // namespace
}  // namespace mirrowen

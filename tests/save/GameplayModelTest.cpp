/*
 * Checks that the gameplay model keeps boards, discoveries and tallies through a save and a load,
 * and when it reports a change. The fixture counts the model's onChange calls, and restarted()
 * writes the model to its record and reads that into a fresh one. Tests change the first model,
 * compare the count, and then look at the loaded copy. Both the content and the number of
 * notifications are part of what is expected.
 */
#include <gtest/gtest.h>

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "save/gameplay/GameplayModel.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

// The counter is attached after Initialize(), so that what happens while the model is set up is
// not counted.
struct GameplayModelTest : testing::Test {
  GameplayModelTest() {
    model->Initialize();
    model->onChange.add(*model, [this](AbstractModel&) { ++changes; });
  }
  // What a player finds who starts the game again.
  Ref<GameplayModel> restarted() {
    VeskVersionWrapper saved;
    saved.m_data = model->SaveToDto();
    const auto loaded = make<GameplayModel>();
    loaded->Initialize();
    loaded->LoadFromDto(saved);
    return loaded;
  }

  const Ref<GameplayModel> model = make<GameplayModel>();
  int changes = 0;
};

TEST_F(GameplayModelTest, BoardsComeBackAsTheyWere) {
  BoardModel& main = model->boards().defaultBoard();
  main.grid().setInitialBoardGenerated(true);
  main.grid().SetEntityDtos({make<GameEntityDto>()});
  // The null is an empty slot in front of a full one. It must survive the load, or the item would
  // move to another slot.
  main.inventory().SetEntities({nullptr, make<GameEntityDto>()}, {});
  EXPECT_EQ(changes, 3);
  main.inventory().RegisterSlotPurchase(CurrencyId::Gems);
  main.inventory().RegisterSlotPurchase(CurrencyId::Coins);
  // The two slot purchases raise no notification. After the load only the one paid in gems is
  // counted; the coins stand at 0.
  EXPECT_EQ(changes, 3);
  // The history keeps the 50 latest, newest first: of the dates 0 to 59, entry 0 is 59 and the ten
  // oldest are dropped.
  for (int i = 0; i < 60; ++i) main.bonusItem().RegisterPurchase(make<GameEntityDto>(), DateTime(i));
  model->boards().CreateBoard("fair")->SetBoardDefinitionId("fairBoard");

  const Ref<GameplayModel> loaded = restarted();
  BoardModel& board = loaded->boards().defaultBoard();
  EXPECT_EQ(board.boardId(), "default");
  EXPECT_TRUE(board.grid().initialBoardGenerated());
  EXPECT_EQ(board.grid().GetEntityDto().size(), 1u);
  ASSERT_EQ(board.inventory().GetStoredEntities().size(), 2u);
  EXPECT_FALSE(board.inventory().GetStoredEntities()[0]);
  EXPECT_EQ(board.inventory().GetSlotPurchasesForCurrency(CurrencyId::Gems), 1);
  EXPECT_EQ(board.inventory().GetSlotPurchasesForCurrency(CurrencyId::Coins), 0);
  ASSERT_EQ(board.bonusItem().purchaseHistory().size(), 50u);
  EXPECT_EQ(board.bonusItem().purchaseHistory()[0]->m_purchaseDate, DateTime(59));
  EXPECT_EQ(loaded->boards().GetBoard("fair")->boardDefinitionId(), "fairBoard");
}

// A record without boards must still give a usable default board, its order progress included.
TEST_F(GameplayModelTest, AnEmptyRecordGivesAnEmptyMainBoard) {
  VeskVersionWrapper nothing;
  nothing.m_data = make<GameplayModelDto>();
  model->LoadFromDto(nothing);
  BoardModel& board = model->boards().defaultBoard();
  EXPECT_EQ(board.boardId(), "default");
  EXPECT_TRUE(board.orders().playerLevelOrderProgress());
  // A change on the board just made must reach the model's listener. The count of 1 also shows
  // that loading itself reported nothing.
  board.grid().RegisterChange();
  EXPECT_EQ(changes, 1);
}

TEST_F(GameplayModelTest, ABoardIsCreatedOnceAndTheMainOneNever) {
  BoardModel* fair = model->boards().CreateBoard("fair");
  ConsoleRecorder console;
  EXPECT_EQ(model->boards().CreateBoard("fair"), fair);
  EXPECT_EQ(model->boards().CreateBoard("default"), nullptr);
  model->boards().RemoveBoard("default");
  fair->SetBoardId("market");
  EXPECT_EQ(fair->boardId(), "fair");
  // One error for each refused step: creating "fair" twice, creating the main board, removing it,
  // and renaming a board that has its id. The refusals leave the boards as they were.
  EXPECT_EQ(console.errors.size(), 4u);
  model->boards().RemoveBoard("fair");
  EXPECT_EQ(model->boards().GetBoard("fair"), nullptr);
}

TEST_F(GameplayModelTest, DiscoveriesAndTalliesCount) {
  GameplayMergePathDefinition path;
  path.m_Id = "flowers";
  path.m_items.resize(5);
  GameplayItemDiscoveryModel& discovery = model->itemDiscovery();
  // Seeing an item is recorded without a notification, and it does not count as having created it,
  // so the highest created level stays 0.
  discovery.SetItemSeen(path, 4);
  EXPECT_EQ(changes, 0);
  EXPECT_EQ(discovery.HighestLevelCreatedItemForPath(path), 0);
  discovery.SetItemCreated(path, 3);
  const auto underACrate = make<GameEntityMergePathIdentifierDto>();
  underACrate->m_pathId = path.m_Id;
  underACrate->m_pathLevel = 3;
  discovery.SetItemSeen(underACrate.get());
  SpawnListDefinition list;
  list.m_Id = "shared";
  model->globalTally().SetTallyForSpawnList(list, {3, 1});
  // The created item and the tally make the two changes; both sightings stay silent.
  EXPECT_EQ(changes, 2);

  // Levels count from 0 here: of five items, 3 and 4 are known, and the three below are not filled
  // in.
  const Ref<GameplayModel> loaded = restarted();
  EXPECT_EQ(loaded->itemDiscovery().GetSeenValuesForPath(path),
            (std::vector<bool>{false, false, false, true, true}));
  EXPECT_EQ(loaded->itemDiscovery().HighestLevelCreatedItemForPath(path), 3);
  EXPECT_EQ(loaded->globalTally().GetTallyForSpawnList(list), (std::vector{3, 1}));
  // An item outside merge paths is known to everybody.
  EXPECT_TRUE(loaded->itemDiscovery().HasPlayerSeenItem(make<GameEntityDefinitionIdentifierDto>().get()));
}

}  // namespace
}  // namespace mirrowen

/*
 * Checks the parts of a board that keep state beside the grid: item queue, storage, spawn queue
 * counters, the buyback of a sale and the price of the bell. A restart is played by building a
 * second BoardManager on the BoardModel of the first, so whatever the second one finds must have
 * gone through the model. Items to be stored or sold are loose entities in the fixture's own
 * contexts and don't come from a board.
 */
#include <gtest/gtest.h>

#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GridBuyback.h"
#include "board/items/GameMergeModel.h"
#include "board/managers/BoardManager.h"
#include "board/managers/CallACustomerManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/SpawnQueueManager.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/RewardScope.h"
#include "support/ConsoleRecorder.h"
#include "support/MetaGame.h"

namespace mirrowen {
namespace {

// What stands beside a board: its queue, its storage, its counters.
class BoardPartsTest : public MetaGame {
 protected:
  // The items share the position (1, 1), so a test can't tell them apart by where they stand.
  GameEntity& item(const char* id) {
    GameEntity& item = contexts.game().CreateEntity(CMS::gameplay()->m_gameEntities->GetById(id));
    item.add<GridPositionComponent>(Vector2Int{1, 1});
    return item;
  }
  // The model is set before Initialize(), which needs it to take up saved state. Boards made here
  // share one default definition, so a test that edits it also changes the boards it makes
  // afterwards.
  static Ref<BoardManager> boardWith(const Ref<BoardModel>& model) {
    const auto board = make<BoardManager>(*CMS::gameplay()->m_gameplaySettings->m_defaultBoard.value());
    board->SetModel(*model);
    board->Initialize();
    return board;
  }
  static std::string nameOf(const GameplayItemQueueItem* entry) {
    // The cast throws std::bad_cast for another kind of entry, and front() needs at least one item
    // in it. Only the first item gives the name.
    const auto& items = dynamic_cast<const GameEntityGameplayItemQueueItem&>(*entry).gameEntityDto();
    return GameEntityDtoUtil::FindGameEntityDefinition(items.front().get())->id();
  }
  static Ref<RewardItemGameEntity> rewardOf(const char* id, int32_t amount) {
    const auto layoutItem = make<GameEntityLevelLayoutItem>();
    layoutItem->m_entity.setValue(CMS::gameplay()->m_gameEntities->GetById(id));
    const auto reward = make<RewardItemGameEntity>();
    reward->m_items = {layoutItem};
    reward->m_rewardAmount = amount;
    return reward;
  }

  Contexts contexts;
};

TEST_F(BoardPartsTest, RewardsWaitInTheirOrderAndOverARestart) {
  const auto board = boardWith(make<BoardModel>());
  board->itemQueue()->AddQueuedReward(*rewardOf("tulip", 2));
  {
    // The flag holds for the inner block alone. The rose is added last but goes ahead of both
    // tulips.
    const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
    board->itemQueue()->AddQueuedReward(*rewardOf("rose", 1));
  }
  const auto again = boardWith(Ref(board->model()));
  // An amount of 2 becomes two entries, so two tulips and one rose make three.
  ASSERT_EQ(again->itemQueue()->GetAllItems().size(), 3u);
  EXPECT_EQ(nameOf(again->itemQueue()->GetNextItem()), "rose");

  // The entry is held by a Ref because it is used again after it has left the queue.
  const Ref<GameplayItemQueueItem> next(again->itemQueue()->GetNextItem());
  again->itemQueue()->RemoveQueuedItem(*next);
  EXPECT_EQ(nameOf(again->itemQueue()->GetNextItem()), "tulip");
  ConsoleRecorder console;
  // Removing an entry that is no longer queued and adding one without items each report an error.
  // Neither changes the queue, which stays at 3 - 1 = 2 entries.
  again->itemQueue()->RemoveQueuedItem(*next);
  again->itemQueue()->AddQueueItem(make<GameEntityGameplayItemQueueItem>(), false);
  EXPECT_EQ(console.errors.size(), 2u);
  EXPECT_EQ(again->itemQueue()->GetAllItems().size(), 2u);
}

TEST_F(BoardPartsTest, TheStorageTakesItemsAsLongAsThereIsRoom) {
  const auto board = boardWith(make<BoardModel>());
  InventoryManager& storage = *board->inventory();
  // Four slots are open at the start, so the fifth item is turned away.
  for (int i = 0; i < 4; ++i) EXPECT_EQ(storage.StoreGameEntity(item("tulip")), InvalidStorageReason::None);
  EXPECT_EQ(storage.StoreGameEntity(item("rose")), InvalidStorageReason::StorageFull);

  setBalance(CurrencyId::Gems, 5);
  ASSERT_EQ(storage.GetNextSlotCost(CurrencyId::Gems), 5);
  // The fifth slot takes the whole balance of 5, so the next attempt fails for lack of gems.
  EXPECT_TRUE(storage.UnlockNextInventorySlot(CurrencyId::Gems));
  EXPECT_EQ(board->model()->inventory().unlockedInventorySlots(), 5);
  EXPECT_EQ(balance(CurrencyId::Gems), 0);
  EXPECT_FALSE(storage.UnlockNextInventorySlot(CurrencyId::Gems));
  EXPECT_EQ(storage.StoreGameEntity(item("rose")), InvalidStorageReason::None);

  GameEntity& sandy = item("rose");
  // An item that another one follows is refused because of what it is, even if there were room.
  sandy.add<FollowedByComponent>(std::vector{&item("sand")});
  EXPECT_EQ(storage.CanStoreGameEntity(sandy), InvalidStorageReason::InvalidItem);

  const auto again = boardWith(Ref(board->model()));
  const GameEntityDefinition& rose = *CMS::gameplay()->m_gameEntities->GetById("rose");
  InventorySlot* slot = again->inventory()->HasGameEntityDefinition(rose);
  ASSERT_TRUE(slot);
  // The tulips fill the indices 0 to 3, which leaves 4 for the rose.
  EXPECT_EQ(slot->m_index, 4);
  // The second argument names slots to pass over. As the only rose lies in that slot, nothing is
  // found.
  EXPECT_EQ(again->inventory()->HasGameEntityDefinition(rose, {slot}), nullptr);
  again->inventory()->RemoveStoredGameEntity(*slot);
  EXPECT_FALSE(again->inventory()->IsInventoryFull());
  // The removal has to reach the model at once, because the next board is started from it without
  // a separate save.
  EXPECT_FALSE(boardWith(Ref(board->model()))->inventory()->HasGameEntityDefinition(rose));

  // Newer content has no such slot any more.
  EXPECT_EQ(again->inventory()->StoreGameEntity(item("rose")), InvalidStorageReason::None);
  // The rose lies in the purchased fifth slot, which no longer exists once the definition offers
  // no slots for sale.
  again->definition()->m_inventoryDefinition.value()->m_purchasableSlots = 0;
  // The first start moves the rose into the queue. The second one must still count a single entry,
  // which shows that it was moved and not copied, or it would be queued again at each start.
  for (int start = 0; start < 2; ++start) {
    const auto newer = boardWith(Ref(board->model()));
    EXPECT_EQ(newer->inventory()->HasGameEntityDefinition(rose), nullptr);
    ASSERT_EQ(newer->itemQueue()->GetAllItems().size(), 1u);
    EXPECT_EQ(nameOf(newer->itemQueue()->GetNextItem()), "rose");
  }
}

TEST_F(BoardPartsTest, WhatLiesInTheSeasonsRowIsThereAfterARestart) {
  const auto board = boardWith(make<BoardModel>());
  const auto slot = [](BoardManager& board) { return board.inventory()->GetExtraSlots()[0]; };
  slot(*board)->m_storedEntity = GameEntityDtoUtil::CreateGameEntityDto(std::string("rose"));
  // The slot was written to directly and not through a method of the storage, so the change has to
  // be announced before it gets into the model.
  board->inventory()->RegisterChange();
  EXPECT_TRUE(slot(*boardWith(Ref(board->model())))->m_storedEntity);
}

TEST_F(BoardPartsTest, NewerContentMayOpenMoreOfTheStorage) {
  const auto board = boardWith(make<BoardModel>());
  // Puts the slots into the model as they are under the old definition, so that the next board has
  // a saved state to reconcile with the new number.
  board->inventory()->RegisterChange();
  board->definition()->m_inventoryDefinition.value()->m_freeSlots = 6;
  // Index 5 is the sixth slot. With four open slots it would be locked, with six it is the last
  // open one.
  EXPECT_FALSE(boardWith(Ref(board->model()))->inventory()->GetStandardSlots()[5]->m_isLocked);
}

TEST_F(BoardPartsTest, ABoardRemembersHowFarItsQueuesAre) {
  const auto& queue = *CMS::gameplay()->m_spawnQueueDefinitions->GetById("firstCasts");
  const auto board = boardWith(make<BoardModel>());
  // A queue without an entry in the model counts as 0.
  EXPECT_EQ(board->spawnQueueManager()->GetItemsSpawnedForQueueDefinition(queue), 0);
  board->spawnQueueManager()->SetItemsSpawnedForQueueDefinition(queue, 3);
  EXPECT_EQ(boardWith(Ref(board->model()))->spawnQueueManager()->GetItemsSpawnedForQueueDefinition(queue), 3);
}

TEST_F(BoardPartsTest, TheLastSaleCanBeTakenBack) {
  GridBuyback buyback;
  int changes = 0;
  buyback.onChanged.add(*this->clock, [&](GridBuyback&) { ++changes; });
  const auto price = make<CurrencyAmount>();
  buyback.Add(item("rose"), price);
  // The Ref keeps the rose's data alive after the tulip has replaced it, so that it can be handed
  // to Remove() below.
  const Ref<GameEntityDto> rose(buyback.Peek());
  buyback.Add(item("tulip"), price);
  EXPECT_EQ(GameEntityDtoUtil::FindGameEntityDefinition(buyback.Peek())->id(), "tulip");
  // The rose is no longer what is held, so the call leaves the tulip and its price alone.
  buyback.Remove(*rose);
  EXPECT_TRUE(buyback.Peek());
  EXPECT_EQ(buyback.paid(), price.get());

  ConsoleRecorder console;
  buyback.Add(item("sand"), price);
  EXPECT_EQ(console.errors.size(), 1u);
  // The sand is refused with an error, and the tulip from before is gone too. An older sale can't
  // be taken back after a newer one.
  EXPECT_FALSE(buyback.Peek());
  buyback.Clear();
  // Five calls were made, but removing the outdated rose and clearing what was already empty
  // change nothing, so three remain.
  EXPECT_EQ(changes, 3);
}

TEST_F(BoardPartsTest, TheBellCostsMoreWithEveryCallUntilTheNextDay) {
  const auto board = make<BoardManager>(*CMS::gameplay()->m_boardDefinitions->GetById("toyWorkshop"));
  board->SetModel(*make<BoardModel>());
  board->Initialize();
  CallACustomerManager& bell = *board->callACustomerManager();
  // Asks for the cost anew at each use, since it depends on the number of uses and on the day.
  const auto price = [&] { return bell.GetNextCost()->m_amount; };
  EXPECT_TRUE(bell.ShouldShowDeeplink());
  EXPECT_EQ(price(), 5);
  board->model()->callACustomer().IncrementUses();
  // The price is 5 with no use, 10 after one and 20 after two.
  EXPECT_EQ(price(), 10);
  board->model()->callACustomer().IncrementUses();
  EXPECT_EQ(price(), 20);
  pass(TimeSpan::fromDays(1));
  EXPECT_EQ(price(), 5);
  board->model()->callACustomer().IncrementUses();
  // The last refresh now lies five hours back. The price must hold within the day and still fall
  // back to 5 when the next day comes.
  services->sinceRefresh = TimeSpan::fromHours(5);
  EXPECT_EQ(price(), 10);
  pass(TimeSpan::fromDays(1));
  EXPECT_EQ(price(), 5) << "without a connection";

  // The default board has a manager for the bell too, but an inactive one.
  EXPECT_FALSE(boardWith(make<BoardModel>())->callACustomerManager()->IsActive());
}

}  // namespace
}  // namespace mirrowen

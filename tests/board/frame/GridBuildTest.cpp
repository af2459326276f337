/*
 * Opens, leaves and reopens a board and checks what is carried over between the saved grid, the
 * item queue and the living entities. The tests change the saved items while the board is left,
 * since opening builds the entities from them. Saved items that cannot be placed, or a tool that
 * is lacking, end up in the queue beside the board. One test instead stays on the open board and
 * checks that a save asked for at once contains an action just paid for.
 */
#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/entities/GameComponents.h"
#include "board/frame/BoardSaveSystem.h"
#include "board/hud/ItemActions.h"
#include "board/managers/GridManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/LoneBoardOwner.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "support/ConsoleRecorder.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

using GridBuildTest = OpenBoard;

TEST_F(GridBuildTest, WhatAnEarlierBoardHasLeftBehindIsNoPartOfTheNext) {
  const size_t count = contexts().game().count();
  leave();
  // Made between leaving and opening, so it belongs to neither board. Opening removes it, which
  // brings the count back to the old one, and reports it as an error.
  contexts().game().CreateEntity();
  ConsoleRecorder console;
  open();
  EXPECT_EQ(contexts().game().count(), count);
  ASSERT_EQ(console.errors.size(), 1u);
  EXPECT_NE(console.errors[0].find("not all entities have been cleaned up"), std::string::npos);
}

// Such as on another phone, whose game has fetched nothing yet.
TEST_F(GridBuildTest, WhatOnlyNewerContentKnowsWaitsBesideTheBoard) {
  const ConsoleRecorder console;
  leave();
  auto items = board().grid()->GetEntityDto();
  items.push_back(GameEntityDtoUtil::CreateGameEntityDto(std::string("hat of next year")));
  board().grid()->SetGameEntityDtos(std::move(items));
  // The first time moves the unknown item into the queue; the second shows that it is neither lost
  // nor added again.
  for (int i = 0; i < 2; ++i) reopen();
  EXPECT_EQ(board().itemQueue()->GetAllItems().size(), 1u);
}

// A tap and the button that leads out of the game may come in the same frame.
TEST_F(GridBuildTest, WhatIsPaidForAsTheGameIsLeftIsDone) {
  GameEntityDefinition* const backpack = CMS::gameplay()->m_gameEntities->GetById("backpack");
  GameEntity& chest = contexts().game().CreateEntity(backpack);
  chest.set<GridPositionComponent>(Vector2Int{3, 4});
  frame(10);
  // Looks at the saved records and not at the entity: the backpack rests if its record carries a
  // charge timer.
  const auto isSavedAsResting = [&] {
    return std::ranges::any_of(board().grid()->GetEntityDto(), [&](const Ref<GameEntityDto>& item) {
      return GameEntityDtoUtil::FindGameEntityDefinition(item.get()) == backpack &&
             std::ranges::any_of(item->m_components, [](const auto& component) {
               return dynamic_cast<const ChargeTimerComponentDto*>(component.get());
             });
    });
  };
  ItemActions::Execute(ItemAction::OpenChest, chest);
  frame(60);
  // Without this the last check would prove nothing, as a record that never had a timer would pass
  // it too.
  ASSERT_TRUE(isSavedAsResting());
  setBalance(CurrencyId::Gems, 100);
  ItemActions::Execute(ItemAction::Speedup, chest);
  EXPECT_LT(balance(CurrencyId::Gems), 100);
  // No frame runs between the payment and this event, so saving must itself finish what the
  // speedup has begun. Otherwise the gems would be gone and the saved chest would still rest.
  Injection::Need<EventDispatcher>().Dispatch(SaveBoardNowEvent{});
  EXPECT_FALSE(isSavedAsResting());
}

class IslandBuildTest : public OpenBoard {
  // Reads a member of this class, so the board may be made only once the fixture is fully
  // constructed.
  BoardManager& makeBoard(MultipleBoardsManager& boards) override { return *boards.CreateBoard(*island); }
  // Initialized after the base class, so OpenBoard's constructor must already have made the
  // content available.
  const Ref<LoneBoardOwner> island =
      make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById("island"));
};

TEST_F(IslandBuildTest, ThePickaxeWithoutWhichNobodyGoesOnComesBack) {
  // A reference, not a copy: the checks further down see the queue as it is after each reopening.
  const auto& waiting = board().itemQueue()->GetAllItems();
  reopen();
  // Nothing is handed out as long as the saved board still has its pickaxe.
  EXPECT_TRUE(waiting.empty());

  GameEntityDefinition& pickaxe = *CMS::gameplay()->m_gameEntities->GetById("pick");
  leave();
  auto items = board().grid()->GetEntityDto();
  std::erase_if(items, [&](const auto& item) {
    return GameEntityDtoUtil::FindGameEntityDefinition(item.get()) == &pickaxe;
  });
  items.push_back(GameEntityDtoUtil::CreateGameEntityDto(std::string("bucket")));  // no help here
  board().grid()->SetGameEntityDtos(std::move(items));
  // The pickaxe is added once, not once for each opening: one that waits in the queue counts as
  // there. The bucket does not count as a replacement.
  for (int i = 0; i < 2; ++i) reopen();
  ASSERT_EQ(waiting.size(), 1u);
  EXPECT_TRUE(waiting[0]->ContainsGameEntity(pickaxe));
}

}  // namespace
}  // namespace mirrowen

#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/managers/GridManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/LoneBoardOwner.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "support/ConsoleRecorder.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

using GridBuildTest = OpenBoard;

TEST_F(GridBuildTest, WhatAnEarlierBoardHasLeftBehindIsNoPartOfTheNext) {
  const size_t count = contexts().game().count();
  leave();
  contexts().game().CreateEntity();
  ConsoleRecorder console;
  open();
  EXPECT_EQ(contexts().game().count(), count);
  ASSERT_EQ(console.errors.size(), 1u);
  EXPECT_NE(console.errors[0].find("not all entities have been cleaned up"), std::string::npos);
}

class IslandBuildTest : public OpenBoard {
  BoardManager& makeBoard(MultipleBoardsManager& boards) override { return *boards.CreateBoard(*island); }
  const Ref<LoneBoardOwner> island =
      make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById("island"));
};

TEST_F(IslandBuildTest, ThePickaxeWithoutWhichNobodyGoesOnComesBack) {
  const auto& waiting = board().itemQueue()->GetAllItems();
  reopen();
  EXPECT_TRUE(waiting.empty());

  GameEntityDefinition& pickaxe = *CMS::gameplay()->m_gameEntities->GetById("pick");
  leave();
  auto items = board().grid()->GetEntityDto();
  std::erase_if(items, [&](const auto& item) {
    return GameEntityDtoUtil::FindGameEntityDefinition(item.get()) == &pickaxe;
  });
  board().grid()->SetGameEntityDtos(std::move(items));
  for (int i = 0; i < 2; ++i) reopen();
  ASSERT_EQ(waiting.size(), 1u);
  EXPECT_TRUE(waiting[0]->ContainsGameEntity(pickaxe));
}

}  // namespace
}  // namespace mirrowen

#include <gtest/gtest.h>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/entities/SavedComponents.h"
#include "board/entities/ViewComponents.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {
namespace {

TEST(BoardEntitiesTest, AnEntityIsLockedAsLongAsAnybodyHoldsIt) {
  Contexts contexts;
  GameEntity& item = contexts.game().EntityContext::CreateEntity();
  ViewEntity& sequence = contexts.view().CreateEntity();
  LockObject rule("a rule");
  item.Lock(rule);
  item.Lock(rule);
  item.Lock(sequence);
  EXPECT_EQ(item.lockCount(), 2);
  item.Unlock(rule);
  EXPECT_TRUE(item.has<LockedComponent>());
  sequence.Destroy();
  EXPECT_FALSE(item.has<LockedComponent>());
}

TEST(BoardEntitiesTest, AnActionNamesEachOfItsItemsOnce) {
  Contexts contexts;
  GameEntity& target = contexts.game().EntityContext::CreateEntity();
  GameEntity& dragged = contexts.game().EntityContext::CreateEntity();
  PlayerMoveEntity& move = contexts.playerMove().CreateEntity();
  move.add<MatchAction>();
  auto& match = move.get<MatchAction>();
  match.entities.AddRange({&target, &dragged});
  match.target = &target;
  move.add<MatchBlastAction>();
  EXPECT_EQ(match.GetEntities(), (std::vector{&target, &dragged}));
  dragged.Destroy();
  EXPECT_EQ(match.GetEntities(), std::vector{&target});
  EXPECT_EQ(move.all<IMoveAction>().size(), 2u);
  EXPECT_EQ(move.all<IHittingAction>().size(), 1u);
}

// Whatever a damaged save says.
TEST(BoardEntitiesTest, NothingIsThereLessThanNotAtAll) {
  Contexts contexts;
  GameEntity& item = contexts.game().EntityContext::CreateEntity();
  const auto stock = make<GeneratorInventoryComponentDto>();
  stock->m_items = -5;
  const auto tally = make<GeneratorTallyComponentDto>();
  tally->m_spawnedItemsTally = {3, -1};
  tally->m_totalSpawnedCount = -7;
  LoadComponent(item, *stock);
  LoadComponent(item, *tally);
  EXPECT_EQ(item.get<GeneratorInventoryComponent>().items, 0);
  EXPECT_EQ(item.get<GeneratorTallyComponent>().spawnedItemsTally, (std::vector{3, 0}));
  EXPECT_EQ(item.get<GeneratorTallyComponent>().totalSpawnedCount, 0);
}

}  // namespace
}  // namespace mirrowen

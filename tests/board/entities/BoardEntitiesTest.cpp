/*
 * Checks the rules of the board's entities and their components: who holds a lock, which items an
 * action names, how damaged saved numbers are read, and how components come from a definition and
 * its base. Each test makes its own Contexts, so no entities are shared between tests. The last
 * one also needs content, which it has to set up and dispose of itself.
 */
#include <gtest/gtest.h>

#include "board/entities/Contexts.h"
#include "board/entities/DefinedComponents.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/entities/SavedComponents.h"
#include "board/entities/ViewComponents.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

TEST(BoardEntitiesTest, AnEntityIsLockedAsLongAsAnybodyHoldsIt) {
  Contexts contexts;
  GameEntity& item = contexts.game().EntityContext::CreateEntity();
  ViewEntity& sequence = contexts.view().CreateEntity();
  LockObject rule("a rule");
  item.Lock(rule);
  // Locking again with the same holder adds nothing: the count below is 2, for the rule and the
  // sequence, and a single Unlock frees the rule.
  item.Lock(rule);
  item.Lock(sequence);
  EXPECT_EQ(item.lockCount(), 2);
  item.Unlock(rule);
  EXPECT_TRUE(item.has<LockedComponent>());
  // A destroyed holder lets go of its lock without a call to Unlock, so an item does not stay
  // locked by something that is gone.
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
  // The target is also in the list of entities, yet GetEntities names it once.
  match.target = &target;
  move.add<MatchBlastAction>();
  EXPECT_EQ(match.GetEntities(), (std::vector{&target, &dragged}));
  // A destroyed item drops out of the action by itself; the action must not hand out a pointer to
  // it.
  dragged.Destroy();
  EXPECT_EQ(match.GetEntities(), std::vector{&target});
  EXPECT_EQ(move.all<IMoveAction>().size(), 2u);
  // Both components count as move actions, but just one of them as a hitting one, so a query by
  // interface tells them apart.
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
  // Negative numbers are raised to 0 one by one: the tally {3, -1} becomes {3, 0}, so the good
  // number beside the bad one is kept.
  LoadComponents(item, {stock, tally});
  EXPECT_EQ(item.get<GeneratorInventoryComponent>().items, 0);
  EXPECT_EQ(item.get<GeneratorTallyComponent>().spawnedItemsTally, (std::vector{3, 0}));
  EXPECT_EQ(item.get<GeneratorTallyComponent>().totalSpawnedCount, 0);
}

TEST(BoardEntitiesTest, AnItemHasWhatItsDefinitionsGiveItItsOwnFirst) {
  CMSService::Initialize();
  const auto usable = [](int32_t uses) {
    const auto limit = make<ActivationLimitComponent::Definition>();
    limit->m_maxActivations = uses;
    return limit;
  };
  const auto base = make<GameEntityDefinition>();
  base->m_Id = "chest";
  base->m_Guid = Guid::unique();
  base->m_components = {usable(1), make<SelectableComponent::Definition>()};
  CMS::gameplay()->m_gameEntities->Add(base);
  const auto own = make<GameEntityDefinition>();
  own->m_baseDefinition.setValue(base.get());
  // The limit of 5 competes with the base's limit of 1. The null is passed over without an error,
  // so the single error counted below is for the culling.
  own->m_components = {nullptr, make<CullingComponent::Definition>(), usable(5)};
  {
    // The contexts live in a block of their own, so the entities are gone before the content they
    // were made from is disposed of.
    Contexts contexts;
    ConsoleRecorder console;
    const GameEntity& item = contexts.game().CreateEntity(own.get());
    EXPECT_TRUE(item.has<SelectableComponent>());
    EXPECT_EQ(item.get<ActivationLimitComponent>().maxActivations(), 5);
    EXPECT_EQ(console.errors.size(), 1u) << "only views are culled";

    // Here the base comes first, so its limit of 1 is already in place when the other definition
    // is added; the flag in the last call lets the new 5 replace it.
    GameEntity& other = contexts.game().CreateEntity(base.get());
    AddDefinedComponents(other, *own);
    EXPECT_EQ(other.get<ActivationLimitComponent>().maxActivations(), 1) << "it keeps what it has";
    AddDefinedComponents(other, *own, true);
    EXPECT_EQ(other.get<ActivationLimitComponent>().maxActivations(), 5);
  }
  CMSService::Dispose();
}

}  // namespace
}  // namespace mirrowen

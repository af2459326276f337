/*
 * Checks the trees that player moves form and how long they live. A factory creates actions and
 * either joins them to an existing move or hangs them below one, while systems for locking,
 * nesting and completion decide frame by frame when a tree is done. The remaining tests search
 * such trees for moves and items, lock the items and refuse actions.
 */
#include <gtest/gtest.h>

#include "board/entities/EntityContextDisposeScope.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/moves/AbstractActionCheckSystem.h"
#include "board/moves/PlayerMoveLifecycle.h"
#include "board/moves/PlayerMoveUtil.h"

namespace mirrowen {
namespace {

class PlayerMoveTest : public testing::Test {
 protected:
  PlayerMoveTest() {
    systems.Add(PlayerMoveLockingSystem(contexts))
        .Add(PlayerMoveNestingSystem(contexts))
        .Add<PlayerMoveCompleteSystem>(contexts);
    systems.Activate();
  }

  // Plays a whole frame. Completion takes several of them, so the tests count calls of this. A
  // test that needs just the reaction of the systems calls Execute() itself.
  void runFrame() {
    systems.Execute();
    systems.Cleanup();
    contexts.endFrame();
  }

  // The members below refer to the contexts, so these have to be declared first: they are then
  // built before and destroyed after them.
  Contexts contexts;
  SystemGroup systems;
  PlayerMoveFactory& factory = contexts.playerMove().entityFactory();
  GameEntity& item = contexts.game().EntityContext::CreateEntity();
};

TEST_F(PlayerMoveTest, AnActionGoesOnWithTheMoveOfItsItemUntilThatIsShown) {
  PlayerMoveEntity& first = factory.CreateNewActionOrExtendTarget<TapAction>(item);
  EXPECT_TRUE(first.has<PrimaryComponent>());
  EXPECT_TRUE(PlayerMoveUtil::GetRoot(first).has<RootComponent>());
  // An action of another kind joins the move that the item already has.
  EXPECT_EQ(&factory.CreateNewActionOrExtendTarget<LevelUpAction>(item), &first);

  PlayerMoveEntity& again = factory.CreateNewActionOrExtendTarget<TapAction>(item);
  // The move already has a tap, so a second one needs a move of its own, which becomes a child and
  // is not primary.
  EXPECT_EQ(PlayerMoveUtil::GetParent(again), &first);
  EXPECT_FALSE(again.has<PrimaryComponent>());
  // Tap and level-up of the first move and the tap of its child make three. The flag includes the
  // children.
  EXPECT_EQ(PlayerMoveUtil::FindActions<IMoveAction>(first, true).size(), 3u);

  // From here on the move counts as being shown. Later actions on the item start a new tree
  // instead of changing this one.
  first.add<SequenceOwnerComponent>();
  PlayerMoveEntity& next = factory.CreateNewActionOrExtendTarget<TapAction>(item);
  EXPECT_NE(&PlayerMoveUtil::GetRoot(next), &PlayerMoveUtil::GetRoot(first));
}

TEST_F(PlayerMoveTest, AMoveLastsAsLongAsAnythingOfItIsLocked) {
  PlayerMoveEntity& action = factory.CreateAction<TapAction>(nullptr);
  PlayerMoveEntity& child = factory.CreateChildAction<LevelUpAction>(&action);
  // The root and the action are held weakly, since the test waits for them to be destroyed.
  const Weak<PlayerMoveEntity> root(&PlayerMoveUtil::GetRoot(action));
  const Weak<PlayerMoveEntity> kept(&action);
  LockObject sequence("sequence");
  // Only the child is locked, yet the lock has to hold the root and the action above it as well.
  child.Lock(sequence);
  for (int i = 0; i < 5; ++i) runFrame();
  EXPECT_TRUE(root->has<LockedComponent>());
  EXPECT_FALSE(kept->has<CompletedComponent>());

  child.Unlock(sequence);
  // After the unlock the first frame completes nothing, the second marks the action as completed
  // and the third destroys the tree. In between, a completed move can still be seen for a frame.
  runFrame();
  EXPECT_FALSE(kept->has<CompletedComponent>());
  runFrame();
  EXPECT_TRUE(kept->has<CompletedComponent>());
  runFrame();
  EXPECT_FALSE(root);
  EXPECT_FALSE(kept);
  EXPECT_EQ(contexts.playerMove().count(), 0u);
}

TEST_F(PlayerMoveTest, ItemsAreLockedWithAllThatFollowsThem) {
  GameEntity& sand = contexts.game().EntityContext::CreateEntity();
  item.add<FollowedByComponent>(std::vector{&sand});
  PlayerMoveEntity& move = factory.CreateAction<TapAction>(nullptr);
  move.get<TapAction>().entity = &item;
  // The move is both the source of the items and the owner of the lock. The sand is not named by
  // its action and is reached through the item it follows.
  PlayerMoveUtil::LockEntities(move, move, true);
  EXPECT_TRUE(sand.IsLockedBy(move));
  PlayerMoveUtil::UnlockEntities(move, move, true);
  EXPECT_EQ(item.lockCount() + sand.lockCount(), 0);
}

TEST_F(PlayerMoveTest, QuestionsAboutTheTree) {
  // The tree is top with the children first and second, and below hangs under first.
  PlayerMoveEntity& top = factory.CreateAction<TapAction>(nullptr);
  PlayerMoveEntity& first = factory.CreateChildAction<MatchAction>(&top);
  PlayerMoveEntity& below = factory.CreateChildAction<LevelUpAction>(&first);
  PlayerMoveEntity& second = factory.CreateChildAction<LevelUpAction>(&top);
  const auto levelUps = PlayerMoveMatcher().AllOf<LevelUpAction>();
  EXPECT_EQ(PlayerMoveUtil::GetChild(top, levelUps), &second) << "a child before a grandchild";
  EXPECT_EQ(PlayerMoveUtil::GetChild(first, levelUps), &below);
  // The search leaves out the move it starts from, which has a level-up itself.
  EXPECT_EQ(PlayerMoveUtil::GetChild(below, levelUps), nullptr);
  // A move counts as a child of itself.
  EXPECT_TRUE(PlayerMoveUtil::IsChildOf(below, top) && PlayerMoveUtil::IsChildOf(top, top));
  EXPECT_FALSE(PlayerMoveUtil::IsChildOf(below, second));

  GameEntity& merged = contexts.game().EntityContext::CreateEntity();
  GameEntity& other = contexts.game().EntityContext::CreateEntity();
  top.get<TapAction>().entity = &item;
  first.get<MatchAction>().entities.AddRange({&other, &merged});
  first.set<TargetComponent>(&merged);
  other.add<DeadComponent>();
  EXPECT_TRUE(PlayerMoveUtil::ContainsEntity(top, merged, true));
  // The merged item is named only by the child, so it is not found without the children.
  EXPECT_FALSE(PlayerMoveUtil::ContainsEntity(top, merged, false));
  using enum GameEntityGroup;
  const auto find = [&](GameEntityGroup groups, const PlayerMoveMatcher& moves = {}) {
    return PlayerMoveUtil::FindGameEntities(top, groups, true, moves);
  };
  // The merged item is both a target and one of the matched entities but appears once. Targets
  // come before the other entities of their move, which puts it ahead of the order in which the
  // two were added.
  EXPECT_EQ(find(All), (std::vector{&item, &merged, &other}));
  EXPECT_EQ(find(Killed | Target), (std::vector{&merged, &other}));
  // The matcher leaves only the match, so the tapped item drops out and the order is that of its
  // entities.
  EXPECT_EQ(find(Involved, PlayerMoveMatcher().AllOf<MatchAction>()), (std::vector{&other, &merged}));
}

TEST_F(PlayerMoveTest, ARefusedActionTakesAlongWhatWasAddedForIt) {
  const auto add = [](GameEntity&, GeneratorTriggerAction&, PlayerMoveEntity& move) {
    move.add<ConsumeAction>();
    // Names the added action by its component index, so that a later refusal knows what belongs to
    // the trigger.
    move.add<CompositeCheckAction>(std::vector{PlayerMoveEntity::indexOf<ConsumeAction>()});
    return true;
  };
  const auto refuse = [](GameEntity&, GeneratorTriggerAction&, PlayerMoveEntity&) { return false; };
  // The check that adds something has to run before the one that refuses, or there would be
  // nothing to take along.
  systems.Add(AbstractActionCheckSystem<GeneratorTriggerAction>(contexts, add))
      .Add(AbstractActionCheckSystem<GeneratorTriggerAction>(contexts, refuse));
  PlayerMoveEntity& move = factory.CreateAction<GeneratorTriggerAction>(nullptr);
  move.get<GeneratorTriggerAction>().entity = &item;
  systems.Execute();
  EXPECT_FALSE(move.has<GeneratorTriggerAction>());
  EXPECT_FALSE(move.has<ConsumeAction>());
}

}  // namespace
}  // namespace mirrowen

/*
 * Lays down which components an item can carry and how items are made. An item starts in
 * GameContext::CreateEntity, which gives it an id, its definition and the components of that
 * definition; afterwards the rules of the board add and remove state on it. Other code holds it
 * back through the Lock methods it inherits, which show as LockedComponent, so that one has to
 * stay in the list. Lists such as EntityList refer to items weakly, so an item that is destroyed
 * drops out of them without being told to.
 */
#pragma once

#include "board/entities/LockableEntity.h"
#include "engine/entities/EntityContext.h"

namespace mirrowen {

// A name is enough here, since this header only passes pointers to it; code that looks inside
// needs BoardItemDefinitions.h. Most components below are likewise only named in the list, and
// whoever reads one has to include the header that defines it. DefinedComponents.cpp looks into
// every one of them, so a component that is added to the list needs its header included there too,
// or the static_assert on its size stops the build. If it derives from AbstractDefinedComponent it
// then gets into the table of makers by itself, with no further registration.
class GameEntityDefinition;

// An item of a board: a tulip, a generator, a crate, the sand that covers something. Its definition in the
// content gives it its abilities (the first list below; their classes stand in content/data/gameplay), and
// what happens to it in play is added by the rules of the board (the second; GameComponents.h).
class GameEntity : public LockableEntityWith<class ActivationLimitComponent,
                                             class ActivationMethodComponent,
                                             class BlockerComponent,
                                             class BonusItemComponent,
                                             class BonusItemSpawnerComponent,
                                             class BoosterComponent,
                                             class BoosterTargetActivate,
                                             class BoosterTypeComponent,
                                             class ChestSpawnWarningComponent,
                                             class ChoiceChestComponent,
                                             class CollectableComponent,
                                             class CollectionSequenceComponent,
                                             class ConsumeComponent,
                                             class CounterComponent,
                                             class CustomerTargetComponent,
                                             class DepthComponent,
                                             class DestroyOnActivationComponent,
                                             class DraggableComponent,
                                             class ExpansionComponent,
                                             class FollowAttachComponent,
                                             class GeneratorBuffer,
                                             class GeneratorComponent,
                                             class GeneratorGlobalSpawnList,
                                             class GeneratorPassive,
                                             class GeneratorSpawnList,
                                             class GeneratorTemporary,
                                             class GridOccupierComponent,
                                             class HealthComponent,
                                             class IgnoreImpulseComponent,
                                             class IgnoreTapGeneratorHint,
                                             class LinkedEntitiesComponent,
                                             class LiveOpBoardIdComponent,
                                             class LiveOpItemComponent,
                                             class Lvl1Output,
                                             class MatchableComponent,
                                             class PortalComponent,
                                             class PowerupComponent,
                                             class PowerupSequenceComponent,
                                             class QueueComponent,
                                             class RetireComponent,
                                             class RewardComponent,
                                             class SelectableComponent,
                                             class SellableComponent,
                                             class SellConditionComponent,
                                             class SpawnOnDeathComponent,
                                             class SpriteChooserComponent,
                                             class StoreProductComponent,
                                             class TimerLockComponent,
                                             class ViewEntityComponent,
                                             class ViewTemplateComponent,

                                             struct ActivationCountComponent,
                                             struct AdOfferedComponent,
                                             struct AwaitBoardStaticComponent,
                                             struct BufferChargeTimerComponent,
                                             struct ChargeTimerComponent,
                                             struct CollectedComponent,
                                             struct ConsumeTargetComponent,
                                             struct DeadComponent,
                                             struct DefinitionComponent,
                                             struct FollowComponent,
                                             struct FollowedByComponent,
                                             struct GeneratorBufferInventoryComponent,
                                             struct GeneratorInventoryComponent,
                                             struct GeneratorTallyComponent,
                                             struct GoalTargetComponent,
                                             struct GridDragPosition,
                                             struct GridPositionComponent,
                                             struct HiddenComponent,
                                             struct HitByComponent,
                                             struct HitComponent,
                                             struct IdComponent,
                                             struct LiveOpTargetComponent,
                                             LockedComponent,
                                             struct MatchChainCountComponent,
                                             struct MaxLevelComponent,
                                             struct MergeLevelComponent,
                                             struct MoveParentComponent,
                                             struct PlaceholderComponent,
                                             struct PreventHitComponent,
                                             struct RecipeComponent,
                                             struct RequireBoardSpaceComponent,
                                             struct SelectedComponent,
                                             struct SelectionInput,
                                             struct SpawnPositionComponent,
                                             struct TriggerComponent,
                                             struct TutorialChargeTimerComponent,
                                             struct UnblockedComponent,
                                             struct ViewComponent> {
 public:
  // What the item is. Null for a placeholder.
  GameEntityDefinition* definition() const;
  // What the content calls it, for logs and counts. Empty for a placeholder.
  std::string definitionId() const;
};

using GameMatcher = Matcher<GameEntity>;

// The using line is needed because the overload below would otherwise hide the CreateEntity of the
// base class, which that overload itself calls to get its entity. The two differ in what they
// leave behind: only the one with a definition sets IdComponent, so an item made without arguments
// has none until somebody adds it. CreateEntity(nullptr) is the way to an item with an id and no
// definition. When a definition and one of its bases both give the same component, the item keeps
// that of the definition: with a health record in each, the base's is skipped because the item has
// that index already.
class GameContext : public EntityContext<GameEntity> {
 public:
  using EntityContext::CreateEntity;
  // An item with all that its definition and the definitions that this builds on give it.
  GameEntity& CreateEntity(const GameEntityDefinition* definition);
};

}  // namespace mirrowen

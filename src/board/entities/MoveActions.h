#pragma once

// What can happen in a move: the actions that its nodes carry. A system makes one and fills it in; others
// find it in their turn, and the view plays the sequence of the same name.
//
//   PlayerMoveEntity& node = playerMove.entityFactory().CreateAction<TapAction>(nullptr);
//   node.get<TapAction>().entity = &item;

#include <algorithm>
#include <string>
#include <vector>

#include "board/entities/EntityList.h"
#include "board/entities/GameEntity.h"
#include "engine/Math.h"

namespace mirrowen {

class AbstractRecipeDefinition;
class CoreDeeplinkRewardQueueItem;
class GameEntity;
class GameEntityDefinition;
class GameEntityDto;
class GameEntityGameplayItemQueueItem;
class GameGridNode;
class GameplayItemQueueItem;
class GameplayOrder;
class MergerRewardUISequenceQueue;
class MergerUIGoalsCustomerItem;

using GameEntityList = EntityList<GameEntity>;

// ---- Of what kind they are. Systems ask for these with entity.all<IHittingAction>().

struct IMoveAction {
  virtual ~IMoveAction() = default;
  // The items that the action names, each once: they are locked while its sequence plays.
  virtual std::vector<GameEntity*> GetEntities() const { return {}; }
  // Those among them that it has made, for sequences that ask for them by that (ActionItemsSelector).
  virtual std::vector<GameEntity*> GetCreatedEntities() const { return {}; }
  virtual std::vector<GameGridNode*> GetNodes() const { return {}; }
};

// Its cells and those of its items are kept free until the sequence lets them go.
struct IPlaceholderMoveAction {
  virtual ~IPlaceholderMoveAction() = default;
};
struct IBoosterActivateAction {
  virtual ~IBoosterActivateAction() = default;
  Weak<GameEntity> booster;
};
struct IRewardAction {
  virtual ~IRewardAction() = default;
  // Shows the rewards of the action. Null for none.
  Ref<MergerRewardUISequenceQueue> rewardSequence;
};

// What a hit does to the items that it meets.
struct IHitDefinition {
  bool hitBlockers = false;
  bool hitPowerups = false;
};

struct IHittingAction {
  virtual ~IHittingAction() = default;
  virtual const IHitDefinition& GetHitDefinition() const = 0;
  virtual std::vector<GameEntity*> GetIgnoredEntities() const { return {}; }

  // Tells this action from all others, for items that must not be hit twice by one.
  const int64_t serial = nextSerial();
  std::vector<GameGridNode*> sourceNodes, targetNodes;

  void RecordExecutedNode(GameGridNode& node) { m_executedNodes.push_back(&node); }
  bool HasExecuted(const GameGridNode& node) const {
    return std::find(m_executedNodes.begin(), m_executedNodes.end(), &node) != m_executedNodes.end();
  }

 private:
  static int64_t nextSerial() {
    static int64_t last = 0;
    return ++last;
  }
  std::vector<const GameGridNode*> m_executedNodes;
};

// About one item.
struct AbstractGameEntityAction : IMoveAction {
  Weak<GameEntity> entity;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entity); }

 protected:
  template <class... Part>
  static std::vector<GameEntity*> itemsOf(const Part&... parts) {
    GameEntityList items;
    (take(items, parts), ...);
    return items.entities();
  }

 private:
  static void take(GameEntityList& items, const Weak<GameEntity>& item) {
    if (item) items.Add(*item);
  }
  static void take(GameEntityList& items, const GameEntityList& more) { items.AddRange(more.entities()); }
};

// About several items, some of them also with one that stands out.
struct AbstractGameEntityListAction : AbstractGameEntityAction {
  GameEntityList entities;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entity, entities); }
};

// ---- The player's hand

struct DragDropAction : AbstractGameEntityAction {
  GameGridNode* dragDropNode = nullptr;  // null beside the grid
  Vector2 dragDropPosition;              // in cells
  Vector2 dragDropScreenPosition;
};
struct TapAction : AbstractGameEntityAction {};
// `trigger` was dragged to the place of `entity`; without one, to a free cell or back.
struct SwapAction : AbstractGameEntityAction {
  Weak<GameEntity> trigger;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entity, trigger); }
};

// ---- Merging

// Two items became one: the target stands first among them.
struct MatchAction : AbstractGameEntityListAction {
  Weak<GameEntity> target;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entities, target); }
};
// What they became.
struct LevelUpAction : AbstractGameEntityAction {};
struct RecipeAction : IMoveAction {
  Weak<AbstractRecipeDefinition> recipe;
};
// A merge shakes what lies around it.
struct MatchBlastAction : IMoveAction, IHittingAction, IPlaceholderMoveAction {
  const IHitDefinition& GetHitDefinition() const override {
    static constexpr IHitDefinition blast{.hitBlockers = true};
    return blast;
  }
  std::vector<GameGridNode*> GetNodes() const override { return targetNodes; }
};

// ---- Generators

// A generator is to produce; the checks choose the cells.
struct GeneratorTriggerAction : AbstractGameEntityAction, IPlaceholderMoveAction {
  std::vector<GameGridNode*> targetNodes;
  std::vector<GameGridNode*> GetNodes() const override { return targetNodes; }
};
struct GenerateAction : AbstractGameEntityListAction, IPlaceholderMoveAction {
  Weak<GameEntity> source;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entities, source); }
};
struct GeneratorToItemQueueAction : AbstractGameEntityAction, IPlaceholderMoveAction {
  Weak<GameEntity> source;
  std::vector<Ref<GameplayItemQueueItem>> queueItems;
  Vector3 queueItemPosition;
};
struct GeneratorInventoryFillAction : AbstractGameEntityAction {
  int32_t itemsAdded = 0, itemsTotal = 0;
};
struct GeneratorTemporaryKillAction : AbstractGameEntityAction {
  GameEntityList createdEntities;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entity, createdEntities); }
};
struct TimerSkipAction : AbstractGameEntityAction {
  bool adWatched = false;
};

// ---- Consumers, chests, bubbles and extra coins

struct ConsumeTriggerAction : AbstractGameEntityListAction {};
struct ConsumeAction : AbstractGameEntityListAction {};
struct ChestStartOpeningAction : AbstractGameEntityAction {};
// Its time is over, and it is open.
struct ChestTimerCompleteAction : AbstractGameEntityListAction {};
struct BonusItemGenerateAction : AbstractGameEntityListAction {
  Weak<GameEntity> source;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entities, source); }
  std::vector<GameEntity*> GetCreatedEntities() const override { return itemsOf(entities); }
};
struct BonusItemUnlockAction : AbstractGameEntityListAction {
  Weak<GameEntity> blocker;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(blocker, entities); }
};
struct BonusItemExpiryAction : AbstractGameEntityListAction {
  GameEntityList replacedEntities;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entities, replacedEntities); }
};
struct ExtraCoinGenerateAction : AbstractGameEntityListAction {
  Weak<GameEntity> source;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(source, entities); }
  std::vector<GameEntity*> GetCreatedEntities() const override { return itemsOf(entities); }
};

// ---- Boosters

// The player has tapped a booster and is to choose its target.
struct BoosterAttemptAction : AbstractGameEntityAction {
  Weak<GameEntity> booster, target;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entity, booster, target); }
};
// The player has confirmed it.
struct BoosterTriggerAction : BoosterAttemptAction {};
struct BoosterSplitAction : AbstractGameEntityListAction, IBoosterActivateAction, IPlaceholderMoveAction {
  Weak<GameEntity> target;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entities, booster, target); }
};
struct BoosterCloneAction : BoosterSplitAction {};
struct BoosterInstantTimeSkipAction : AbstractGameEntityListAction,
                                      IBoosterActivateAction,
                                      IPlaceholderMoveAction {
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entities, booster); }
};

// ---- Selling, buying back, retiring

struct SellBoardItemAction : AbstractGameEntityAction {};
struct AttemptBuybackBoardItemAction : IMoveAction {
  Ref<GameEntityDto> entityDto;
  Weak<GameEntityDefinition> entityDefinition;
};
struct BuybackBoardItemAction : AbstractGameEntityListAction {
  Ref<GameEntityDto> entityDto;
  Ref<GameEntityGameplayItemQueueItem> replacedEntityQueuedItem;  // for what stood in its way
  Weak<GameEntity> boughBackEntity;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entities, boughBackEntity); }
};
struct RemoveBoardItemAction : AbstractGameEntityListAction {
  GameEntityList adjacentEntities;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entities, adjacentEntities); }
};
struct RetireBoardItemAction : AbstractGameEntityListAction {
  GameEntityList createdEntities;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entities, createdEntities); }
};
struct BoardRewardAction : AbstractGameEntityAction, IRewardAction {};

// ---- Orders, and items that waited beside the board

struct CollectionAttemptAction : IMoveAction {
  Ref<GameplayOrder> targetOrder;
  Weak<MergerUIGoalsCustomerItem> targetOrderController;
};
struct CollectionAction : AbstractGameEntityListAction, IRewardAction {
  Ref<GameplayOrder> targetOrder;
  Weak<MergerUIGoalsCustomerItem> targetOrderController;
  Vector3 inventoryPosition;         // of the storage's button, in cells
  GameEntityList inventoryEntities;  // what came from the storage
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entities, inventoryEntities); }
};
struct StoryCustomerCollectionSequenceAction : AbstractGameEntityListAction, IRewardAction {
  Weak<MergerUIGoalsCustomerItem> targetOrderController;
  Vector3 centerScreen;  // in cells
  GameEntityList retiredEntities, createdEntities;
};
struct OrderTimedOutAttemptAction : CollectionAttemptAction {};
struct OrderTimedOutAction : AbstractGameEntityListAction {
  Ref<GameplayOrder> targetOrder;
  Weak<MergerUIGoalsCustomerItem> targetOrderController;
};
struct QueuedItemPlaceAttemptAction : IMoveAction {
  Ref<GameEntityGameplayItemQueueItem> queuedItem;  // the next one when not set
  Weak<CoreDeeplinkRewardQueueItem> queuedItemController;
};
struct PlaceQueuedItemOntoBoardAction : AbstractGameEntityListAction {
  Vector3 queueItemPosition;  // of the queue's button, in cells
};

struct BoardStuckAction : AbstractGameEntityAction {};

// ---- What fires on the board, and what comes of it

// A powerup hits the cells of its area. Itself it leaves alone.
struct PowerupExecuteEffectAction : AbstractGameEntityAction, IHittingAction {
  IHitDefinition hitDefinition;
  const IHitDefinition& GetHitDefinition() const override { return hitDefinition; }
  std::vector<GameEntity*> GetIgnoredEntities() const override { return itemsOf(entity); }
};
// It doesn't hit those cells, it fills them.
struct PowerupExecuteGenerateAction : IMoveAction {};
// Others of its kind that touched it went off with it.
struct CombineAction : AbstractGameEntityListAction {};
// It falls by itself, through free cells and burrows, and hits what it lands on; what can't be hit comes up
// in its stead.
struct DropdownItemAction : PowerupExecuteEffectAction {
  Weak<GameEntity> target;
  std::vector<Vector2Int> way;  // without the cell that it left
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entity, target); }
};
// The item has become `target`, the next of its path.
struct GrowAction : AbstractGameEntityAction {
  Weak<GameEntity> target;
  std::vector<GameEntity*> GetEntities() const override { return itemsOf(entity, target); }
  std::vector<GameEntity*> GetCreatedEntities() const override { return itemsOf(target); }
};
// Thrown to another cell.
struct BoardJumpAction : AbstractGameEntityAction {};
// Ended without a merge.
struct MatchLeftoverAction : AbstractGameEntityListAction {};
// Scattered around the entity that has fired.
struct SpawnAdjacentAction : AbstractGameEntityListAction {
  std::vector<GameEntity*> GetCreatedEntities() const override { return itemsOf(entities); }
};

// The player has merged what the merge before had made.
struct MatchChainStartAction : AbstractGameEntityAction {
  int32_t chainCount = 0;
};
// And then has merged something else.
struct MatchChainEndAction : AbstractGameEntityAction {};

// A new board comes in, from one of its cells to the last.
struct LevelStartSwipeAction : AbstractGameEntityListAction, IHittingAction {
  const IHitDefinition& GetHitDefinition() const override {
    static constexpr IHitDefinition nothing;
    return nothing;
  }
};
// Nothing lies in the way any more.
struct WonGameCelebrationAction : IMoveAction {};
// Holds together what happens below it at once, and does nothing itself.
struct ChildGroupAction : IMoveAction {};
// What was still to fire gives way to a reward,
struct SpawnRewardMovesAction : AbstractGameEntityAction {};
// which is this.
struct SpawnRewardCoinsAction : AbstractGameEntityAction {
  std::vector<GameEntity*> GetCreatedEntities() const override { return itemsOf(entity); }
};

}  // namespace mirrowen

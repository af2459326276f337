#pragma once

#include <string>
#include <vector>

#include "engine/ComponentType.h"
#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AbstractEntitySceneObject;
class GameEntity;
class GameGridNode;
class PlayerMoveEntity;
class SimpleSequenceDirector;
class ViewEntity;
struct IHitDefinition;
struct IHittingAction;

// An item that takes part in a sequence, and where it has to do with another: the item that it merges into or
// comes from, a cell, or a thing on the screen.
struct EntityItemData {
  EntityItemData() = default;
  explicit EntityItemData(GameEntity& item);

  AbstractEntitySceneObject* sceneObject() const;

  Weak<GameEntity> entity;
  Weak<ViewEntity> viewEntity;
  Weak<GameEntity> target;
  Vector3 targetPosition;  // in cells
  Weak<SceneObject> targetTransform;
};

// Items or cells that belong together. A sequence may play others for each of its groups.
struct SequenceGroupData {
  std::vector<EntityItemData> items;

  std::vector<GameGridNode*> nodes;
  std::vector<GameGridNode*> source;  // the cells that the hit comes from
  IHittingAction* action = nullptr;

  const IHitDefinition* hitDefinition = nullptr;
  double priority = 0;
};
using SequenceGroups = std::vector<SequenceGroupData>;

// Says which items or cells of a move the clips of its sequence are about: templates can't name them. It
// stands below the director of the sequence, and the clips name the selector. What it finds stays the same
// for as long as the sequence plays.
class AbstractSequenceSelector : public Component {
 public:
  static const ComponentType Type;

  void Initialize(SimpleSequenceDirector& director);
  PlayerMoveEntity* ownerEntity() const;
  const SequenceGroups& GetData();
  // For authors: what it picks.
  virtual std::string GetSelectorDescription() const = 0;
  virtual bool ProvidesPrioritisedResult() const { return false; }

 protected:
  virtual SequenceGroups GenerateData(PlayerMoveEntity& move) = 0;

 private:
  Weak<SimpleSequenceDirector> m_sequenceDirector;
  SequenceGroups m_data;
  bool m_isSelected = false;
};

// The cells that the move hits, a group for each action.
class HitNodesSelector final : public AbstractSequenceSelector {
 public:
  static const ComponentType Type;
  std::string GetSelectorDescription() const override;

 private:
  SequenceGroups GenerateData(PlayerMoveEntity& move) override;
};

// The cells of another selector in rings around where the hit comes from, the nearest first.
class NodeDistanceDivideSelector final : public AbstractSequenceSelector {
 public:
  static const ComponentType Type;

  Weak<AbstractSequenceSelector> m_sourceSelector;

  std::string GetSelectorDescription() const override;
  bool ProvidesPrioritisedResult() const override { return true; }

 private:
  SequenceGroups GenerateData(PlayerMoveEntity& move) override;
};

// The items on the cells of another selector.
class NodeItemsSelector final : public AbstractSequenceSelector {
 public:
  static const ComponentType Type;

  Weak<AbstractSequenceSelector> m_sourceSelector;

  std::string GetSelectorDescription() const override;

 private:
  SequenceGroups GenerateData(PlayerMoveEntity& move) override;
};

// The items of one action, in one group. Which of them, each kind of selector has its own words for.
class AbstractActionSelector : public AbstractSequenceSelector {
 public:
  static const ComponentType Type;

 private:
  SequenceGroups GenerateData(PlayerMoveEntity& move) final;
  // False when the move has no such action.
  virtual bool Select(const PlayerMoveEntity& move, SequenceGroupData& group) const = 0;
};

#define ACTION_SELECTOR(Class, ...)                                                     \
  class Class final : public AbstractActionSelector {                                   \
   public:                                                                              \
    static const ComponentType Type;                                                    \
    enum class SelectionMethod : int32_t { __VA_ARGS__ };                               \
    SelectionMethod m_selection{};                                                      \
    std::string GetSelectorDescription() const override;                                \
                                                                                        \
   private:                                                                             \
    bool Select(const PlayerMoveEntity& move, SequenceGroupData& group) const override; \
  };

// The items of a merge: the one dropped onto, the one dropped, both, and what they became.
ACTION_SELECTOR(MatchActionEntitySelector, MatchTarget, MergeItems, AllMergeItems, LevelUpSpawn)
ACTION_SELECTOR(SwapActionEntitySelector, DraggedEntity, TargetEntity, AllInvolvedEntities)
ACTION_SELECTOR(GeneratorActionSelector, GeneratorSource, GeneratedEntities, AllInvolvedEntities)
ACTION_SELECTOR(BonusItemGenerateActionSelector, GeneratorSource, GeneratedEntities, AllInvolvedEntities)
ACTION_SELECTOR(ExtraCoinGenerateActionSelector, GeneratorSource, GeneratedEntities, AllInvolvedEntities)
ACTION_SELECTOR(BonusItemExpiryActionSelector, ReplacedEntities, CreatedEntities, AllInvolvedEntities)
ACTION_SELECTOR(BonusItemUnlockActionSelector, Bubble, OtherEntities, AllInvolvedEntities)
ACTION_SELECTOR(BoosterCloneSelector, Booster, Target, GeneratedEntities)
ACTION_SELECTOR(BoosterSplitSelector, Booster, Target, GeneratedEntities)
ACTION_SELECTOR(BoosterInstantTimeSkipSelector, Booster, GeneratedEntities)
// What an order takes from the board and from the storage, with the customer's card to fly to.
ACTION_SELECTOR(CollectionSelector, CollectedItems, InventoryItems)
ACTION_SELECTOR(StoryCustomerCollectionSelector, CollectedItems, RetiredItems, CreatedItems)
ACTION_SELECTOR(ConsumeSelector, ConsumedEntities, SourceEntity)
ACTION_SELECTOR(GeneratorKillActionSelector, GeneratorKilled, NewEntities)
ACTION_SELECTOR(PlaceQueueItemOntoBoardActionSelector, QueuedItems)
ACTION_SELECTOR(RemoveBoardItemActionSelector, RemovedItems, AdjacentItems)
ACTION_SELECTOR(RetireBoardItemActionSelector, RetiredEntities, CreatedEntities, AllInvolvedEntities)
ACTION_SELECTOR(TimerSkipActionSelector, TimerSkip)

// Those that go off together, and the one that began it; with or without what lies on its cell.
ACTION_SELECTOR(CombineActionEntitySelector,
                CombinedItems,
                CombinedItemsExcludeTarget,
                Target,
                CombinedItemsExcludeTargetTile,
                CombineItemTarget)
// What falls onto something, or changes places with it; and that.
ACTION_SELECTOR(DropdownActionSelector, HitSourceEntity, SwapSourceEntity, SwapTargetEntity)

// The items of any action that makes no more difference between them than this.
ACTION_SELECTOR(ActionItemsSelector, Source, Created, All)

#undef ACTION_SELECTOR

}  // namespace mirrowen

/*
 * Turns the actions stored on a move into groups of items and cells for the clips to work on. The
 * base class asks a selector for its groups once after each initialisation, drops what the
 * director does not accept and keeps the rest. Selectors for cells can be chained: one takes the
 * cells from the hitting actions, another divides them into rings by distance, a third finds the
 * items on them. Selectors for actions look for their kind of action and fill a single group, or
 * give none if the move lacks it. Items may also get a target, a position or a transform, from
 * which the clips read where a motion starts or ends. The director has to initialise a selector
 * first, as there is no move to read before that.
 */
#include "board/view/SequenceSelectors.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGrid.h"
#include "board/grid/IGridHandler.h"
#include "board/moves/PlayerMoveUtil.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/SimpleSequenceDirector.h"
#include "foundation/CollectionUtil.h"
#include "foundation/MoravelMathUtil.h"

namespace mirrowen {

COMPONENT_TYPE(AbstractSequenceSelector, Component, ())
COMPONENT_TYPE(HitNodesSelector, AbstractSequenceSelector, ())
COMPONENT_TYPE(NodeDistanceDivideSelector, AbstractSequenceSelector, (m_sourceSelector))
COMPONENT_TYPE(NodeItemsSelector, AbstractSequenceSelector, (m_sourceSelector))
COMPONENT_TYPE(AbstractActionSelector, AbstractSequenceSelector, ())
COMPONENT_TYPE(ActionItemsSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(MatchActionEntitySelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(SwapActionEntitySelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(GeneratorActionSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(BonusItemGenerateActionSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(ExtraCoinGenerateActionSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(BonusItemExpiryActionSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(BonusItemUnlockActionSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(BoosterCloneSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(BoosterSplitSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(BoosterInstantTimeSkipSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(CombineActionEntitySelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(DropdownActionSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(CollectionSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(StoryCustomerCollectionSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(ConsumeSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(GeneratorKillActionSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(PlaceQueueItemOntoBoardActionSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(RemoveBoardItemActionSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(RetireBoardItemActionSelector, AbstractActionSelector, (m_selection))
COMPONENT_TYPE(TimerSkipActionSelector, AbstractActionSelector, (m_selection))

namespace {

// Null is skipped, so callers can pass on items that an action may lack. The item's view is found
// as the entry is made; target position and transform are left for the caller to fill in.
void add(SequenceGroupData& group, GameEntity* item, GameEntity* target = nullptr) {
  if (!item) return;
  group.items.emplace_back(*item).target = target;
}

void add(SequenceGroupData& group, const GameEntityList& items, GameEntity* target = nullptr) {
  for (GameEntity* item : items.entities()) add(group, item, target);
}

// What came out of something, and what it came out of.
template <class Action, class Method>
bool selectGenerated(const PlayerMoveEntity& move, Method method, SequenceGroupData& group) {
  // False means that the move has no such action, and the caller then gives no group at all.
  const Action* action = move.find<Action>();
  if (!action) return false;
  GameEntity* const source = action->source.get();
  // Any method but these two adds both, the source first. The source has no target, while what it
  // made has the source as one, so that a clip can let it fly out from there.
  if (method != Method::GeneratedEntities) add(group, source);
  if (method != Method::GeneratorSource) add(group, action->entities, source);
  return true;
}

// Adds the booster, what it was used on, or what came of it; the last has the target as its own,
// so that it can start there. True even if the chosen item is missing, which leaves an empty
// group.
template <class Action, class Method>
bool selectBoosted(const PlayerMoveEntity& move, Method method, SequenceGroupData& group) {
  const Action* action = move.find<Action>();
  if (!action) return false;
  switch (method) {
    case Method::Booster:
      add(group, action->booster.get());
      break;
    case Method::Target:
      add(group, action->target.get());
      break;
    case Method::GeneratedEntities:
      add(group, action->entities, action->target.get());
      break;
  }
  return true;
}

// The customer's card.
SceneObject* objectOf(const Weak<MergerUIGoalsCustomerItem>& card) {
  // The card is known by an interface that need not be a component, so the cast asks at run time.
  // A card that is gone or is no component gives null.
  auto* component = dynamic_cast<Component*>(card.object());
  return component ? &component->object() : nullptr;
}

}  // namespace

EntityItemData::EntityItemData(GameEntity& item)
    : entity(&item), viewEntity(EntityViewUtility::GetView(item)) {
  // An item without a view of its own borrows that of the one it follows. Scaling or hiding it
  // then acts on the leader's view. It looks one step up and no further.
  if (viewEntity) return;
  if (const auto* follow = item.find<FollowComponent>(); follow && follow->entity) {
    viewEntity = EntityViewUtility::GetView(*follow->entity);
  }
}

// Looked up at each call and not stored, so a copied item still finds the scene object that its
// view has now.
AbstractEntitySceneObject* EntityItemData::sceneObject() const {
  return EntityViewUtility::GetSceneObject(viewEntity.get());
}

// Only marks the result as out of date. The old groups stay until GetData is called next, and are
// cleared there.
void AbstractSequenceSelector::Initialize(SimpleSequenceDirector& director) {
  m_sequenceDirector = &director;
  m_isSelected = false;
}

PlayerMoveEntity* AbstractSequenceSelector::ownerEntity() const {
  return m_sequenceDirector ? m_sequenceDirector->ownerEntity() : nullptr;
}

// The groups show the move and the board as they were at the first call; what changes later is not
// seen until the selector is initialised again. The reference stays good for as long as the
// selector does not select anew.
const SequenceGroups& AbstractSequenceSelector::GetData() {
  PlayerMoveEntity* const move = ownerEntity();
  if (m_isSelected) return m_data;
  m_data.clear();
  // Not marked as selected, so that a later call tries again once there is a move.
  if (!move) return m_data;
  // Set before the groups are made: if a chain of source selectors led back to this one, it would
  // get the empty list instead of calling itself without end.
  m_isSelected = true;
  for (SequenceGroupData& group : GenerateData(*move)) {
    std::erase_if(group.items, [&](const auto& item) { return !m_sequenceDirector->accepts(item); });
    std::erase_if(group.nodes, [&](const auto* node) { return !m_sequenceDirector->accepts(*node); });
    const bool isEmpty = group.items.empty() && group.nodes.empty();
    // Judged after the filter. A filtered director drops groups that have nothing left, while an
    // unfiltered one keeps even empty groups. These count: a NestedClip plays a sequence for each
    // of them, and they shift the numbers of the ones behind.
    if (!isEmpty || !m_sequenceDirector->isFiltered()) m_data.push_back(std::move(group));
  }
  return m_data;
}

// One group for each hitting action, with cells but no items. The definition is pointed to and not
// copied, so the group must not outlive the action.
SequenceGroups HitNodesSelector::GenerateData(PlayerMoveEntity& move) {
  SequenceGroups groups;
  for (IHittingAction* action : PlayerMoveUtil::FindActions<IHittingAction>(move, true)) {
    SequenceGroupData& group = groups.emplace_back();
    group.action = action;
    group.hitDefinition = &action->GetHitDefinition();
    group.source = action->sourceNodes;
    group.nodes = action->targetNodes;
  }
  return groups;
}

// Divides each group into rings, so that a hit can spread outwards step by step.
SequenceGroups NodeDistanceDivideSelector::GenerateData(PlayerMoveEntity&) {
  SequenceGroups groups;
  if (!m_sourceSelector) return groups;
  for (const SequenceGroupData& whole : m_sourceSelector->GetData()) {
    std::map<double, SequenceGroupData> rings;
    for (GameGridNode* node : whole.nodes) {
      // Below 0 stands for no source seen yet. The nearest source counts; in a group without any,
      // all cells keep -1 and form a single ring.
      float distance = -1;
      for (const GameGridNode* source : whole.source) {
        const Vector2Int offset = node->position - source->position;
        const float length = std::hypot(float(offset.x), float(offset.y));
        if (distance < 0 || length < distance) distance = length;
      }
      // Rounded to tenths, so that cells equally far away meet under one key in spite of small
      // errors: a diagonal neighbour at 1.414 goes to 1.4, and a knight's move at 2.236 to 2.2.
      rings[std::nearbyint(double(distance) * 10) / 10].nodes.push_back(node);
    }
    // The map is sorted by its key, so the rings come out from near to far. A group without cells
    // gives no ring.
    for (auto& [distance, ring] : rings) {
      ring.source = whole.source;
      // Action and definition go along with each ring, so that a HitClip can still hit its cells.
      // The distance becomes the priority, by which a NestedClip can time the rings.
      ring.action = whole.action;
      ring.hitDefinition = whole.hitDefinition;
      ring.priority = distance;
      groups.push_back(std::move(ring));
    }
  }
  return groups;
}

// Makes one group for each group of cells, even where no item lies, so that order and numbers stay
// the same. Source and priority are passed on, but not the cells, the action or the hit
// definition: these groups are for showing and not for hitting.
SequenceGroups NodeItemsSelector::GenerateData(PlayerMoveEntity&) {
  SequenceGroups groups;
  if (!m_sourceSelector) return groups;
  for (const SequenceGroupData& cells : m_sourceSelector->GetData()) {
    SequenceGroupData& group = groups.emplace_back();
    group.priority = cells.priority;
    group.source = cells.source;
    for (const GameGridNode* node : cells.nodes) {
      // Whoever is on the cell when the selector is first asked. Asked after the items have moved
      // or gone, it would find others.
      for (GameEntity* item : node->GetEntities()) add(group, item);
    }
  }
  return groups;
}

// False from Select gives no group, while true with nothing added gives an empty one. That matters
// to a NestedClip, which plays once for each group.
SequenceGroups AbstractActionSelector::GenerateData(PlayerMoveEntity& move) {
  SequenceGroups groups(1);
  if (!Select(move, groups.front())) groups.clear();
  return groups;
}

bool MatchActionEntitySelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  // Comes from an action of its own and is looked for first, so it works for a move without a
  // match, too.
  if (m_selection == SelectionMethod::LevelUpSpawn) {
    const auto* levelUp = move.find<LevelUpAction>();
    if (levelUp) add(group, levelUp->entity.get());
    return levelUp != nullptr;
  }
  const auto* match = move.find<MatchAction>();
  if (!match) return false;
  GameEntity* const target = match->target.get();
  if (m_selection == SelectionMethod::MatchTarget) {
    add(group, target);
    return true;
  }
  for (GameEntity* item : match->entities.entities()) {
    // The target is left out unless all are wanted. Then it is its own target, so a clip that
    // moves items from themselves to their target leaves it where it is.
    if (item != target || m_selection == SelectionMethod::AllMergeItems) add(group, item, target);
  }
  return true;
}

bool SwapActionEntitySelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* swap = move.find<SwapAction>();
  // A swap may lack a second item. Whoever asks for just that one gets no group instead of an
  // empty one.
  if (!swap || (m_selection == SelectionMethod::TargetEntity && !swap->entity)) return false;
  if (m_selection != SelectionMethod::TargetEntity) add(group, swap->trigger.get());
  if (m_selection != SelectionMethod::DraggedEntity) add(group, swap->entity.get());
  return true;
}

bool GeneratorActionSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  return selectGenerated<GenerateAction>(move, m_selection, group);
}

bool BonusItemGenerateActionSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  return selectGenerated<BonusItemGenerateAction>(move, m_selection, group);
}

bool ExtraCoinGenerateActionSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  return selectGenerated<ExtraCoinGenerateAction>(move, m_selection, group);
}

bool BonusItemExpiryActionSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* expiry = move.find<BonusItemExpiryAction>();
  if (!expiry) return false;
  // Each check leaves out one side, so any other method gives both, with the created items first.
  if (m_selection != SelectionMethod::ReplacedEntities) add(group, expiry->entities);
  if (m_selection != SelectionMethod::CreatedEntities) add(group, expiry->replacedEntities);
  return true;
}

bool BonusItemUnlockActionSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* unlock = move.find<BonusItemUnlockAction>();
  if (!unlock) return false;
  GameEntity* const bubble = unlock->blocker.get();
  if (m_selection != SelectionMethod::OtherEntities) add(group, bubble);
  // The others have the bubble as their target, so that they can start where it was. The bubble
  // itself has none.
  if (m_selection != SelectionMethod::Bubble) add(group, unlock->entities, bubble);
  return true;
}

bool BoosterCloneSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  return selectBoosted<BoosterCloneAction>(move, m_selection, group);
}

bool BoosterSplitSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  return selectBoosted<BoosterSplitAction>(move, m_selection, group);
}

bool BoosterInstantTimeSkipSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* skip = move.find<BoosterInstantTimeSkipAction>();
  if (!skip) return false;
  if (m_selection == SelectionMethod::Booster) {
    add(group, skip->booster.get());
  } else {
    // Each item is its own target, so clips that are set to work with targets find a place here,
    // too.
    for (GameEntity* item : skip->entities.entities()) add(group, item, item);
  }
  return true;
}

bool CollectionSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* collection = move.find<CollectionAction>();
  if (!collection) return false;
  const bool isStored = m_selection == SelectionMethod::InventoryItems;
  add(group, isStored ? collection->inventoryEntities : collection->entities);
  // What comes from the storage comes from all over it.
  float angle = 0;
  for (EntityItemData& item : group.items) {
    // Stored and board items alike get the customer's card as their transform, so that one clip
    // can bring both there.
    item.targetTransform = objectOf(collection->targetOrderController);
    // Each turns by 2.4 radians, about 138 degrees, on a circle of 0.3 cells around the storage,
    // so that neighbours in the list lie far apart. The first is at 0.3, 0 from its middle, the
    // second at about -0.22, 0.20.
    item.targetPosition = collection->inventoryPosition + Vector3{std::cos(angle), std::sin(angle), 0} * 0.3f;
    angle += 2.4f;
  }
  return true;
}

bool StoryCustomerCollectionSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* collection = move.find<StoryCustomerCollectionSequenceAction>();
  if (!collection) return false;
  switch (m_selection) {
    case SelectionMethod::CollectedItems:
      add(group, collection->entities);
      break;
    case SelectionMethod::RetiredItems:
      add(group, collection->retiredEntities);
      break;
    case SelectionMethod::CreatedItems:
      add(group, collection->createdEntities);
      break;
  }
  // In a row across the middle of the screen.
  constexpr float spacing = 3;
  // Half the row's length to the left of the middle: three items stand at -3, 0 and 3 from it, two
  // at -1.5 and 1.5, and a single one right on it.
  float x = collection->centerScreen.x - spacing * 0.5f * (float(group.items.size()) - 1);
  for (EntityItemData& item : group.items) {
    item.targetTransform = objectOf(collection->targetOrderController);
    item.targetPosition = {x, collection->centerScreen.y, collection->centerScreen.z};
    x += spacing;
  }
  return true;
}

bool ConsumeSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* consume = move.find<ConsumeAction>();
  if (!consume) return false;
  GameEntity* const consumer = consume->entity.get();
  if (m_selection == SelectionMethod::SourceEntity) {
    add(group, consumer);
    return true;
  }
  // The consumed items have the consumer as their target twice: as an entity for its cell or view,
  // and as a transform for its place on the screen.
  add(group, consume->entities, consumer);
  // Looked up now and not when the clip runs. For a consumer that is not shown the transform is
  // null, and a clip that uses it calculates with 0, 0, 0.
  const auto* shown = consumer ? EntityViewUtility::GetSceneObject(*consumer) : nullptr;
  for (EntityItemData& item : group.items) item.targetTransform = shown ? &shown->object() : nullptr;
  return true;
}

bool GeneratorKillActionSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* kill = move.find<GeneratorTemporaryKillAction>();
  if (!kill) return false;
  if (m_selection == SelectionMethod::GeneratorKilled) {
    add(group, kill->entity.get());
  } else {
    // What was created gets no target here, so only clips that work with the items' own places
    // make sense for it.
    add(group, kill->createdEntities);
  }
  return true;
}

bool PlaceQueueItemOntoBoardActionSelector::Select(const PlayerMoveEntity& move,
                                                   SequenceGroupData& group) const {
  const auto* placed = move.find<PlaceQueuedItemOntoBoardAction>();
  if (!placed) return false;
  add(group, placed->entities);
  // All share the one place in the queue, so several items start on top of each other.
  for (EntityItemData& item : group.items) item.targetPosition = placed->queueItemPosition;
  return true;
}

bool RemoveBoardItemActionSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* removal = move.find<RemoveBoardItemAction>();
  if (!removal) return false;
  if (m_selection == SelectionMethod::RemovedItems) {
    add(group, removal->entities);
  } else {
    // Static, because the group keeps a pointer to it long after this method has returned. No
    // action is set, so a HitClip hits the items themselves and no cells.
    static constexpr IHitDefinition blast{.hitBlockers = true};
    add(group, removal->adjacentEntities);
    group.hitDefinition = &blast;
  }
  return true;
}

bool RetireBoardItemActionSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* retired = move.find<RetireBoardItemAction>();
  if (!retired) return false;
  // Any other method gives both, the retired items before the created ones.
  if (m_selection != SelectionMethod::CreatedEntities) add(group, retired->entities);
  if (m_selection != SelectionMethod::RetiredEntities) add(group, retired->createdEntities);
  return true;
}

bool CombineActionEntitySelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* combine = move.find<CombineAction>();
  if (!combine) return false;
  GameEntity* const target = combine->entity.get();
  if (m_selection == SelectionMethod::Target) {
    add(group, target);
    return true;
  }
  // Without a target the cell is null, and then items that lie on no cell count as being there.
  const GameGridNode* const cell = target ? NodeOf(*target) : nullptr;
  for (GameEntity* item : combine->entities.entities()) {
    const bool isThere = NodeOf(*item) == cell;
    // Say A is the target, B shares its cell and C lies elsewhere. Leaving out the target gives B
    // and C, leaving out its cell gives C, and asking for the target's cell gives A and B. Any
    // other method keeps all three.
    if ((item == target && m_selection == SelectionMethod::CombinedItemsExcludeTarget) ||
        (isThere && m_selection == SelectionMethod::CombinedItemsExcludeTargetTile) ||
        (!isThere && m_selection == SelectionMethod::CombineItemTarget)) {
      continue;
    }
    add(group, item, target);
  }
  return true;
}

bool DropdownActionSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* fall = move.find<DropdownItemAction>();
  // The two kinds of fall exclude each other: HitSourceEntity is only for a fall without a target,
  // and the other methods are only for one with a target. If they do not fit there is no group, so
  // a timeline can hold clips for both and just the right ones act.
  if (!fall || bool(fall->target) == (m_selection == SelectionMethod::HitSourceEntity)) return false;
  GameEntity *item = fall->entity.get(), *other = fall->target.get();
  // The same pair seen from the other side: the one that is fallen upon is the item, and the
  // falling one its target.
  if (m_selection == SelectionMethod::SwapTargetEntity) std::swap(item, other);
  add(group, item, other);
  return true;
}

// Works for any kind of action and puts the items of all of them into one group. True even if
// nothing was found.
bool ActionItemsSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  for (const IMoveAction* action : move.all<IMoveAction>()) {
    const std::vector<GameEntity*> made = action->GetCreatedEntities();
    const std::vector<GameEntity*> all = action->GetEntities();
    const auto isMade = [&](const GameEntity* item) { return contains(made, item); };
    // The first item that the action did not create counts as the origin of those that it did.
    // There may be none, and then they get no target.
    const auto source = std::ranges::find_if_not(all, isMade);
    for (GameEntity* item : all) {
      // Leaves out the side that was not asked for; any other method takes both. If an action has
      // G and X and created X, Created gives X with G as its target, and Source gives G alone.
      if (m_selection != (isMade(item) ? SelectionMethod::Source : SelectionMethod::Created)) {
        add(group, item, isMade(item) && source != all.end() ? *source : nullptr);
      }
    }
  }
  return true;
}

bool TimerSkipActionSelector::Select(const PlayerMoveEntity& move, SequenceGroupData& group) const {
  const auto* skip = move.find<TimerSkipAction>();
  if (skip) add(group, skip->entity.get());
  return skip != nullptr;
}

}  // namespace mirrowen

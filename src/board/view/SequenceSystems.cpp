/*
 * Turns the actions on a move into sequences on the board and follows each one to its end. A rule
 * for each kind of action creates a sequence entity, from the item's own template or else from the
 * grid's list by the action's class name. The creation system gives it a pooled object, the play
 * system hands the move to its director, the check marks it dead once the director has finished,
 * and the unlocking system releases the move and destroys the entity. The components on the
 * sequence entity carry the state between these systems, so each waits for what the one before has
 * added.
 */
#include "board/view/SequenceSystems.h"

#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GameplayGridController.h"
#include "board/moves/PlayerMoveUtil.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/SimpleSequenceDirector.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/TypeName.h"
#include "engine/assets/Assets.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"
#include "meta/IRewardPresenter.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace engine {

COMPONENT_STRUCT(mirrowen::ViewSequenceListAsset::Entry, m_action, m_sequence)

}  // namespace engine

namespace mirrowen {

COMPONENT_TYPE(ViewSequenceListAsset, Component, (m_sequences))

const ViewSequenceListAsset::Sequence* ViewSequenceListAsset::find(std::string_view action) const {
  // The comparison is exact, and the first entry wins if a name is listed twice. The pointer leads
  // into m_sequences, so it doesn't outlive a change to that list.
  const auto found = std::ranges::find(m_sequences, action, &Entry::m_action);
  return found == m_sequences.end() ? nullptr : &found->m_sequence;
}

namespace {

// The sequence that an item has for itself: a timeline, or a view that has one.
struct OwnSequence {
  OwnSequence() = default;
  // `own` is the component that names it; null for none.
  template <class Component>
  explicit OwnSequence(const Component* own) {
    // Both early returns leave the sequence empty, which makes add fall back on the list.
    if (!own) return;
    definition = own->sequenceEntity();
    // A view template in the definition goes before the one that the component names. If it is
    // there but empty, the other isn't tried.
    const auto* look =
        definition ? definition->GetComponentDefinition<ViewTemplateComponent::Definition>() : nullptr;
    const Ref timeline(look ? look->m_template.get() : own->sequenceTemplate());
    if (!timeline) return;
    // An asset that isn't a Template becomes null in the cast and counts as no sequence.
    const Ref<Object> asset = Injection::Need<Assets>().loadNow(assetGuid(timeline));
    sequence = ViewSequenceListAsset::Sequence(Ref(dynamic_cast<Template*>(asset.get())));
  }
  ViewSequenceListAsset::Sequence sequence;
  const ViewEntityDefinition* definition = nullptr;
};

// For what an item does, and for how it is taken.
template <class Action>
OwnSequence ownSequenceOf(const PlayerMoveEntity& move) {
  if constexpr (std::is_same_v<Action, PowerupExecuteEffectAction> ||
                std::is_same_v<Action, PowerupExecuteGenerateAction>) {
    // The item is read from the effect action for both kinds, since isTaken leaves the showing to
    // the generate action when a move has the two of them.
    const auto* powerup = move.find<PowerupExecuteEffectAction>();
    const GameEntity* item = powerup ? powerup->entity.get() : nullptr;
    if (item) return OwnSequence(item->find<PowerupSequenceComponent>());
  }
  if constexpr (std::is_same_v<Action, CollectionAction>) {
    // The first collected item with a sequence of its own decides for the whole collection.
    for (const GameEntity* item : move.get<CollectionAction>().entities.entities()) {
      if (const auto* own = item->find<CollectionSequenceComponent>()) return OwnSequence(own);
    }
  }
  return {};
}

// Some actions are shown by another's sequence.
template <class Action>
bool isTaken(const PlayerMoveEntity& move) {
  // A move with both a MatchAction and a RecipeAction gets false here and true for the recipe at
  // the end, so the merge begins one sequence and not two.
  if constexpr (std::is_same_v<Action, MatchAction>) return !move.has<RecipeAction>();
  if constexpr (std::is_same_v<Action, RemoveBoardItemAction>) return !move.has<ConsumeAction>();
  if constexpr (std::is_same_v<Action, PowerupExecuteEffectAction>) {
    return !move.has<PowerupExecuteGenerateAction>();
  }
  if constexpr (std::is_same_v<Action, CollectionAction>) {
    // A collection without a target order gets no sequence, and one with it gives way to the story
    // customer's.
    return move.get<CollectionAction>().targetOrder && !move.has<StoryCustomerCollectionSequenceAction>();
  }
  return true;
}

// Skip passes over an action whose move has a LockedComponent when it is checked; Show begins its
// sequence even then.
enum class WhenLocked { Skip, Show };

// Shows one kind of action. What else the player is to hear or feel of it happens with the sequence.
template <class Action>
void add(SystemGroup& systems, Contexts& contexts, WhenLocked whenLocked, void (*extra)(Action&) = {}) {
  const auto happened = PlayerMoveMatcher().AllOf<Action>();
  // A completed move begins nothing, whatever whenLocked says.
  const auto isToBeSeen = [whenLocked](const PlayerMoveEntity& move) {
    return move.has<Action>() && !move.has<CompletedComponent>() && isTaken<Action>(move) &&
           (whenLocked == WhenLocked::Show || !move.has<LockedComponent>());
  };
  systems.Add(rule(contexts.playerMove(), happened, isToBeSeen, [&contexts, extra](PlayerMoveEntity& move) {
    const ViewSequenceListAsset* sequences = Injection::Need<IGridHandler>().genericSequenceList();
    // The list names classes without their namespace: "mirrowen::TapAction" is looked up as
    // "TapAction". The cut goes by length, so an action has to stand directly in mirrowen. Each
    // Action has its own static, worked out once.
    static const std::string name = typeName(typeid(Action)).substr(std::string_view("mirrowen::").size());
    const auto* sequence = sequences ? sequences->find(name) : nullptr;
    const OwnSequence own = ownSequenceOf<Action>(move);
    // An item's own sequence goes first and takes its definition along. With neither kind no
    // sequence entity is made, yet extra still runs.
    if (own.sequence) {
      contexts.view().CreateSequenceEntity(own.sequence, move, own.definition);
    } else if (sequence) {
      contexts.view().CreateSequenceEntity(*sequence, move);
    }
    if (extra) extra(move.get<Action>());
  }));
}

void tap(TapAction& action) { EntityViewUtility::Animate(action.entity.get(), "SingleTap"); }

// What a generator has made squeezes out of it.
void spawn(GenerateAction& action) {
  for (const GameEntity* item : action.entities.entities()) EntityViewUtility::Animate(item, "Spawn");
}

// What finds no place on the board flies from the generator to those that wait beside it.
void flyToQueue(GeneratorToItemQueueAction& action) {
  const auto* generator = action.source ? EntityViewUtility::GetSceneObject(*action.source) : nullptr;
  Rewards rewards;
  for (const Ref<GameplayItemQueueItem>& waiting : action.queueItems) {
    // Entries of another kind are passed over. Each record becomes a reward with a single item, so
    // two entries with one and two records give three rewards.
    const auto* entry = dynamic_cast<const GameEntityGameplayItemQueueItem*>(waiting.get());
    if (!entry) continue;
    for (const Ref<GameEntityDto>& record : entry->gameEntityDto()) {
      const auto item = make<GameEntityLevelLayoutItem>();
      item->m_entity.setValue(GameEntityDtoUtil::FindGameEntityDefinition(record.get()));
      const auto reward = make<RewardItemGameEntity>();
      reward->m_items = {item};
      rewards.push_back(reward);
    }
  }
  // The flight needs the generator's scene object to start from. Without it, or without rewards,
  // only the show is left out: the queue isn't changed here.
  if (!generator || rewards.empty()) return;
  auto& presenter = Injection::Need<IRewardPresenter>();
  presenter.Play(presenter.QueueRewards(rewards, {&generator->object()}, FlySourceType::Core));
}

void open(ChestTimerCompleteAction& action) { EntityViewUtility::Animate(action.entity.get(), "Triggered"); }

// What falls goes its own way, whatever its sequence does.
void fall(DropdownItemAction& action) {
  ViewEntity* const seen = action.entity ? EntityViewUtility::GetView(*action.entity) : nullptr;
  if (!seen || action.way.empty()) return;
  // The tween is set on the item's view and not on the sequence entity, so the item moves even if
  // no sequence was found.
  seen->set<MovementTween>(action.way);
}

ViewMatcher newSequences() {
  // Adding SequenceViewComponent takes a sequence out of this match, so it gets its object once,
  // even when that object is null.
  return ViewMatcher().AllOf<SequenceTemplateComponent>().NoneOf<SequenceViewComponent, DeadComponent>();
}
ViewMatcher shownSequences() {
  // The view component keeps the play and check systems waiting until the creation system is done
  // with the sequence.
  return ViewMatcher().AllOf<TimelineSequenceAction, SequenceViewComponent>().NoneOf<DeadComponent>();
}

}  // namespace

// A new kind of action needs a line here, and an entry in the grid's list unless its item brings a
// sequence. Each line also decides about locked moves: a merge on one is passed over, a tap is
// still shown.
void addActionSequences(SystemGroup& systems, Contexts& contexts) {
  const auto skip = WhenLocked::Skip, show = WhenLocked::Show;
  add<MatchAction>(systems, contexts, skip);
  add<RecipeAction>(systems, contexts, skip);
  add<SwapAction>(systems, contexts, skip);
  add<TapAction>(systems, contexts, show, tap);
  add<GenerateAction>(systems, contexts, skip, spawn);
  add<GeneratorToItemQueueAction>(systems, contexts, show, flyToQueue);
  add<BonusItemGenerateAction>(systems, contexts, show);
  add<BonusItemExpiryAction>(systems, contexts, show);
  add<BonusItemUnlockAction>(systems, contexts, show);
  add<ExtraCoinGenerateAction>(systems, contexts, show);
  add<RemoveBoardItemAction>(systems, contexts, show);
  add<RetireBoardItemAction>(systems, contexts, show);
  add<PlaceQueuedItemOntoBoardAction>(systems, contexts, show);
  add<TimerSkipAction>(systems, contexts, show);
  add<GeneratorTemporaryKillAction>(systems, contexts, show);
  add<CollectionAction>(systems, contexts, skip);
  add<StoryCustomerCollectionSequenceAction>(systems, contexts, skip);
  add<ConsumeAction>(systems, contexts, show);
  add<ChestTimerCompleteAction>(systems, contexts, show, open);
  add<OrderTimedOutAction>(systems, contexts, skip);
  add<BoosterSplitAction>(systems, contexts, show);
  add<BoosterCloneAction>(systems, contexts, show);
  add<BoosterInstantTimeSkipAction>(systems, contexts, show);
  add<PowerupExecuteEffectAction>(systems, contexts, show);
  add<PowerupExecuteGenerateAction>(systems, contexts, show);
  add<CombineAction>(systems, contexts, show);
  add<DropdownItemAction>(systems, contexts, show, fall);
  add<GrowAction>(systems, contexts, show);
  add<BoardJumpAction>(systems, contexts, show);
  add<MatchLeftoverAction>(systems, contexts, show);
  add<SpawnAdjacentAction>(systems, contexts, show);
  add<MatchChainStartAction>(systems, contexts, show);
  add<MatchChainEndAction>(systems, contexts, show);
  add<LevelStartSwipeAction>(systems, contexts, show);
  add<WonGameCelebrationAction>(systems, contexts, show);
  add<SpawnRewardMovesAction>(systems, contexts, show);
  add<SpawnRewardCoinsAction>(systems, contexts, show);
}

Ref<System> SequenceViewCreationSystem(Contexts& contexts) {
  const Ref<System> system = rule(contexts.view(), newSequences(), [](ViewEntity& sequence) {
    const auto& handler = Injection::Need<IGridHandler>();
    auto& pool = Injection::Need<GenericManagedPool>();
    SceneObject* const container = handler.sequenceContainer();
    const auto& source = sequence.get<SequenceTemplateComponent>().sequenceTemplate;
    auto* shown = container ? pool.Get(source, *container) : nullptr;
    if (shown) {
      // The object may have served another sequence before, so it is linked and reset before the
      // component below lets the play system find it.
      shown->Link(sequence);
      shown->Reset();
    }
    // Without an object it is over at once, and holds nobody.
    sequence.add<SequenceViewComponent>(shown);
  });
  // The way back to the pool hangs on the loss of the view component, which also happens when the
  // unlocking system destroys the entity. The object has to come from the previous value, as the
  // component is gone by then.
  const auto& shown = contexts.view().GetGroup(ViewMatcher().AllOf<SequenceViewComponent>());
  shown.onEntityRemoved.add(*system, [](ViewEntity&, const ComponentChange& change) {
    const auto* lost = change.previous<SequenceViewComponent>();
    if (!lost || !lost->sceneObject) return;
    // Stop comes before the return, so that items it had hidden are shown again and nested
    // sequences don't go into the pool with the object.
    if (auto* director = lost->sceneObject->SequenceDirector()) director->Stop();
    lost->sceneObject->ReturnToPool();
  });
  return system;
}

Ref<System> ViewSequencePlaySystem(Contexts& contexts) {
  return rule(contexts.view(), shownSequences(), [](ViewEntity& sequence) {
    const auto& shown = sequence.get<SequenceViewComponent>().sceneObject;
    const auto& action = sequence.get<TimelineSequenceAction>();
    auto* director = shown ? shown->SequenceDirector() : nullptr;
    if (!director || !action.entity) return;
    // Initialize picks the timeline and the items to hide, and SetDelay sets the wait. Play uses
    // all of these, so it has to come last.
    director->Initialize(*action.entity);
    director->SetDelay(action.delay);
    director->Play();
  });
}

Ref<System> ViewSequenceCompleteCheckSystem(Contexts& contexts) {
  // Asks in every frame, because a timeline comes to its end without a change to any component. It
  // has to run after the play system: a director that hasn't been started counts as finished here.
  return everyFrame(contexts.view(), shownSequences(), [](ViewEntity& sequence) {
    const auto& shown = sequence.get<SequenceViewComponent>().sceneObject;
    const auto* director = shown ? shown->SequenceDirector() : nullptr;
    if (!director || !director->isPlaying()) sequence.set<DeadComponent>();
  });
}

Ref<System> ViewSequenceUnlockingSystem(Contexts& contexts) {
  const auto fits = ViewMatcher().AllOf<TimelineSequenceAction, SequenceViewComponent, DeadComponent>();
  // Makes sure that the move is still there, since the rule below dereferences it without a test.
  const auto holds = [](ViewEntity& sequence) {
    const auto* action = sequence.find<TimelineSequenceAction>();
    return action && action->entity && sequence.has<DeadComponent>();
  };
  return rule(contexts.view(), fits, holds, [](ViewEntity& sequence) {
    PlayerMoveEntity& move = *sequence.get<TimelineSequenceAction>().entity;
    // The sequence is passed as the holder of the locks, so the move and its items are released
    // before Destroy ends it.
    move.Unlock(sequence);
    PlayerMoveUtil::UnlockEntities(move, sequence, true);
    sequence.Destroy();
  });
}

}  // namespace mirrowen

#include "board/view/SequenceSystems.h"

#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GameplayGridController.h"
#include "board/moves/PlayerMoveUtil.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/SimpleSequenceDirector.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"

namespace mirrowen {

COMPONENT_TYPE(ViewSequenceListAsset,
               Component,
               (m_mergeSequence,
                m_recipeMergeSequence,
                m_swapSequence,
                m_generateSequence,
                m_bonusItemGenerateSequence,
                m_bonusItemBuySequence,
                m_bonusItemExpireSequence,
                m_extraCoinGenerateSequence,
                m_removeBoardItemSequence,
                m_placeQueueItemOntoBoardSequence,
                m_timerSkipSequence,
                m_generatorKillSequence,
                m_customerCollectionSequence,
                m_storyCustomerCollectionSequence,
                m_retireBoardItemSequence,
                m_consumeSequence,
                m_orderTimedOutSequence,
                m_boosterSplitActivateSequence,
                m_boosterCloneActivateSequence,
                m_boosterInstantTimeSkipActivateSequence))

namespace {

using Sequence = ViewSequenceListAsset::Sequence ViewSequenceListAsset::*;

// Shows one kind of action. What else the player is to hear or feel of it happens with the sequence.
template <class Action>
class ActionSequenceSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  enum class WhenLocked { Skip, Show };

  ActionSequenceSystem(Contexts& contexts,
                       Sequence sequence,
                       WhenLocked whenLocked,
                       void (*extra)(Action&) = {})
      : m_contexts(contexts), m_sequence(sequence), m_whenLocked(whenLocked), m_extra(extra) {
    m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<Action>()));
  }

 private:
  bool Filter(PlayerMoveEntity& move) override {
    return move.has<Action>() && !move.has<CompletedComponent>() && isTaken(move) &&
           (m_whenLocked == WhenLocked::Show || !move.has<LockedComponent>());
  }

  // Some actions are shown by another's sequence.
  static bool isTaken(const PlayerMoveEntity& move) {
    if constexpr (std::is_same_v<Action, MatchAction>) return !move.has<RecipeAction>();
    if constexpr (std::is_same_v<Action, CollectionAction>) {
      return move.get<CollectionAction>().targetOrder && !move.has<StoryCustomerCollectionSequenceAction>();
    }
    return true;
  }

  void Execute(const std::vector<PlayerMoveEntity*>& moves) override {
    const auto* handler = Injection::Get<IGridHandler>();
    const ViewSequenceListAsset* sequences = handler ? handler->genericSequenceList() : nullptr;
    for (PlayerMoveEntity* move : moves) {
      if (sequences) m_contexts.view().CreateSequenceEntity(sequences->*m_sequence, *move);
      if (m_extra) m_extra(move->get<Action>());
    }
  }

  Contexts& m_contexts;
  const Sequence m_sequence;
  const WhenLocked m_whenLocked;
  void (*const m_extra)(Action&);
};

// What a generator has made squeezes out of it.
void spawn(GenerateAction& action) {
  for (const GameEntity* item : action.entities.entities()) {
    const auto* shown = EntityViewUtility::GetSceneObject(*item);
    if (auto* animator = shown ? shown->GetInterpreter<IAnimatorInterpreter>() : nullptr) {
      animator->SetTrigger("Spawn");
    }
  }
}

ViewMatcher newSequences() {
  return ViewMatcher().AllOf<SequenceTemplateComponent>().NoneOf<SequenceViewComponent, DeadComponent>();
}
ViewMatcher shownSequences() {
  return ViewMatcher().AllOf<TimelineSequenceAction, SequenceViewComponent>().NoneOf<DeadComponent>();
}

}  // namespace

void addActionSequences(SystemGroup& systems, Contexts& contexts) {
  const auto add =
      [&]<class Action>(
          std::type_identity<Action>, Sequence sequence, bool whenLocked, void (*extra)(Action&) = {}) {
        using System = ActionSequenceSystem<Action>;
        systems.Add<System>(
            contexts, sequence, whenLocked ? System::WhenLocked::Show : System::WhenLocked::Skip, extra);
      };
  using List = ViewSequenceListAsset;
  add(std::type_identity<MatchAction>(), &List::m_mergeSequence, false);
  add(std::type_identity<RecipeAction>(), &List::m_recipeMergeSequence, false);
  add(std::type_identity<SwapAction>(), &List::m_swapSequence, false);
  add(std::type_identity<GenerateAction>(), &List::m_generateSequence, false, spawn);
  add(std::type_identity<BonusItemGenerateAction>(), &List::m_bonusItemGenerateSequence, true);
  add(std::type_identity<BonusItemExpiryAction>(), &List::m_bonusItemExpireSequence, true);
  add(std::type_identity<BonusItemUnlockAction>(), &List::m_bonusItemBuySequence, true);
  add(std::type_identity<ExtraCoinGenerateAction>(), &List::m_extraCoinGenerateSequence, true);
  add(std::type_identity<RemoveBoardItemAction>(), &List::m_removeBoardItemSequence, true);
  add(std::type_identity<RetireBoardItemAction>(), &List::m_retireBoardItemSequence, true);
  add(std::type_identity<PlaceQueuedItemOntoBoardAction>(), &List::m_placeQueueItemOntoBoardSequence, true);
  add(std::type_identity<TimerSkipAction>(), &List::m_timerSkipSequence, true);
  add(std::type_identity<GeneratorTemporaryKillAction>(), &List::m_generatorKillSequence, true);
  add(std::type_identity<CollectionAction>(), &List::m_customerCollectionSequence, false);
  add(std::type_identity<StoryCustomerCollectionSequenceAction>(),
      &List::m_storyCustomerCollectionSequence,
      false);
  add(std::type_identity<ConsumeAction>(), &List::m_consumeSequence, true);
  add(std::type_identity<OrderTimedOutAction>(), &List::m_orderTimedOutSequence, false);
  add(std::type_identity<BoosterSplitAction>(), &List::m_boosterSplitActivateSequence, true);
  add(std::type_identity<BoosterCloneAction>(), &List::m_boosterCloneActivateSequence, true);
  add(std::type_identity<BoosterInstantTimeSkipAction>(),
      &List::m_boosterInstantTimeSkipActivateSequence,
      true);
}

SequenceViewCreationSystem::SequenceViewCreationSystem(Contexts& contexts) {
  m_collector.watch(contexts.view().GetGroup(newSequences()));
  const auto& shown = contexts.view().GetGroup(ViewMatcher().AllOf<SequenceViewComponent>());
  shown.onEntityRemoved.add(*this, [](ViewEntity&, const ComponentChange& change) {
    const auto* lost = change.previous<SequenceViewComponent>();
    if (!lost || !lost->sceneObject) return;
    if (auto* director = lost->sceneObject->SequenceDirector()) director->Stop();
    lost->sceneObject->ReturnToPool();
  });
}

bool SequenceViewCreationSystem::Filter(ViewEntity& sequence) { return newSequences().matches(sequence); }

void SequenceViewCreationSystem::Execute(const std::vector<ViewEntity*>& sequences) {
  const auto* handler = Injection::Get<IGridHandler>();
  auto* pool = Injection::Get<GenericManagedPool>();
  SceneObject* const container = handler ? handler->sequenceContainer() : nullptr;
  for (ViewEntity* sequence : sequences) {
    const auto& source = sequence->get<SequenceTemplateComponent>().sequenceTemplate;
    auto* shown = pool && container ? pool->Get(source, *container) : nullptr;
    if (shown) {
      shown->Link(*sequence);
      shown->Reset();
    }
    // Without an object it is over at once, and holds nobody.
    sequence->add<SequenceViewComponent>(shown);
  }
}

ViewSequencePlaySystem::ViewSequencePlaySystem(Contexts& contexts) {
  m_collector.watch(contexts.view().GetGroup(shownSequences()));
}

bool ViewSequencePlaySystem::Filter(ViewEntity& sequence) { return shownSequences().matches(sequence); }

void ViewSequencePlaySystem::Execute(const std::vector<ViewEntity*>& sequences) {
  for (const ViewEntity* sequence : sequences) {
    const auto& shown = sequence->get<SequenceViewComponent>().sceneObject;
    const auto& action = sequence->get<TimelineSequenceAction>();
    auto* director = shown ? shown->SequenceDirector() : nullptr;
    if (!director || !action.entity) continue;
    director->Initialize(*action.entity);
    director->SetDelay(action.delay);
    director->Play();
  }
}

ViewSequenceCompleteCheckSystem::ViewSequenceCompleteCheckSystem(Contexts& contexts)
    : m_sequences(contexts.view().GetGroup(shownSequences())) {}

void ViewSequenceCompleteCheckSystem::Execute() {
  for (ViewEntity* sequence : m_sequences.GetEntities()) {
    const auto& shown = sequence->get<SequenceViewComponent>().sceneObject;
    const auto* director = shown ? shown->SequenceDirector() : nullptr;
    if (!director || !director->isPlaying()) sequence->set<DeadComponent>();
  }
}

ViewSequenceUnlockingSystem::ViewSequenceUnlockingSystem(Contexts& contexts) {
  m_collector.watch(contexts.view().GetGroup(
      ViewMatcher().AllOf<TimelineSequenceAction, SequenceViewComponent, DeadComponent>()));
}

bool ViewSequenceUnlockingSystem::Filter(ViewEntity& sequence) {
  const auto* action = sequence.find<TimelineSequenceAction>();
  return action && action->entity && sequence.has<DeadComponent>();
}

void ViewSequenceUnlockingSystem::Execute(const std::vector<ViewEntity*>& sequences) {
  for (ViewEntity* sequence : sequences) {
    PlayerMoveEntity& move = *sequence->get<TimelineSequenceAction>().entity;
    move.Unlock(*sequence);
    PlayerMoveUtil::UnlockEntities(move, *sequence, true);
    sequence->Destroy();
  }
}

}  // namespace mirrowen

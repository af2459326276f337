/*
 * Lets consumers and generators on the board take the items they require, and removes what goes on
 * activation. A drop or a tap leads to a ConsumeTriggerAction; ConsumeRequiredItemsCheck then
 * fills in the items found, and ConsumeActivateSystem turns them into a ConsumeAction and marks
 * them dead. The trigger on the consumer itself is a second path: DestroyOnActivationSystem reacts
 * to it and removes the consumer. Generators are fed by DragDropConsumeGenerateSystem through a
 * GeneratorTriggerAction instead. The stages speak to each other only through components on the
 * move and on the entities.
 */
#include "board/rules/ConsumeSystems.h"

#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/IGridHandler.h"
#include "board/moves/AbstractActionCheckSystem.h"
#include "board/rules/DropSystems.h"
#include "board/rules/FollowUtility.h"
#include "board/rules/ItemBanner.h"
#include "board/rules/RequiredItems.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "engine/entities/EntityRule.h"
#include "ui/sound/HapticsController.h"

namespace mirrowen {
namespace {

using RequiredItemList = std::vector<Ref<GameEntityLevelLayoutItem>>;

// An index past the end, an empty entry and an entry without a definition all count as not wanted,
// so callers need no check of their own.
bool isWanted(const GameEntity& item, const RequiredItemList& required, size_t index) {
  const GameEntityDefinition* wanted =
      index < required.size() && required[index] ? required[index]->GetGameEntityDefinition() : nullptr;
  return wanted && item.definition() == wanted;
}

// Generators are left out although they may have a ConsumeComponent; otherwise a tap on one would
// also start a ConsumeTriggerAction.
GameMatcher triggeredConsumers() {
  return GameMatcher()
      .AllOf<TriggerComponent, ConsumeComponent>()
      .NoneOf<LockedComponent, DeadComponent, GeneratorComponent>();
}

GameMatcher triggeredToGo() {
  return GameMatcher()
      .AllOf<TriggerComponent, DestroyOnActivationComponent>()
      .NoneOf<LockedComponent, DeadComponent>();
}

PlayerMoveMatcher openConsumeTriggers() {
  return PlayerMoveMatcher().AllOf<ConsumeTriggerAction>().NoneOf<LockedComponent, CompletedComponent>();
}

}  // namespace

Ref<System> DragDropRemoveBlockerSystem(Contexts& contexts) {
  const auto take = [&contexts](PlayerMoveEntity& move, const DragDropAction& drop, GameEntity& item) {
    // Asks for DestroyOnActivationComponent, so a consumer that would stay after its meal is not
    // fed by this system.
    static const GameBlockerNodeFilter consumeBlocker(
        GameMatcher()
            .AllOf<GridOccupierComponent, ConsumeComponent, DestroyOnActivationComponent>()
            .NoneOf<MatchableComponent, LockedComponent, DeadComponent, PlaceholderComponent>());
    // False passes the drop on to the next system. An item that sits in a blocker itself can't be
    // used as food.
    if (!drop.dragDropNode || item.has<DeadComponent>() || FollowUtility::IsInBlocker(item)) return false;
    GameEntity* consumer = consumeBlocker.First(*drop.dragDropNode);
    if (!consumer) return false;
    const auto& required = consumer->get<ConsumeComponent>().requiredItems();
    // A drop brings one item, so only a consumer with a single requirement is served here. One
    // that wants two things refuses the drop and has to be tapped.
    if (required.size() != 1 || !isWanted(item, required, 0)) return false;

    // The drop sets the trigger that a tap would set. That also brings the consumer before
    // ConsumeTriggerSystem, which is why the parent is set below.
    consumer->set<TriggerComponent>(TriggerFlags::DragDrop);
    PlayerMoveEntity& node =
        contexts.playerMove().entityFactory().CreateNewActionOrExtend<ConsumeTriggerAction>(&move);
    node.get<ConsumeTriggerAction>().entity = consumer;
    // The dropped item travels on the node, and the required items check passes its move to the
    // search.
    node.set<ConsumeTargets>(std::vector{&item});
    // Tells ConsumeTriggerSystem that a ConsumeTriggerAction exists already. Without this link the
    // same feeding would be recorded a second time.
    consumer->set<MoveParentComponent>(&node);
    return true;
  };
  return AbstractDropSystem(contexts, take);
}

Ref<System> DragDropConsumeGenerateSystem(Contexts& contexts) {
  const auto take = [&contexts](PlayerMoveEntity& move, const DragDropAction& drop, GameEntity& item) {
    static const GameBlockerNodeFilter consumeGenerator(
        GameMatcher()
            .AllOf<GridOccupierComponent, ConsumeComponent, GeneratorComponent>()
            .NoneOf<LockedComponent, DeadComponent>());
    if (!drop.dragDropNode || item.has<DeadComponent>() || FollowUtility::IsInBlocker(item)) return false;
    GameEntity* generator = consumeGenerator.First(*drop.dragDropNode);
    const auto* target = generator ? generator->find<ConsumeTargetComponent>() : nullptr;
    // A generator may list several items but takes the one its target points to at the moment.
    // With the target at 1, an item that matches entry 0 is refused.
    if (!target ||
        !isWanted(
            item, generator->get<ConsumeComponent>().requiredItems(), size_t(target->levelLayoutItem))) {
      return false;
    }

    PlayerMoveEntity& node =
        contexts.playerMove().entityFactory().CreateNewActionOrExtend<GeneratorTriggerAction>(&move);
    // The generator gets no trigger component here: the action on the move is what starts it.
    node.get<GeneratorTriggerAction>().entity = generator;
    node.set<ConsumeTargets>(std::vector{&item});
    return true;
  };
  return AbstractDropSystem(contexts, take);
}

Ref<System> ConsumeTriggerSystem(Contexts& contexts) {
  return rule(contexts.game(), triggeredConsumers(), [&contexts](GameEntity& consumer) {
    const auto* parent = consumer.find<MoveParentComponent>();
    // A drop has said it all.
    if (parent && parent->entity && parent->entity->has<ConsumeTriggerAction>()) return;
    // Reached by a tap, where no item has been named. The entity list of the action stays empty
    // until the required items check has run.
    PlayerMoveEntity& move =
        contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<ConsumeTriggerAction>(consumer);
    move.get<ConsumeTriggerAction>().entity = &consumer;
  });
}

Ref<System> ConsumeRequiredItemsCheck(Contexts& contexts) {
  const auto validate = [&contexts](
                            GameEntity& consumer, ConsumeTriggerAction& action, PlayerMoveEntity& move) {
    const auto* consume = consumer.find<ConsumeComponent>();
    if (!consume) return false;
    std::vector<const GameEntityDefinition*> required;
    for (const auto& item : consume->requiredItems()) {
      // An entry without a definition is kept as null rather than skipped, so the list stays as
      // long as the requirements and keeps their order.
      required.push_back(item ? item->GetGameEntityDefinition() : nullptr);
    }
    const RequiredItems items = RequiredItems::Find(contexts, move, std::move(required));
    if (items.missing) {
      ShowItemRequiredBanner(consumer, *items.missing);
      // Taking the trigger off lets the consumer be tapped again, and keeps one that would go on
      // activation from being matched by its trigger any longer.
      consumer.remove<TriggerComponent>();
      return false;
    }
    // Written only when everything was found, so a filled list tells ConsumeActivateSystem that
    // the consumer can be served in full.
    action.entities = GameEntityList(items.found);
    return true;
  };
  return AbstractActionCheckSystem<ConsumeTriggerAction>(contexts, validate);
}

Ref<System> ConsumeActivateSystem(Contexts& contexts) {
  const auto apply = [&contexts](PlayerMoveEntity& move) {
    const auto& trigger = move.get<ConsumeTriggerAction>();
    // Items and consumer are read out before the new action is created, and `trigger` isn't used
    // after that.
    const std::vector<GameEntity*> items = trigger.entities.entities();
    GameEntity* consumer = trigger.entity.get();
    // With no items there is nothing to take: no action is made and no ConsumeEvent is sent.
    if (items.empty() || !consumer) return;
    PlayerMoveEntity& node =
        contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<ConsumeAction>(*consumer);
    auto& action = node.get<ConsumeAction>();
    action.entity = consumer;
    action.entities = GameEntityList(items);
    // Only the food dies here. Whether the consumer goes too depends on its own components.
    for (GameEntity* item : items) item->set<DeadComponent>();
    tellMeta(ConsumeEvent());
  };
  return rule(contexts.playerMove(), openConsumeTriggers(), apply);
}

Ref<System> DestroyOnActivationSystem(Contexts& contexts) {
  return rule(contexts.game(), triggeredToGo(), [&contexts](const std::vector<GameEntity*>& items) {
    if (items.empty()) return;
    static const GameBlockerNodeFilter healthBlocker(
        GameMatcher()
            .AllOf<GridOccupierComponent, HealthComponent, BlockerComponent>()
            .NoneOf<DeadComponent>());
    // Marked dead before the search below. The filter leaves out dead entities, so an item of this
    // batch that is a blocker with health isn't found as a neighbour of the others.
    for (GameEntity* item : items) item->set<DeadComponent>();
    // The whole batch shares one action, attached by way of its first item. The check for an empty
    // batch above is what makes front() valid.
    PlayerMoveEntity& move =
        contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<RemoveBoardItemAction>(
            *items.front());
    auto& action = move.get<RemoveBoardItemAction>();
    action.entities.AddRange(items);
    if (const auto& handler = Injection::Need<IGridHandler>(); handler.gridGraph()) {
      action.adjacentEntities.AddRange(handler.gridGraph()->search().FindEntitiesSurrounding(
          items, healthBlocker, NodeFilterSearch::First));
    }
    if (auto* haptics = Injection::Get<HapticsController>()) haptics->TriggerHaptic(HapticFeature::Consume);
  });
}

}  // namespace mirrowen

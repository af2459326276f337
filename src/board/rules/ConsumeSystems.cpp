#include "board/rules/ConsumeSystems.h"

#include "board/GameEvents.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/IGridHandler.h"
#include "board/rules/FollowUtility.h"
#include "board/rules/ItemBanner.h"
#include "board/rules/RequiredItems.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "ui/sound/HapticsController.h"

namespace mirrowen {
namespace {

using RequiredItemList = std::vector<Ref<GameEntityLevelLayoutItem>>;

bool isWanted(const GameEntity& item, const RequiredItemList& required, size_t index) {
  const GameEntityDefinition* wanted =
      index < required.size() && required[index] ? required[index]->GetGameEntityDefinition() : nullptr;
  return wanted && item.definition() == wanted;
}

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

bool DragDropRemoveBlockerSystem::TakeDrop(PlayerMoveEntity& move,
                                           const DragDropAction& drop,
                                           GameEntity& item) {
  static const GameBlockerNodeFilter consumeBlocker(
      GameMatcher()
          .AllOf<GridOccupierComponent, ConsumeComponent, DestroyOnActivationComponent>()
          .NoneOf<MatchableComponent, LockedComponent, DeadComponent, PlaceholderComponent>());
  if (!drop.dragDropNode || item.has<DeadComponent>() || FollowUtility::IsInBlocker(item)) return false;
  GameEntity* consumer = consumeBlocker.First(*drop.dragDropNode);
  if (!consumer) return false;
  const auto& required = consumer->get<ConsumeComponent>().requiredItems();
  if (required.size() != 1 || !isWanted(item, required, 0)) return false;

  consumer->set<TriggerComponent>(TriggerFlags::DragDrop);
  PlayerMoveEntity& node =
      m_contexts.playerMove().entityFactory().CreateNewActionOrExtend<ConsumeTriggerAction>(&move);
  node.get<ConsumeTriggerAction>().entity = consumer;
  node.set<ConsumeTargets>(std::vector{&item});
  consumer->set<MoveParentComponent>(&node);
  return true;
}

bool DragDropConsumeGenerateSystem::TakeDrop(PlayerMoveEntity& move,
                                             const DragDropAction& drop,
                                             GameEntity& item) {
  static const GameBlockerNodeFilter consumeGenerator(
      GameMatcher()
          .AllOf<GridOccupierComponent, ConsumeComponent, GeneratorComponent>()
          .NoneOf<LockedComponent, DeadComponent>());
  if (!drop.dragDropNode || item.has<DeadComponent>() || FollowUtility::IsInBlocker(item)) return false;
  GameEntity* generator = consumeGenerator.First(*drop.dragDropNode);
  const auto* target = generator ? generator->find<ConsumeTargetComponent>() : nullptr;
  if (!target ||
      !isWanted(item, generator->get<ConsumeComponent>().requiredItems(), size_t(target->levelLayoutItem))) {
    return false;
  }

  PlayerMoveEntity& node =
      m_contexts.playerMove().entityFactory().CreateNewActionOrExtend<GeneratorTriggerAction>(&move);
  node.get<GeneratorTriggerAction>().entity = generator;
  node.set<ConsumeTargets>(std::vector{&item});
  return true;
}

ConsumeTriggerSystem::ConsumeTriggerSystem(Contexts& contexts) : m_contexts(contexts) {
  m_collector.watch(contexts.game().GetGroup(triggeredConsumers()));
}

bool ConsumeTriggerSystem::Filter(GameEntity& item) { return triggeredConsumers().matches(item); }

void ConsumeTriggerSystem::Execute(const std::vector<GameEntity*>& consumers) {
  for (GameEntity* consumer : consumers) {
    const auto* parent = consumer->find<MoveParentComponent>();
    // A drop has said it all.
    if (parent && parent->entity && parent->entity->has<ConsumeTriggerAction>()) continue;
    PlayerMoveEntity& move =
        m_contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<ConsumeTriggerAction>(
            *consumer);
    move.get<ConsumeTriggerAction>().entity = consumer;
  }
}

bool ConsumeRequiredItemsCheck::ValidateAction(GameEntity& consumer,
                                               ConsumeTriggerAction& action,
                                               PlayerMoveEntity& move) {
  const auto* consume = consumer.find<ConsumeComponent>();
  if (!consume) return false;
  std::vector<const GameEntityDefinition*> required;
  for (const auto& item : consume->requiredItems()) {
    required.push_back(item ? item->GetGameEntityDefinition() : nullptr);
  }
  const RequiredItems items = RequiredItems::Find(m_contexts, move, std::move(required));
  if (items.missing) {
    ShowItemRequiredBanner(consumer, *items.missing);
    consumer.remove<TriggerComponent>();
    return false;
  }
  action.entities = GameEntityList(items.found);
  return true;
}

ConsumeActivateSystem::ConsumeActivateSystem(Contexts& contexts) : m_contexts(contexts) {
  m_collector.watch(contexts.playerMove().GetGroup(openConsumeTriggers()));
}

bool ConsumeActivateSystem::Filter(PlayerMoveEntity& move) { return openConsumeTriggers().matches(move); }

void ConsumeActivateSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  for (const PlayerMoveEntity* move : moves) {
    const auto& trigger = move->get<ConsumeTriggerAction>();
    const std::vector<GameEntity*> items = trigger.entities.entities();
    GameEntity* consumer = trigger.entity.get();
    if (items.empty() || !consumer) continue;
    PlayerMoveEntity& node =
        m_contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<ConsumeAction>(*consumer);
    auto& action = node.get<ConsumeAction>();
    action.entity = consumer;
    action.entities = GameEntityList(items);
    for (GameEntity* item : items) item->set<DeadComponent>();
    tellMeta(ConsumeEvent());
  }
}

DestroyOnActivationSystem::DestroyOnActivationSystem(Contexts& contexts) : m_contexts(contexts) {
  m_collector.watch(contexts.game().GetGroup(triggeredToGo()));
}

bool DestroyOnActivationSystem::Filter(GameEntity& item) { return triggeredToGo().matches(item); }

void DestroyOnActivationSystem::Execute(const std::vector<GameEntity*>& items) {
  if (items.empty()) return;
  static const GameBlockerNodeFilter healthBlocker(
      GameMatcher()
          .AllOf<GridOccupierComponent, HealthComponent, BlockerComponent>()
          .NoneOf<DeadComponent>());
  for (GameEntity* item : items) item->set<DeadComponent>();
  PlayerMoveEntity& move =
      m_contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<RemoveBoardItemAction>(
          *items.front());
  auto& action = move.get<RemoveBoardItemAction>();
  action.entities.AddRange(items);
  if (const auto& handler = Injection::Need<IGridHandler>(); handler.gridGraph()) {
    action.adjacentEntities.AddRange(
        handler.gridGraph()->search().FindEntitiesSurrounding(items, healthBlocker, NodeFilterSearch::First));
  }
  if (auto* haptics = Injection::Get<HapticsController>()) haptics->TriggerHaptic(HapticFeature::Consume);
}

}  // namespace mirrowen

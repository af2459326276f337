#include "board/rules/TriggerSystems.h"

#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/grid/IGridHandler.h"
#include "board/items/GameMergeModel.h"
#include "board/items/RecipeModel.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "foundation/Injection.h"

namespace mirrowen {
TriggerOnTapSystem::TriggerOnTapSystem(Contexts& contexts)
    : m_activatable(GameMatcher().AllOf<ActivationMethodComponent>()) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<TapAction>()));
}

bool TriggerOnTapSystem::Filter(PlayerMoveEntity& move) {
  return move.has<TapAction>() && !move.has<LockedComponent>() && !move.has<CompletedComponent>();
}

bool TriggerOnTapSystem::canBeTapped(GameEntity& item) const {
  const auto* method = item.find<ActivationMethodComponent>();
  if (!method || !method->triggerOnTap() || !m_activatable.Finds(item)) return false;
  return !Injection::Need<IBoardRestrictions>().IsActivationRestricted(item);
}

void TriggerOnTapSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  for (const PlayerMoveEntity* move : moves) {
    GameEntity* item = move->get<TapAction>().entity.get();
    if (!item || !canBeTapped(*item)) continue;
    if (auto* trigger = item->find<TriggerComponent>()) {
      // Without a word: who has seen the trigger doesn't act twice.
      trigger->flag = trigger->flag | TriggerFlags::Tap;
    } else {
      item->add<TriggerComponent>(TriggerFlags::Tap);
    }
  }
}

TriggerCleanupSystem::TriggerCleanupSystem(Contexts& contexts)
    : m_group(contexts.game().GetGroup(GameMatcher().AllOf<TriggerComponent>())) {}

void TriggerCleanupSystem::Cleanup() {
  if (m_group.count() == 0) return;
  for (GameEntity* item : m_group.GetEntities()) item->remove<TriggerComponent>();
}

RecipeMarkingSystem::RecipeMarkingSystem(Contexts& contexts)
    : m_mergeable(GameMatcher()
                      .AllOf<MatchableComponent, DraggableComponent>()
                      .NoneOf<LockedComponent, DeadComponent>()) {
  GameContext& game = contexts.game();
  m_collector.watch(game.GetGroup(GameMatcher()
                                      .AllOf<GridPositionComponent, MatchableComponent>()
                                      .NoneOf<LockedComponent, DeadComponent>()));
  m_collector.watch(game.GetGroup(GameMatcher()
                                      .AllOf<GridPositionComponent, BlockerComponent>()
                                      .NoneOf<LockedComponent, DeadComponent>()),
                    GroupEvent::AddedOrRemoved);
}

void RecipeMarkingSystem::Execute(const std::vector<GameEntity*>& items) {
  const auto& recipes = Injection::Need<RecipeModel>();
  for (const GameEntity* changed : items) {
    const GameGridNode* node = NodeOf(*changed);
    GameEntity* item = node ? m_mergeable.First(*node) : nullptr;
    const GameEntityDefinition* definition = item ? item->definition() : nullptr;
    if (definition) item->setFlag<RecipeComponent>(!recipes.GetRecipesForEntity(*definition).empty());
  }
}

MergeLevelSystem::MergeLevelSystem(Contexts& contexts)
    : m_matchablesWithoutAPath(contexts.game().GetGroup(
          GameMatcher().AllOf<MatchableComponent, DefinitionComponent>().NoneOf<MergeLevelComponent>())) {}

void MergeLevelSystem::Activate() {
  const auto place = [](GameEntity& item) {
    const auto& model = Injection::Need<GameMergeModel>();
    const GameEntityDefinition* definition = item.definition();
    MergePath* path = definition ? model.GetPath(*definition) : nullptr;
    if (path) item.add<MergeLevelComponent>(path, path->GetLevelNumber(*definition));
  };
  m_matchablesWithoutAPath.onEntityAdded.add(
      *this, [place](GameEntity& item, const ComponentChange&) { place(item); });
  for (GameEntity* item : m_matchablesWithoutAPath.GetEntities()) place(*item);
}

void MergeLevelSystem::Deactivate() { m_matchablesWithoutAPath.onEntityAdded.remove(*this); }

}  // namespace mirrowen

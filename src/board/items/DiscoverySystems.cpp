#include "board/items/DiscoverySystems.h"

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/IGridHandler.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "foundation/Injection.h"
#include "save/gameplay/GameplayModel.h"

namespace mirrowen {

ItemCreationObserverSystem::ItemCreationObserverSystem(Contexts& contexts)
    : m_mergePathFilter(
          GameMatcher().AllOf<MergeLevelComponent, SelectableComponent>().NoneOf<DeadComponent>()) {
  GameContext& game = contexts.game();
  m_collector.watch(game.GetGroup(
      GameMatcher()
          .AllOf<DefinitionComponent, MergeLevelComponent, SelectableComponent, GridPositionComponent>()));
  m_collector.watch(
      game.GetGroup(GameMatcher().AllOf<BlockerComponent, GridPositionComponent, DeadComponent>()));
}

bool ItemCreationObserverSystem::Filter(GameEntity& item) { return item.has<GridPositionComponent>(); }

void ItemCreationObserverSystem::Execute(const std::vector<GameEntity*>& items) {
  for (const GameEntity* item : items) {
    if (const GameGridNode* node = NodeOf(*item)) notice(*node);
  }
}

void ItemCreationObserverSystem::notice(const GameGridNode& node) {
  auto& model = Injection::Need<GameplayModel>();
  GameEntity* const item = m_mergePathFilter.First(node);
  if (!item) return;
  GameplayItemDiscoveryModel& discovery = model.itemDiscovery();
  const Ref<GameEntityIdentifierDto> kind = GameEntityDtoUtil::GetIdentifierForEntity(*item);
  if (GameMatcherCache::BlockerFilter().First(node)) {
    discovery.SetItemSeen(kind.get());
  } else if (!discovery.HasPlayerCreatedItem(kind.get())) {
    GameEvents::ObjectUnlocked event;
    event.entity = item;
    tellMeta(event);
    discovery.SetItemCreated(kind.get());
  }
}

BoardEmptySpaceSystem::BoardEmptySpaceSystem(Contexts& contexts)
    : m_waiting(contexts.game().GetGroup(GameMatcher().AllOf<RequireBoardSpaceComponent>())) {}

void BoardEmptySpaceSystem::Execute() {
  if (m_waiting.count() == 0) return;
  const GameGridGraph* graph = Injection::Need<IGridHandler>().gridGraph();
  if (!graph || graph->emptyNodes().count() == 0) return;
  for (GameEntity* item : m_waiting.GetEntities()) item->remove<RequireBoardSpaceComponent>();
}

}  // namespace mirrowen

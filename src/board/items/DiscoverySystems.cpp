/*
 * Watches the board for items that appear and for blockers that die, and looks at the node where
 * it happened. The rule hands each changed entity's node to notice, which picks the living item
 * there and records its kind in the save.
 */
#include "board/items/DiscoverySystems.h"

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/IGridHandler.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"
#include "save/gameplay/GameplayModel.h"

namespace mirrowen {

static void notice(const GameGridNode& node) {
  static const GameBlockerNodeFilter mergeable(
      GameMatcher().AllOf<MergeLevelComponent, SelectableComponent>().NoneOf<DeadComponent>());
  GameEntity* const item = mergeable.First(node);
  if (!item) return;
  GameplayItemDiscoveryModel& discovery = Injection::Need<GameplayModel>().itemDiscovery();
  const Ref<GameEntityIdentifierDto> kind = GameEntityDtoUtil::GetIdentifierForEntity(*item);
  if (GameMatcherCache::BlockerFilter().First(node)) {
    discovery.SetItemSeen(kind.get());
  } else if (!discovery.HasPlayerCreatedItem(kind.get())) {
    GameEvents::ObjectUnlocked event;
    event.entity = item;
    // Told before it is noted: a listener that asks during this call still finds the kind not yet
    // created.
    tellMeta(event);
    discovery.SetItemCreated(kind.get());
  }
}

Ref<System> ItemCreationObserverSystem(Contexts& contexts) {
  // A dying blocker counts as well, since the item beneath it may come free without any change of
  // its own.
  const RuleCauses<GameEntity> causes{
      {GameMatcher()
           .AllOf<DefinitionComponent, MergeLevelComponent, SelectableComponent, GridPositionComponent>()},
      {GameMatcher().AllOf<BlockerComponent, GridPositionComponent, DeadComponent>()}};
  const auto holds = [](GameEntity& item) { return item.has<GridPositionComponent>(); };
  return rule(contexts.game(), causes, holds, [](GameEntity& item) {
    if (const GameGridNode* node = NodeOf(item)) notice(*node);
  });
}

}  // namespace mirrowen

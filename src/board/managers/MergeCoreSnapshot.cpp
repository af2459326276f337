/*
 * Sums up a board in two steps. RefreshTrackingState gathers one entry for each occupied cell from
 * the entities that stand there, then arrange adds the entries up by item id, free and covered
 * ones apart. The map by cell is what the two steps share, and the totals are made afresh from it
 * each time.
 */
#include "board/managers/MergeCoreSnapshot.h"

#include <algorithm>

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/items/MergePath.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {

// A null item matches nothing, not even a reference whose own value is null.
static bool names(const std::vector<VeskItemReference<GameEntityDefinition>>& list,
                  const GameEntityDefinition* item) {
  return std::ranges::any_of(list, [&](const auto& reference) { return item && reference.value() == item; });
}

static void describe(const GameEntity& item, MergeCoreStateSnapshotComponent& entry) {
  const auto* merging = item.find<MergeLevelComponent>();
  entry.id = item.definitionId();
  // Levels are stored from 0 and reported from 1, so a stored 0 becomes 1.
  entry.level = merging ? merging->level + 1 : -1;
  entry.path = merging && merging->path ? merging->path->id() : entry.id;
  entry.locked = item.has<LockedComponent>();
  const bool isGenerator = item.has<GeneratorComponent>();
  entry.type = isGenerator ? "gen" : "obj";
  if (isGenerator) {
    // The passive kind is asked for first: a generator that also has a HealthComponent is still
    // "pas".
    entry.subtype = item.has<GeneratorPassive>() ? "pas" : item.has<HealthComponent>() ? "temp" : "act";
  }
}

void MergeCoreSnapshot::RefreshTrackingState(const std::vector<GameEntity*>& entities) {
  m_coreSnapshotTracking.clear();
  const GameplayDatabase* content = CMS::gameplay();
  // Without these lists no cell is marked as covered, and whatever lies under a blocker counts as
  // free.
  const BlockerLists* dirt =
      content && content->m_gameplaySettings ? content->m_gameplaySettings->m_blockerLists.get() : nullptr;
  for (const GameEntity* entity : entities) {
    const auto* place = entity->find<GridPositionComponent>();
    if (!place) continue;
    // An item and the blockers on its cell share this entry, in whatever order they come. So
    // describe must leave the coverage flags alone, and the blocker branch the rest.
    auto& entry = m_coreSnapshotTracking[{place->position.x, place->position.y}];
    if (!entity->has<BlockerComponent>()) {
      describe(*entity, entry);
    } else if (dirt) {
      // Added to what is there, since a second blocker on the cell must not undo the mark of the
      // first.
      entry.isPartiallyCovered |= names(dirt->m_partialDirtEntities, entity->definition());
      entry.isFullyCovered |= names(dirt->m_fullDirtEntities, entity->definition());
    }
  }
  arrange();
}

void MergeCoreSnapshot::RemoveMergeCoreSnapshotForGameEntityDto(
    const std::vector<Ref<GameEntityDto>>& items) {
  for (const Ref<GameEntityDto>& item : items) {
    // A null record, or one without a grid position, removes nothing.
    Vector2Int cell;
    if (item && item->TryGetGridPosition(cell)) m_coreSnapshotTracking.erase({cell.x, cell.y});
  }
}

void MergeCoreSnapshot::arrange() {
  m_trackingObjects.clear();
  m_trackingWreckage.clear();
  m_wreckageCount = 0;
  for (const auto& [cell, entry] : m_coreSnapshotTracking) {
    // A cell with nothing but a blocker has flags but no id, and there is no item to count.
    if (entry.id.empty()) continue;
    const bool isCovered = entry.isFullyCovered || entry.isPartiallyCovered;
    auto& total = (isCovered ? m_trackingWreckage : m_trackingObjects)[entry.id];
    total.id = entry.id;
    total.level = entry.level;
    total.path = entry.path;
    total.subtype = entry.subtype;
    ++total.count;
    total.isFullyCovered = entry.isFullyCovered;
    total.isPartiallyCovered = entry.isPartiallyCovered;
    m_wreckageCount += int32_t(entry.isFullyCovered) + int32_t(entry.isPartiallyCovered);
    // Full cover outweighs partial: of three cells with the same item, one covered fully, one
    // partially and one both ways, count is 3 and partialCoverageCount 1.
    if (entry.isPartiallyCovered && !entry.isFullyCovered) ++total.partialCoverageCount;
  }
}

}  // namespace mirrowen

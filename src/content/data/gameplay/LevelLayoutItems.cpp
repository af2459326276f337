/*
 * Resolves the different ways of naming a board item to one entity definition, and brings stored
 * values to what that entity or path allows. Both merge path kinds go through definitionOf and
 * bringOntoPath by their common interface, while the kinds that name an entity directly look up
 * its components with componentOf. FindAllNestedGameEntities uses definitionOf as well, so a
 * search finds the same entity for a path and level as the layout item itself does.
 */
#include "content/data/gameplay/LevelLayoutItems.h"

#include <algorithm>

#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "content/data/liveops/LiveOpItemDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The two merge path kinds number their fields the other way round: level 1 and path 2 in the
// plain one, path id 1 and level 2 in the skinned one.
MIRROWEN_FIELDS(LevelLayoutItem, FIELD(0, m_position))
MIRROWEN_FIELDS(MergePathLevelLayoutItem, FIELD(2, m_mergePath), FIELD(1, m_level))
MIRROWEN_FIELDS(SkinnedMergePathLevelLayoutItem, FIELD(1, m_mergePathId), FIELD(2, m_level))
MIRROWEN_FIELDS(GameEntityLevelLayoutItem, FIELD(1, m_entity), FIELD(2, m_health))
MIRROWEN_FIELDS(SpriteChooserLevelLayoutItem, FIELD(1, m_entity), FIELD(2, m_spriteIndex))

MIRROWEN_UNION(LevelLayoutItemInheritance,
               {&LevelLayoutItem::Record, 0},
               {&MergePathLevelLayoutItem::Record, 1},
               {&GameEntityLevelLayoutItem::Record, 2},
               {&SpriteChooserLevelLayoutItem::Record, 3},
               {&SkinnedMergePathLevelLayoutItem::Record, 4})

int32_t LevelLayoutItem::GetDepth() const {
  // The skinned kind shares only the interface with MergePathLevelLayoutItem and does not derive
  // from it, so it fails both casts and gets 0 even when its path is known.
  const bool isPlain = dynamic_cast<const GameEntityLevelLayoutItem*>(this) ||
                       dynamic_cast<const MergePathLevelLayoutItem*>(this);
  const GameEntityDefinition* definition = isPlain ? GetGameEntityDefinition() : nullptr;
  return definition ? definition->GetDepth() : 0;
}

// A missing path gives null. The level is handed on as it stands, so it is up to Validate to have
// brought it onto the path.
static GameEntityDefinition* definitionOf(const IMergePathLevelLayoutItem& item) {
  const GameplayMergePathDefinition* path = item.mergePath();
  return path ? path->GetDefinitionForLevel(item.level()) : nullptr;
}

GameEntityDefinition* MergePathLevelLayoutItem::GetGameEntityDefinition() const {
  return definitionOf(*this);
}

GameEntityDefinition* SkinnedMergePathLevelLayoutItem::GetGameEntityDefinition() const {
  return definitionOf(*this);
}

// On a path of 5 items a level of 7 becomes 4 and one of -2 becomes 0. Without a path the level is
// left alone, so a broken reference does not lose it. The size is cast before 1 is taken off,
// which keeps the comparison signed.
static void bringOntoPath(const GameplayMergePathDefinition* path, int32_t& level) {
  if (path) level = level < 0 ? 0 : std::min(level, int32_t(path->m_items.size()) - 1);
}

void MergePathLevelLayoutItem::Validate() { bringOntoPath(mergePath(), m_level); }
// Checks against the path that the id means at present; while there is none, the level stays as it
// is.
void SkinnedMergePathLevelLayoutItem::Validate() { bringOntoPath(mergePath(), m_level); }

// Null stands both for a missing entity and for an entity without the component, so callers need a
// single test.
template <class Definition>
static Definition* componentOf(const VeskItemReference<GameEntityDefinition>& entity) {
  return entity.value() ? entity.value()->GetComponentDefinition<Definition>() : nullptr;
}

void GameEntityLevelLayoutItem::Validate() {
  const auto* health = componentOf<HealthComponent::Definition>(m_entity);
  const auto* counter = componentOf<CounterComponent::Definition>(m_entity);
  if (!health && !counter) {
    m_health = 0;
    return;
  }
  // Health goes before the counter when the entity has both. With a maximum of 4, a stored 9
  // becomes 4 and a stored 0 becomes 1.
  const int32_t limit = health ? health->m_maxHealth : counter->m_triggerCount;
  m_health = std::max(m_health, 1);
  // A limit below 1 is passed over, since applying it would undo the lower bound of 1 set just
  // before.
  if (limit >= 1) m_health = std::min(m_health, limit);
}

bool GameEntityLevelLayoutItem::ShouldDisplayField(std::string_view name) const {
  return name != "m_health" || componentOf<HealthComponent::Definition>(m_entity);
}

void SpriteChooserLevelLayoutItem::Validate() {
  if (!componentOf<SpriteChooserComponent::Definition>(m_entity)) m_spriteIndex = 0;
}

// Hides the index on the same test by which Validate resets it, so after validation a hidden index
// is 0.
bool SpriteChooserLevelLayoutItem::ShouldDisplayField(std::string_view name) const {
  return name != "m_spriteIndex" || componentOf<SpriteChooserComponent::Definition>(m_entity);
}

// Walks the children depth first and adds an entity before those nested below it; the parent
// itself is not looked at. A child counts either as a direct reference or as a level on a path,
// which covers both merge path kinds through the interface. Unresolved names are left out of the
// list, but the walk still goes on below them.
static void appendNestedEntities(IVeskCmsItem& parent, std::vector<GameEntityDefinition*>& entities) {
  parent.CmsChildrenCallback([&](IVeskCmsItem& child) {
    GameEntityDefinition* entity = nullptr;
    if (const auto* reference = dynamic_cast<const VeskItemReference<GameEntityDefinition>*>(&child)) {
      entity = reference->value();
    } else if (const auto* onPath = dynamic_cast<const IMergePathLevelLayoutItem*>(&child)) {
      entity = definitionOf(*onPath);
    }
    if (entity) entities.push_back(entity);
    appendNestedEntities(child, entities);
  });
}

std::vector<GameEntityDefinition*> FindAllNestedGameEntities(VeskItem& parent) {
  std::vector<GameEntityDefinition*> entities;
  appendNestedEntities(parent, entities);
  return entities;
}

}  // namespace mirrowen

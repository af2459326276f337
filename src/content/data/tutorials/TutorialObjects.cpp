/*
 * Binds the tutorial objects to numbered fields, gives each kind its number in the union and
 * builds the default keys. A key is made from the object's own data and returned; m_key is neither
 * read nor changed. Board items and queued items share nameOf, and two of the kinds that refer to
 * a row share orNull. Where data is not set, these helpers put a readable text in its place, so a
 * key can be asked for while an object is still half filled in.
 */
#include "content/data/tutorials/TutorialObjects.h"

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/framework/Fields.h"
#include "foundation/MoravelStringUtil.h"

namespace mirrowen {

// Field 0 is the base's; the derived kinds number their own fields from 1.
MIRROWEN_FIELDS(TutorialObject, FIELD(0, m_key))

MIRROWEN_FIELDS(TutorialObjectTemplate,
                FIELD(5, m_objectKey),
                FIELD(1, m_template),
                FIELD(3, m_anchor),
                FIELD(2, m_offset),
                FIELD(4, m_settingsLayer))

MIRROWEN_FIELDS(TutorialObjectScene, FIELD(1, m_sceneObject))

MIRROWEN_FIELDS(TutorialObjectBubble, FIELD(1, m_bubbleSource))

MIRROWEN_FIELDS(TutorialObjectUI,
                FIELD(1, m_uiLayer),
                FIELD(2, m_rootName),
                FIELD(3, m_elementPath),
                FIELD(4, m_referenceTarget))

MIRROWEN_FIELDS(TutorialObjectGridArea, FIELD(1, m_min), FIELD(2, m_max))

MIRROWEN_FIELDS(TutorialObjectGridTiles, FIELD(1, m_tiles))

MIRROWEN_FIELDS(TutorialObjectGameEntity,
                FIELD(1, m_targetEntity).of(LevelLayoutItemInheritance),
                FIELD(3, m_restrictTiles),
                FIELD(4, m_restrictedTiles),
                FIELD(5, m_prioritiseNewItem))

MIRROWEN_FIELDS(TutorialObjectCustomer, FIELD(1, m_referenceObject), FIELD(2, m_customerType))

MIRROWEN_FIELDS(TutorialObjectFreePurchase, FIELD(1, m_purchaseId))

MIRROWEN_FIELDS(TutorialObjectQueuedItem, FIELD(1, m_targetEntity).of(LevelLayoutItemInheritance))

MIRROWEN_FIELDS(TutorialObjectAutoScroll, FIELD(1, m_referenceTarget))

MIRROWEN_FIELDS(TutorialObjectEntryPoint, FIELD(1, m_referenceObject))

MIRROWEN_FIELDS(TutorialObjectLeaderboardPlayer, FIELD(1, m_uiLayer), FIELD(2, m_containerName))

MIRROWEN_FIELDS(TutorialObjectMapUpgrade, FIELD(1, m_upgrade))

MIRROWEN_FIELDS(TutorialObjectCollectionAlbum, FIELD(1, m_findRequirement))

MIRROWEN_FIELDS(TutorialObjectCollectionCard, FIELD(1, m_findRequirement))

MIRROWEN_FIELDS(TutorialObjectAnyGameEntity, FIELD(1, m_noGenerators), FIELD(2, m_noConsumables))

MIRROWEN_FIELDS(TutorialObjectMapMultipleUpgrade, FIELD(1, m_upgrade))

MIRROWEN_UNION(TutorialObjectInheritance,
               {&TutorialObject::Record, 0},
               {&TutorialObjectTemplate::Record, 1},
               {&TutorialObjectScene::Record, 2},
               {&TutorialObjectBubble::Record, 3},
               {&TutorialObjectUI::Record, 4},
               {&TutorialObjectGridArea::Record, 5},
               {&TutorialObjectGridTiles::Record, 6},
               {&TutorialObjectGameEntity::Record, 7},
               {&TutorialObjectCustomer::Record, 8},
               {&TutorialObjectFreePurchase::Record, 9},
               {&TutorialObjectQueuedItem::Record, 10},
               {&TutorialObjectAutoScroll::Record, 11},
               {&TutorialObjectEntryPoint::Record, 12},
               {&TutorialObjectLeaderboardPlayer::Record, 13},
               {&TutorialObjectMapUpgrade::Record, 14},
               {&TutorialObjectCollectionAlbum::Record, 15},
               {&TutorialObjectCollectionCard::Record, 16},
               {&TutorialObjectAnyGameEntity::Record, 17},
               {&TutorialObjectMapMultipleUpgrade::Record, 18})

// What an item is called in a key, or why it has no name.
static std::string nameOf(const LevelLayoutItem* item) {
  // An item on a merge path is named by path and level: id "cups" at level 3 gives "cups-3".
  if (auto* path = dynamic_cast<const MergePathLevelLayoutItem*>(item)) {
    // Can be null when the reference leads to no row, hence the test before id() is called.
    const GameplayMergePathDefinition* mergePath = path->m_mergePath.value();
    return mergePath ? mergePath->id() + "-" + std::to_string(path->m_level) : "MERGE PATH NOT SET";
  }
  // An item that names its entity directly has no level, so the id stands alone.
  if (auto* direct = dynamic_cast<const GameEntityLevelLayoutItem*>(item)) {
    const GameEntityDefinition* entity = direct->m_entity.value();
    return entity ? entity->id() : "ENTITY NOT SELECTED";
  }
  // Reached by a null item, for which both casts give null, and by items of other kinds.
  return "ENTITY NOT SET";
}

// Makes a missing id visible in a key, which would otherwise end in a bare space.
static std::string orNull(const std::string& text) { return text.empty() ? "NULL" : text; }

// An empty row id gives an empty key here, without the "NULL" that orNull would write.
std::string TutorialObjectScene::GetDefaultKey() const { return m_sceneObject.rowId(); }

std::string TutorialObjectBubble::GetDefaultKey() const {
  // Task, the default source, proposes no key; any other source proposes the name of its enum
  // value.
  return m_bubbleSource == BubbleSource::Task ? ""
                                              : std::string(enumName<BubbleSource>(int32_t(m_bubbleSource)));
}

// Takes the last part of the path and ignores slashes at its end. For "hud/bar/" end is 6, slash
// is 3 and start is 4, so three characters are taken and the key is "bar".
std::string TutorialObjectUI::GetDefaultKey() const {
  const size_t end = m_elementPath.find_last_not_of('/');
  // The path is empty or has nothing but slashes.
  if (end == std::string::npos) return {};
  // The search starts at end, so that a slash at the end of the path is not taken for the
  // separator.
  const size_t slash = m_elementPath.rfind('/', end);
  // Without a separator the part begins at the start of the path.
  const size_t start = slash == std::string::npos ? 0 : slash + 1;
  return m_elementPath.substr(start, end + 1 - start);
}

// Corners (1, 2) and (3, 4) give "GridArea_[1,2_3,4]"; a single tile is written once, as
// "GridArea_[1,2]". The corners are not sorted, so the same rectangle given by other corners gets
// another key.
std::string TutorialObjectGridArea::GetDefaultKey() const {
  const auto tile = [](Vector2Int at) { return std::to_string(at.x) + "," + std::to_string(at.y); };
  return "GridArea_[" + tile(m_min) + (m_max == m_min ? "" : "_" + tile(m_max)) + "]";
}

std::string TutorialObjectGameEntity::GetDefaultKey() const { return nameOf(m_targetEntity.get()); }

std::string TutorialObjectFreePurchase::GetDefaultKey() const {
  return "FreePurchase " + std::string(enumName<TutorialFreePurchaseId>(int32_t(m_purchaseId)));
}

// The prefix keeps this key apart from that of a TutorialObjectGameEntity for the same item, as
// both take the name from nameOf.
std::string TutorialObjectQueuedItem::GetDefaultKey() const {
  return "QUEUED ITEM: " + nameOf(m_targetEntity.get());
}

std::string TutorialObjectAutoScroll::GetDefaultKey() const {
  return "AutoScroll " + orNull(m_referenceTarget.rowId());
}

std::string TutorialObjectEntryPoint::GetDefaultKey() const {
  return "EntryPoint " + orNull(m_referenceObject.rowId());
}

std::string TutorialObjectLeaderboardPlayer::GetDefaultKey() const {
  // The name is tested with IsBlank and not through orNull; one that passes goes into the key
  // unchanged.
  return "LeaderboardPlayer " + (MoravelStringUtil::IsBlank(m_containerName) ? "NULL" : m_containerName);
}

}  // namespace mirrowen

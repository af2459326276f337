/*
 * Describes the ids that stand for event-specific items, the records that tie such an id to a real
 * item, and the component that carries these records in an event. Being a data component, it is
 * replaced as a whole when a derived event brings its own, so that event has to repeat the entries
 * it wants to keep.
 */
#include "content/data/liveops/LiveOpItemDefinitions.h"

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/liveops/SeasonPassDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The id classes differ only in type. Their union and the one for the data records use matching
// numbers: 1 for shop items, 2 for cutscenes, 3 for merge paths.
MIRROWEN_FIELDS(LiveOpItemId)
MIRROWEN_FIELDS(LiveOpShopItemId)
MIRROWEN_FIELDS(LiveOpCutsceneId)
MIRROWEN_FIELDS(GameplayMergePathId)

MIRROWEN_UNION(LiveOpItemIdInheritance,
               {&LiveOpItemId::Record, 0},
               {&LiveOpShopItemId::Record, 1},
               {&LiveOpCutsceneId::Record, 2},
               {&GameplayMergePathId::Record, 3})

MIRROWEN_FIELDS(LiveOpItemDefinitionData)

MIRROWEN_FIELDS(LiveOpShopItemDefinitionData,
                FIELD(1, m_shopItemId),
                FIELD(2, m_shopItem),
                FIELD(3, m_hasNoShopItem))

MIRROWEN_FIELDS(LiveOpCutsceneDefinitionData,
                FIELD(1, m_cutsceneId),
                FIELD(2, m_cutscene),
                FIELD(3, m_icon),
                FIELD(4, m_popupData))

MIRROWEN_FIELDS(GameplayMergePathDefinitionData, FIELD(1, m_mergePathId), FIELD(2, m_mergePath))

MIRROWEN_UNION(LiveOpItemDefinitionDataInheritance,
               {&LiveOpItemDefinitionData::Record, 0},
               {&LiveOpShopItemDefinitionData::Record, 1},
               {&LiveOpCutsceneDefinitionData::Record, 2},
               {&GameplayMergePathDefinitionData::Record, 3})

MIRROWEN_FIELDS(LiveOpItemDefinitionsComponent,
                FIELD(1, m_shopItemsData).of(LiveOpItemDefinitionDataInheritance),
                FIELD(3, m_cutsceneItemsData),
                FIELD(6, m_gameplayMergePathItemsData),
                FIELD(4, m_otherItemsData).of(LiveOpItemDefinitionDataInheritance))

}  // namespace mirrowen

#include "content/data/liveops/LiveOpItemDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/liveops/SeasonPassDefinitions.h"
#include "content/data/story/ShopItemRecords.h"

namespace mirrowen {

MIRROWEN_FIELDS(LiveOpCutsceneId)

MIRROWEN_FIELDS(LiveOpShopItemId)

MIRROWEN_FIELDS(GameplayMergePathId)

MIRROWEN_FIELDS(LiveOpItemDefinitionsComponent,
                FIELD(1, m_shopItemsData),
                FIELD(3, m_cutsceneItemsData),
                FIELD(4, m_otherItemsData),
                FIELD(6, m_gameplayMergePathItemsData))

MIRROWEN_FIELDS(LiveOpShopItemDefinitionData,
                FIELD(1, m_shopItemId),
                FIELD(2, m_shopItem),
                FIELD(3, m_hasNoShopItem))

MIRROWEN_FIELDS(LiveOpCutsceneDefinitionData,
                FIELD(1, m_cutsceneId),
                FIELD(2, m_cutscene),
                FIELD(3, m_icon),
                FIELD(4, m_popupData))

MIRROWEN_FIELDS(GameplayMergePathDefinitionData,
                FIELD(1, m_mergePathId),
                FIELD(2, m_mergePath))

}  // namespace mirrowen

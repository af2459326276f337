/*
 * Assigns slots to the kinds of reward, from timers and map areas to currency storage. All of them
 * are table items and count from 1, each class on its own. The included headers belong to the
 * classes that the rewards refer to and that their own header only names.
 */
#include "content/data/story/RewardKinds.h"

#include "content/framework/Fields.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/liveops/LiveOpItemDefinitions.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/settings/TimerDefinitions.h"
#include "content/data/story/ShopItemRecords.h"

namespace mirrowen {

// Slot 1 means the timer here and the area in the next block. Only the record type tells them
// apart, so a number can be reused across blocks but not within one.
MIRROWEN_FIELDS(RewardItemTimer,
                FIELD(1, m_timer))

MIRROWEN_FIELDS(RewardMapArea,
                FIELD(1, m_area))

MIRROWEN_FIELDS(RewardItemShopItem,
                FIELD(1, m_shopItem),
                FIELD(2, m_shopItemId))

MIRROWEN_FIELDS(RewardItemCutscene,
                FIELD(1, m_cutscene),
                FIELD(2, m_icon),
                FIELD(3, m_cutsceneRewardId))

MIRROWEN_FIELDS(RewardItemGameEntity,
                FIELD(1, m_items))

MIRROWEN_FIELDS(RewardItemSupportGameEntity,
                FIELD(1, m_entityIds),
                FIELD(2, m_boardId))

MIRROWEN_FIELDS(RewardItemSupportShopItem,
                FIELD(1, m_itemIds))

MIRROWEN_FIELDS(RewardItemSupportProgressionAdjustment,
                FIELD(1, m_level),
                FIELD(2, m_progression))

MIRROWEN_FIELDS(RewardItemLiveOpPoints,
                FIELD(1, m_LiveOpId))

MIRROWEN_FIELDS(RewardItemSupportCurrencySpentAdjustment,
                FIELD(1, m_currencyType))

MIRROWEN_FIELDS(RewardItemGenericAsset,
                FIELD(1, m_icon),
                FIELD(2, m_flyTarget),
                FIELD(3, m_skinIcon))

MIRROWEN_FIELDS(RewardItemStorage,
                FIELD(1, m_currency))

}  // namespace mirrowen

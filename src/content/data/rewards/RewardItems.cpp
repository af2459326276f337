#include "content/data/rewards/RewardItems.h"

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/liveops/LiveOpItemDefinitions.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/settings/TimerDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

static const std::string defaultBoard = "default";

const std::string& RewardItemStoryCustomerItem::BoardId() const { return defaultBoard; }
const std::string& RewardItemStorage::BoardId() const { return defaultBoard; }

MIRROWEN_FIELDS(RewardItemFood)

MIRROWEN_FIELDS(RewardItemTimer, FIELD(1, m_timer))

MIRROWEN_FIELDS(RewardMapArea, FIELD(1, m_area))

MIRROWEN_FIELDS(RewardItemShopItem, FIELD(1, m_shopItem), FIELD(2, m_shopItemId))

MIRROWEN_FIELDS(RewardItemCutscene, FIELD(1, m_cutscene), FIELD(2, m_icon), FIELD(3, m_cutsceneRewardId))

MIRROWEN_FIELDS(RewardItemGameEntity, FIELD(1, m_items).of(LevelLayoutItemInheritance))

MIRROWEN_FIELDS(RewardItemStoryCustomerItem,
                FIELD(1, m_itemLevel),
                FIELD(2, m_fallbackItem).of(LevelLayoutItemInheritance))

MIRROWEN_FIELDS(RewardItemStorage, FIELD(1, m_currency))

MIRROWEN_FIELDS(RewardItemGenericAsset, FIELD(1, m_icon), FIELD(3, m_skinIcon), FIELD(2, m_flyTarget))

MIRROWEN_FIELDS(RewardItemLiveOpPoints, FIELD(1, m_LiveOpId))

MIRROWEN_FIELDS(RewardItemSeasonPremiumPass)
MIRROWEN_FIELDS(RewardItemSeasonPremiumPassPlus)
MIRROWEN_FIELDS(RewardItemSeasonExtraStorage)
MIRROWEN_FIELDS(RewardItemTipJar)

}  // namespace mirrowen

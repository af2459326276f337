#include "content/data/gameplay/BoardDefinitions.h"

#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/BubbleSettings.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(BoardDefinition,
                FIELD(1, m_layout),
                FIELD(2, m_gamplayScreen),
                FIELD(3, m_gameplayScreenBackground),
                FIELD(4, m_defaultEntityWrapper),
                FIELD(6, m_inventoryDefinition),
                FIELD(7, m_orderSettings),
                FIELD(8, m_defaultRewardCurrency),
                FIELD(9, m_bonusItemSettings),
                FIELD(10, m_customers),
                FIELD(11, m_deeplinks),
                FIELD(12, m_highlightSettings),
                FIELD(13, m_musicClip),
                FIELD(14, m_enableBoardStuckCheck),
                FIELD(16, m_gameEntityFilter),
                FIELD(17, m_boardType))

MIRROWEN_FIELDS(BoardDefinitionCustomers, FIELD(0, m_availableCustomers), FIELD(1, m_timedCustomers))

MIRROWEN_FIELDS(TileHighlightSettings,
                FIELD(0, m_partialOrderHighlightColor),
                FIELD(1, m_readyOrderHighlightColor),
                FIELD(2, m_lockedItemHighlightColor))

MIRROWEN_FIELDS(BoardLayoutDefinition, FIELD(1, m_items))

}  // namespace mirrowen

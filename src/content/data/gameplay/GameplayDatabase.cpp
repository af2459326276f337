#include "content/data/gameplay/GameplayDatabase.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/BubbleSettings.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "content/data/gameplay/ItemEffortSettings.h"
#include "content/data/gameplay/Recipes.h"
#include "content/data/gameplay/SpawnLists.h"
#include "content/data/gameplay/TimerCosts.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(GameplayDatabase,
                FIELD(1, m_entityMergePaths),
                FIELD(2, m_gameEntities),
                FIELD(3, m_viewEntities),
                FIELD(4, m_entityLayers),
                FIELD(5, m_coreCustomers).of(CoreCustomerDefinitionInheritance),
                FIELD(6, m_gameplaySettings),
                FIELD(7, m_boardLayoutDefinitions),
                FIELD(8, m_timerCosts),
                FIELD(9, m_bonusItemSettings),
                FIELD(10, m_inventoryDefinitions),
                FIELD(11, m_spawnListDefinitions),
                FIELD(12, m_criticCustomers).of(CoreCustomerDefinitionInheritance),
                FIELD(13, m_boardDefinitions),
                FIELD(14, m_spawnQueueDefinitions),
                FIELD(15, m_recipeDefinitions).of(AbstractRecipeDefinitionInheritance),
                FIELD(16, m_coreBackgrounds),
                FIELD(17, m_inventoryCosts),
                FIELD(18, m_contextOverlayDefinitions).of(AbstractUIContextOverlayDefinitionInheritance),
                FIELD(19, m_itemEffortSettings))

}  // namespace mirrowen

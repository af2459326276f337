/*
 * Builds the database of the merge boards and tells the content framework its fields. The
 * constructor first hands the id to the base class, so that addTable can then be called for one
 * table after the other, each under a fixed name. What it returns goes into const members, which
 * cannot be set later. The two settings records get no table: the initializer list leaves them
 * out, and they start as default references until something fills them.
 */
#include "content/data/gameplay/GameplayDatabase.h"

#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/BonusItemSettings.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "content/data/gameplay/ItemEffortSettings.h"
#include "content/data/gameplay/Recipes.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/gameplay/TimerCosts.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers follow neither the order of these lines nor that of the constructor:
// m_boardDefinitions has 13 but stands before 7, and m_gameplaySettings has 6 but stands near the
// end. Together they take up 1 to 19, each once, so a further field needs a number outside that
// range. Both customer tables share one element type and one union, so only name and number tell
// them apart. The gameplay settings alone are marked as required.
MIRROWEN_FIELDS(GameplayDatabase,
                FIELD(1, m_entityMergePaths),
                FIELD(2, m_gameEntities),
                FIELD(3, m_viewEntities),
                FIELD(4, m_entityLayers),
                FIELD(5, m_coreCustomers).of(CoreCustomerDefinitionInheritance),
                FIELD(12, m_criticCustomers).of(CoreCustomerDefinitionInheritance),
                FIELD(13, m_boardDefinitions),
                FIELD(7, m_boardLayoutDefinitions),
                FIELD(8, m_timerCosts),
                FIELD(9, m_bonusItemSettings),
                FIELD(10, m_inventoryDefinitions),
                FIELD(17, m_inventoryCosts),
                FIELD(11, m_spawnListDefinitions),
                FIELD(14, m_spawnQueueDefinitions),
                FIELD(15, m_recipeDefinitions).of(AbstractRecipeDefinitionInheritance),
                FIELD(18, m_contextOverlayDefinitions).of(AbstractUIContextOverlayDefinitionInheritance),
                FIELD(6, m_gameplaySettings).required(),
                FIELD(19, m_itemEffortSettings),
                FIELD(16, m_coreBackgrounds))

GameplayDatabase::GameplayDatabase(std::string id)
    : VeskDatabase(std::move(id)),
      m_entityMergePaths(addTable<GameplayMergePathDefinition>("entityMergePaths")),
      m_gameEntities(addTable<GameEntityDefinition>("gameEntities")),
      m_viewEntities(addTable<ViewEntityDefinition>("viewEntities")),
      m_entityLayers(addTable<EntityLayer>("entityLayers")),
      m_coreCustomers(addTable<CoreCustomerDefinition>("coreCustomers")),
      m_criticCustomers(addTable<CoreCustomerDefinition>("criticCustomers")),
      m_boardDefinitions(addTable<BoardDefinition>("boardDefinitions")),
      m_boardLayoutDefinitions(addTable<BoardLayoutDefinition>("boardLayoutDefinitions")),
      m_timerCosts(addTable<TimerCostDefinition>("timerCosts")),
      m_bonusItemSettings(addTable<BonusItemSettings>("bonusItemSettings")),
      m_inventoryDefinitions(addTable<InventoryDefinition>("inventoryDefinitions")),
      m_inventoryCosts(addTable<InventoryCost>("inventoryCosts")),
      m_spawnListDefinitions(addTable<SpawnListDefinition>("spawnListDefinitions")),
      m_spawnQueueDefinitions(addTable<SpawnQueueDefinition>("spawnQueueDefinitions")),
      m_recipeDefinitions(addTable<AbstractRecipeDefinition>("recipeDefinitions")),
      m_contextOverlayDefinitions(addTable<AbstractUIContextOverlayDefinition>("contextOverlayDefinitions")),
      m_coreBackgrounds(addTable<CoreBackgroundDefinition>("coreBackgrounds")) {}

}  // namespace mirrowen

#pragma once

#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractRecipeDefinition;
class AbstractUIContextOverlayDefinition;
class BoardDefinition;
class BoardLayoutDefinition;
class BonusItemSettings;
class CoreBackgroundDefinition;
class CoreCustomerDefinition;
class EntityLayer;
class GameEntityDefinition;
class GameplayMergePathDefinition;
class GenericGameplaySettings;
class InventoryCost;
class InventoryDefinition;
class ItemEffortSettings;
class SpawnListDefinition;
class SpawnQueueDefinition;
class TimerCostDefinition;
class ViewEntityDefinition;


class GameplayDatabase : public VeskDatabase {
 public:
  Ref<GameplayMergePathDefinition> m_entityMergePaths;
  Ref<GameEntityDefinition> m_gameEntities;
  Ref<ViewEntityDefinition> m_viewEntities;
  Ref<EntityLayer> m_entityLayers;
  Ref<CoreCustomerDefinition> m_coreCustomers;
  Ref<GenericGameplaySettings> m_gameplaySettings;
  Ref<BoardLayoutDefinition> m_boardLayoutDefinitions;
  Ref<TimerCostDefinition> m_timerCosts;
  Ref<BonusItemSettings> m_bonusItemSettings;
  Ref<InventoryDefinition> m_inventoryDefinitions;
  Ref<SpawnListDefinition> m_spawnListDefinitions;
  Ref<CoreCustomerDefinition> m_criticCustomers;
  Ref<BoardDefinition> m_boardDefinitions;
  Ref<SpawnQueueDefinition> m_spawnQueueDefinitions;
  Ref<AbstractRecipeDefinition> m_recipeDefinitions;
  Ref<CoreBackgroundDefinition> m_coreBackgrounds;
  Ref<InventoryCost> m_inventoryCosts;
  Ref<AbstractUIContextOverlayDefinition> m_contextOverlayDefinitions;
  Ref<ItemEffortSettings> m_itemEffortSettings;
  MIRROWEN_RECORD(GameplayDatabase, VeskDatabase)
};

}  // namespace mirrowen

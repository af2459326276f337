/*
 * Declares one database object that gathers the content of the merge boards: a table for each kind
 * of record, next to two single settings records. Each table member is a const reference set
 * during construction, so it refers to the same table for the whole life of the database.
 */
#pragma once

#include "content/framework/VeskDatabase.h"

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

// The merge boards and all that stands on them.
class GameplayDatabase : public VeskDatabase {
 public:
  // Databases made without an id all get the same one. A string is not converted to a database
  // silently.
  explicit GameplayDatabase(std::string id = "GameplayDatabase");

  // Members are initialised in the order in which they stand here, whatever the order in the
  // constructor, so moving a line also moves its addTable call.
  const Ref<VeskTable<GameplayMergePathDefinition>> m_entityMergePaths;
  const Ref<VeskTable<GameEntityDefinition>> m_gameEntities;
  const Ref<VeskTable<ViewEntityDefinition>> m_viewEntities;
  const Ref<VeskTable<EntityLayer>> m_entityLayers;
  const Ref<VeskTable<CoreCustomerDefinition>> m_coreCustomers;
  const Ref<VeskTable<CoreCustomerDefinition>> m_criticCustomers;  // who come when the story is at its end
  const Ref<VeskTable<BoardDefinition>> m_boardDefinitions;
  const Ref<VeskTable<BoardLayoutDefinition>> m_boardLayoutDefinitions;
  const Ref<VeskTable<TimerCostDefinition>> m_timerCosts;
  const Ref<VeskTable<BonusItemSettings>> m_bonusItemSettings;
  const Ref<VeskTable<InventoryDefinition>> m_inventoryDefinitions;
  const Ref<VeskTable<InventoryCost>> m_inventoryCosts;
  const Ref<VeskTable<SpawnListDefinition>> m_spawnListDefinitions;
  const Ref<VeskTable<SpawnQueueDefinition>> m_spawnQueueDefinitions;
  const Ref<VeskTable<AbstractRecipeDefinition>> m_recipeDefinitions;
  const Ref<VeskTable<AbstractUIContextOverlayDefinition>> m_contextOverlayDefinitions;
  // Unlike the tables, this and the next reference are not const, as they are assigned after
  // construction.
  Ref<GenericGameplaySettings> m_gameplaySettings;
  Ref<ItemEffortSettings> m_itemEffortSettings;
  const Ref<VeskTable<CoreBackgroundDefinition>> m_coreBackgrounds;
  MIRROWEN_RECORD(GameplayDatabase, VeskDatabase)
};

}  // namespace mirrowen

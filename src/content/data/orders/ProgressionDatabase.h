/*
 * Declares the database that keeps player levels, orders, order slots and order settings in a
 * table each, beside one record that points to the timeline of levels. The row types are only
 * named here, so code that reads rows includes their headers.
 */
#pragma once

#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractOrderSettings;
class CallACustomerSettings;
class CustomerOrderDefinition;
class CustomerOrderSlotDefinition;
class OrderGenerationSettings;
class PlayerLevelDataDefinition;
class PlayerLevelDefinition;
class PlayerLevelTimelineDefinition;

class ProgressionExperienceSettings : public VeskItem {
 public:
  VeskItemReference<PlayerLevelTimelineDefinition> m_experienceTimeline;  // all levels of the player
  MIRROWEN_RECORD(ProgressionExperienceSettings, VeskItem)
};

// The player's levels and all that customers order.
class ProgressionDatabase : public VeskDatabase {
 public:
  // Adds the tables in the order in which the members below are declared, as C++ initializes them
  // that way.
  explicit ProgressionDatabase(std::string id = "ProgressionDatabase");

  const Ref<VeskTable<PlayerLevelDataDefinition>> m_playerLevelProgression;
  const Ref<VeskTable<PlayerLevelDefinition>> m_playerLevelDefinitions;
  const Ref<VeskTable<AbstractOrderSettings>> m_orderSettings;
  const Ref<VeskTable<CustomerOrderSlotDefinition>> m_orderSlotDefinitions;
  const Ref<VeskTable<CustomerOrderDefinition>> m_orders;
  const Ref<VeskTable<CallACustomerSettings>> m_callACustomerSettings;
  const Ref<VeskTable<OrderGenerationSettings>> m_orderGenerationSettings;
  // Not set by the constructor, unlike the tables, so check it before following
  // m_experienceTimeline.
  Ref<ProgressionExperienceSettings> m_experienceSettings;
  MIRROWEN_RECORD(ProgressionDatabase, VeskDatabase)
};

}  // namespace mirrowen

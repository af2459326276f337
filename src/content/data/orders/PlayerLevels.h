#pragma once

#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractCustomerOrderDefinition;
class RewardItem;

class PlayerLevelDataDefinition;
class PlayerLevelDefinition;
class PlayerLevelTimelineDefinition;
class ProgressionExperienceSettings;

enum class PlayerLevelProceduralOrderMode : int32_t {
  Enabled = 0,
  Disabled = 1,
  EnabledPredefinedPriority = 2,
};

// DRAFT
class PlayerLevelDataDefinition : public VeskTableItem {
  MIRROWEN_RECORD(PlayerLevelDataDefinition, VeskTableItem)
};

class PlayerLevelTimelineDefinition : public VeskTableItem {
 public:
  std::vector<VeskItemReference<PlayerLevelDataDefinition>> m_progression;
  MIRROWEN_RECORD(PlayerLevelTimelineDefinition, VeskTableItem)
};

class PlayerLevelCollectionDefinition : public VeskTableItem {
 public:
  std::vector<VeskItemReference<PlayerLevelDefinition>> m_levels;
  MIRROWEN_RECORD(PlayerLevelCollectionDefinition, VeskTableItem)
};

class PlayerLevelDefinition : public VeskTableItem {
 public:
  int32_t m_experience = 0;
  std::vector<Ref<RewardItem>> m_rewardItems;
  std::vector<Ref<AbstractCustomerOrderDefinition>> m_predefinedOrders;
  int32_t m_concurrentOrders = -1;
  PlayerLevelProceduralOrderMode m_proceduralOrders = {};
  MIRROWEN_RECORD(PlayerLevelDefinition, VeskTableItem)
};

class ProgressionExperienceSettings : public VeskItem {
 public:
  VeskItemReference<PlayerLevelTimelineDefinition> m_experienceTimeline;
  MIRROWEN_RECORD(ProgressionExperienceSettings, VeskItem)
};

class ProgressionDatabase : public VeskDatabase {
 public:
  int32_t m_playerLevelProgression = 0;  // DRAFT table
  int32_t m_playerLevelDefinitions = 0;  // DRAFT table
  Ref<ProgressionExperienceSettings> m_experienceSettings;
  int32_t m_orderSettings = 0;  // DRAFT table
  int32_t m_orderSlotDefinitions = 0;  // DRAFT table
  int32_t m_orders = 0;  // DRAFT table
  int32_t m_callACustomerSettings = 0;  // DRAFT table
  int32_t m_orderGenerationSettings = 0;  // DRAFT table
  MIRROWEN_RECORD(ProgressionDatabase, VeskDatabase)
};

extern const IVeskUnion PlayerLevelDefinitionInheritance;

extern const IVeskUnion PlayerLevelDataDefinitionInheritance;

}  // namespace mirrowen

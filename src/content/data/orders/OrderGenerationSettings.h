#pragma once

#include "content/data/orders/OrderSlots.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class GameplayMergePathDefinition;

class ExclusionDifficulty;

enum class OrderEffortType : int32_t {
  Overall = 0,
  Energy = 1,
  Cooldown = 2,
};

class OrderGenerationSettings : public VeskTableItem {
 public:
  OrderEffortType m_type = {};
  OrderSlotDifficulty m_difficulty = {};
  TimeSpan m_cooldown;
  float m_lowerEffortValue = 0;
  float m_upperEffortValue = 0;
  float m_additionalItemChance = 0;
  int32_t m_ignorePreviousNumPaths = 0;
  std::vector<VeskItemReference<GameplayMergePathDefinition>> m_potentialMergePaths;
  std::vector<Ref<ExclusionDifficulty>> m_difficultyToExcludeFrom;
  int32_t m_enableAtLevel = 0;
  MIRROWEN_RECORD(OrderGenerationSettings, VeskTableItem)
};

class OrderGenerationSlot : public VeskItem {
 public:
  std::string m_id;
  std::vector<Ref<ExclusionDifficulty>> m_excludeDifficulties;
  MIRROWEN_RECORD(OrderGenerationSlot, VeskItem)
};

class ExclusionDifficulty : public VeskItem {
 public:
  OrderSlotDifficulty m_difficulty = {};
  MIRROWEN_RECORD(ExclusionDifficulty, VeskItem)
};

}  // namespace mirrowen

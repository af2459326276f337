#pragma once

#include "content/data/orders/OrderSlots.h"

namespace mirrowen {

// Which effort of an item counts.
enum class OrderEffortType : int32_t {
  Overall = 0,  // the energy and the waiting together
  Energy = 1,
  Cooldown = 2,
};

class ExclusionDifficulty : public VeskItem {
 public:
  OrderSlotDifficulty m_difficulty = OrderSlotDifficulty::easy;
  MIRROWEN_RECORD(ExclusionDifficulty, VeskItem)
};

// One kind of order that boards with the default order settings make up: the effort it should take, and which
// merge paths it keeps away from.
class OrderGenerationSettings : public VeskTableItem {
 public:
  int32_t m_enableAtLevel = 0;  // of the player
  OrderEffortType m_type = OrderEffortType::Overall;
  OrderSlotDifficulty m_difficulty = OrderSlotDifficulty::easy;
  TimeSpan m_cooldown;  // from one completed order of this kind to the next
  float m_lowerEffortValue = 0;
  float m_upperEffortValue = 0;
  float m_additionalItemChance = 0;
  int32_t m_ignorePreviousNumPaths = 0;  // the paths of so many orders of this difficulty before
  std::vector<VeskItemReference<GameplayMergePathDefinition>> m_potentialMergePaths;  // all when empty
  std::vector<Ref<ExclusionDifficulty>> m_difficultyToExcludeFrom;  // the paths of open orders of these
  MIRROWEN_RECORD(OrderGenerationSettings, VeskTableItem)
};

// An order slot of such a board.
class OrderGenerationSlot : public VeskItem {
 public:
  std::string m_id;
  std::vector<Ref<ExclusionDifficulty>> m_excludeDifficulties;
  MIRROWEN_RECORD(OrderGenerationSlot, VeskItem)
};

}  // namespace mirrowen

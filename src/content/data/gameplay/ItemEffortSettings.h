#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class GameplayMergePathDefinition;

class EffortGeneratorLimitSetting : public VeskItem {
 public:
  VeskItemReference<GameplayMergePathDefinition> m_genPath;
  int32_t m_limit = 0;  // so many generators of the path count, the highest levels first
  MIRROWEN_RECORD(EffortGeneratorLimitSetting, VeskItem)
};

// How the energy and the waiting behind an item are rated, which orders are made up by. A generator path
// without a limit entry does not count.
class ItemEffortSettings : public VeskItem {
 public:
  float m_effortMultiplier = 100;
  TimeSpan m_sessionLength;
  std::vector<Ref<EffortGeneratorLimitSetting>> m_generatorLimits;
  MIRROWEN_RECORD(ItemEffortSettings, VeskItem)
};

}  // namespace mirrowen

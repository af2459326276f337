#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class GameplayMergePathDefinition;

class EffortGeneratorLimitSetting;

class ItemEffortSettings : public VeskItem {
 public:
  TimeSpan m_sessionLength;
  float m_effortMultiplier = 100;
  std::vector<Ref<EffortGeneratorLimitSetting>> m_generatorLimits;
  MIRROWEN_RECORD(ItemEffortSettings, VeskItem)
};

class EffortGeneratorLimitSetting : public VeskItem {
 public:
  VeskItemReference<GameplayMergePathDefinition> m_genPath;
  int32_t m_limit = 0;
  MIRROWEN_RECORD(EffortGeneratorLimitSetting, VeskItem)
};

}  // namespace mirrowen

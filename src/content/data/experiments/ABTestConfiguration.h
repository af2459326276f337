#pragma once

#include "content/framework/VeskItem.h"

// A model of A/B tests that nothing holds or reads. Its format stays a promise; the tests that run are those
// of the settings.

namespace mirrowen {

class DataCondition;

enum class ABTestAssignment : int32_t {
  Client = 0,
  TitleDataRequirement = 1,
};

class ABTestVariantReRollSettings : public VeskItem {
 public:
  std::vector<int32_t> m_rollWeights;
  MIRROWEN_RECORD(ABTestVariantReRollSettings, VeskItem)
};

class ABTestAbstractVariantConfiguration : public VeskItem {
 public:
  int32_t m_weight = 0;
  std::vector<Ref<DataCondition>> m_conditions;
  std::vector<Ref<DataCondition>> m_trackingStartConditions;
  Ref<ABTestVariantReRollSettings> m_reRollSetting;
  MIRROWEN_RECORD(ABTestAbstractVariantConfiguration, VeskItem)

 protected:
  ABTestAbstractVariantConfiguration() = default;
};

class ABTestControlVariantConfiguration : public ABTestAbstractVariantConfiguration {
  MIRROWEN_RECORD(ABTestControlVariantConfiguration, ABTestAbstractVariantConfiguration)
};

namespace experiments {

class ABTestVariantConfiguration : public ABTestAbstractVariantConfiguration {
 public:
  std::string m_variantId;
  MIRROWEN_RECORD(ABTestVariantConfiguration, ABTestAbstractVariantConfiguration)
};

}  // namespace experiments

extern const IVeskUnion ABTestAbstractVariantConfigurationInheritance;

class ABTestConfiguration : public VeskItem {
 public:
  std::string m_testId;
  bool m_enabled = false;
  ABTestAssignment m_assignment = ABTestAssignment::Client;
  std::vector<Ref<ABTestAbstractVariantConfiguration>> m_variantList;
  std::vector<Ref<DataCondition>> m_startConditions;
  std::vector<Ref<DataCondition>> m_endConditions;
  std::vector<Ref<DataCondition>> m_trackingStartConditions;
  int32_t m_revision = 0;
  MIRROWEN_RECORD(ABTestConfiguration, VeskItem)
};

class ABTestManagerConfiguration : public VeskItem {
 public:
  std::vector<Ref<ABTestConfiguration>> m_testList;
  MIRROWEN_RECORD(ABTestManagerConfiguration, VeskItem)
};

}  // namespace mirrowen

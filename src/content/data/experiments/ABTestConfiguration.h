#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;

class ABTestAbstractVariantConfiguration;

class ABTestConfiguration : public VeskItem {
 public:
  std::string m_testId;
  bool m_enabled = false;
  int32_t m_assignment = 0;  // DRAFT ABTestAssignment (int)
  std::vector<Ref<ABTestAbstractVariantConfiguration>> m_variantList;
  std::vector<Ref<DataCondition>> m_startConditions;
  std::vector<Ref<DataCondition>> m_endConditions;
  std::vector<Ref<DataCondition>> m_trackingStartConditions;
  int32_t m_revision = 0;
  MIRROWEN_RECORD(ABTestConfiguration, VeskItem)
};

class ABTestAbstractVariantConfiguration : public VeskItem {
 public:
  int32_t m_weight = 0;
  std::vector<Ref<DataCondition>> m_conditions;
  std::vector<Ref<DataCondition>> m_trackingStartConditions;
  int32_t m_reRollSetting = 0;  // DRAFT ABTestVariantReRollSettings table
  MIRROWEN_RECORD(ABTestAbstractVariantConfiguration, VeskItem)
};

extern const IVeskUnion ABTestAbstractVariantConfigurationInheritance;

}  // namespace mirrowen

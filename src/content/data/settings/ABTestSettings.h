/*
 * Holds experiments as plain data. A definition keeps its variants through their abstract base,
 * and the configuration type adds the id that tells one variant from another. No logic sits here,
 * so whoever reads the fields has to test the conditions and weigh the variants.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;

class AbstractABTestVariantDefinition;

class ABTestDefinition : public VeskTableItem {
 public:
  bool m_assignmentEnabled = false;
  std::vector<Ref<DataCondition>> m_startConditions;
  std::vector<Ref<DataCondition>> m_endConditions;
  std::vector<Ref<AbstractABTestVariantDefinition>> m_variantList;
  std::vector<Ref<DataCondition>> m_trackingStartConditions;
  MIRROWEN_RECORD(ABTestDefinition, VeskTableItem)
};

class AbstractABTestVariantDefinition : public VeskItem {
 public:
  int32_t m_weight = 0;
  std::vector<Ref<DataCondition>> m_conditions;
  std::vector<Ref<DataCondition>> m_trackingStartConditions;
  bool m_forcedResolvedVariant = false;
  MIRROWEN_RECORD(AbstractABTestVariantDefinition, VeskItem)
};

class ABTestVariantConfiguration : public AbstractABTestVariantDefinition {
 public:
  std::string m_variantId;
  MIRROWEN_RECORD(ABTestVariantConfiguration, AbstractABTestVariantDefinition)
};

// Lets a list typed with the abstract base hold records of its derived types.
extern const IVeskUnion AbstractABTestVariantDefinitionInheritance;

}  // namespace mirrowen

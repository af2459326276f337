#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;


enum class PlayerSegmentBackendAssignment : int32_t {
  Statistic = 0,
  PlayerTag = 1,
};

class AbstractPlayerSegmentDefinition : public VeskTableItem {
 public:
  std::string m_segmentId;
  MIRROWEN_RECORD(AbstractPlayerSegmentDefinition, VeskTableItem)
};

class AbstractConditionalSegmentDefinition : public AbstractPlayerSegmentDefinition {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(AbstractConditionalSegmentDefinition, AbstractPlayerSegmentDefinition)
};

class SkerrinSegmentDefinition : public AbstractConditionalSegmentDefinition {
 public:
  PlayerSegmentBackendAssignment m_assignmentMethod = {};
  std::string m_assignmentPropertyId;
  MIRROWEN_RECORD(SkerrinSegmentDefinition, AbstractConditionalSegmentDefinition)
};

extern const IVeskUnion AbstractPlayerSegmentDefinitionInheritance;

}  // namespace mirrowen

#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;
class LiveOpFeatureId;


// DRAFT
class AbstractLiveOpFeatureDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpFeatureDefinition, VeskItem)
};

class AbstractIdentifiedLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  VeskItemReference<LiveOpFeatureId> m_featureId;
  MIRROWEN_RECORD(AbstractIdentifiedLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

class AbstractConditionalIdentifiedLiveOpFeatureDefinition : public AbstractIdentifiedLiveOpFeatureDefinition {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(AbstractConditionalIdentifiedLiveOpFeatureDefinition, AbstractIdentifiedLiveOpFeatureDefinition)
};

extern const IVeskUnion AbstractLiveOpFeatureDefinitionInheritance;

}  // namespace mirrowen

#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;
class LiveOpFeatureId;

// Configures one logic feature of a live event: a goal list, a season pass, a leaderboard, a shop. An event
// runs one feature for each definition in its list.
class AbstractLiveOpFeatureDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractLiveOpFeatureDefinition, VeskItem)

 protected:
  AbstractLiveOpFeatureDefinition() = default;
};

// Replaces the feature of the same kind and id that a base event has.
class AbstractIdentifiedLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  VeskItemReference<LiveOpFeatureId> m_featureId;
  MIRROWEN_RECORD(AbstractIdentifiedLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)

 protected:
  AbstractIdentifiedLiveOpFeatureDefinition() = default;
};

// Left out of an event while its conditions don't hold at the start.
class AbstractConditionalIdentifiedLiveOpFeatureDefinition
    : public AbstractIdentifiedLiveOpFeatureDefinition {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(AbstractConditionalIdentifiedLiveOpFeatureDefinition,
                  AbstractIdentifiedLiveOpFeatureDefinition)

 protected:
  AbstractConditionalIdentifiedLiveOpFeatureDefinition() = default;
};

extern const IVeskUnion AbstractLiveOpFeatureDefinitionInheritance;

}  // namespace mirrowen

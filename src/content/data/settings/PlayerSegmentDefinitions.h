#pragma once

#include "content/framework/VeskTableItem.h"

namespace mirrowen {

class DataCondition;

// How the backend learns that a player entered or left a segment.
enum class PlayerSegmentBackendAssignment : int32_t {
  Statistic = 0,
  PlayerTag = 1,
};

// A named group of players that content can target.
class AbstractPlayerSegmentDefinition : public VeskTableItem {
 public:
  // What the backend, the save on this device and test environments call the segment.
  std::string m_segmentId;
  MIRROWEN_RECORD(AbstractPlayerSegmentDefinition, VeskTableItem)
};

// The backend says who is in it.
class BackendSegmentDefinition : public AbstractPlayerSegmentDefinition {
  MIRROWEN_RECORD(BackendSegmentDefinition, AbstractPlayerSegmentDefinition)
};

// The player is in it while there are conditions and all of them hold.
class AbstractConditionalSegmentDefinition : public AbstractPlayerSegmentDefinition {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(AbstractConditionalSegmentDefinition, AbstractPlayerSegmentDefinition)
};

// Decided on the device and reported to the segment service.
class SkerrinSegmentDefinition : public AbstractConditionalSegmentDefinition {
 public:
  PlayerSegmentBackendAssignment m_assignmentMethod = PlayerSegmentBackendAssignment::Statistic;
  std::string m_assignmentPropertyId;
  MIRROWEN_RECORD(SkerrinSegmentDefinition, AbstractConditionalSegmentDefinition)
};

// Decided and remembered on the device.
class ClientSegmentDefinition : public AbstractConditionalSegmentDefinition {
  MIRROWEN_RECORD(ClientSegmentDefinition, AbstractConditionalSegmentDefinition)
};

extern const IVeskUnion AbstractPlayerSegmentDefinitionInheritance;

}  // namespace mirrowen

#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

class StoreProductStateDTO;

// What a feature of a placement remembers. A plain one can be stored, and remembers nothing.
class AbstractStorePlacementFeatureStateDTO : public VeskItem {
  MIRROWEN_RECORD(AbstractStorePlacementFeatureStateDTO, VeskItem)
};

class RefreshCyclePlacementFeatureDefinitionStateDTO : public AbstractStorePlacementFeatureStateDTO {
 public:
  DateTime m_lastCycleRefreshTime;
  MIRROWEN_RECORD(RefreshCyclePlacementFeatureDefinitionStateDTO, AbstractStorePlacementFeatureStateDTO)
};

extern const IVeskUnion AbstractStorePlacementFeatureStateDTOInheritance;

// A placement of the store and its current activation. The instance id is new at each activation.
class StorePlacementStateDTO : public VeskItem {
 public:
  std::string m_placementId;
  std::vector<Ref<AbstractStorePlacementFeatureStateDTO>> m_featureState;
  Guid m_InstanceId;
  DateTime m_dateActivated;
  DateTime m_dateDeactivated;
  DateTime m_dateSeen;
  MIRROWEN_RECORD(StorePlacementStateDTO, VeskItem)
};

extern const IVeskUnion StorePlacementStateDTOInheritance;

// A presentation rule's current activation and the products under it. The checksum tells whether the rule's
// content has changed since.
class StorePresentationRuleStateDTO : public VeskItem {
 public:
  CmsId m_PresentationRuleDefinitionId;
  Guid m_InstanceId;
  DateTime m_dateActivated;
  DateTime m_dateDeactivated;
  std::vector<Ref<StoreProductStateDTO>> m_productStates;
  std::string m_stateChecksum;
  std::string m_LiveOpInstanceId;
  MIRROWEN_RECORD(StorePresentationRuleStateDTO, VeskItem)
};

class DynamicPresentationRuleStateDTO : public StorePresentationRuleStateDTO {
  MIRROWEN_RECORD(DynamicPresentationRuleStateDTO, StorePresentationRuleStateDTO)
};

extern const IVeskUnion StorePresentationRuleStateDTOInheritance;

}  // namespace mirrowen

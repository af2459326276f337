/*
 * Remembers the state of store placements and of the presentation rules that put products in front
 * of the player. A placement refers to its feature states and a presentation rule to its product
 * states. Both carry an instance guid and the dates of activation and deactivation, but neither
 * holds a reference to the other.
 */
#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

// Stays a forward declaration in this header, which is enough for the references in
// m_productStates.
class StoreProductStateDTO;

class AbstractStorePlacementFeatureStateDTO;

// DRAFT
class DynamicPresentationRuleStateDTO : public VeskItem {
  MIRROWEN_RECORD(DynamicPresentationRuleStateDTO, VeskItem)
};

class StorePlacementStateDTO : public VeskItem {
 public:
  std::string m_placementId;
  std::vector<Ref<AbstractStorePlacementFeatureStateDTO>> m_featureState;
  Guid m_InstanceId;
  DateTime m_dateActivated;  // DRAFT absent: minimum date-time
  DateTime m_dateDeactivated;  // DRAFT absent: minimum date-time
  DateTime m_dateSeen;  // DRAFT absent: minimum date-time
  MIRROWEN_RECORD(StorePlacementStateDTO, VeskItem)
};

// Holds just the time of the last refresh; the length of a cycle is not kept here, so the next
// refresh cannot be worked out from this record alone.
class RefreshCyclePlacementFeatureDefinitionStateDTO : public VeskTableItem {
 public:
  DateTime m_lastCycleRefreshTime;  // DRAFT absent: minimum date-time
  MIRROWEN_RECORD(RefreshCyclePlacementFeatureDefinitionStateDTO, VeskTableItem)
};

// DRAFT
class AbstractStorePlacementFeatureStateDTO : public RefreshCyclePlacementFeatureDefinitionStateDTO {
  MIRROWEN_RECORD(AbstractStorePlacementFeatureStateDTO, RefreshCyclePlacementFeatureDefinitionStateDTO)
};

class StorePresentationRuleStateDTO : public DynamicPresentationRuleStateDTO {
 public:
  // Names the rule, while m_InstanceId names this state of it; the two ids have different types
  // and cannot stand in for each other.
  CmsId m_PresentationRuleDefinitionId;
  Guid m_InstanceId;
  DateTime m_dateActivated;  // DRAFT absent: minimum date-time
  DateTime m_dateDeactivated;  // DRAFT absent: minimum date-time
  std::vector<Ref<StoreProductStateDTO>> m_productStates;
  std::string m_stateChecksum;
  std::string m_LiveOpInstanceId;
  MIRROWEN_RECORD(StorePresentationRuleStateDTO, DynamicPresentationRuleStateDTO)
};

// These unions are declared extern, so a field list elsewhere can name one without a second
// definition.
extern const IVeskUnion AbstractStorePlacementFeatureStateDTOInheritance;

extern const IVeskUnion StorePlacementStateDTOInheritance;

extern const IVeskUnion StorePresentationRuleStateDTOInheritance;

}  // namespace mirrowen

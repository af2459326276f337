/*
 * Numbers the fields of the placement and presentation rule records and defines the unions that
 * tell their variants apart. Feature states go through a union defined here, product states
 * through the one declared in the included product header. The base types are in the unions too,
 * so a plain feature state has tag 0 and a refresh cycle state tag 1.
 */
#include "save/records/player/StorePlacementStateRecords.h"

#include "content/framework/Fields.h"
#include "save/records/player/StoreProductStateRecords.h"

namespace mirrowen {

// This record adds no fields, so it is its tag, 1 against 0, that sets it apart from a plain rule
// state. In the records below, a union list leaves the next number free: m_featureState is 1 and
// m_InstanceId 3, m_productStates is 4 and m_stateChecksum 6.
MIRROWEN_FIELDS(DynamicPresentationRuleStateDTO)

MIRROWEN_FIELDS(StorePlacementStateDTO,
                FIELD(0, m_placementId),
                FIELD(1, m_featureState).of(AbstractStorePlacementFeatureStateDTOInheritance),
                FIELD(3, m_InstanceId),
                FIELD(4, m_dateActivated),
                FIELD(5, m_dateDeactivated),
                FIELD(6, m_dateSeen))

MIRROWEN_FIELDS(RefreshCyclePlacementFeatureDefinitionStateDTO, FIELD(1, m_lastCycleRefreshTime))

MIRROWEN_FIELDS(AbstractStorePlacementFeatureStateDTO)

MIRROWEN_FIELDS(StorePresentationRuleStateDTO,
                FIELD(0, m_PresentationRuleDefinitionId),
                FIELD(1, m_InstanceId),
                FIELD(2, m_dateActivated),
                FIELD(3, m_dateDeactivated),
                FIELD(4, m_productStates).of(StoreProductStateDTOInheritance),
                FIELD(6, m_stateChecksum),
                FIELD(7, m_LiveOpInstanceId))

MIRROWEN_UNION(AbstractStorePlacementFeatureStateDTOInheritance,
               {&AbstractStorePlacementFeatureStateDTO::Record, 0},
               {&RefreshCyclePlacementFeatureDefinitionStateDTO::Record, 1})

MIRROWEN_UNION(StorePlacementStateDTOInheritance, {&StorePlacementStateDTO::Record, 0})

MIRROWEN_UNION(StorePresentationRuleStateDTOInheritance,
               {&StorePresentationRuleStateDTO::Record, 0},
               {&DynamicPresentationRuleStateDTO::Record, 1})

}  // namespace mirrowen

#include "content/data/liveops/LiveOpEventDefinition.h"

#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/shared/SkinnedObjects.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractLiveOpEventDefinition,
                FIELD(27, m_baseDefinition),
                FIELD(20, m_LiveOpId),
                FIELD(1, m_Name),
                FIELD(24, m_ThemeId),
                FIELD(32, m_skin),
                FIELD(34, m_skinEntrypoint),
                FIELD(33, m_skinDeeplink),
                FIELD(11, m_mapArea),
                FIELD(17, m_rewardModifiers),
                FIELD(6, m_phases).of(AbstractLiveOpPhaseDefinitionInheritance),
                FIELD(35, m_featureComponents).of(AbstractLiveOpFeatureDefinitionInheritance),
                FIELD(30, m_dataComponents).of(AbstractLiveOpComponentDefinitionInheritance),
                FIELD(8, m_eventDuration),
                FIELD(26, m_durationType))

MIRROWEN_FIELDS(LiveOpEventDefinition)

MIRROWEN_FIELDS(LiveOpEventDefinitionTemplate, FIELD(1, m_prefix), FIELD(2, m_duplicateSkin))

MIRROWEN_UNION(AbstractLiveOpEventDefinitionInheritance,
               {&AbstractLiveOpEventDefinition::Record, 0},
               {&LiveOpEventDefinition::Record, 1},
               {&LiveOpEventDefinitionTemplate::Record, 2})

}  // namespace mirrowen

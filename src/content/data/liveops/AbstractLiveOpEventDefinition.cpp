/*
 * Lists the numbered fields of a live event, from its name, phases and duration to its skins and
 * components. Phases and features are held by abstract type, and their entries name the union that
 * belongs to them.
 */
#include "content/data/liveops/AbstractLiveOpEventDefinition.h"

#include "content/framework/Fields.h"
#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/shared/SkinnedObjects.h"

namespace mirrowen {

// Numbers are explicit and leave gaps, as from 1 to 6 or from 8 to 11, so a member's place in the
// list does not tell its number.
MIRROWEN_FIELDS(AbstractLiveOpEventDefinition,
                FIELD(1, m_Name),
                FIELD(6, m_phases).of(AbstractLiveOpPhaseDefinitionInheritance),
                FIELD(8, m_eventDuration),
                FIELD(11, m_mapArea),
                FIELD(17, m_rewardModifiers),
                FIELD(20, m_LiveOpId),
                FIELD(24, m_ThemeId),
                FIELD(26, m_durationType),
                FIELD(27, m_baseDefinition),
                FIELD(30, m_dataComponents),
                FIELD(32, m_skin),
                FIELD(33, m_skinDeeplink),
                FIELD(34, m_skinEntrypoint),
                FIELD(35, m_featureComponents).of(AbstractLiveOpFeatureDefinitionInheritance))

MIRROWEN_FIELDS(LiveOpEventDefinition)

MIRROWEN_UNION(AbstractLiveOpEventDefinitionInheritance)  // DRAFT

}  // namespace mirrowen

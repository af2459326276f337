/*
 * Lists the numbered fields of the name definitions and of the sections and elements they are
 * built from. Sections and elements count from 0, the definitions from 1. A section holds its
 * processors by their abstract type, so that entry also names their union.
 */
#include "content/data/leaderboards/OpponentNameGeneration.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractNameGenerationPostProcessor)

MIRROWEN_FIELDS(AbstractLeaderboardNameDefinition)

MIRROWEN_FIELDS(LeaderboardRandomizedNameDefinition,
                FIELD(1, m_nameOptions))

MIRROWEN_FIELDS(LeaderboardGeneratedNameDefinition,
                FIELD(1, m_sections),
                FIELD(2, m_prefix),
                FIELD(3, m_suffix),
                FIELD(4, m_maxLength))

MIRROWEN_FIELDS(LeaderboardGeneratedNameSection,
                FIELD(0, m_chance),
                FIELD(1, m_elements),
                FIELD(2, m_processors).of(AbstractNameGenerationPostProcessorInheritance))

MIRROWEN_FIELDS(LeaderboardGeneratedNameElement,
                FIELD(0, m_weight),
                FIELD(1, m_nameProvider))

MIRROWEN_UNION(AbstractNameGenerationPostProcessorInheritance)  // DRAFT

MIRROWEN_UNION(AbstractLeaderboardNameDefinitionInheritance)  // DRAFT

}  // namespace mirrowen

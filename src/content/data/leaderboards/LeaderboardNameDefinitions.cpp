#include "content/data/leaderboards/LeaderboardNameDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractLeaderboardNameDefinition)

MIRROWEN_FIELDS(LeaderboardRandomizedNameDefinition, FIELD(1, m_nameOptions))

MIRROWEN_FIELDS(LeaderboardGeneratedNameDefinition,
                FIELD(4, m_maxLength),
                FIELD(2, m_prefix),
                FIELD(1, m_sections),
                FIELD(3, m_suffix))

MIRROWEN_UNION(AbstractLeaderboardNameDefinitionInheritance,
               {&AbstractLeaderboardNameDefinition::Record, 0},
               {&LeaderboardRandomizedNameDefinition::Record, 1},
               {&LeaderboardGeneratedNameDefinition::Record, 2})

MIRROWEN_FIELDS(LeaderboardGeneratedNameElement, FIELD(0, m_weight), FIELD(1, m_nameProvider))

MIRROWEN_FIELDS(AbstractNameGenerationPostProcessor, FIELD(0, m_chance))

MIRROWEN_FIELDS(NameGenerationCapitalisationProcessor,
                FIELD(1, m_normalWeight),
                FIELD(2, m_uppercaseWeight),
                FIELD(3, m_lowercaseWeight),
                FIELD(4, m_randomCaseWeight))

MIRROWEN_FIELDS(NameGenerationDigitsProcessor,
                FIELD(1, m_chanceA),
                FIELD(2, m_chanceE),
                FIELD(3, m_chanceO),
                FIELD(4, m_chanceT),
                FIELD(5, m_chanceS5),
                FIELD(6, m_chanceSD))

MIRROWEN_UNION(AbstractNameGenerationPostProcessorInheritance,
               {&AbstractNameGenerationPostProcessor::Record, 0},
               {&NameGenerationCapitalisationProcessor::Record, 1},
               {&NameGenerationDigitsProcessor::Record, 2})

MIRROWEN_FIELDS(LeaderboardGeneratedNameSection,
                FIELD(0, m_chance),
                FIELD(1, m_elements),
                FIELD(2, m_processors).of(AbstractNameGenerationPostProcessorInheritance))

}  // namespace mirrowen

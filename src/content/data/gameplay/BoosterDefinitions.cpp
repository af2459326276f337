/*
 * Gives the fields of the boosters their numbers and lists the kinds of booster in a union, which
 * tells them apart by number.
 */
#include "content/data/gameplay/BoosterDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// Both texts belong to the base, so the kinds below do not list them. Numbers count within one
// class: 1 is the button text here and the level limit in the clone booster.
MIRROWEN_FIELDS(BoosterTypeDefinition,
                FIELD(0, m_activationConfirmationDescription),
                FIELD(1, m_confirmationButtonDescription))

MIRROWEN_FIELDS(BoosterSplitDefinition)
MIRROWEN_FIELDS(BoosterCloneDefinition, FIELD(1, m_maxLevel))
MIRROWEN_FIELDS(BoosterInstantTimeSkipDefinition, FIELD(1, m_minutesToSkip))

MIRROWEN_UNION(BoosterTypeDefinitionInheritance,
               {&BoosterTypeDefinition::Record, 0},
               {&BoosterSplitDefinition::Record, 1},
               {&BoosterCloneDefinition::Record, 2},
               {&BoosterInstantTimeSkipDefinition::Record, 3})

}  // namespace mirrowen

/*
 * Binds the members of the tutorial configs to numbered fields and gives the four kinds their
 * union numbers, from 0 for the base to 3 for the animation switch.
 */
#include "content/data/tutorials/TutorialConfigs.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The base has no fields: m_fieldKey belongs to the three kinds below, each of which lists its own
// as field 1.
MIRROWEN_FIELDS(TutorialConfig)

MIRROWEN_FIELDS(TutorialConfigText, FIELD(1, m_fieldKey), FIELD(2, m_text))

MIRROWEN_FIELDS(TutorialConfigSprite, FIELD(1, m_fieldKey), FIELD(2, m_texture))

MIRROWEN_FIELDS(TutorialConfigAnimation, FIELD(1, m_fieldKey), FIELD(2, m_param), FIELD(3, m_value))

MIRROWEN_UNION(TutorialConfigInheritance,
               {&TutorialConfig::Record, 0},
               {&TutorialConfigText::Record, 1},
               {&TutorialConfigSprite::Record, 2},
               {&TutorialConfigAnimation::Record, 3})

}  // namespace mirrowen

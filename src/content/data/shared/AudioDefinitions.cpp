/*
 * Registers the audio records with the content framework and numbers their kinds, so that one
 * table can hold both music and sounds.
 */
#include "content/data/shared/AudioDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractAudioDefinition)

MIRROWEN_FIELDS(MusicDefinition, FIELD(1, m_music))

MIRROWEN_FIELDS(SoundDefinition, FIELD(1, m_sound))

MIRROWEN_UNION(AbstractAudioDefinitionInheritance,
               {&AbstractAudioDefinition::Record, 0},
               {&MusicDefinition::Record, 1},
               {&SoundDefinition::Record, 2})

}  // namespace mirrowen

/*
 * Assigns slots to a responder, the locations where it starts and ends, and the places and poses
 * of an idle character.
 */
#include "content/data/story/ProgressionResponderRecords.h"

#include "content/framework/Fields.h"
#include "content/data/map/MapObjectDefinitions.h"

namespace mirrowen {

// Counts from 1, being a table item; the plain items below count from 0.
MIRROWEN_FIELDS(ProgressionResponderDefinition,
                FIELD(1, m_priority),
                FIELD(2, m_startLocation),
                FIELD(3, m_endLocation))

MIRROWEN_FIELDS(ProgressionResponderLocation,
                FIELD(0, m_index),
                FIELD(1, m_path),
                FIELD(2, m_step))

MIRROWEN_FIELDS(CharacterIdleConfig,
                FIELD(0, m_position),
                FIELD(1, m_direction),
                FIELD(2, m_poseList),
                FIELD(3, m_rawPosition),
                FIELD(4, m_useRawPosition))

MIRROWEN_FIELDS(CharacterIdlePose,
                FIELD(0, m_pose))

MIRROWEN_UNION(ProgressionResponderDefinitionInheritance)  // DRAFT

}  // namespace mirrowen

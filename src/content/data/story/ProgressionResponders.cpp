/*
 * Connects the responder records to their stored form in two ways: slot lists for the members of
 * each class, and a union that tells from a number which class to build. The union's numbers are
 * fixed tags and not positions in the list: 4 and 6 are left out, so the feature unlock, fifth in
 * the list, has 5 and the tutorial, sixth, has 7. Responders without fields are listed as well,
 * because their tag alone says what they are. A new responder needs both a slot list and a tag
 * that isn't taken.
 */
#include "content/data/story/ProgressionResponders.h"

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/map/CustomerConfiguration.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/settings/BubbleSettings.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Slot numbers belong to one class and don't run on into derived ones. The base responder below
// uses 1 to 3, yet the area unlock starts at 1 again with m_area, so a number means something only
// together with its class.
MIRROWEN_FIELDS(ProgressionResponderLocation, FIELD(0, m_index), FIELD(1, m_path), FIELD(2, m_step))

MIRROWEN_FIELDS(ProgressionResponderDefinition,
                FIELD(1, m_priority),
                FIELD(2, m_startLocation),
                FIELD(3, m_endLocation))

MIRROWEN_FIELDS(AreaUnlockResponderDefinition, FIELD(1, m_area))

MIRROWEN_FIELDS(CharacterIdleConfig,
                FIELD(0, m_position),
                FIELD(1, m_direction),
                FIELD(2, m_poseList),
                FIELD(3, m_rawPosition),
                FIELD(4, m_useRawPosition))

MIRROWEN_FIELDS(CharacterPoseResponderDefinition, FIELD(1, m_character), FIELD(2, m_configList))

MIRROWEN_FIELDS(CutsceneResponderDefinition, FIELD(1, m_cutscene), FIELD(2, m_startLevel))

MIRROWEN_FIELDS(FeatureUnlockResponderDefinition, FIELD(1, m_featureDefinition))

MIRROWEN_FIELDS(TutorialResponderDefinition,
                FIELD(1, m_tutorial),
                FIELD(2, m_holdResponderQueue),
                FIELD(3, m_recurring))

MIRROWEN_FIELDS(CameraPositionResponderDefinition, FIELD(1, m_zoom), FIELD(2, m_marker))

MIRROWEN_FIELDS(PopUpResponderDefinition, FIELD(1, m_template), FIELD(2, m_waitForClose))

MIRROWEN_FIELDS(BoosterUnlockResponderDefinition)

MIRROWEN_FIELDS(DropTableGroupResponderDefinition)

MIRROWEN_FIELDS(CustomerConfigResponderDefinition, FIELD(1, m_customerConfig))

MIRROWEN_FIELDS(LiveOpEventResponderDefinition)

MIRROWEN_FIELDS(BubbleResponderDefinition, FIELD(1, m_bubble), FIELD(2, m_owner))

MIRROWEN_UNION(ProgressionResponderDefinitionInheritance,
               {&ProgressionResponderDefinition::Record, 0},
               {&AreaUnlockResponderDefinition::Record, 1},
               {&CharacterPoseResponderDefinition::Record, 2},
               {&CutsceneResponderDefinition::Record, 3},
               {&FeatureUnlockResponderDefinition::Record, 5},
               {&TutorialResponderDefinition::Record, 7},
               {&CameraPositionResponderDefinition::Record, 8},
               {&PopUpResponderDefinition::Record, 9},
               {&BoosterUnlockResponderDefinition::Record, 10},
               {&DropTableGroupResponderDefinition::Record, 11},
               {&CustomerConfigResponderDefinition::Record, 12},
               {&LiveOpEventResponderDefinition::Record, 13},
               {&BubbleResponderDefinition::Record, 14})

}  // namespace mirrowen

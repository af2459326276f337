/*
 * Assigns field numbers to the records of the story: timeline, day, the items of a day and the
 * config. The numbers are local to each class, so an intro's own 1 stands beside the 1 of the item
 * class it derives from. The order in a list follows no rising sequence; what ties a member to its
 * number is the pair inside FIELD.
 */
#include "content/data/story/StoryProgressionRecords.h"

#include "content/framework/Fields.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/map/CharacterDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"

namespace mirrowen {

// Has no fields of its own. It is the common base through which a timeline's list can refer to
// days and to other timelines alike.
MIRROWEN_FIELDS(StoryProgressionDataDefinition)

MIRROWEN_FIELDS(StoryProgressionTimelineDefinition,
                FIELD(1, m_progressionList))

MIRROWEN_FIELDS(StoryProgressionDayDefinition,
                FIELD(8, m_inDevelopment),
                FIELD(7, m_title),
                FIELD(1, m_intro),
                FIELD(2, m_outro),
                FIELD(3, m_tasks),
                FIELD(5, m_dayResponders))

MIRROWEN_FIELDS(StoryProgressionDayItemDefinition,
                FIELD(0, m_coinCost),
                FIELD(6, m_title),
                FIELD(1, m_icon),
                FIELD(2, m_cutscene),
                FIELD(3, m_referenceCharacter),
                FIELD(7, m_referenceObject),
                FIELD(4, m_rewardItems))

MIRROWEN_FIELDS(DayOutroDataDefinition)

MIRROWEN_FIELDS(DayIntroDataDefinition,
                FIELD(1, m_dayStartFadeOverride))

MIRROWEN_FIELDS(DayTaskDataDefinition,
                FIELD(1, m_hasMiniMilestone))

MIRROWEN_FIELDS(ProgressionConfig,
                FIELD(0, m_storyProgression),
                FIELD(1, m_finalDayCostMultiplier))

MIRROWEN_UNION(StoryProgressionDayItemDefinitionInheritance)  // DRAFT

}  // namespace mirrowen

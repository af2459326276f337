/*
 * Binds the tutorial records to numbered fields, from a single step up to the configuration, and
 * numbers the kinds of definition and of mapping for their unions. Field numbers count per record
 * and not along the inheritance: 1 is m_steps in AbstractTutorialDefinition and m_identifier in
 * TutorialDefinition. HintDefinition adds no field, so a hint is its steps and nothing more.
 * m_stringReplacements has no field here and has to be filled by code at run time.
 */
#include "content/data/tutorials/TutorialDefinitions.h"

#include "content/data/tutorials/TutorialCommands.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "content/data/tutorials/TutorialTriggers.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The three lists hold Refs to base classes, so each names the union whose numbers tell the
// derived kinds apart. m_conditionLogic is a plain enum and needs none. The numbers 1, 3 and 5 are
// skipped.
MIRROWEN_FIELDS(TutorialStep,
                FIELD(0, m_objects).of(TutorialObjectInheritance),
                FIELD(2, m_commands).of(TutorialCommandInheritance),
                FIELD(4, m_condition).of(TutorialConditionInheritance),
                FIELD(6, m_conditionLogic))

MIRROWEN_FIELDS(AbstractTutorialDefinition, FIELD(1, m_steps))

MIRROWEN_FIELDS(HintDefinition)

MIRROWEN_FIELDS(TutorialIdentifier)

MIRROWEN_FIELDS(TutorialDefinition,
                FIELD(1, m_identifier),
                FIELD(2, m_triggers).of(TutorialTriggerDefinitionInheritance),
                FIELD(4, m_requireNoPopups),
                FIELD(5, m_canRunOverLiveOps),
                FIELD(6, m_nextTutorial))

MIRROWEN_UNION(AbstractTutorialDefinitionInheritance,
               {&AbstractTutorialDefinition::Record, 0},
               {&TutorialDefinition::Record, 1},
               {&HintDefinition::Record, 2})

MIRROWEN_FIELDS(TutorialCommandAnimateAcrossGridTilesDefaultSetting,
                FIELD(0, m_template),
                FIELD(1, m_timePerTile),
                FIELD(2, m_startDelay),
                FIELD(3, m_endDelay),
                FIELD(4, m_restartDelay))

MIRROWEN_FIELDS(TutorialConfiguration, FIELD(0, m_defaultTutorials), FIELD(1, m_defaultAnimateAcrossTiles))

MIRROWEN_FIELDS(AbstractTutorialMappingDefinition)

MIRROWEN_FIELDS(TutorialMappingDefinition,
                FIELD(8, m_Intro),
                FIELD(10, m_SecondCustomer),
                FIELD(1, m_OutOfEnergy),
                FIELD(2, m_FirstGeneratorReward),
                FIELD(3, m_TaskReady),
                FIELD(4, m_BubbleItems),
                FIELD(5, m_Chests),
                FIELD(6, m_Storage),
                FIELD(9, m_DrinkTray),
                FIELD(13, m_Recipe),
                FIELD(11, m_StoreIntroduction),
                FIELD(12, m_AdsIntroduction))

MIRROWEN_UNION(AbstractTutorialMappingDefinitionInheritance,
               {&AbstractTutorialMappingDefinition::Record, 0},
               {&TutorialMappingDefinition::Record, 1})

}  // namespace mirrowen

/*
 * Binds the members of the tutorial configuration, of the default pace for animations across tiles
 * and of the mapping record to numbered fields. The number is given by hand and does not come from
 * the position: the mapping goes from 6 to 8, so counting the lines would give the wrong number
 * for m_Intro and those after it.
 */
#include "content/data/tutorials/TutorialConfiguration.h"

#include "content/framework/Fields.h"
#include "content/data/tutorials/TutorialDefinitions.h"

namespace mirrowen {

// Has no fields of its own; the members of a mapping are in the derived record.
MIRROWEN_FIELDS(AbstractTutorialMappingDefinition)

MIRROWEN_FIELDS(TutorialConfiguration,
                FIELD(0, m_defaultTutorials),
                FIELD(1, m_defaultAnimateAcrossTiles))

MIRROWEN_FIELDS(TutorialCommandAnimateAcrossGridTilesDefaultSetting,
                FIELD(0, m_template),
                FIELD(1, m_timePerTile),
                FIELD(2, m_startDelay),
                FIELD(3, m_endDelay),
                FIELD(4, m_restartDelay))

MIRROWEN_FIELDS(TutorialMappingDefinition,
                FIELD(1, m_OutOfEnergy),
                FIELD(2, m_FirstGeneratorReward),
                FIELD(3, m_TaskReady),
                FIELD(4, m_BubbleItems),
                FIELD(5, m_Chests),
                FIELD(6, m_Storage),
                FIELD(8, m_Intro),
                FIELD(9, m_DrinkTray),
                FIELD(10, m_SecondCustomer),
                FIELD(11, m_StoreIntroduction),
                FIELD(12, m_AdsIntroduction),
                FIELD(13, m_Recipe))

MIRROWEN_UNION(AbstractTutorialMappingDefinitionInheritance)  // DRAFT

}  // namespace mirrowen

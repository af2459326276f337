#include "content/data/tutorials/TutorialDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/conditions/DataCondition.h"

namespace mirrowen {

MIRROWEN_FIELDS(TutorialIdentifier)

MIRROWEN_FIELDS(AbstractTutorialDefinition,
                FIELD(1, m_steps))

MIRROWEN_FIELDS(HintDefinition)

MIRROWEN_FIELDS(TutorialDefinition,
                FIELD(1, m_identifier),
                FIELD(2, m_triggers),
                FIELD(4, m_requireNoPopups),
                FIELD(5, m_canRunOverLiveOps),
                FIELD(6, m_nextTutorial))

MIRROWEN_FIELDS(TutorialStep,
                FIELD(0, m_objects),
                FIELD(2, m_commands),
                FIELD(4, m_condition).of(DataConditionInheritance),
                FIELD(6, m_conditionLogic))

MIRROWEN_UNION(AbstractTutorialDefinitionInheritance)  // DRAFT

}  // namespace mirrowen

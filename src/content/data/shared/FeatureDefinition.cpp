#include "content/data/shared/FeatureDefinition.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/settings/KeyValueProperty.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(FeatureDefinition,
                FIELD(1, m_enabled),
                FIELD(8, m_parentFeature),
                FIELD(2, m_startConditions).of(DataConditionInheritance),
                FIELD(4, m_endConditions).of(DataConditionInheritance),
                FIELD(6, m_keyValueProperties).of(KeyValuePropertyInheritance))

MIRROWEN_UNION(FeatureDefinitionInheritance, {&FeatureDefinition::Record, 0})

MIRROWEN_FIELDS(FeatureTutorial, FIELD(0, m_tutorials), FIELD(1, m_idsToReset))

}  // namespace mirrowen

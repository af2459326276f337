/*
 * Numbers the fields of features and their tutorials, and names the union for features.
 */
#include "content/data/map/FeatureDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/settings/KeyValueProperty.h"
#include "content/data/tutorials/TutorialDefinitions.h"

namespace mirrowen {

// Both condition lists share one union, while the properties have their own. After each field with
// of() one number is left out, so 3, 5 and 7 do not appear.
MIRROWEN_FIELDS(FeatureDefinition,
                FIELD(1, m_enabled),
                FIELD(2, m_startConditions).of(DataConditionInheritance),
                FIELD(4, m_endConditions).of(DataConditionInheritance),
                FIELD(6, m_keyValueProperties).of(KeyValuePropertyInheritance),
                FIELD(8, m_parentFeature))

MIRROWEN_FIELDS(FeatureTutorial,
                FIELD(0, m_tutorials),
                FIELD(1, m_idsToReset))

MIRROWEN_UNION(FeatureDefinitionInheritance)  // DRAFT

}  // namespace mirrowen

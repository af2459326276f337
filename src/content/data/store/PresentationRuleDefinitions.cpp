#include "content/data/store/PresentationRuleDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(StorePresentationRuleTrigger)

MIRROWEN_FIELDS(AbstractStorePresentationRuleDefinition)

MIRROWEN_UNION(AbstractStorePresentationRuleDefinitionInheritance)  // DRAFT

MIRROWEN_UNION(StorePresentationRuleTriggerInheritance)  // DRAFT

}  // namespace mirrowen

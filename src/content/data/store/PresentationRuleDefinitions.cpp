/*
 * Sets up the field tables and unions for presentation rules and their triggers, and lets a rule
 * list the products it presents. A rule ties products to an activation, and a trigger ties
 * conditions to a moment.
 */
#include "content/data/store/PresentationRuleDefinitions.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/store/ActivationControls.h"
#include "content/data/store/StorePlacements.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The conditions sit in the base under number 0, so both derived triggers have them; the placement
// trigger adds its own member as 1.
MIRROWEN_FIELDS(StorePresentationRuleTrigger, FIELD(0, m_conditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(StoreConditionPresentationRuleTrigger)

MIRROWEN_FIELDS(StoreTriggerPlacementPresentationRuleTrigger, FIELD(1, m_triggerPlacement))

MIRROWEN_FIELDS(AbstractStorePresentationRuleDefinition)

MIRROWEN_FIELDS(StorePresentationRuleDefinition,
                FIELD(4, m_registeredAutomatically),
                FIELD(1, m_activation).of(AbstractStoreActivationControlDefinitionInheritance),
                FIELD(3, m_products))

MIRROWEN_UNION(StorePresentationRuleTriggerInheritance,
               {&StorePresentationRuleTrigger::Record, 0},
               {&StoreConditionPresentationRuleTrigger::Record, 1},
               {&StoreTriggerPlacementPresentationRuleTrigger::Record, 2})

MIRROWEN_UNION(AbstractStorePresentationRuleDefinitionInheritance,
               {&AbstractStorePresentationRuleDefinition::Record, 0},
               {&StorePresentationRuleDefinition::Record, 1})

std::vector<AbstractStoreProductDefinition*> StorePresentationRuleDefinition::GetChildProducts() const {
  // Lists the products whether or not the activation allows them at the moment, and whether or not
  // the rule is registered automatically.
  return ExtractValues(m_products);
}

}  // namespace mirrowen

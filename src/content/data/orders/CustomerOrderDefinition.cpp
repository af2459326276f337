/*
 * Ties the order classes to their field tables and to two unions, one for the items that an order
 * asks for and one for the entries of an order list. GetEntities reduces an order's items to board
 * entities, and GetRequiredFeaturePackages turns package references into pointers. Both build a
 * new vector on each call and leave the order unchanged.
 */
#include "content/data/orders/CustomerOrderDefinition.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Field numbers count per class, even along one line of inheritance: 2 is m_coinReward in
// CustomerOrderDefinition and m_outroCutscene in StoryCustomerOrderDefinition, which derives from
// it.
MIRROWEN_FIELDS(CustomerOrderItemDefinition)

MIRROWEN_FIELDS(EntityCustomerOrderItemDefinition, FIELD(1, m_entity))

MIRROWEN_UNION(CustomerOrderItemDefinitionInheritance,
               {&CustomerOrderItemDefinition::Record, 0},
               {&EntityCustomerOrderItemDefinition::Record, 1})

MIRROWEN_FIELDS(AbstractCustomerOrderDefinition)

MIRROWEN_FIELDS_BEFORE_BASE(CustomerOrderDefinition,
                            6,
                            FIELD(5, m_customer),
                            FIELD(0, m_items).of(CustomerOrderItemDefinitionInheritance),
                            FIELD(2, m_coinReward),
                            FIELD(3, m_additionalReward).of(RewardItemInheritance))

MIRROWEN_FIELDS(StoryCustomerOrderDefinition,
                FIELD(1, m_introCutscene),
                FIELD(2, m_outroCutscene),
                FIELD(3, m_entryPoint),
                FIELD(4, m_startConditions).of(DataConditionInheritance),
                FIELD(6, m_startItems).of(RewardItemInheritance),
                FIELD(8, m_requiredFeaturePackages))

MIRROWEN_FIELDS(TimedCustomerOrderDefinition,
                FIELD(1, m_requiredFeaturePackages),
                FIELD(2, m_startConditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(CustomerOrderReferenceDefinition, FIELD(1, m_orderReference))

MIRROWEN_UNION(CustomerOrderDefinitionInheritance,
               {&CustomerOrderDefinition::Record, 0},
               {&AbstractCustomerOrderDefinition::Record, 1},
               {&CustomerOrderReferenceDefinition::Record, 2},
               {&StoryCustomerOrderDefinition::Record, 3},
               {&TimedCustomerOrderDefinition::Record, 4})

std::vector<GameEntityDefinition*> CustomerOrderDefinition::GetEntities() const {
  std::vector<GameEntityDefinition*> entities;
  // Keeps order and duplicates, but drops items of another class and references that lead nowhere.
  // If the second of three items has no entity, the result has two entries and its index 1 is the
  // third item, so don't pair it with m_items by index.
  for (const Ref<CustomerOrderItemDefinition>& item : m_items) {
    const auto* asked = dynamic_cast<const EntityCustomerOrderItemDefinition*>(item.get());
    if (GameEntityDefinition* entity = asked ? asked->m_entity.value() : nullptr) entities.push_back(entity);
  }
  return entities;
}

std::vector<FeaturePackageDefinition*> StoryCustomerOrderDefinition::GetRequiredFeaturePackages() const {
  // Unlike GetEntities, this can hand out nulls: the interface allows one for a package that the
  // content lacks.
  return ExtractValues(m_requiredFeaturePackages);
}

std::vector<FeaturePackageDefinition*> TimedCustomerOrderDefinition::GetRequiredFeaturePackages() const {
  return ExtractValues(m_requiredFeaturePackages);
}

}  // namespace mirrowen

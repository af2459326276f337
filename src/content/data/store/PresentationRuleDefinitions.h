#pragma once

#include "content/data/store/IProductListBuilder.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

class AbstractStoreActivationControlDefinition;
class AbstractStoreProductDefinition;
class DataCondition;
class TriggerPlacementDefinition;

// A moment at which an offer may appear or go.
class StorePresentationRuleTrigger : public VeskItem {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(StorePresentationRuleTrigger, VeskItem)

 protected:
  StorePresentationRuleTrigger() = default;
};

// Fires while all its conditions hold; never without any.
class StoreConditionPresentationRuleTrigger : public StorePresentationRuleTrigger {
  MIRROWEN_RECORD(StoreConditionPresentationRuleTrigger, StorePresentationRuleTrigger)
};

// Fires when its placement is invoked and all its conditions hold.
class StoreTriggerPlacementPresentationRuleTrigger : public StorePresentationRuleTrigger {
 public:
  VeskItemReference<TriggerPlacementDefinition> m_triggerPlacement;
  MIRROWEN_RECORD(StoreTriggerPlacementPresentationRuleTrigger, StorePresentationRuleTrigger)
};

class AbstractStorePresentationRuleDefinition : public VeskTableItem, public IProductListBuilder {
  MIRROWEN_RECORD(AbstractStorePresentationRuleDefinition, VeskTableItem)

 protected:
  AbstractStorePresentationRuleDefinition() = default;
};

// Presents products while its activation allows it. One that isn't registered automatically waits for an
// owner, an event or an order, to start it.
class StorePresentationRuleDefinition : public AbstractStorePresentationRuleDefinition {
 public:
  std::vector<AbstractStoreProductDefinition*> GetChildProducts() const override;

  bool m_registeredAutomatically = true;
  Ref<AbstractStoreActivationControlDefinition> m_activation;
  std::vector<VeskItemReference<AbstractStoreProductDefinition>> m_products;
  MIRROWEN_RECORD(StorePresentationRuleDefinition, AbstractStorePresentationRuleDefinition)
};

extern const IVeskUnion StorePresentationRuleTriggerInheritance;

extern const IVeskUnion AbstractStorePresentationRuleDefinitionInheritance;

}  // namespace mirrowen

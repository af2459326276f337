/*
 * Records for customer orders: what an order pays and to whom it belongs, and the table rows for
 * story orders, timed orders, links to an order and ordered items. Rows point to cutscenes,
 * packages, customers and entities by reference, while conditions and rewards are held as objects.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CoreCustomerDefinition;
class CutsceneDefinition;
class DataCondition;
class FeaturePackageDefinition;
class GameEntityDefinition;
class RewardItem;

class CustomerOrderDefinition;

// DRAFT
class AbstractCustomerOrderDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractCustomerOrderDefinition, VeskItem)
};

class CustomerOrderDefinition : public VeskItem {
 public:
  int32_t m_items = 0;  // DRAFT vector of order-item union values
  // Zero unless content sets it.
  int32_t m_coinReward = 0;
  // Held through Ref because entries can be of different reward types.
  std::vector<Ref<RewardItem>> m_additionalReward;
  VeskItemReference<CoreCustomerDefinition> m_customer;
  MIRROWEN_RECORD(CustomerOrderDefinition, VeskItem)
};

class StoryCustomerOrderDefinition : public VeskTableItem {
 public:
  // Either cutscene can be left unset; hasReference() tells.
  VeskItemReference<CutsceneDefinition> m_introCutscene;
  VeskItemReference<CutsceneDefinition> m_outroCutscene;
  Ref<VeskAssetReferenceWrapper> m_entryPoint;
  // The same kind of list as in a timed order, filled through the same union.
  std::vector<Ref<DataCondition>> m_startConditions;
  int32_t m_startItems = 0;  // DRAFT vector of reward union values
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  MIRROWEN_RECORD(StoryCustomerOrderDefinition, VeskTableItem)
};

class TimedCustomerOrderDefinition : public VeskTableItem {
 public:
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  std::vector<Ref<DataCondition>> m_startConditions;
  MIRROWEN_RECORD(TimedCustomerOrderDefinition, VeskTableItem)
};

// Holds no order data itself and just names an order, so a change to that order shows here too.
class CustomerOrderReferenceDefinition : public VeskTableItem {
 public:
  VeskItemReference<CustomerOrderDefinition> m_orderReference;
  MIRROWEN_RECORD(CustomerOrderReferenceDefinition, VeskTableItem)
};

class EntityCustomerOrderItemDefinition : public VeskTableItem {
 public:
  VeskItemReference<GameEntityDefinition> m_entity;
  MIRROWEN_RECORD(EntityCustomerOrderItemDefinition, VeskTableItem)
};

extern const IVeskUnion CustomerOrderDefinitionInheritance;

}  // namespace mirrowen

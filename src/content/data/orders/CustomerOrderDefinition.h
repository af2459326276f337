#pragma once

#include "content/data/packages/IFeaturePackageDependentItem.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CoreCustomerDefinition;
class CustomerOrderDefinition;
class CutsceneDefinition;
class DataCondition;
class FeaturePackageDefinition;
class GameEntityDefinition;
class IVeskUnion;
class RewardItem;

// What an order asks for.
class CustomerOrderItemDefinition : public VeskItem {
  MIRROWEN_RECORD(CustomerOrderItemDefinition, VeskItem)

 protected:
  CustomerOrderItemDefinition() = default;
};

// One board item. Named twice, it is asked for twice.
class EntityCustomerOrderItemDefinition : public CustomerOrderItemDefinition {
 public:
  VeskItemReference<GameEntityDefinition> m_entity;
  MIRROWEN_RECORD(EntityCustomerOrderItemDefinition, CustomerOrderItemDefinition)
};

extern const IVeskUnion CustomerOrderItemDefinitionInheritance;

// An entry in a list of orders: an order, or a reference to one.
class AbstractCustomerOrderDefinition : public VeskTableItem {
 public:
  // The order that the entry stands for, or null when its reference leads nowhere.
  virtual CustomerOrderDefinition* GetOrder() = 0;
  MIRROWEN_RECORD(AbstractCustomerOrderDefinition, VeskTableItem)

 protected:
  AbstractCustomerOrderDefinition() = default;
};

// An order that is written by hand: its items, what the customer pays, and who that customer is (without one,
// a random customer of the board). Orders stand in the table of orders or directly in a player level's list;
// only those of the table are remembered by id once they were started or completed.
class CustomerOrderDefinition : public AbstractCustomerOrderDefinition {
 public:
  CustomerOrderDefinition* GetOrder() override { return this; }
  // The board items asked for, in order.
  std::vector<GameEntityDefinition*> GetEntities() const;

  VeskItemReference<CoreCustomerDefinition> m_customer;
  std::vector<Ref<CustomerOrderItemDefinition>> m_items;
  int32_t m_coinReward = 0;  // in the board's reward currency; comes before the additional rewards
  std::vector<Ref<RewardItem>> m_additionalReward;
  MIRROWEN_RECORD(CustomerOrderDefinition, AbstractCustomerOrderDefinition)
};

// The order of a customer who takes part in the story. The customer waits at an entry point once all start
// conditions hold (never without any) and the assets are there.
class StoryCustomerOrderDefinition : public CustomerOrderDefinition, public IFeaturePackageDependentItem {
 public:
  std::vector<FeaturePackageDefinition*> GetRequiredFeaturePackages() const override;

  VeskItemReference<CutsceneDefinition> m_introCutscene;
  VeskItemReference<CutsceneDefinition> m_outroCutscene;
  Ref<VeskAssetReferenceWrapper> m_entryPoint;
  std::vector<Ref<DataCondition>> m_startConditions;
  std::vector<Ref<RewardItem>> m_startItems;  // given when the player accepts the customer
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  MIRROWEN_RECORD(StoryCustomerOrderDefinition, CustomerOrderDefinition)
};

// Taken like any other order: nothing reads its conditions.
class TimedCustomerOrderDefinition : public CustomerOrderDefinition, public IFeaturePackageDependentItem {
 public:
  std::vector<FeaturePackageDefinition*> GetRequiredFeaturePackages() const override;

  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  std::vector<Ref<DataCondition>> m_startConditions;
  MIRROWEN_RECORD(TimedCustomerOrderDefinition, CustomerOrderDefinition)
};

class CustomerOrderReferenceDefinition : public AbstractCustomerOrderDefinition {
 public:
  CustomerOrderDefinition* GetOrder() override { return m_orderReference.value(); }

  VeskItemReference<CustomerOrderDefinition> m_orderReference;
  MIRROWEN_RECORD(CustomerOrderReferenceDefinition, AbstractCustomerOrderDefinition)
};

extern const IVeskUnion CustomerOrderDefinitionInheritance;

}  // namespace mirrowen

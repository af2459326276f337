#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/DefinedComponent.h"

namespace mirrowen {

class DataCondition;
class RewardDefinition;
class RewardItemGameEntity;

// What an item is worth.

// A tap on the item gives the reward and takes the item.
class RewardComponent : public DefinedComponent<RewardComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    Ref<RewardDefinition> m_rewardDefinition;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_rewardDefinition> rewardDefinition{*this};
};

// The item can be sold. For nothing, it can be deleted.
class SellableComponent : public DefinedComponent<SellableComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    CurrencyId m_currencyId = CurrencyId::None;
    int32_t m_cost = 0;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_currencyId> currencyId{*this};
  Override<&Definition::m_cost> cost{*this};
};

// Selling is offered only while all conditions hold; never without any.
class SellConditionComponent : public DefinedComponent<SellConditionComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    std::vector<Ref<DataCondition>> m_conditions;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_conditions> conditions{*this};
};

// The store may offer the item.
class StoreProductComponent : public DefinedComponent<StoreProductComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    Ref<CurrencyAmount> m_cost;           // in gems; else the price of opening the item's bubble is asked
    int32_t m_maximumStockOverride = -1;  // below 1 the store's own stock holds
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_cost> cost{*this};
  Override<&Definition::m_maximumStockOverride> maximumStockOverride{*this};
};

// A merge that makes the item may also make a second one in a bubble.
class BonusItemSpawnerComponent : public DefinedComponent<BonusItemSpawnerComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    float m_spawnChance = 0;
    Ref<CurrencyAmount> m_openingCost;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_spawnChance> spawnChance{*this};
  Override<&Definition::m_openingCost> openingCost{*this};
};

// The item is a bubble.
class BonusItemComponent : public DefinedComponent<BonusItemComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

// A chest from which the player takes one item.
class ChoiceChestComponent : public DefinedComponent<ChoiceChestComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    std::vector<Ref<RewardItemGameEntity>> m_itemChoices;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_itemChoices> itemChoices{*this};
};

// Customers ask for the item and pay so many coins for it.
class CustomerTargetComponent : public DefinedComponent<CustomerTargetComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    int32_t m_cost = 0;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_cost> cost{*this};
};

}  // namespace mirrowen

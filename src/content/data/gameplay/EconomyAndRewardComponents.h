#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CurrencyAmount;
class DataCondition;
class RewardDefinition;
class RewardItem;


// DRAFT nested in RewardComponent
class RewardComponent {
 public:
  class Definition : public VeskItem {
   public:
    VeskItemReference<RewardDefinition> m_rewardDefinition;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in SellableComponent
class SellableComponent {
 public:
  class Definition : public VeskItem {
   public:
    CurrencyId m_currencyId = {};
    int32_t m_cost = 0;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in SellConditionComponent
class SellConditionComponent {
 public:
  class Definition : public VeskItem {
   public:
    std::vector<Ref<DataCondition>> m_conditions;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in StoreProductComponent
class StoreProductComponent {
 public:
  class Definition : public VeskItem {
   public:
    Ref<CurrencyAmount> m_cost;
    int32_t m_maximumStockOverride = 0;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in BonusItemSpawnerComponent
class BonusItemSpawnerComponent {
 public:
  class Definition : public VeskItem {
   public:
    float m_spawnChance = 0;
    Ref<CurrencyAmount> m_openingCost;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in ChoiceChestComponent
class ChoiceChestComponent {
 public:
  class Definition : public VeskItem {
   public:
    std::vector<Ref<RewardItem>> m_itemChoices;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in CustomerTargetComponent
class CustomerTargetComponent {
 public:
  class Definition : public VeskItem {
   public:
    int32_t m_cost = 0;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

}  // namespace mirrowen

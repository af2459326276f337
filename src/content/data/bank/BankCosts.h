/*
 * Declares the kinds of price a former-bank product can carry. They share one base, so a product
 * holds any of them through a single Ref, and the union declared at the end tells the kinds apart.
 */
#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AdPlacementDefinition;
class DynamicPricePointDefinition;
class MockMetadata;

// The former bank: no code offers these any more, but content and saves of its time name them.
namespace bank {

class BankCostDefinition : public VeskItem {
  MIRROWEN_RECORD(BankCostDefinition, VeskItem)

 protected:
  // Protected, so ordinary callers cannot construct a bare cost directly and have to pick a
  // derived kind.
  BankCostDefinition() = default;
};

class RealCostDefinition : public BankCostDefinition {
 public:
  Ref<MockMetadata> m_mockStoreData;
  std::string m_storeId;
  MIRROWEN_RECORD(RealCostDefinition, BankCostDefinition)
};

class InGameCurrencyCostDefinition : public BankCostDefinition {
 public:
  Ref<CurrencyAmount> m_cost;
  MIRROWEN_RECORD(InGameCurrencyCostDefinition, BankCostDefinition)
};

class FreeCostDefinition : public BankCostDefinition {
  MIRROWEN_RECORD(FreeCostDefinition, BankCostDefinition)
};

class AdCostDefinition : public BankCostDefinition {
 public:
  VeskItemReference<AdPlacementDefinition> m_adDefinition;
  MIRROWEN_RECORD(AdCostDefinition, BankCostDefinition)
};

class DynamicCostDefinition : public BankCostDefinition {
 public:
  VeskItemReference<DynamicPricePointDefinition> m_pricePoint;
  MIRROWEN_RECORD(DynamicCostDefinition, BankCostDefinition)
};

class StorageCostDefinition : public BankCostDefinition {
 public:
  // Starts as None, so a cost whose currency was never set does not pass for one in a real
  // currency.
  CurrencyId m_currency = CurrencyId::None;
  MIRROWEN_RECORD(StorageCostDefinition, BankCostDefinition)
};

}  // namespace bank

// A new cost type needs an entry in this union, in BankCosts.cpp, as well as its class here.
extern const IVeskUnion BankCostDefinitionInheritance;

}  // namespace mirrowen

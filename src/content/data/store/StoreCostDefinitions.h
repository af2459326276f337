/*
 * Declares the kinds of cost as one small hierarchy. Each kind holds only what it needs, a price
 * point, an amount of currency, an ad placement or nothing, and describes itself through
 * GetDescriptiveString. That method is pure virtual in the base, so a new kind has to supply it
 * before it can be created.
 */
#pragma once

#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AdPlacementDefinition;
class CurrencyAmount;
class StorePricePointDefinition;

// What a product costs. (The misspelt name is stored.)
class AbstarctStoreCostDefinition : public VeskItem {
 public:
  // For authors and testers.
  virtual std::string GetDescriptiveString() const = 0;

  MIRROWEN_RECORD(AbstarctStoreCostDefinition, VeskItem)

 protected:
  AbstarctStoreCostDefinition() = default;
};

class RealCostDefinition : public AbstarctStoreCostDefinition {
 public:
  std::string GetDescriptiveString() const override;

  // May lead to no price point; the description then says so instead of giving a price.
  VeskItemReference<StorePricePointDefinition> m_pricePoint;
  MIRROWEN_RECORD(RealCostDefinition, AbstarctStoreCostDefinition)
};

class CurrencyCostDefinition : public AbstarctStoreCostDefinition {
 public:
  std::string GetDescriptiveString() const override;

  // Null when no cost is defined, which is an error in the description and not a free product;
  // that is what FreeCostDefinition is for.
  Ref<CurrencyAmount> m_cost;
  MIRROWEN_RECORD(CurrencyCostDefinition, AbstarctStoreCostDefinition)
};

// Paid for by watching an ad.
class AdCostDefinition : public AbstarctStoreCostDefinition {
 public:
  std::string GetDescriptiveString() const override;

  VeskItemReference<AdPlacementDefinition> m_adDefinition;
  MIRROWEN_RECORD(AdCostDefinition, AbstarctStoreCostDefinition)
};

class FreeCostDefinition : public AbstarctStoreCostDefinition {
 public:
  std::string GetDescriptiveString() const override { return "FREE"; }

  MIRROWEN_RECORD(FreeCostDefinition, AbstarctStoreCostDefinition)
};

class StorageCostDefinition : public AbstarctStoreCostDefinition {
 public:
  std::string GetDescriptiveString() const override { return "Storage Cost"; }

  MIRROWEN_RECORD(StorageCostDefinition, AbstarctStoreCostDefinition)
};

// A new kind of cost also needs an entry in the definition of this union, with a number other than
// 0 to 5.
extern const IVeskUnion AbstarctStoreCostDefinitionInheritance;

}  // namespace mirrowen

#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AdPlacementDefinition;
class CurrencyAmount;
class StorePricePointDefinition;


class RealCostDefinition : public VeskTableItem {
 public:
  VeskItemReference<StorePricePointDefinition> m_pricePoint;
  MIRROWEN_RECORD(RealCostDefinition, VeskTableItem)
};

class CurrencyCostDefinition : public VeskTableItem {
 public:
  Ref<CurrencyAmount> m_cost;
  MIRROWEN_RECORD(CurrencyCostDefinition, VeskTableItem)
};

class AdCostDefinition : public VeskTableItem {
 public:
  VeskItemReference<AdPlacementDefinition> m_adDefinition;
  MIRROWEN_RECORD(AdCostDefinition, VeskTableItem)
};

}  // namespace mirrowen

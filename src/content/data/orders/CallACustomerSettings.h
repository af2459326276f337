#pragma once

#include "content/data/packages/IFeaturePackageDependentItem.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CurrencyAmount;
class CustomerOrderDefinition;
class CustomerTimedProceduralOrderSlotDefinition;
class DailyScheduleDefinition;
class DeeplinkDefinition;
class FeaturePackageDefinition;
class TutorialDefinition;

enum class CostBehaviour : int32_t {
  BaseCost = 0,
  DoubleOnUse = 1,
};

// For a price, the player can call one more customer to the board. The price falls back to its base when the
// reset schedule enters a new cycle.
class CallACustomerSettings : public VeskTableItem, public IFeaturePackageDependentItem {
 public:
  std::vector<FeaturePackageDefinition*> GetRequiredFeaturePackages() const override;
  // The price of the next call after that many since the last reset, in the base cost's currency.
  int32_t GetCostAmount(int32_t previousCalls) const;

  Ref<CurrencyAmount> m_baseCost;
  VeskItemReference<DailyScheduleDefinition> m_resetSchedule;
  CostBehaviour m_costBehaviour = CostBehaviour::BaseCost;
  VeskItemReference<CustomerTimedProceduralOrderSlotDefinition> m_slot;
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  Ref<VeskAssetReferenceWrapper> m_callACustomerPopup;
  std::vector<VeskItemReference<TutorialDefinition>> m_tutorials;
  VeskItemReference<DeeplinkDefinition> m_deeplink;
  VeskItemReference<CustomerOrderDefinition> m_fallbackOrder;  // when no order can be generated for the slot
  MIRROWEN_RECORD(CallACustomerSettings, VeskTableItem)
};

}  // namespace mirrowen

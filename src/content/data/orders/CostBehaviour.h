/*
 * Two table records around calling a customer. The members are split between objects held through
 * Ref, such as the base cost, and references to items kept elsewhere, such as the slot and the
 * schedule.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// The members hold these types through Ref or a reference, so their full definitions can stay out
// of this header.
class CurrencyAmount;
class CustomerOrderDefinition;
class CustomerTimedProceduralOrderSlotDefinition;
class DailyScheduleDefinition;
class DeeplinkDefinition;
class FeaturePackageDefinition;
class TutorialDefinition;

class CostBehaviour;

// DRAFT
class CallACustomerSettings : public VeskTableItem {
  MIRROWEN_RECORD(CallACustomerSettings, VeskTableItem)
};

class CostBehaviour : public VeskTableItem {
 public:
  Ref<CurrencyAmount> m_baseCost;
  VeskItemReference<DailyScheduleDefinition> m_resetSchedule;
  Ref<CostBehaviour> m_costBehaviour;  // DRAFT absent: 0 (BaseCost)
  VeskItemReference<CustomerTimedProceduralOrderSlotDefinition> m_slot;
  // Several packages can be named; an empty list names none.
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  Ref<VeskAssetReferenceWrapper> m_callACustomerPopup;
  std::vector<VeskItemReference<TutorialDefinition>> m_tutorials;
  VeskItemReference<DeeplinkDefinition> m_deeplink;
  VeskItemReference<CustomerOrderDefinition> m_fallbackOrder;
  MIRROWEN_RECORD(CostBehaviour, VeskTableItem)
};

}  // namespace mirrowen

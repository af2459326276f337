/*
 * Numbers the fields of the settings for calling a customer, and works out the price of the next
 * call. The caller keeps count of the calls and passes it in; nothing is stored here.
 */
#include "content/data/orders/CallACustomerSettings.h"

#include <cmath>

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderSlots.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"
#include "engine/Math.h"

namespace mirrowen {

MIRROWEN_FIELDS(CallACustomerSettings,
                FIELD(1, m_baseCost),
                FIELD(2, m_resetSchedule),
                FIELD(3, m_costBehaviour),
                FIELD(4, m_slot),
                FIELD(5, m_requiredFeaturePackages),
                FIELD(6, m_callACustomerPopup),
                FIELD(7, m_tutorials),
                FIELD(8, m_deeplink),
                FIELD(9, m_fallbackOrder))

int32_t CallACustomerSettings::GetCostAmount(int32_t previousCalls) const {
  // No base cost means the call is free.
  if (!m_baseCost) return 0;
  // Any behaviour other than doubling charges the flat base.
  if (m_costBehaviour != CostBehaviour::DoubleOnUse) return m_baseCost->m_amount;
  // ldexp multiplies by two to the power of previousCalls: a base of 10 costs 10 at first and 80
  // after three calls.
  return roundToInt(std::ldexp(m_baseCost->m_amount, previousCalls));
}

std::vector<FeaturePackageDefinition*> CallACustomerSettings::GetRequiredFeaturePackages() const {
  // Turns the stored references into the pointers that the interface returns.
  return ExtractValues(m_requiredFeaturePackages);
}

}  // namespace mirrowen

/*
 * Numbers the fields of two table records. The settings record has none, while the other carries
 * the cost, schedule, slot, popup and the rest under 1 to 9.
 */
#include "content/data/orders/CostBehaviour.h"

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/currency/DailyScheduleContent.h"
#include "content/data/orders/CustomerOrderContent.h"
#include "content/data/orders/OrderSlots.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The class declares no members of its own, so there is nothing to number.
MIRROWEN_FIELDS(CallACustomerSettings)

MIRROWEN_FIELDS(CostBehaviour,
                FIELD(1, m_baseCost),
                FIELD(2, m_resetSchedule),
                FIELD(3, m_costBehaviour),
                FIELD(4, m_slot),
                FIELD(5, m_requiredFeaturePackages),
                FIELD(6, m_callACustomerPopup),
                FIELD(7, m_tutorials),
                FIELD(8, m_deeplink),
                FIELD(9, m_fallbackOrder))

}  // namespace mirrowen

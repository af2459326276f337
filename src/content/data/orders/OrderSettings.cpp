/*
 * Lists the fields of a board's order settings and joins the base and its two variants in a union,
 * so that one table can hold either variant.
 */
#include "content/data/orders/OrderSettings.h"

#include "content/data/orders/CallACustomerSettings.h"
#include "content/data/orders/OrderGenerationSettings.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The variants list only what they add to these three switches. A member can have another number
// in each: m_timedSlotSchedules is 2 in LegacyOrderSettings and 4 in DefaultOrderSettings.
MIRROWEN_FIELDS(AbstractOrderSettings,
                FIELD(1, m_enableProceduralOrders),
                FIELD(2, m_enableNarrativeOrders),
                FIELD(3, m_enableCleanupOrders))

MIRROWEN_FIELDS(LegacyOrderSettings,
                FIELD(1, m_slotDefinitions),
                FIELD(2, m_timedSlotSchedules),
                FIELD(3, m_callACustomer),
                FIELD(4, m_additionalPredefinedSlot))

MIRROWEN_FIELDS(DefaultOrderSettings,
                FIELD(1, m_slots),
                FIELD(2, m_defaultOrders),
                FIELD(3, m_sessionExtenderOrders),
                FIELD(4, m_timedSlotSchedules))

MIRROWEN_UNION(AbstractOrderSettingsInheritance,
               {&AbstractOrderSettings::Record, 0},
               {&LegacyOrderSettings::Record, 1},
               {&DefaultOrderSettings::Record, 2})

}  // namespace mirrowen

#include "content/data/map/CustomerConfiguration.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(CustomerConfig,
                FIELD(0, m_customers),
                FIELD(1, m_maxCustomersPresent),
                FIELD(2, m_disabledLocations),
                FIELD(3, m_disabledCustomers),
                FIELD(4, m_isLimitCustomers),
                FIELD(5, m_disabledAreas))

MIRROWEN_FIELDS(CriticConfig,
                FIELD(0, m_critics))

MIRROWEN_FIELDS(CustomerLocation,
                FIELD(0, m_marker),
                FIELD(1, m_facing))

}  // namespace mirrowen

/*
 * Lists the StatConfig members with their field numbers. From 1 on the numbers go up by two, so a
 * member's position doesn't give its number.
 */
#include "content/data/conditions/StatConfig.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(StatConfig,
                FIELD(0, m_defaultValue),
                FIELD(1, m_minValue),
                FIELD(3, m_maxValue),
                FIELD(5, m_hasMin),
                FIELD(7, m_hasMax),
                FIELD(9, m_canUnderflow),
                FIELD(11, m_canOverflow),
                FIELD(13, m_rounding))

}  // namespace mirrowen

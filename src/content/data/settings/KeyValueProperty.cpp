/*
 * Numbers the fields of the key and value properties and lists their kinds in one union, each
 * record with its own tag.
 */
#include "content/data/settings/KeyValueProperty.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The key takes 0 in the base and every kind puts its value at 1. A new kind needs its own field
// line and an unused tag in the union below.
MIRROWEN_FIELDS(KeyValueProperty, FIELD(0, m_key))
MIRROWEN_FIELDS(KeyValuePropertyString, FIELD(1, m_value))
MIRROWEN_FIELDS(KeyValuePropertyBoolean, FIELD(1, m_value))
MIRROWEN_FIELDS(KeyValuePropertyFloat, FIELD(1, m_value))
MIRROWEN_FIELDS(KeyValuePropertyInteger, FIELD(1, m_value))
MIRROWEN_FIELDS(KeyValuePropertyTimeSpan, FIELD(1, m_value))
MIRROWEN_FIELDS(KeyValuePropertyDateTime, FIELD(1, m_value))

MIRROWEN_UNION(KeyValuePropertyInheritance,
               {&KeyValueProperty::Record, 0},
               {&KeyValuePropertyString::Record, 1},
               {&KeyValuePropertyBoolean::Record, 2},
               {&KeyValuePropertyFloat::Record, 3},
               {&KeyValuePropertyInteger::Record, 4},
               {&KeyValuePropertyTimeSpan::Record, 5},
               {&KeyValuePropertyDateTime::Record, 6})

}  // namespace mirrowen

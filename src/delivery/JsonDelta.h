#pragma once

#include "engine/Json.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Changes a JSON value by what differs from it, as the backend's tools write it:
//
//   { "m_cost": [5, 7], "m_tag": ["new"], "m_old": ["gone", 0, 0], "m_price": { "m_amount": [1, 2] } }
//
// changes m_cost from 5 to 7, adds m_tag, removes m_old and changes a member of m_price. Lists are told by
// "_t": "a": numbers are places in the new list, "_2" is a place in the old one, [ "", 4, 3 ] moves from
// there to place 4. Throws a std::runtime_error for what doesn't fit the value.
Json applyJsonDelta(const Json& value, const Json& delta);

}  // namespace mirrowen

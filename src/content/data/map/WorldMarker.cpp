/*
 * Numbers a marker's position and rotation, and makes it the one type in its union.
 */
#include "content/data/map/WorldMarker.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(WorldMarker, FIELD(0, m_position), FIELD(1, m_rotationY))

MIRROWEN_UNION(WorldMarkerInheritance, {&WorldMarker::Record, 0})

}  // namespace mirrowen

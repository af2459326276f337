/*
 * Defines the component type of a marker that carries no data.
 */
#include "meta/ExcludeFromSectionAtlas.h"

#include "engine/ComponentType.h"

namespace mirrowen {

COMPONENT_TYPE(ExcludeFromSectionAtlas, Component, ())

}  // namespace mirrowen

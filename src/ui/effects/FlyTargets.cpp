/*
 * Registers the marker component, which offers its own object as the target.
 */
#include "ui/effects/FlyTargets.h"

#include "engine/ComponentType.h"

namespace mirrowen {

COMPONENT_TYPE(GenericFlyTargetComponent, Component, ())

}  // namespace mirrowen

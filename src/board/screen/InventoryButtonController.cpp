#include "board/screen/InventoryButtonController.h"

#include "engine/ComponentType.h"

namespace mirrowen {

COMPONENT_TYPE(InventoryButtonController, AnimatedLayerElement, ())

}  // namespace mirrowen

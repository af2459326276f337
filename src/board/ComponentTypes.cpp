#include "board/ComponentTypes.h"

#include "board/grid/GameplayGridController.h"
#include "board/grid/GridInputHandler.h"
#include "board/grid/GridLayoutController.h"
#include "board/screen/GameplayScreenController.h"
#include "board/screen/GridGround.h"
#include "board/screen/InventoryButtonController.h"

namespace mirrowen {

std::span<const ComponentType* const> boardTypes() {
  static constexpr const ComponentType* types[] = {&GameplayGridController::Type,
                                                   &GameplayScreenController::Type,
                                                   &GridGround::Type,
                                                   &GridInputHandler::Type,
                                                   &GridLayoutController::Type,
                                                   &InventoryButtonController::Type};
  return types;
}

}  // namespace mirrowen

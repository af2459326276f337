/*
 * Pauses or resumes the animations of the town's people, in all four character indexes of the map,
 * whenever the watched popup layers call back.
 */
#include "meta/characters/MapAdjustUIController.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/map/MapManager.h"
#include "ui/framework/MoravelUIController.h"
#include "ui/framework/PopupUILayer.h"

namespace mirrowen {

COMPONENT_TYPE(MapAdjustUIController, Component, ())

void MapAdjustUIController::Initialize(MoravelUIController& controller) {
  m_popupUiLayers = PopupUILayer::WatchAll(controller, *this, [this] { UpdateState(); });
}

void MapAdjustUIController::UpdateState() {
  // Popups come up while the town is built anew, too.
  const auto* map = Injection::Get<MapManager>();
  if (!map || !map->isInitialized() || map->isDestroyed()) return;
  // One layer with a fading popup is enough to pause everybody, and layers that no longer exist
  // are passed over. Animations resume at the first update that finds no such popup.
  const bool isCovered = std::ranges::any_of(
      m_popupUiLayers, [](const auto& layer) { return layer && layer->hasFadingPopup(); });
  map->characterIndex().SetAnimationsActive(!isCovered);
  map->customerIndex().SetAnimationsActive(!isCovered);
  map->criticIndex().SetAnimationsActive(!isCovered);
  map->dynamicCharacterIndex().SetAnimationsActive(!isCovered);
}

}  // namespace mirrowen

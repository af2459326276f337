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
  for (BaseUILayer* layer : controller.GetLayers()) {
    auto* const popups = dynamic_cast<PopupUILayer*>(layer);
    if (!popups) continue;
    m_popupUiLayers.emplace_back(popups);
    popups->OnShow.add(*this, [this](IUiShowHide&) { UpdateState(); });
    popups->OnHide.add(*this, [this](IUiShowHide&) { UpdateState(); });
    popups->OnElementAdded.add(*this, [this](BaseLayerElement&) { UpdateState(); });
    popups->OnElementRemoved.add(*this, [this](BaseLayerElement&) { UpdateState(); });
  }
}

void MapAdjustUIController::UpdateState() {
  const auto* const map = Injection::Get<MapManager>();
  if (!map || !map->isInitialized() || map->isDestroyed()) return;
  const bool isCovered = std::ranges::any_of(m_popupUiLayers, [](const auto& layer) {
    if (!layer || !layer->isVisible()) return false;
    return std::ranges::any_of(layer->GetElements(), [](const auto& popup) { return popup->isVisible(); });
  });
  map->characterIndex().SetAnimationsActive(!isCovered);
  map->customerIndex().SetAnimationsActive(!isCovered);
  map->criticIndex().SetAnimationsActive(!isCovered);
  map->dynamicCharacterIndex().SetAnimationsActive(!isCovered);
}

}  // namespace mirrowen

#pragma once

#include <string>
#include <string_view>

#include "foundation/Engine.h"

namespace mirrowen {

enum class UILayerPurpose : int32_t { HUD, Screen, Popup, Reward };

// Names a layer of the screen. The definition itself is the key to its layer: there is one object of each.
struct UILayerDefinition {
  std::string_view ID;
  UILayerPurpose purpose;
  // Higher ones lie in front.
  int32_t order;
  // Keeps clear of what notches and round corners cover.
  bool applySafeArea;

  std::string toString() const;
};

// The layers that every screen of the game has.
struct DefaultLayers {
  static const UILayerDefinition Background, DefaultHUD, Popups, Store, Settings, SystemPopups;
};

}  // namespace mirrowen

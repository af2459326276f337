/*
 * Defines the common layers and describes a layer as text.
 */
#include "ui/framework/UILayerDefinition.h"

#include "engine/EnumNames.h"

namespace mirrowen {

using enum UILayerPurpose;

// The addresses serve as keys, and constinit has the values ready before any dynamic
// initialization. The background alone ignores the safe area. Store, at 1010, lies just in front
// of Popups at 1000 and well behind Settings at 2000.
constinit const UILayerDefinition DefaultLayers::Background{"Background", Screen, 0, false};
constinit const UILayerDefinition DefaultLayers::DefaultHUD{"DefaultHUD", HUD, 500, true};
constinit const UILayerDefinition DefaultLayers::Popups{"Popups", Popup, 1000, true};
constinit const UILayerDefinition DefaultLayers::Store{"Store", Popup, 1010, true};
constinit const UILayerDefinition DefaultLayers::Settings{"Settings", Popup, 2000, true};
constinit const UILayerDefinition DefaultLayers::SystemPopups{"SystemPopups", Popup, 2500, true};

std::string UILayerDefinition::toString() const {
  return "UILayerDefinition (ID: " + std::string(ID) +
         ", purpose: " + std::string(enumName<UILayerPurpose>(int32_t(purpose))) +
         ", order: " + std::to_string(order) + ")";
}

}  // namespace mirrowen

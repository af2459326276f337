#pragma once

#include "meta/hud/ScreenBannerController.h"

namespace mirrowen {

class GameEntity;

// By what the item is seen, or null.
SceneObject* ObjectOf(const GameEntity& item);

// Tells the player, right at the item, why it can't be done:
//
//   ShowBanner(generator, &ScreenBannerController::ShowRecharging);
void ShowBanner(const GameEntity& item, void (ScreenBannerController::*banner)(SceneObject& target));
// The same at the item's cell, to which it goes back from where it was dropped.
void ShowBannerAtCell(const GameEntity& item, void (ScreenBannerController::*banner)(SceneObject& target));
void ShowItemRequiredBanner(const GameEntity& item, const GameEntityDefinition& required);

}  // namespace mirrowen

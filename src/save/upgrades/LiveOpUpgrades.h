#pragma once

#include "save/upgrades/SaveUpgrade.h"

namespace mirrowen {

class PlayerModelDto;

// The upgrades of running and past live events in the player's save.

void PlayerModelUpgrade_0_8_4(PlayerModelDto& player);
void PlayerModelUpgrade_0_25_0(PlayerModelDto& player);
void PlayerModelUpgrade_0_27_0(PlayerModelDto& player);
void PlayerModelUpgrade_0_29_0(PlayerModelDto& player);
void PlayerModelUpgrade_0_31_0(PlayerModelDto& player);
void PlayerModelUpgrade_0_31_3(PlayerModelDto& player);
void PlayerModelUpgrade_0_34_0(PlayerModelDto& player);
void PlayerModelUpgrade_0_45_4(PlayerModelDto& player);

}  // namespace mirrowen

#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class MapUpgradeDefinition;
class MapUpgradeManager;
class MapUpgradeToggleList;

// Which option of a place the town shows: -1 without any, and never one that content no longer has.
int32_t CalcOptionIndexForUpgrade(const MapUpgradeManager& manager, const MapUpgradeDefinition& upgrade);
void ApplyToggleListObjects(const MapUpgradeToggleList* toggleList, bool animate = false);
// Brings the town in line with all that the player has chosen.
void ApplyMapUpgrades();

}  // namespace mirrowen

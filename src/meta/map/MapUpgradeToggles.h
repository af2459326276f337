#pragma once

#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

class LoadQueue;
class MapUpgradeDefinition;
class MapUpgradeManager;
class MapUpgradeOption;
class MapUpgradeToggleList;

// Which option of a place the town shows: -1 without any, and never one that content no longer has.
int32_t CalcOptionIndexForUpgrade(const MapUpgradeManager& manager, const MapUpgradeDefinition& upgrade);
void ApplyToggleListObjects(const MapUpgradeToggleList* toggleList, bool animate = false);

// The options that the player may choose from: free, bought or given by the story.
std::vector<MapUpgradeOption*> GetAvailableVariants(const MapUpgradeDefinition& upgrade);
// What has to be loaded before the choice can be shown: the popup with its pictures, and the scenes in which
// the options stand, which then stay until nobody reserves them.
void AddSelectorUIToLoadQueue(const MapUpgradeDefinition& upgrade, LoadQueue& queue);
void AddAllScenesToLoadQueue(const MapUpgradeDefinition& upgrade,
                             LoadQueue& queue,
                             bool hide,
                             int32_t initialIndex);
void AddSelectedOptionScenesToLoadQueue(const MapUpgradeDefinition& upgrade,
                                        LoadQueue& queue,
                                        const std::vector<int32_t>& indices,
                                        bool hide);

// Shows one option of a place and none of the others; with -1 it looks as if nothing had been built there.
void ShowUpgradeOption(const MapUpgradeDefinition& upgrade, int32_t option, bool animate);
// What stands there for that option jumps, and those who see it cheer.
void CelebrateUpgradeOption(const MapUpgradeDefinition& upgrade, int32_t option);
// Drops scenes that were brought for options which nobody chose, and reserves the others no longer.
void UnloadUnusedScenes(const MapUpgradeDefinition& upgrade);

// Makes room on the map for scenes that the player's choices have brought.
void ShowScenesOfMapUpgrades();
// Brings the town in line with all that the player has chosen.
void ApplyMapUpgrades();

}  // namespace mirrowen

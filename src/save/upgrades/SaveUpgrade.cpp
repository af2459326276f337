/*
 * Clears the registered processors first, so that a second call leaves no duplicates.
 */
#include "save/upgrades/SaveUpgrade.h"

namespace mirrowen {

void RegisterSaveUpgrades() {
  VeskDataVersion::ClearProcessors();
  registerPlayerUpgrades();
  registerGameplayUpgrades();
  registerRegistryUpgrades();
}

}  // namespace mirrowen

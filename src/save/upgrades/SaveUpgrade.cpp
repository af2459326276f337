#include "save/upgrades/SaveUpgrade.h"

namespace mirrowen {

void RegisterSaveUpgrades() {
  registerPlayerUpgrades();
  registerGameplayUpgrades();
  registerRegistryUpgrades();
}

}  // namespace mirrowen

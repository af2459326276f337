#include "meta/map/MapUpgradeToggles.h"

#include <algorithm>

#include "content/data/map/MapUpgradeDefinitions.h"
#include "foundation/Injection.h"
#include "meta/map/CMSObjectMapper.h"
#include "meta/story/MapUpgradeManager.h"

namespace mirrowen {

int32_t CalcOptionIndexForUpgrade(const MapUpgradeManager& manager, const MapUpgradeDefinition& upgrade) {
  const auto count = int32_t(upgrade.m_options.size());
  return count < 2 ? count - 1 : std::clamp(manager.LookupSelectedIndexForUpgrade(upgrade), 0, count - 1);
}

void ApplyToggleListObjects(const MapUpgradeToggleList* toggleList, bool animate) {
  if (!toggleList) return;
  CMSObjectMapper::SetObjectListActive(toggleList->m_hideObjectList, false, animate);
  CMSObjectMapper::SetObjectListActive(toggleList->m_showObjectList, true, animate);
}

void ApplyMapUpgrades() {
  const auto* const manager = Injection::Get<MapUpgradeManager>();
  if (!manager) return;
  for (const MapUpgradeDefinition* upgrade : manager->GenerateActiveUpgradeList()) {
    ApplyToggleListObjects(upgrade->m_toggleList.get());
    const int32_t option = CalcOptionIndexForUpgrade(*manager, *upgrade);
    if (option >= 0 && upgrade->m_options[size_t(option)]) {
      ApplyToggleListObjects(upgrade->m_options[size_t(option)]->m_toggleList.get());
    }
  }
}

}  // namespace mirrowen

#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/Event.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class MapUpgradeDefinition;
class MapUpgradeOption;

// How the player has decorated the town: which option of each place they chose, and which places are done at
// all.
class MapUpgradeManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override {}
  void UnsubscribeFromEvents() override { onMapUpgradeAddedOrUpdate.clear(); }

  Event<const MapUpgradeDefinition&> onMapUpgradeAddedOrUpdate;

  void RecordMapUpgradeResult(const MapUpgradeDefinition& upgrade, int32_t selectedIndex);
  // The first option where nothing was chosen.
  int32_t LookupSelectedIndexForUpgrade(const MapUpgradeDefinition& upgrade) const;

  // While a place is decorated anew: remembers the choice, to go back to it. -1 for a place that isn't done
  // yet.
  int32_t CachePreviousSelectionForUpgrade(const MapUpgradeDefinition& upgrade);
  int32_t GetPreviousSelectionForUpgrade(const MapUpgradeDefinition& upgrade) const;
  void ClearPreviousSelections() { m_previousSelections.clear(); }

  bool IsUpgradeVariantUnlockedByStory(const MapUpgradeOption& option) const;
  // What the town shows.
  std::vector<MapUpgradeDefinition*> GenerateActiveUpgradeList() const;
  // Leaves a place out of the list until the town is built anew. To have it back before, it has to be let
  // back as often as it was ignored.
  void IgnoreMapUpgrade(const MapUpgradeDefinition& upgrade) { m_ignoredUpgrades.insert(&upgrade); }
  void UnIgnoreMapUpgrade(const MapUpgradeDefinition& upgrade);

 private:
  std::map<std::string, int32_t> m_previousSelections;  // by the upgrade's id
  std::multiset<const MapUpgradeDefinition*> m_ignoredUpgrades;
};

}  // namespace mirrowen

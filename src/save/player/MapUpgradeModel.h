#pragma once

#include "save/KeptSubModel.h"
#include "save/records/player/MapSaveRecords.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

class MapAreaDefinition;

// What the player has chosen for each place in town, and the areas that live events have opened.
class MapUpgradeModel final : public KeptSubModel<&PlayerModelDto::m_mapUpgrades> {
 public:
  const std::vector<Ref<MapUpgradeRecordDto>>& GetUpgradeRecords() const { return saved().m_activeUpgrades; }
  void UpdateUpgradeRecords(std::vector<Ref<MapUpgradeRecordDto>> records) {
    edit().m_activeUpgrades = std::move(records);
  }
  const std::vector<Ref<MapAreaRecordDto>>& GetMapAreaRecords() const { return saved().m_mapAreaRecords; }
  bool CheckIfMapAreaIsUnlocked(const MapAreaDefinition& mapArea) const;
  // Saved with the next change.
  void AddMapAreaRecord(const MapAreaDefinition& mapArea);
};

}  // namespace mirrowen

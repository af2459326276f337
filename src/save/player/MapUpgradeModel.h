#pragma once

#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class MapAreaDefinition;
class MapAreaRecordDto;
class MapUpgradeRecordDto;
class PlayerModelDto;

// What the player has chosen for each place in town, as the MapUpgradeManager writes it down, and the areas
// that live events have opened.
class MapUpgradeModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  const std::vector<Ref<MapUpgradeRecordDto>>& GetUpgradeRecords() const { return m_mapUpgradesList; }
  void UpdateUpgradeRecords(std::vector<Ref<MapUpgradeRecordDto>> records);
  const std::vector<Ref<MapAreaRecordDto>>& GetMapAreaRecords() const { return m_mapAreaRecords; }
  bool CheckIfMapAreaIsUnlocked(const MapAreaDefinition& mapArea) const;
  // Saved with the next change.
  void AddMapAreaRecord(const MapAreaDefinition& mapArea);

  void Reset() override;
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  std::vector<Ref<MapUpgradeRecordDto>> m_mapUpgradesList;
  std::vector<Ref<MapAreaRecordDto>> m_mapAreaRecords;
};

}  // namespace mirrowen

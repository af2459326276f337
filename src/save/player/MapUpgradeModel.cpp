#include "save/player/MapUpgradeModel.h"

#include <algorithm>

#include "content/data/map/MapAreaDefinitions.h"
#include "save/records/player/MapSaveRecords.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

void MapUpgradeModel::UpdateUpgradeRecords(std::vector<Ref<MapUpgradeRecordDto>> records) {
  m_mapUpgradesList = std::move(records);
  RegisterChange();
}

bool MapUpgradeModel::CheckIfMapAreaIsUnlocked(const MapAreaDefinition& mapArea) const {
  return std::ranges::any_of(m_mapAreaRecords,
                             [&](const auto& record) { return record->m_mapArea.Equals(mapArea); });
}

void MapUpgradeModel::AddMapAreaRecord(const MapAreaDefinition& mapArea) {
  if (CheckIfMapAreaIsUnlocked(mapArea)) return;
  m_mapAreaRecords.push_back(make<MapAreaRecordDto>());
  m_mapAreaRecords.back()->m_mapArea = CmsId(mapArea);
}

void MapUpgradeModel::Reset() {
  m_mapUpgradesList.clear();
  m_mapAreaRecords.clear();
}

void MapUpgradeModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_mapUpgrades = make<MapUpgradeModelDto>();
  dto.m_mapUpgrades->m_activeUpgrades = m_mapUpgradesList;
  dto.m_mapUpgrades->m_mapAreaRecords = m_mapAreaRecords;
}

void MapUpgradeModel::LoadFromDto(const PlayerModelDto& dto) {
  Reset();
  if (!dto.m_mapUpgrades) return;
  m_mapUpgradesList = dto.m_mapUpgrades->m_activeUpgrades;
  m_mapAreaRecords = dto.m_mapUpgrades->m_mapAreaRecords;
  std::erase(m_mapUpgradesList, nullptr);
  std::erase(m_mapAreaRecords, nullptr);
}

}  // namespace mirrowen

/*
 * Looks up and adds the map areas that are unlocked; having a record is what makes an area
 * unlocked.
 */
#include "save/player/MapUpgradeModel.h"

#include <algorithm>

#include "content/data/map/MapAreaDefinitions.h"

namespace mirrowen {

bool MapUpgradeModel::CheckIfMapAreaIsUnlocked(const MapAreaDefinition& mapArea) const {
  return std::ranges::any_of(GetMapAreaRecords(),
                             [&](const auto& record) { return record->m_mapArea.Equals(mapArea); });
}

void MapUpgradeModel::AddMapAreaRecord(const MapAreaDefinition& mapArea) {
  // Keeps it at one record per area, however often the same area is opened.
  if (CheckIfMapAreaIsUnlocked(mapArea)) return;
  const auto record = make<MapAreaRecordDto>();
  record->m_mapArea = CmsId(mapArea);
  m_record->m_mapAreaRecords.push_back(record);
}

}  // namespace mirrowen

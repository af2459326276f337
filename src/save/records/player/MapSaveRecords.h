#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"

namespace mirrowen {

class CharacterInteractionTrackingPair;
class MapAreaRecordDto;
class MapUpgradeRecordDto;

// What the player chose for the map, and the areas that are open.
class MapUpgradeModelDto : public VeskItem {
 public:
  std::vector<Ref<MapUpgradeRecordDto>> m_activeUpgrades;
  std::vector<Guid> m_pendingUpgrades;
  std::vector<Ref<MapAreaRecordDto>> m_mapAreaRecords;
  MIRROWEN_RECORD(MapUpgradeModelDto, VeskItem)
};

class MapUpgradeRecordDto : public VeskItem {
 public:
  Guid m_upgrade;
  int32_t m_selectedIndex = 0;
  MIRROWEN_RECORD(MapUpgradeRecordDto, VeskItem)
};

class MapAreaRecordDto : public VeskItem {
 public:
  CmsId m_mapArea;
  MIRROWEN_RECORD(MapAreaRecordDto, VeskItem)
};

// Counters of former versions, as is the pair below. Their slot 0 stays free.
class MetaInteractionTrackingDto : public VeskItem {
 public:
  int32_t m_customersFed = 0;
  int32_t m_vipsFed = 0;
  int32_t m_cafeButtonClickCount = 0;
  int32_t m_taskButtonClickCount = 0;
  int32_t m_gemsEarned = 0;
  std::vector<Ref<CharacterInteractionTrackingPair>> m_charactersClicked;
  std::vector<Ref<CharacterInteractionTrackingPair>> m_charactersAnnoyed;
  int32_t m_showMeButtonClickCount = 0;
  MIRROWEN_RECORD(MetaInteractionTrackingDto, VeskItem)
};

class CharacterInteractionTrackingPair : public VeskItem {
 public:
  std::string m_id;
  int32_t m_count = 0;
  MIRROWEN_RECORD(CharacterInteractionTrackingPair, VeskItem)
};

}  // namespace mirrowen

/*
 * Holds the gameplay save as a tree: a root with one default board, a list of further boards and
 * the parts they share, and under each board one record for each of its parts. The root also
 * implements the cloud model interface, through which the save's metadata can be reached without
 * knowing the concrete record.
 */
#pragma once

#include "content/framework/VeskItem.h"
#include "save/records/ICloudModelDtoWithMetadata.h"

namespace mirrowen {

// The Ref members need no more than these declarations; code that looks into a part has to include
// the header that defines it.
class CloudSaveMetadataDto;
class GameplayBoardDto;
class GameplayBoardModelDto;
class GameplayBoardTrackingModelDto;
class GameplayBonusItemModelDto;
class GameplayCallACustomerDto;
class GameplayGlobalTallyModelDto;
class GameplayInventoryModelDto;
class GameplayItemDiscoveryModelDto;
class GameplayItemQueueModelDto;
class GameplayOrdersModelDto;
class GameplaySpawnQueueModelDto;
class LeaderboardModelDto;

// The root of the "Gameplay" save: the boards and what they share.
class GameplayModelDto : public VeskItem, public ICloudModelDtoWithMetadata {
 public:
  Ref<GameplayBoardDto> m_defaultBoard;
  std::vector<Ref<GameplayBoardDto>> m_additionalBoards;
  Ref<GameplayGlobalTallyModelDto> m_globalTally;
  Ref<GameplayItemDiscoveryModelDto> m_itemDiscovery;
  Ref<CloudSaveMetadataDto> m_cloudSaveMetadataDto;
  Ref<LeaderboardModelDto> m_localLeaderboard;

  // Returns the member itself by reference, so a caller can put another metadata record in its
  // place as well as read the present one.
  Ref<CloudSaveMetadataDto>& cloudSaveMetadata() override { return m_cloudSaveMetadataDto; }
  MIRROWEN_RECORD(GameplayModelDto, VeskItem)
};

class GameplayBoardDto : public VeskItem {
 public:
  std::string m_boardId;
  std::string m_boardDefinitionId;
  Ref<GameplayBoardModelDto> m_board;
  Ref<GameplayOrdersModelDto> m_orders;
  Ref<GameplayItemQueueModelDto> m_itemQueue;
  Ref<GameplayInventoryModelDto> m_inventory;
  Ref<GameplaySpawnQueueModelDto> m_spawnQueue;
  Ref<GameplayBoardTrackingModelDto> m_boardTracking;
  Ref<GameplayCallACustomerDto> m_callACustomer;
  Ref<GameplayBonusItemModelDto> m_bonusItem;
  MIRROWEN_RECORD(GameplayBoardDto, VeskItem)
};

}  // namespace mirrowen

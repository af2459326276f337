#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class CloudSaveMetadataDto;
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

class GameplayBoardDto;

class GameplayModelDto : public VeskItem {
 public:
  Ref<GameplayBoardDto> m_defaultBoard;
  Ref<GameplayGlobalTallyModelDto> m_globalTally;
  Ref<GameplayItemDiscoveryModelDto> m_itemDiscovery;
  Ref<CloudSaveMetadataDto> m_cloudSaveMetadataDto;
  Ref<LeaderboardModelDto> m_localLeaderboard;
  std::vector<Ref<GameplayBoardDto>> m_additionalBoards;
  MIRROWEN_RECORD(GameplayModelDto, VeskItem)
};

class GameplayBoardDto : public VeskItem {
 public:
  Ref<GameplayBoardModelDto> m_board;
  Ref<GameplayOrdersModelDto> m_orders;
  Ref<GameplayItemQueueModelDto> m_itemQueue;
  Ref<GameplayInventoryModelDto> m_inventory;
  std::string m_boardId;
  std::string m_boardDefinitionId;
  Ref<GameplaySpawnQueueModelDto> m_spawnQueue;
  Ref<GameplayBoardTrackingModelDto> m_boardTracking;
  Ref<GameplayCallACustomerDto> m_callACustomer;
  Ref<GameplayBonusItemModelDto> m_bonusItem;
  MIRROWEN_RECORD(GameplayBoardDto, VeskItem)
};

}  // namespace mirrowen

#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

class GameEntityDto;
class GameEntityMergePathIdentifierDto;

// The grid of a board. Until its first layout was made and saved, the board counts as new.
class GameplayBoardModelDto : public VeskItem {
 public:
  bool m_boardGenerated = false;
  std::vector<Ref<GameEntityDto>> m_entities;
  int32_t m_startingWreckageCount = 0;
  MIRROWEN_RECORD(GameplayBoardModelDto, VeskItem)
};

// The storage beside a board. An item stays in its slot: empty slots are null.
class GameplayInventoryModelDto : public VeskItem {
 public:
  int32_t m_unlockedSlotsCount = 0;
  int32_t m_gemSlotsPurchased = 0;
  int32_t m_heartSlotsPurchased = 0;
  std::vector<Ref<GameEntityDto>> m_storedEntities;
  int32_t m_slotRewardIndex = 0;
  std::vector<Ref<GameEntityDto>> m_extraStoredEntities;
  MIRROWEN_RECORD(GameplayInventoryModelDto, VeskItem)
};

// What waits to be placed on a board.
class GameplayItemQueueDto : public VeskItem {
  MIRROWEN_RECORD(GameplayItemQueueDto, VeskItem)

 protected:
  GameplayItemQueueDto() = default;
};

class GameplayGameEntityItemQueueDto : public GameplayItemQueueDto {
 public:
  Guid m_guid;
  std::vector<Ref<GameEntityDto>> m_entities;
  MIRROWEN_RECORD(GameplayGameEntityItemQueueDto, GameplayItemQueueDto)
};

extern const IVeskUnion GameplayItemQueueDtoInheritance;

class GameplayItemQueueModelDto : public VeskItem {
 public:
  std::vector<Ref<GameplayItemQueueDto>> m_queuedItems;
  MIRROWEN_RECORD(GameplayItemQueueModelDto, VeskItem)
};

class GameplayBoardTrackingModelDto : public VeskItem {
 public:
  Guid m_lastOpenedSessionId;
  DateTime m_lastOpenedTime;
  MIRROWEN_RECORD(GameplayBoardTrackingModelDto, VeskItem)
};

class GameplayCallACustomerDto : public VeskItem {
 public:
  int32_t m_cyclesSinceOriginForLastReset = 0;
  int32_t m_usesSinceLastReset = 0;
  CmsId m_lastUsedMergePath;
  MIRROWEN_RECORD(GameplayCallACustomerDto, VeskItem)
};

class BonusItemPurchaseDto : public VeskItem {
 public:
  Ref<GameEntityDto> m_gameEntity;
  DateTime m_purchaseDate;
  MIRROWEN_RECORD(BonusItemPurchaseDto, VeskItem)
};

class GameplayBonusItemModelDto : public VeskItem {
 public:
  std::vector<Ref<BonusItemPurchaseDto>> m_purchaseHistory;
  MIRROWEN_RECORD(GameplayBonusItemModelDto, VeskItem)
};

// A spawn tally that all generators of one spawn list share.
class GameplayGlobalTallyStateDto : public VeskItem {
 public:
  std::string m_id;
  std::vector<int32_t> m_tally;
  MIRROWEN_RECORD(GameplayGlobalTallyStateDto, VeskItem)
};

// How far a spawn queue has come.
class GameplayQueueStateDto : public VeskItem {
 public:
  std::string m_queueId;
  int32_t m_itemsSpawned = 0;
  MIRROWEN_RECORD(GameplayQueueStateDto, VeskItem)
};

class GameplayGlobalTallyModelDto : public VeskItem {
 public:
  std::vector<Ref<GameplayGlobalTallyStateDto>> m_tallyStates;
  std::vector<Ref<GameplayQueueStateDto>> m_queueStates;
  MIRROWEN_RECORD(GameplayGlobalTallyModelDto, VeskItem)
};

class GameEntityDiscoveryRecordDto : public VeskItem {
 public:
  Ref<GameEntityMergePathIdentifierDto> m_entityId;
  bool m_seen = false;
  bool m_created = false;
  MIRROWEN_RECORD(GameEntityDiscoveryRecordDto, VeskItem)
};

// The items that the player has seen and made.
class GameplayItemDiscoveryModelDto : public VeskItem {
 public:
  std::vector<Ref<GameEntityDiscoveryRecordDto>> m_itemDiscoveryRecords;
  MIRROWEN_RECORD(GameplayItemDiscoveryModelDto, VeskItem)
};

}  // namespace mirrowen

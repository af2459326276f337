#pragma once

#include "content/data/orders/OrderSlots.h"
#include "content/framework/CmsId.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class GameEntityDto;

class DifficultyData;
class GameEntityRewardDto;
class GameplayOrderCooldownDto;
class GameplayOrderGenerationDto;
class GenerationData;
class IdentifiedOrdersProgressDto;
class PlayerLevelOrderProgressDto;
class TimedOrdersProgressDto;

class GameplayOrdersModelDto : public VeskItem {
 public:
  int32_t m_activeOrders = 0;  // DRAFT vector of order tables
  Ref<PlayerLevelOrderProgressDto> m_playerLevelOrders;
  std::vector<Ref<GameplayOrderCooldownDto>> m_cooldowns;
  Ref<IdentifiedOrdersProgressDto> m_identifiedOrders;
  Ref<TimedOrdersProgressDto> m_timedOrders;
  Ref<GameplayOrderGenerationDto> m_generation;
  MIRROWEN_RECORD(GameplayOrdersModelDto, VeskItem)
};

class PlayerLevelOrderProgressDto : public VeskItem {
 public:
  int32_t m_playerLevel = 0;
  int32_t m_activatedQueuedOrdersCount = 0;
  MIRROWEN_RECORD(PlayerLevelOrderProgressDto, VeskItem)
};

class IdentifiedOrdersProgressDto : public VeskItem {
 public:
  std::vector<std::string> m_startedOrders;
  std::vector<std::string> m_completedOrders;
  MIRROWEN_RECORD(IdentifiedOrdersProgressDto, VeskItem)
};

class TimedOrdersProgressDto : public VeskItem {
 public:
  std::string m_scheduleId;
  int32_t m_iterationCount = 0;
  Ref<GameplayOrderCooldownDto> m_scheduleCooldown;
  int32_t m_definitionIndex = 0;
  MIRROWEN_RECORD(TimedOrdersProgressDto, VeskItem)
};

class GameplayOrderDto : public VeskItem {
 public:
  std::string m_customerId;
  std::string m_slotId;
  int32_t m_sortIndex = 0;
  std::string m_orderId;
  MIRROWEN_RECORD(GameplayOrderDto, VeskItem)
};

class PredefinedGameplayOrderDto : public VeskTableItem {
 public:
  int32_t m_level = 0;
  int32_t m_queueIndex = 0;
  std::string m_dtoIdentifier;
  int32_t m_state = 0;
  MIRROWEN_RECORD(PredefinedGameplayOrderDto, VeskTableItem)
};

class ProceduralGameplayOrderDto : public VeskTableItem {
 public:
  std::vector<Ref<GameEntityDto>> m_entities;
  MIRROWEN_RECORD(ProceduralGameplayOrderDto, VeskTableItem)
};

class TimedProceduralGameplayOrderDto : public VeskTableItem {
 public:
  DateTime m_orderStartTime;
  Ref<GameEntityRewardDto> m_rewardPoolItem;
  MIRROWEN_RECORD(TimedProceduralGameplayOrderDto, VeskTableItem)
};

class GameplayOrderCooldownDto : public VeskItem {
 public:
  std::string m_cooldownId;
  int32_t m_itemsCompleted = 0;
  DateTime m_cooldownStartTime;
  bool m_isRunning = false;
  MIRROWEN_RECORD(GameplayOrderCooldownDto, VeskItem)
};

class GameEntityRewardDto : public VeskItem {
 public:
  Ref<GameEntityDto> m_gameEntity;
  int32_t m_count = 0;
  MIRROWEN_RECORD(GameEntityRewardDto, VeskItem)
};

class GameplayOrderGenerationDto : public VeskItem {
 public:
  std::vector<Ref<GenerationData>> m_generationData;
  std::vector<Ref<DifficultyData>> m_difficutlyData;
  MIRROWEN_RECORD(GameplayOrderGenerationDto, VeskItem)
};

class GenerationData : public VeskItem {
 public:
  std::string m_id;
  std::string m_activeSlotId;
  DateTime m_lastCompletionTime;
  CmsId m_lastUsedMergePath;
  int32_t m_timesCompleted = 0;
  MIRROWEN_RECORD(GenerationData, VeskItem)
};

class DifficultyData : public VeskItem {
 public:
  OrderSlotDifficulty m_difficulty = {};
  std::vector<CmsId> m_mergePaths;
  MIRROWEN_RECORD(DifficultyData, VeskItem)
};

extern const IVeskUnion GameplayOrderDtoInheritance;

}  // namespace mirrowen

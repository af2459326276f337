/*
 * Keeps the orders of a board between sessions. The top record holds the active orders as a list
 * of their base type, and beside it the progress of their sources: level orders, identified
 * orders, the timed schedule, cooldowns and generation. A predefined order stores only how to find
 * it in the content, while a procedural one carries its entities itself.
 */
#pragma once

#include "content/data/orders/OrderSlots.h"
#include "content/framework/CmsId.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DifficultyData;
class GameEntityDto;
class GameEntityRewardDto;
class GameplayOrderCooldownDto;
class GameplayOrderDto;
class GameplayOrderGenerationDto;
class GenerationData;
class IdentifiedOrdersProgressDto;
class PlayerLevelOrderProgressDto;
class TimedOrdersProgressDto;

// The values are written out because m_state is saved with its order: existing states must keep
// their numbers, and a new state needs one that is not taken.
enum class OrderState : int32_t {
  Active = 0,
  Pending = 1,
};

// The orders of one board and how far their sources have come.
class GameplayOrdersModelDto : public VeskItem {
 public:
  std::vector<Ref<GameplayOrderDto>> m_activeOrders;
  Ref<PlayerLevelOrderProgressDto> m_playerLevelOrders;
  Ref<IdentifiedOrdersProgressDto> m_identifiedOrders;
  std::vector<Ref<GameplayOrderCooldownDto>> m_cooldowns;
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
  // The same record type as the entries of m_cooldowns in the orders model, but held here by the
  // schedule's progress and not in that list.
  Ref<GameplayOrderCooldownDto> m_scheduleCooldown;
  int32_t m_definitionIndex = 0;
  MIRROWEN_RECORD(TimedOrdersProgressDto, VeskItem)
};

// What the kinds of order have in common. The constructor is protected, so ordinary code can't
// create a bare base order and has to choose one of the derived kinds.
class GameplayOrderDto : public VeskItem {
 public:
  std::string m_customerId;
  std::string m_slotId;
  int32_t m_sortIndex = 0;
  std::string m_orderId;
  MIRROWEN_RECORD(GameplayOrderDto, VeskItem)

 protected:
  GameplayOrderDto() = default;
};

// An order of the content: found by its identifier, else by level and place in that level's list.
class PredefinedGameplayOrderDto : public GameplayOrderDto {
 public:
  int32_t m_level = 0;
  int32_t m_queueIndex = 0;
  std::string m_dtoIdentifier;
  OrderState m_state = OrderState::Active;
  MIRROWEN_RECORD(PredefinedGameplayOrderDto, GameplayOrderDto)
};

class ProceduralGameplayOrderDto : public GameplayOrderDto {
 public:
  std::vector<Ref<GameEntityDto>> m_entities;
  MIRROWEN_RECORD(ProceduralGameplayOrderDto, GameplayOrderDto)
};

// Is also a ProceduralGameplayOrderDto and inherits its entities, so a cast to that type succeeds
// for timed orders too. Code that treats the two differently has to test for the timed type first.
class TimedProceduralGameplayOrderDto : public ProceduralGameplayOrderDto {
 public:
  DateTime m_orderStartTime;
  Ref<GameEntityRewardDto> m_rewardPoolItem;
  MIRROWEN_RECORD(TimedProceduralGameplayOrderDto, ProceduralGameplayOrderDto)
};

// Whether the cooldown is running is a flag of its own and not something to read from the start
// time, so code that starts or stops one has to keep both in step.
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

// What the generation of orders remembers, so that it doesn't repeat itself. (The misspelt name is stored.)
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
  // The empty braces set the enum to its value 0, so a fresh record doesn't start with an
  // undefined difficulty.
  OrderSlotDifficulty m_difficulty = {};
  std::vector<CmsId> m_mergePaths;
  MIRROWEN_RECORD(DifficultyData, VeskItem)
};

// Defined in the source file, where the field list of the orders model uses it for m_activeOrders.
extern const IVeskUnion GameplayOrderDtoInheritance;

}  // namespace mirrowen

/*
 * Numbers the fields of the order records and lists the types that can stand among a board's
 * active orders. Each class numbers its own members, and the numbers overlap along the
 * inheritance: 1 is m_slotId in the base order, m_level in a predefined one, m_entities in a
 * procedural one and m_orderStartTime in a timed one. A number therefore means something only
 * together with its class, and a derived class doesn't count on from its base.
 */
#include "save/records/board/OrderSaveRecords.h"

#include "content/framework/Fields.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {

// Active orders are held as the base type, so this field names the union that gives each concrete
// type its number, for example 2 for a procedural order and 3 for a timed one. A new kind of order
// must be added there too. Number 1 has no member in this record; the highest one taken is 6.
MIRROWEN_FIELDS(GameplayOrdersModelDto,
                FIELD(0, m_activeOrders).of(GameplayOrderDtoInheritance),
                FIELD(2, m_playerLevelOrders),
                FIELD(4, m_identifiedOrders),
                FIELD(3, m_cooldowns),
                FIELD(5, m_timedOrders),
                FIELD(6, m_generation))

MIRROWEN_FIELDS(PlayerLevelOrderProgressDto, FIELD(0, m_playerLevel), FIELD(1, m_activatedQueuedOrdersCount))

MIRROWEN_FIELDS(IdentifiedOrdersProgressDto, FIELD(0, m_startedOrders), FIELD(1, m_completedOrders))

MIRROWEN_FIELDS(TimedOrdersProgressDto,
                FIELD(0, m_scheduleId),
                FIELD(1, m_iterationCount),
                FIELD(2, m_scheduleCooldown),
                FIELD(3, m_definitionIndex))

MIRROWEN_FIELDS(
    GameplayOrderDto, FIELD(0, m_customerId), FIELD(1, m_slotId), FIELD(2, m_sortIndex), FIELD(3, m_orderId))

MIRROWEN_FIELDS(PredefinedGameplayOrderDto,
                FIELD(1, m_level),
                FIELD(2, m_queueIndex),
                FIELD(3, m_dtoIdentifier),
                FIELD(4, m_state))

MIRROWEN_FIELDS(ProceduralGameplayOrderDto, FIELD(1, m_entities))

MIRROWEN_FIELDS(TimedProceduralGameplayOrderDto, FIELD(1, m_orderStartTime), FIELD(2, m_rewardPoolItem))

MIRROWEN_FIELDS(GameplayOrderCooldownDto,
                FIELD(0, m_cooldownId),
                FIELD(1, m_itemsCompleted),
                FIELD(2, m_cooldownStartTime),
                FIELD(3, m_isRunning))

MIRROWEN_FIELDS(GameEntityRewardDto, FIELD(0, m_gameEntity), FIELD(1, m_count))

MIRROWEN_FIELDS(GameplayOrderGenerationDto, FIELD(0, m_generationData), FIELD(1, m_difficutlyData))

MIRROWEN_FIELDS(GenerationData,
                FIELD(0, m_id),
                FIELD(1, m_activeSlotId),
                FIELD(2, m_lastCompletionTime),
                FIELD(3, m_lastUsedMergePath),
                FIELD(4, m_timesCompleted))

MIRROWEN_FIELDS(DifficultyData, FIELD(0, m_difficulty), FIELD(1, m_mergePaths))

MIRROWEN_UNION(GameplayOrderDtoInheritance,
               {&GameplayOrderDto::Record, 0},
               {&PredefinedGameplayOrderDto::Record, 1},
               {&ProceduralGameplayOrderDto::Record, 2},
               {&TimedProceduralGameplayOrderDto::Record, 3})

}  // namespace mirrowen

/*
 * Numbers the stored members of the daily quest, drop and customer records, so that a save can
 * match its values to them. The three models don't refer to each other; each reaches its smaller
 * records through a list. The quest header is included because this header only declares
 * DailyQuestDto.
 */
#include "save/records/economy/CustomerAndQuestRecords.h"

#include "content/framework/Fields.h"
#include "save/records/player/QuestSaveRecords.h"

namespace mirrowen {

// The deprecated member still occupies 5, so the next free number is 9.
MIRROWEN_FIELDS(DailyQuestModelDto,
                FIELD(0, m_quests),
                FIELD(1, m_streakStartDay),
                FIELD(2, m_questsCompletedToday),
                FIELD(3, m_lastCompletedDay),
                FIELD(4, m_lastClaimedMilestone),
                FIELD(5, m_infiniteStreakMilestone).deprecated(),
                FIELD(6, m_timesLooped),
                FIELD(7, m_todaysMilestoneClaimed),
                FIELD(8, m_timesStreakFailed))

MIRROWEN_FIELDS(DropModelDto, FIELD(0, m_bagRecords))

MIRROWEN_FIELDS(DropBagRecordDto, FIELD(0, m_dropBagGuid), FIELD(1, m_history))

MIRROWEN_FIELDS(CustomerModelDto,
                FIELD(1, m_food),
                FIELD(2, m_customersAtTables),
                FIELD(3, m_pendingVIPGuids),
                FIELD(4, m_introducedVIPGuids))

MIRROWEN_FIELDS(CustomerAtTableDto, FIELD(0, m_customerGuid), FIELD(1, m_chatGuid), FIELD(2, m_foodQuantity))

}  // namespace mirrowen

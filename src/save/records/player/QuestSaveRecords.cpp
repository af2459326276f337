/*
 * Numbers the fields of the quest records and gives the quest types, the base type included, the
 * union tags 0, 1 and 2 that tell them apart behind a base reference.
 */
#include "save/records/player/QuestSaveRecords.h"

#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// QuestDto adds nothing to the base fields. DailyQuestDto leaves 0 free and numbers its own fields
// from 1, separately from the base record's 0 to 6; after m_rewards, which goes through a union at
// 4, it skips 5.
MIRROWEN_FIELDS(QuestDto)

MIRROWEN_FIELDS(AbstractQuestDto,
                FIELD(0, m_questId),
                FIELD(1, m_progress),
                FIELD(2, m_startTime),
                FIELD(3, m_completionTime),
                FIELD(4, m_rewardClaimed),
                FIELD(5, m_timesCompleted),
                FIELD(6, m_isPremiumQuest))

MIRROWEN_FIELDS(DailyQuestDto,
                FIELD(1, m_daySet),
                FIELD(2, m_target),
                FIELD(3, m_targetMultiplier),
                FIELD(4, m_rewards).of(RewardItemInheritance),
                FIELD(6, m_giveOnCompletion),
                FIELD(7, m_parentChainID))

MIRROWEN_UNION(AbstractQuestDtoInheritance,
               {&AbstractQuestDto::Record, 0},
               {&QuestDto::Record, 1},
               {&DailyQuestDto::Record, 2})

}  // namespace mirrowen

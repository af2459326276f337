/*
 * Numbers the members of the goal records and gives the four types their tags, so that a list
 * declared with the base type can hold derived records and get them back as what they were.
 */
#include "save/records/economy/LiveOpGoalRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// In a BonusBankRewardTierGoalRecordDto three members have the number 1, one from each class of
// its chain. The 64-bit amount has 3, as 0 still belongs to the deprecated one.
MIRROWEN_FIELDS(LiveOpGoalRecordDto,
                FIELD(0, m_deprecated_collectedAmount).deprecated(),
                FIELD(1, m_hasBeenCollected),
                FIELD(2, m_hasBeenAcknowledged),
                FIELD(3, m_collectedAmount),
                FIELD(4, m_hasBeenReached))

MIRROWEN_FIELDS(RewardTierGoalRecordDto, FIELD(1, m_hasPremiumRewardBeenCollected))

MIRROWEN_FIELDS(BonusBankRewardTierGoalRecordDto, FIELD(1, m_goalIndexOverride))

MIRROWEN_FIELDS(MilestoneGoalRecordDto, FIELD(1, m_milestoneIndex))

MIRROWEN_UNION(LiveOpGoalRecordDtoInheritance,
               {&LiveOpGoalRecordDto::Record, 0},
               {&RewardTierGoalRecordDto::Record, 1},
               {&BonusBankRewardTierGoalRecordDto::Record, 2},
               {&MilestoneGoalRecordDto::Record, 3})

}  // namespace mirrowen

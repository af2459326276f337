#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

// How far an event's goal has come. Older saves counted in 32 bits.
class LiveOpGoalRecordDto : public VeskItem {
 public:
  int32_t m_deprecated_collectedAmount = 0;
  bool m_hasBeenCollected = false;
  bool m_hasBeenAcknowledged = false;
  int64_t m_collectedAmount = 0;
  bool m_hasBeenReached = false;  // with what the content asked for at the time
  MIRROWEN_RECORD(LiveOpGoalRecordDto, VeskItem)
};

class RewardTierGoalRecordDto : public LiveOpGoalRecordDto {
 public:
  bool m_hasPremiumRewardBeenCollected = false;
  MIRROWEN_RECORD(RewardTierGoalRecordDto, LiveOpGoalRecordDto)
};

class BonusBankRewardTierGoalRecordDto : public RewardTierGoalRecordDto {
 public:
  int32_t m_goalIndexOverride = 0;
  MIRROWEN_RECORD(BonusBankRewardTierGoalRecordDto, RewardTierGoalRecordDto)
};

class MilestoneGoalRecordDto : public LiveOpGoalRecordDto {
 public:
  int32_t m_milestoneIndex = 0;
  MIRROWEN_RECORD(MilestoneGoalRecordDto, LiveOpGoalRecordDto)
};

extern const IVeskUnion LiveOpGoalRecordDtoInheritance;

}  // namespace mirrowen

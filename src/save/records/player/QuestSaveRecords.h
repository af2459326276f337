#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

class RewardItem;

// How far a quest has come. The quest itself is content.
class AbstractQuestDto : public VeskItem {
 public:
  CmsId m_questId;
  int32_t m_progress = 0;
  DateTime m_startTime;
  DateTime m_completionTime;
  bool m_rewardClaimed = false;
  int32_t m_timesCompleted = 0;
  bool m_isPremiumQuest = false;
  MIRROWEN_RECORD(AbstractQuestDto, VeskItem)

 protected:
  AbstractQuestDto() = default;
};

class QuestDto : public AbstractQuestDto {
  MIRROWEN_RECORD(QuestDto, AbstractQuestDto)
};

// A daily quest keeps what was rolled for it: its target and its rewards.
class DailyQuestDto : public AbstractQuestDto {
 public:
  int32_t m_daySet = 0;
  int32_t m_target = 0;
  float m_targetMultiplier = 0;
  std::vector<Ref<RewardItem>> m_rewards;
  bool m_giveOnCompletion = false;
  CmsId m_parentChainID;
  MIRROWEN_RECORD(DailyQuestDto, AbstractQuestDto)
};

extern const IVeskUnion AbstractQuestDtoInheritance;

}  // namespace mirrowen

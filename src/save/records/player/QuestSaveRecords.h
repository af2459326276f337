#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class RewardItem;


// DRAFT
class QuestDto : public VeskItem {
  MIRROWEN_RECORD(QuestDto, VeskItem)
};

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
};

class DailyQuestDto : public VeskTableItem {
 public:
  int32_t m_daySet = 0;
  int32_t m_target = 0;
  float m_targetMultiplier = 0;
  std::vector<Ref<RewardItem>> m_rewards;
  bool m_giveOnCompletion = false;
  CmsId m_parentChainID;
  MIRROWEN_RECORD(DailyQuestDto, VeskTableItem)
};

extern const IVeskUnion AbstractQuestDtoInheritance;

}  // namespace mirrowen

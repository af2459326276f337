#pragma once

#include "content/data/quests/QuestContent.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class ChainedQuestDefinition;
class QuestDefinition;
class QuestList;
class RewardDefinition;


class DailyQuestDefinition : public QuestDefinition {
 public:
  int32_t m_randomRewardAmount = 1;
  std::vector<VeskItemReference<RewardDefinition>> m_randomisedRewards;
  MIRROWEN_RECORD(DailyQuestDefinition, QuestDefinition)
};

class DailyQuestChainDefinition : public VeskTableItem {
 public:
  std::vector<VeskItemReference<QuestList>> m_questLists;
  std::vector<Ref<ChainedQuestDefinition>> m_chainedQuests;
  bool m_giveRewardOnDayCompletion = false;
  MIRROWEN_RECORD(DailyQuestChainDefinition, VeskTableItem)
};

class DailyQuestMilestoneDefinition : public VeskItem {
 public:
  int32_t m_daysRequired = 0;
  std::vector<Ref<RewardDefinition>> m_rewards;
  MIRROWEN_RECORD(DailyQuestMilestoneDefinition, VeskItem)
};

class DailyQuestList : public VeskItem {
 public:
  std::vector<VeskItemReference<QuestDefinition>> m_questList;
  MIRROWEN_RECORD(DailyQuestList, VeskItem)
};

}  // namespace mirrowen

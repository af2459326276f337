#pragma once

#include "content/data/quests/QuestContent.h"

namespace mirrowen {

class ChainedQuestDefinition;
class IVeskUnion;

class DailyQuestDefinition : public QuestDefinition {
 public:
  int32_t m_randomRewardAmount = 1;  // how often the chosen reward is given
  std::vector<VeskItemReference<RewardDefinition>> m_randomisedRewards;  // one of them by chance, on top
  MIRROWEN_RECORD(DailyQuestDefinition, QuestDefinition)
};

// Comes with the quest that a chain draws for the day.
class ChainedQuestDefinition : public VeskItem {
  MIRROWEN_RECORD(ChainedQuestDefinition, VeskItem)

 protected:
  ChainedQuestDefinition() = default;
};

// The same quest once more, with a higher target.
class SynchronisedQuest : public ChainedQuestDefinition {
 public:
  float m_multiplier = 0;  // of the target, at least 1
  MIRROWEN_RECORD(SynchronisedQuest, ChainedQuestDefinition)
};

extern const IVeskUnion ChainedQuestDefinitionInheritance;

// Gives one of the quests of each day.
class DailyQuestChainDefinition : public VeskTableItem {
 public:
  bool m_giveRewardOnDayCompletion = false;  // its rewards come again when all quests of the day are done
  std::vector<VeskItemReference<QuestList>> m_questLists;
  std::vector<Ref<ChainedQuestDefinition>> m_chainedQuests;
  MIRROWEN_RECORD(DailyQuestChainDefinition, VeskTableItem)
};

// What players get for doing all quests on so many days in a row.
class DailyQuestMilestoneDefinition : public VeskItem {
 public:
  int32_t m_daysRequired = 0;
  std::vector<Ref<RewardDefinition>> m_rewards;
  MIRROWEN_RECORD(DailyQuestMilestoneDefinition, VeskItem)
};

// No content holds the records from here on.

class DailyQuestList : public VeskItem {
 public:
  std::vector<VeskItemReference<QuestDefinition>> m_questList;
  MIRROWEN_RECORD(DailyQuestList, VeskItem)
};

class DailyQuestSlotDefinition : public VeskItem {
  MIRROWEN_RECORD(DailyQuestSlotDefinition, VeskItem)

 protected:
  DailyQuestSlotDefinition() = default;
};

class QuestListSlot : public DailyQuestSlotDefinition {
 public:
  std::vector<VeskItemReference<QuestList>> m_questLists;
  MIRROWEN_RECORD(QuestListSlot, DailyQuestSlotDefinition)
};

class SynchronisedSlot : public DailyQuestSlotDefinition {
 public:
  float m_multiplier = 0;
  MIRROWEN_RECORD(SynchronisedSlot, DailyQuestSlotDefinition)
};

extern const IVeskUnion DailyQuestSlotDefinitionInheritance;

}  // namespace mirrowen

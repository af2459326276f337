#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractTrackerDefinition;
class DailyQuestChainDefinition;
class DailyQuestDefinition;
class DataCondition;
class GameEntityDefinition;
class QuestTrackerAssets;
class RewardDefinition;
class TrackerAssetDefinition;

class QuestDefinition;
class QuestList;

// DRAFT
class ChainedQuestDefinition : public VeskItem {
  MIRROWEN_RECORD(ChainedQuestDefinition, VeskItem)
};

class QuestDatabase : public VeskDatabase {
 public:
  Ref<QuestDefinition> m_questDefinitions;
  Ref<QuestTrackerAssets> m_trackerAssets;
  Ref<TrackerAssetDefinition> m_trackerAssetDefinitions;
  float m_feedbackShowTime = 5;
  Ref<QuestList> m_questLists;
  Ref<DailyQuestDefinition> m_dailyQuestDefinintions;
  Ref<DailyQuestChainDefinition> m_dailyQuestChains;
  MIRROWEN_RECORD(QuestDatabase, VeskDatabase)
};

class QuestDefinition : public VeskTableItem {
 public:
  std::vector<Ref<DataCondition>> m_startConditions;
  std::vector<Ref<AbstractTrackerDefinition>> m_trackers;
  int32_t m_targetAmount = 0;
  Ref<RewardDefinition> m_rewards;
  LocString m_descriptionOverride;
  int32_t m_defaultCurrencyReward = 0;
  int32_t m_reportIntervalOverride = -1;
  int32_t m_repeatCount = 1;
  std::vector<VeskItemReference<GameEntityDefinition>> m_gameEntities;
  MIRROWEN_RECORD(QuestDefinition, VeskTableItem)
};

class QuestList : public VeskTableItem {
 public:
  std::vector<VeskItemReference<QuestDefinition>> m_questList;
  MIRROWEN_RECORD(QuestList, VeskTableItem)
};

class SynchronisedQuest : public ChainedQuestDefinition {
 public:
  float m_multiplier = 0;
  MIRROWEN_RECORD(SynchronisedQuest, ChainedQuestDefinition)
};

extern const IVeskUnion ChainedQuestDefinitionInheritance;

}  // namespace mirrowen

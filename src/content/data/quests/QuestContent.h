#pragma once

#include "content/framework/LocString.h"

namespace mirrowen {

class AbstractTrackerDefinition;
class DataCondition;
class GameEntityDefinition;
class RewardDefinition;

// Something to do a number of times for a reward.
class QuestDefinition : public VeskTableItem {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_gameEntities;  // the board items it is about
  int32_t m_targetAmount = 0;
  std::vector<Ref<AbstractTrackerDefinition>> m_trackers;  // their scores add up
  int32_t m_defaultCurrencyReward = 0;                     // comes on top of the rewards below
  Ref<RewardDefinition> m_rewards;
  std::vector<Ref<DataCondition>> m_startConditions;
  LocString m_descriptionOverride;        // in place of the first tracker's
  int32_t m_reportIntervalOverride = -1;  // below 1: the first tracker's
  int32_t m_repeatCount = 1;              // how often it can be done in an event; -1 for any number
  MIRROWEN_RECORD(QuestDefinition, VeskTableItem)
};

class QuestList : public VeskTableItem {
 public:
  std::vector<VeskItemReference<QuestDefinition>> m_questList;
  MIRROWEN_RECORD(QuestList, VeskTableItem)
};

}  // namespace mirrowen

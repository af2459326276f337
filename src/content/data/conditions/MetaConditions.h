#pragma once

#include "content/data/conditions/ConditionComparison.h"
#include "content/data/conditions/DataCondition.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class ShopItemDefinition;
class TutorialIdentifier;

class HasMetaUpgradeCondition : public DataCondition {
 public:
  ConditionLogic m_logic = ConditionLogic::AnyOf;
  std::vector<VeskItemReference<ShopItemDefinition>> m_itemList;
  MIRROWEN_RECORD(HasMetaUpgradeCondition, DataCondition)
};

class TutorialCompletedCondition : public DataCondition {
 public:
  VeskItemReference<TutorialIdentifier> m_tutorial;
  bool m_negateLogic = false;
  MIRROWEN_RECORD(TutorialCompletedCondition, DataCondition)
};

class DailyQuestStreakLengthCondition : public DataCondition {
 public:
  ConditionComparison m_compare =
      ConditionComparison::Equals;  // stored only: the streak must be at least as long
  int32_t m_targetStreakLength = 0;
  MIRROWEN_RECORD(DailyQuestStreakLengthCondition, DataCondition)
};

// Whether the quests done today are enough for the streak to go on.
class DailyQuestStreakFulfilledCondition : public DataCondition {
 public:
  bool m_negateLogic = false;
  MIRROWEN_RECORD(DailyQuestStreakFulfilledCondition, DataCondition)
};

}  // namespace mirrowen

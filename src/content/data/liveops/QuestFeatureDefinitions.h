#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/data/settings/RewardModifiers.h"

namespace mirrowen {

class QuestDefinition;

enum class QuestSelectionType : int32_t {
  Linear = 0,
  Random = 1,
};

class QuestSet : public VeskItem {
 public:
  QuestSelectionType m_selectionType = QuestSelectionType::Linear;
  std::vector<VeskItemReference<QuestDefinition>> m_questList;
  std::vector<VeskItemReference<QuestDefinition>> m_premiumQuestList;
  MIRROWEN_RECORD(QuestSet, VeskItem)
};

// An event's own quests.
class AbstractQuestsLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  int32_t m_questSlots = 0;  // how many are active at a time
  int32_t m_premiumQuestSlots = 0;
  std::vector<Ref<QuestSet>> m_questSets;
  CurrencyId m_rewardCurrency = CurrencyId::None;  // season-pass points, or coins for all others
  RewardSource m_rewardSource = RewardSource::AllRewards;
  MIRROWEN_RECORD(AbstractQuestsLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)

 protected:
  AbstractQuestsLiveOpFeatureDefinition() = default;
};

// A new set of quests every day: the event lasts as many days as there are sets.
class DailyQuestsLiveOpFeatureDefinition : public AbstractQuestsLiveOpFeatureDefinition {
  MIRROWEN_RECORD(DailyQuestsLiveOpFeatureDefinition, AbstractQuestsLiveOpFeatureDefinition)
};

// Keeps quests running over the whole event.
class SeasonalQuestsLiveOpFeatureDefinition : public AbstractQuestsLiveOpFeatureDefinition {
  MIRROWEN_RECORD(SeasonalQuestsLiveOpFeatureDefinition, AbstractQuestsLiveOpFeatureDefinition)
};

}  // namespace mirrowen

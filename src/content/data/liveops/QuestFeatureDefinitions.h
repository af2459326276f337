#pragma once

#include "content/data/settings/RewardModifiers.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class QuestDefinition;

class QuestSet;

enum class QuestSelectionType : int32_t {
  Linear = 0,
  Random = 1,
};

class AbstractQuestsLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  int32_t m_questSlots = 0;
  int32_t m_premiumQuestSlots = 0;
  std::vector<Ref<QuestSet>> m_questSets;
  CurrencyId m_rewardCurrency = {};
  RewardSource m_rewardSource = {};
  MIRROWEN_RECORD(AbstractQuestsLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

class QuestSet : public VeskItem {
 public:
  std::vector<VeskItemReference<QuestDefinition>> m_questList;
  std::vector<VeskItemReference<QuestDefinition>> m_premiumQuestList;
  QuestSelectionType m_selectionType = {};
  MIRROWEN_RECORD(QuestSet, VeskItem)
};

}  // namespace mirrowen

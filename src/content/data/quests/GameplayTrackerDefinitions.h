#pragma once

#include "content/data/settings/RewardModifiers.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/quests/AbstractTrackerDefinition.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class BoardDefinition;
class GameEntityDefinition;

class CurrencyTrackerData;
class RewardSourceData;

enum class InclusionLogic : int32_t {};  // DRAFT

class CurrencyTrackerDefinition : public AbstractTrackerDefinition {
 public:
  std::vector<Ref<CurrencyTrackerData>> m_currencies;
  MIRROWEN_RECORD(CurrencyTrackerDefinition, AbstractTrackerDefinition)
};

class CurrencyTrackerData : public VeskItem {
 public:
  CurrencyId m_id = {};
  std::vector<Ref<RewardSourceData>> m_validSources;
  std::vector<Ref<RewardSourceData>> m_excludedSources;
  MIRROWEN_RECORD(CurrencyTrackerData, VeskItem)
};

class RewardSourceData : public VeskItem {
 public:
  RewardSource m_rewardSource = {};
  MIRROWEN_RECORD(RewardSourceData, VeskItem)
};

class CurrencySpentTrackerDefinition : public AbstractTrackerDefinition {
 public:
  CurrencyId m_id = {};
  MIRROWEN_RECORD(CurrencySpentTrackerDefinition, AbstractTrackerDefinition)
};

class CurrentCurrencyTrackerDefinition : public AbstractTrackerDefinition {
 public:
  CurrencyId m_id = {};
  MIRROWEN_RECORD(CurrentCurrencyTrackerDefinition, AbstractTrackerDefinition)
};

class RewardTrackerDefinition : public VeskTableItem {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_gameEntities;
  MIRROWEN_RECORD(RewardTrackerDefinition, VeskTableItem)
};

class BubbleSpendTrackerDefinition : public AbstractTrackerDefinition {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_gameEntities;
  float m_scoreMultiplier = 1;
  MIRROWEN_RECORD(BubbleSpendTrackerDefinition, AbstractTrackerDefinition)
};

class StoreItemSpendTrackerDefinition : public AbstractTrackerDefinition {
 public:
  float m_scoreMultiplier = 1;
  MIRROWEN_RECORD(StoreItemSpendTrackerDefinition, AbstractTrackerDefinition)
};

class BoardLogic : public VeskItem {
 public:
  std::vector<VeskItemReference<BoardDefinition>> m_boards;
  InclusionLogic m_inclusion = {};
  MIRROWEN_RECORD(BoardLogic, VeskItem)
};

}  // namespace mirrowen

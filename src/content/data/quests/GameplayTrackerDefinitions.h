#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/quests/AbstractTrackerDefinition.h"
#include "content/data/rewards/RewardItem.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class BoardDefinition;
class GameEntityDefinition;
class GameplayMergePathDefinition;

// Counts only certain board items. Where such a tracker names none, it counts those that its quest is about.
class ITrackerGameEntityProvider {
 public:
  virtual std::vector<GameEntityDefinition*> GetTargets() const = 0;

 protected:
  ~ITrackerGameEntityProvider() = default;
};

enum class InclusionLogic : int32_t {
  Include = 0,  // only the listed boards
  Exclude = 1,  // all others
};

// The boards on which something counts. Trackers without one count on the main board.
class BoardLogic : public VeskItem {
 public:
  InclusionLogic m_inclusion = InclusionLogic::Include;
  std::vector<VeskItemReference<BoardDefinition>> m_boards;
  MIRROWEN_RECORD(BoardLogic, VeskItem)
};

// Merges, by what comes out of them.

class BaseMergeTrackerDefinition : public AbstractTrackerDefinition {
 public:
  Ref<BoardLogic> m_boardLogic;
  MIRROWEN_RECORD(BaseMergeTrackerDefinition, AbstractTrackerDefinition)

 protected:
  BaseMergeTrackerDefinition() = default;
};

class MergeAnyItemTrackerDefinition : public BaseMergeTrackerDefinition {
  MIRROWEN_RECORD(MergeAnyItemTrackerDefinition, BaseMergeTrackerDefinition)
};

class MergePathTrackerDefinition : public BaseMergeTrackerDefinition {
 public:
  std::vector<VeskItemReference<GameplayMergePathDefinition>> m_mergePaths;
  MIRROWEN_RECORD(MergePathTrackerDefinition, BaseMergeTrackerDefinition)
};

class MergeGameEntityTrackerDefinition : public BaseMergeTrackerDefinition,
                                         public ITrackerGameEntityProvider {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_gameEntities;

  std::vector<GameEntityDefinition*> GetTargets() const override;
  MIRROWEN_RECORD(MergeGameEntityTrackerDefinition, BaseMergeTrackerDefinition)
};

// Items that generators and split boosters make.

class BaseGenerateTrackerDefinition : public AbstractTrackerDefinition {
  MIRROWEN_RECORD(BaseGenerateTrackerDefinition, AbstractTrackerDefinition)

 protected:
  BaseGenerateTrackerDefinition() = default;
};

class GenerateAnyItemTrackerDefinition : public BaseGenerateTrackerDefinition {
  MIRROWEN_RECORD(GenerateAnyItemTrackerDefinition, BaseGenerateTrackerDefinition)
};

class GenerateGameEntityTrackerDefinition : public BaseGenerateTrackerDefinition,
                                            public ITrackerGameEntityProvider {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_gameEntities;

  std::vector<GameEntityDefinition*> GetTargets() const override;
  MIRROWEN_RECORD(GenerateGameEntityTrackerDefinition, BaseGenerateTrackerDefinition)
};

// Items that the player gets in any way: by merging, as rewards, from generators and bubbles.
class MakeItemTrackerDefinition : public AbstractTrackerDefinition {
  MIRROWEN_RECORD(MakeItemTrackerDefinition, AbstractTrackerDefinition)
};

// Items in granted rewards.
class RewardTrackerDefinition : public AbstractTrackerDefinition, public ITrackerGameEntityProvider {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_gameEntities;

  std::vector<GameEntityDefinition*> GetTargets() const override;
  MIRROWEN_RECORD(RewardTrackerDefinition, AbstractTrackerDefinition)
};

// Bubbles bought open.
class BubbleTrackerDefinition : public AbstractTrackerDefinition, public ITrackerGameEntityProvider {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_gameEntities;

  std::vector<GameEntityDefinition*> GetTargets() const override;
  MIRROWEN_RECORD(BubbleTrackerDefinition, AbstractTrackerDefinition)
};

// Completed orders.
class CustomerTrackerDefinition : public AbstractTrackerDefinition {
 public:
  Ref<BoardLogic> m_boardLogic;
  MIRROWEN_RECORD(CustomerTrackerDefinition, AbstractTrackerDefinition)
};

class EnergyTrackerDefinition : public AbstractTrackerDefinition {
  MIRROWEN_RECORD(EnergyTrackerDefinition, AbstractTrackerDefinition)
};

class AdWatchTrackerDefinition : public AbstractTrackerDefinition {
  MIRROWEN_RECORD(AdWatchTrackerDefinition, AbstractTrackerDefinition)
};

class SellItemTrackerDefinition : public AbstractTrackerDefinition {
  MIRROWEN_RECORD(SellItemTrackerDefinition, AbstractTrackerDefinition)
};

class GemSpendTrackerDefinition : public AbstractTrackerDefinition {
  MIRROWEN_RECORD(GemSpendTrackerDefinition, AbstractTrackerDefinition)
};

// The trackers from here on score amounts and not events: m_scoreAwarded has no say.

class RewardSourceData : public VeskItem {
 public:
  RewardSource m_rewardSource = RewardSource::AllRewards;  // AllRewards stands for every source
  MIRROWEN_RECORD(RewardSourceData, VeskItem)
};

class CurrencyTrackerData : public VeskItem {
 public:
  CurrencyId m_id = CurrencyId::None;
  std::vector<Ref<RewardSourceData>> m_validSources;
  std::vector<Ref<RewardSourceData>> m_excludedSources;  // win over the valid ones
  MIRROWEN_RECORD(CurrencyTrackerData, VeskItem)
};

// Granted currency.
class CurrencyTrackerDefinition : public AbstractTrackerDefinition {
 public:
  std::vector<Ref<CurrencyTrackerData>> m_currencies;
  MIRROWEN_RECORD(CurrencyTrackerDefinition, AbstractTrackerDefinition)
};

class CurrencySpentTrackerDefinition : public AbstractTrackerDefinition {
 public:
  CurrencyId m_id = CurrencyId::None;
  MIRROWEN_RECORD(CurrencySpentTrackerDefinition, AbstractTrackerDefinition)
};

// What the player owns of a currency, each time some of it is granted.
class CurrentCurrencyTrackerDefinition : public AbstractTrackerDefinition {
 public:
  CurrencyId m_id = CurrencyId::None;
  MIRROWEN_RECORD(CurrentCurrencyTrackerDefinition, AbstractTrackerDefinition)
};

// What bubbles cost that were bought open.
class BubbleSpendTrackerDefinition : public AbstractTrackerDefinition {
 public:
  float m_scoreMultiplier = 1;
  std::vector<VeskItemReference<GameEntityDefinition>> m_gameEntities;  // nothing reads it
  MIRROWEN_RECORD(BubbleSpendTrackerDefinition, AbstractTrackerDefinition)
};

// Gems paid in the store.
class StoreItemSpendTrackerDefinition : public AbstractTrackerDefinition {
 public:
  float m_scoreMultiplier = 1;
  MIRROWEN_RECORD(StoreItemSpendTrackerDefinition, AbstractTrackerDefinition)
};

// Gems paid to recharge a generator at once.
class GeneratorSkipTrackerDefinition : public AbstractTrackerDefinition {
 public:
  float m_scoreMultiplier = 1;
  MIRROWEN_RECORD(GeneratorSkipTrackerDefinition, AbstractTrackerDefinition)
};

// What bought energy cost.
class EnergyPurchaseTrackerDefinition : public AbstractTrackerDefinition {
 public:
  float m_scoreMultiplier = 1;
  MIRROWEN_RECORD(EnergyPurchaseTrackerDefinition, AbstractTrackerDefinition)
};

}  // namespace mirrowen

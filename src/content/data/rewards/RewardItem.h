#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

enum class CurrencyId : int32_t;
class LevelLayoutItem;
class LiveOpItemDefinitionsComponent;

// Where a grant comes from: rewards of some sources are raised by modifiers.
enum class RewardSource : int32_t {
  AllRewards = 0,
  Inherit = 1,
  ProceduralCustomer = 2,
  EnergyRefill = 3,
  CustomerSupport = 4,
  Bank = 5,
  SeasonPass = 6,
  TimedCustomer = 7,
  StarExchange = 8,
  StoryCustomer = 9,
};

// One thing that the game gives away: its class says what, the amount how much. Rewards stand in lists all
// over the content and in saves; RewardItemInheritance in RewardDefinition.h names every kind.
class RewardItem : public VeskItem {
 public:
  int32_t m_rewardAmount = 1;

  // Takes from a running event what the event fills in itself: its own decoration, cutscene or items. False
  // when the event has none: the reward is then left out.
  virtual bool AttemptToApplyAnyCustomDataToReward(const LiveOpItemDefinitionsComponent&) { return true; }

  // For tools that list content; the long form carries markup. Players never see these.
  virtual std::string GetDescriptiveString() const;
  virtual std::string GetShortDescriptiveString() const;
  MIRROWEN_RECORD(RewardItem, VeskItem)

 protected:
  RewardItem() = default;
  std::string amountInMarkup() const;
};

using Rewards = std::vector<Ref<RewardItem>>;

// The rest of the game knows kinds of rewards by what they can do.

// The amount is added to a currency.
class IRewardItemCurrency {
 public:
  virtual CurrencyId Currency() const = 0;

 protected:
  ~IRewardItemCurrency() = default;
};

// Counts as energy earned.
class IRewardItemEnergyCurrency : public IRewardItemCurrency {
 protected:
  ~IRewardItemEnergyCurrency() = default;
};

// Goes to a board, named by the id of its definition; without an id the game picks the board.
class IRewardBoardSource {
 public:
  virtual const std::string& BoardId() const = 0;
  virtual void setBoardId(const std::string&) {}

 protected:
  ~IRewardBoardSource() = default;
};

}  // namespace mirrowen

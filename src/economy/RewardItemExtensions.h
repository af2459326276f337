#pragma once

#include "content/data/rewards/RewardItem.h"

namespace mirrowen {

class RewardDefinition;
class RewardItemGameEntity;
class RewardItemSupportGameEntity;

// What can be done with lists of rewards. The lists given stay as they are; those returned may share their
// items.
class RewardItemExtensions {
 public:
  static Rewards GetItems(const std::vector<Ref<RewardDefinition>>& rewards);
  static Rewards ExtractCurrencies(const Rewards& rewards);
  // All else first, then one reward for each currency with the sum of its amounts.
  static Rewards GroupRewards(const Rewards& rewards);
  // For rewards that came from outside the content, such as gifts in the inbox: lets them find the rows that
  // they name, and turns what support sends for the board into common rewards.
  static Rewards ResolveRewardReferences(const Rewards& rewards);
  static Ref<RewardItemGameEntity> ConvertSupportGameEntity(const RewardItemSupportGameEntity& gift);
  // "5 Gems", "Tulip"
  static std::string GetPrettyName(const RewardItem& item);
};

}  // namespace mirrowen

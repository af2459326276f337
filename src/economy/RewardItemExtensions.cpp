/*
 * Flattens, filters, sums and names lists of rewards, and prepares those that arrive from outside
 * the content. Currencies are told from other rewards by the interface they implement. Resolving
 * turns a support gift into a common board reward once all its ids are known, and gives the other
 * rewards access to the content's registry.
 */
#include "economy/RewardItemExtensions.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "economy/CurrencyName.h"

namespace mirrowen {

// A null item counts as no currency, because the cast of a null pointer is null.
static bool isCurrency(const Ref<RewardItem>& item) {
  return dynamic_cast<const IRewardItemCurrency*>(item.get()) != nullptr;
}

Rewards RewardItemExtensions::GetItems(const std::vector<Ref<RewardDefinition>>& rewards) {
  Rewards items;
  for (const Ref<RewardDefinition>& reward : rewards) {
    if (reward) items.insert(items.end(), reward->m_rewardItems.begin(), reward->m_rewardItems.end());
  }
  return items;
}

Rewards RewardItemExtensions::ExtractCurrencies(const Rewards& rewards) {
  Rewards currencies;
  std::ranges::copy_if(rewards, std::back_inserter(currencies), isCurrency);
  return currencies;
}

// 5 coins, a chest and 3 coins become the chest and then 8 coins. Other rewards keep their order,
// and currencies follow in the order in which each first appeared.
Rewards RewardItemExtensions::GroupRewards(const Rewards& rewards) {
  Rewards grouped, sums;
  for (const Ref<RewardItem>& item : rewards) {
    if (!isCurrency(item)) {
      grouped.push_back(item);
      continue;
    }
    // Two rewards are of one currency when they share the same record type object, so addresses
    // are compared.
    const auto sum = std::ranges::find_if(
        sums, [&](const Ref<RewardItem>& other) { return &other->recordType() == &item->recordType(); });
    if (sum == sums.end()) {
      const CurrencyId currency = dynamic_cast<const IRewardItemCurrency&>(*item).Currency();
      // The sum starts as a new reward, so adding to it later leaves the caller's items untouched.
      sums.push_back(CreateCurrencyReward(currency, item->m_rewardAmount));
    } else {
      (*sum)->m_rewardAmount += item->m_rewardAmount;
    }
  }
  grouped.insert(grouped.end(), sums.begin(), sums.end());
  return grouped;
}

Rewards RewardItemExtensions::ResolveRewardReferences(const Rewards& rewards) {
  // Without gameplay content no id is known, so gifts that name ids stay as they are.
  const auto isKnown = [](const std::string& id) {
    return CMS::gameplay() && CMS::gameplay()->m_gameEntities->GetById(id);
  };
  Rewards resolved;
  for (const Ref<RewardItem>& item : rewards) {
    // What comes with newer content waits for it, by its id.
    const auto* gift = dynamic_cast<const RewardItemSupportGameEntity*>(item.get());
    // One unknown id is enough to hold back the whole gift, so that it is never converted in part.
    if (gift && std::ranges::all_of(gift->m_entityIds, isKnown)) {
      resolved.push_back(ConvertSupportGameEntity(*gift));
      continue;
    }
    // A gift that is held back passes here too and stays in the list in its own form.
    if (item && CMSService::IsRunning()) CMSService::SharedRegistry().PropagateRegistry(*item);
    resolved.push_back(item);
  }
  return resolved;
}

Ref<RewardItemGameEntity> RewardItemExtensions::ConvertSupportGameEntity(
    const RewardItemSupportGameEntity& gift) {
  const auto reward = make<RewardItemGameEntity>();
  reward->setBoardId(gift.BoardId());
  reward->m_rewardAmount = gift.m_rewardAmount;
  const GameplayDatabase* content = CMS::gameplay();
  for (const std::string& id : gift.m_entityIds) {
    const auto item = make<GameEntityLevelLayoutItem>();
    // Without content the entity stays unset, so callers should check the ids first, as
    // ResolveRewardReferences() does.
    if (content) item->m_entity.setValue(content->m_gameEntities->GetById(id));
    reward->m_items.push_back(item);
  }
  return reward;
}

std::string RewardItemExtensions::GetPrettyName(const RewardItem& item) {
  if (const auto* currency = dynamic_cast<const IRewardItemCurrency*>(&item))
    return std::to_string(item.m_rewardAmount) + " " + CurrencyName::InCode(currency->Currency());
  if (const auto* forBoard = dynamic_cast<const RewardItemGameEntity*>(&item)) {
    // The first entry that has a definition names the whole reward; if none has, the general
    // description below is used.
    for (const Ref<LevelLayoutItem>& layout : forBoard->m_items) {
      const GameEntityDefinition* definition = layout ? layout->GetGameEntityDefinition() : nullptr;
      if (!definition) continue;
      // Falls back to the id when the name has no key text.
      const std::string name = definition->m_name.GetKeyText();
      return name.empty() ? definition->id() : name;
    }
  }
  return item.GetDescriptiveString();
}

}  // namespace mirrowen

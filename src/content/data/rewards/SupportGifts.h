#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/rewards/RewardItem.h"

namespace mirrowen {

// Rewards that customer support sends. They come from outside the content and so name everything by id.

class RewardItemSupportGameEntity : public RewardItem, public IRewardBoardSource {
 public:
  std::vector<std::string> m_entityIds;
  std::string m_boardId;

  const std::string& BoardId() const override { return m_boardId; }
  void setBoardId(const std::string& id) override { m_boardId = id; }
  std::string GetDescriptiveString() const override;
  MIRROWEN_RECORD(RewardItemSupportGameEntity, RewardItem)
};

class RewardItemSupportShopItem : public RewardItem {
 public:
  std::vector<std::string> m_itemIds;
  MIRROWEN_RECORD(RewardItemSupportShopItem, RewardItem)
};

// Moves the story to the node of that address; without an address it does nothing.
class RewardItemSupportProgressionAdjustment : public RewardItem {
 public:
  int32_t m_level = 0;  // only described
  std::string m_progression;

  std::string GetDescriptiveString() const override;
  MIRROWEN_RECORD(RewardItemSupportProgressionAdjustment, RewardItem)
};

// Has no effect.
class RewardItemSupportCurrencySpentAdjustment : public RewardItem {
 public:
  CurrencyId m_currencyType = CurrencyId::None;

  std::string GetDescriptiveString() const override;
  MIRROWEN_RECORD(RewardItemSupportCurrencySpentAdjustment, RewardItem)
};

// Makes the tip jar one that can be bought again, unless it is cooling down.
class RewardItemSupportTipJarInProgress : public RewardItem {
  MIRROWEN_RECORD(RewardItemSupportTipJarInProgress, RewardItem)
};

// What support has left for a player on the backend. It arrives as JSON only.
class SupportGiftsDto : public VeskItem {
 public:
  std::vector<Ref<RewardItem>> m_gifts;
  MIRROWEN_RECORD(SupportGiftsDto, VeskItem)
};

}  // namespace mirrowen

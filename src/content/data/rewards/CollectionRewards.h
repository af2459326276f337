#pragma once

#include "content/data/rewards/RewardItem.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CardDefinition;
class PackDefinition;

// Rewards of the card collection. Those that support sends name cards and packs by id.

class RewardItemCollectionCard : public RewardItem {
 public:
  VeskItemReference<CardDefinition> m_card;
  MIRROWEN_RECORD(RewardItemCollectionCard, RewardItem)
};

// As many copies of the card as it takes to prestige it.
class RewardItemCollectionPrestige : public RewardItem {
 public:
  VeskItemReference<CardDefinition> m_cardToPrestige;
  MIRROWEN_RECORD(RewardItemCollectionPrestige, RewardItem)
};

class RewardItemSupportCollectionPrestige : public RewardItem {
 public:
  std::string m_cardId;
  MIRROWEN_RECORD(RewardItemSupportCollectionPrestige, RewardItem)
};

// A pack of cards, drawn when it is granted and opened later. A reward of several packs is split into rewards
// of one before it is granted.
class AbstractRewardItemCollectionPack : public RewardItem {
 public:
  std::string m_guid;  // by which the opened pack is known; may be empty
  MIRROWEN_RECORD(AbstractRewardItemCollectionPack, RewardItem)

 protected:
  AbstractRewardItemCollectionPack() = default;
};

class RewardItemCollectionPack : public AbstractRewardItemCollectionPack {
 public:
  VeskItemReference<PackDefinition> m_pack;

  std::string GetDescriptiveString() const override;
  std::string GetShortDescriptiveString() const override;
  MIRROWEN_RECORD(RewardItemCollectionPack, AbstractRewardItemCollectionPack)
};

class RewardItemSupportCollectionPack : public AbstractRewardItemCollectionPack {
 public:
  std::string m_packId;
  MIRROWEN_RECORD(RewardItemSupportCollectionPack, AbstractRewardItemCollectionPack)
};

// A pack of exactly these cards.
class RewardItemSupportCollectionCustomCardList : public AbstractRewardItemCollectionPack {
 public:
  std::vector<std::string> m_cardIds;
  MIRROWEN_RECORD(RewardItemSupportCollectionCustomCardList, AbstractRewardItemCollectionPack)
};

}  // namespace mirrowen

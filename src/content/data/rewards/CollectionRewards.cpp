/*
 * Lists the fields of the card collection rewards and words the texts for a pack reward.
 */
#include "content/data/rewards/CollectionRewards.h"

#include "content/data/collection/CardDefinitions.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(RewardItemCollectionCard, FIELD(1, m_card))

MIRROWEN_FIELDS(RewardItemCollectionPrestige, FIELD(1, m_cardToPrestige))

MIRROWEN_FIELDS(RewardItemSupportCollectionPrestige, FIELD(1, m_cardId))

MIRROWEN_FIELDS(AbstractRewardItemCollectionPack, FIELD(1, m_guid))

MIRROWEN_FIELDS(RewardItemCollectionPack, FIELD(1, m_pack))

MIRROWEN_FIELDS(RewardItemSupportCollectionPack, FIELD(1, m_packId))

MIRROWEN_FIELDS(RewardItemSupportCollectionCustomCardList, FIELD(1, m_cardIds))

std::string RewardItemCollectionPack::GetDescriptiveString() const {
  // Uses the row id of the reference, so the text shows an id and not a display name.
  return "Card Pack: " + m_pack.rowId() + " " + amountInMarkup();
}

// The amount is written as a plain number here: a pack with row id gold and amount 2 gives
// "CollectionPack: gold x2".
std::string RewardItemCollectionPack::GetShortDescriptiveString() const {
  return "CollectionPack: " + m_pack.rowId() + " x" + std::to_string(m_rewardAmount);
}

}  // namespace mirrowen

#include "meta/hud/RewardContents.h"

#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/rewards/CollectionRewards.h"
#include "meta/collection/PackDropRates.h"

namespace mirrowen {

COMPONENT_TYPE(RewardContentsButton, Component, (), (Show))

const PackDefinition* RewardContents::PackOf(const RewardItem& reward) {
  if (const auto* pack = dynamic_cast<const RewardItemCollectionPack*>(&reward)) return pack->m_pack.value();
  if (const auto* gift = dynamic_cast<const RewardItemSupportCollectionPack*>(&reward))
    return CMS::collection()->m_packs->GetById(gift->m_packId);
  const auto* config = CMS::collection()->m_config.value();
  const bool isListOfCards = dynamic_cast<const RewardItemSupportCollectionCustomCardList*>(&reward);
  return isListOfCards && config ? config->m_customerSupportPack.value() : nullptr;
}

bool RewardContents::CanShow(const RewardItem& reward) { return PackOf(reward); }

void RewardContents::Show(const RewardItem& reward) {
  if (const PackDefinition* pack = PackOf(reward)) CollectionPackDropRatePopup::ShowPopup(*pack);
}

void RewardContentsButton::SetReward(const RewardItem& reward) {
  m_reward = &reward;
  object().setActive(RewardContents::CanShow(reward));
}

void RewardContentsButton::Show() {
  if (m_reward) RewardContents::Show(*m_reward);
}

}  // namespace mirrowen

/*
 * Opens the popup that tells what a pack or a chest may hold. PackOf and chestIn sort a reward by
 * its dynamic type, and CanShow and Show both rest on them, so they agree on which rewards have
 * something to tell. The button keeps either a reward or, in onPreview, an action that goes before
 * it.
 */
#include "meta/hud/RewardContents.h"

#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "meta/collection/PackDropRates.h"
#include "meta/popups/ChestPopups.h"

namespace mirrowen {

COMPONENT_TYPE(RewardContentsButton, Component, (), (Show))

const PackDefinition* RewardContents::PackOf(const RewardItem& reward) {
  if (const auto* pack = dynamic_cast<const RewardItemCollectionPack*>(&reward)) return pack->m_pack.value();
  if (const auto* gift = dynamic_cast<const RewardItemSupportCollectionPack*>(&reward))
    return CMS::collection()->m_packs->GetById(gift->m_packId);
  // A list of cards names no pack of its own, so the configured support pack stands for it;
  // without a config the result is null.
  const auto* config = CMS::collection()->m_config.value();
  const bool isListOfCards = dynamic_cast<const RewardItemSupportCollectionCustomCardList*>(&reward);
  return isListOfCards && config ? config->m_customerSupportPack.value() : nullptr;
}

static bool isChest(const GameEntityDefinition& item) {
  return ItemDropRatePopup::IsChest(item) || ChoiceChestDetailsPopup::IsChoiceChest(item);
}

// Call it only for an item that passed isChest: whatever fails the first test here is taken for a
// choice chest.
static void showChest(const GameEntityDefinition& chest) {
  if (ItemDropRatePopup::IsChest(chest)) {
    ItemDropRatePopup::ShowPopup(chest);
  } else {
    ChoiceChestDetailsPopup::ShowPopup(chest);
  }
}

// A chest among board items; null for others.
static const GameEntityDefinition* chestIn(const RewardItem& reward) {
  const auto* items = dynamic_cast<const RewardItemGameEntity*>(&reward);
  // Only the first entry is looked at; a chest further back does not count.
  const GameEntityDefinition* item = items && !items->m_items.empty() && items->m_items[0]
                                         ? items->m_items[0]->GetGameEntityDefinition()
                                         : nullptr;
  return item && isChest(*item) ? item : nullptr;
}

bool RewardContents::CanShow(const RewardItem& reward) { return PackOf(reward) || chestIn(reward); }

void RewardContents::Show(const RewardItem& reward) {
  if (const PackDefinition* pack = PackOf(reward)) return CollectionPackDropRatePopup::ShowPopup(*pack);
  if (const GameEntityDefinition* chest = chestIn(reward)) showChest(*chest);
}

void RewardContentsButton::SetReward(const RewardItem& reward) {
  m_reward = &reward;
  // A preview left from an earlier item or caller would otherwise win over the new reward in Show.
  onPreview.clear();
  object().setActive(RewardContents::CanShow(reward));
}

void RewardContentsButton::SetItem(const GameEntityDefinition& item) {
  onPreview.clear();
  // m_reward stays as it was, but Show does not get to it while onPreview has a listener.
  onPreview.add(*this, [chest = Ref(&item)] { showChest(*chest); });
  object().setActive(isChest(item));
}

void RewardContentsButton::Show() {
  if (!onPreview.empty()) return onPreview.raise();
  // The reward is held weakly: once it is gone, a tap does nothing.
  if (m_reward) RewardContents::Show(*m_reward);
}

}  // namespace mirrowen

/*
 * Ties lessons to a card that the player really has. The collection manager picks the card anew at
 * each call, and the finders then look for it in whichever popup is open, so nothing is remembered
 * between the steps of a lesson. For the lesson about golden cards, a pack is put together here
 * and handed over as a free reward.
 */
#include "meta/collection/CardLessons.h"

#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "content/framework/VeskItemUtil.h"
#include "economy/RewardsManager.h"
#include "foundation/Injection.h"
#include "meta/collection/AlbumGallery.h"
#include "meta/collection/AlbumScreens.h"
#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/CollectionManager.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

static CardDefinition* cardFor(CollectionTutorialFindRequirement wanted) {
  // Only FirstWithMultiple asks for a card that is held more than once; other values pass false.
  return Injection::Need<CollectionManager>().GetTutorialCard(
      wanted == CollectionTutorialFindRequirement::FirstWithMultiple);
}

bool CardLessons::CanShowSameCardTwice() {
  return Injection::Need<MoravelUIPopupController>().GetPopupOfType<CollectionPopup>() &&
         cardFor(CollectionTutorialFindRequirement::FirstWithMultiple);
}

SceneObject* CardLessons::FindAlbum(CollectionTutorialFindRequirement wanted) {
  const auto* shelf = Injection::Need<MoravelUIPopupController>().GetPopupOfType<CollectionPopup>();
  const CardDefinition* card = cardFor(wanted);
  if (!shelf || !card) return nullptr;
  for (const auto* album : shelf->object().findAllBelow<CollectionRoomAlbumCoverUI>()) {
    // Rooms are compared by address, so both sides have to point to the same definition.
    if (album->room() == card->m_room.value()) return &album->object();
  }
  return nullptr;
}

SceneObject* CardLessons::FindCard(CollectionTutorialFindRequirement wanted) {
  const auto* album =
      Injection::Need<MoravelUIPopupController>().GetPopupOfType<CollectionCardGalleryPopup>();
  const CardDefinition* card = cardFor(wanted);
  if (!album || !card) return nullptr;
  for (const auto& place : album->places()) {
    // The gallery holds its places weakly, so one that has gone is skipped.
    if (place && place->m_card->card() == card) return &place->object();
  }
  return nullptr;
}

void CardLessons::GivePrestigePack(const std::string& lesson) {
  const PackDefinition* usual = CollectionManager::config()->m_prestigeTutorialPack.value();
  CardDefinition* card = cardFor(CollectionTutorialFindRequirement::FirstWithMultiple);
  if (!usual || !card) return;
  const auto source = make<CardPoolSource>();
  source->m_card.setValue(card);
  const auto drop = make<CardDropDefinition>();
  // With a threshold of 5 and 2 copies collected, the pack holds 3 cards, and opening it reaches
  // the threshold exactly.
  drop->m_numberOfCards =
      card->m_prestigeThreshold - Injection::Need<CollectionManager>().GetCollectedCardCount(*card);
  drop->m_cardPool = {source};
  // Others are given the same pack with its own cards.
  const auto pack = make<PackDefinition>();
  // The copy comes before the new contents, which it would otherwise overwrite. The pack in the
  // config keeps its own cards.
  VeskItemUtil::CopyTo(*usual, *pack);
  pack->m_packContents = {drop};
  const auto reward = make<RewardItemCollectionPack>();
  reward->m_pack.setValue(pack.get());
  Injection::Need<RewardsManager>().ApplyReward(
      ApplyRewardData({reward}, RewardContext::Free(), RewardReasonFree::Tutorial(), lesson));
}

}  // namespace mirrowen

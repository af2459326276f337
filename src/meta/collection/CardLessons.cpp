#include "meta/collection/CardLessons.h"

#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "economy/RewardContext.h"
#include "foundation/Injection.h"
#include "meta/collection/AlbumGallery.h"
#include "meta/collection/AlbumScreens.h"
#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/PackOpening.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

static CardDefinition* cardFor(CollectionTutorialFindRequirement wanted) {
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
    if (place && place->m_card->card() == card) return &place->object();
  }
  return nullptr;
}

void CardLessons::GivePrestigePack() {
  auto& collection = Injection::Need<CollectionManager>();
  const PackDefinition* pack = CollectionManager::config()->m_prestigeTutorialPack.value();
  CardDefinition* card = cardFor(CollectionTutorialFindRequirement::FirstWithMultiple);
  if (!pack || !card) return;
  const int32_t missing = card->m_prestigeThreshold - collection.GetCollectedCardCount(*card);
  collection.AddPack(*pack, std::vector(size_t(missing), card), RewardContext::Free());
  make<OpenPacksQueueItem>()->Start();
}

}  // namespace mirrowen

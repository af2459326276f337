/*
 * Shows the album of one room: its cards and texts in the order of the story, and the prizes for
 * collecting them. SetupForRoom stores the room, which nearly everything else here reads, then
 * builds the rows and refreshes the prizes. The owned cards wait unseen until the popup has
 * finished opening, and then land in turn. While it is open, changes in the collection refresh
 * ownership and prizes without rebuilding the rows. Claiming hands the rewards on to the
 * presenter.
 */
#include "meta/collection/AlbumGallery.h"

#include <algorithm>
#include <utility>

#include "content/data/collection/CardDefinitions.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/Tween.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/Injection.h"
#include "meta/IRewardPresenter.h"
#include "meta/ITutorialManager.h"
#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/RoomPrizeIndicator.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/map/PrizePreview.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "state/progression/StoryProgressionNodeAddress.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

SCREEN_TYPE(CollectionCardPlace, Component, (m_stars, m_card))
SCREEN_TYPE(CollectionCardGallery2CardHolder, Component, (m_first, m_second))
SCREEN_TYPE(CollectionTextGalleryHolder, Component, (m_text))
SCREEN_TYPE(CollectionCardGalleryPopup,
            DefaultSoundsPopupBase,
            (m_roomName,
             m_prizeText,
             m_roomPicture,
             m_rows,
             m_prize,
             m_scrollView,
             m_total,
             m_completion,
             m_roomForPrizes,
             m_prizeRewards,
             m_prizeAnimator,
             m_cardRow,
             m_textRow,
             m_cardShowDelaySeconds),
            (OnClaimRewardButton))

void CollectionCardPlace::SetCard(const CardDefinition& card) {
  // ShowOwned reads the card back from m_card, so it has to come last.
  m_stars->SetupCardDefinitionStars(card.m_rarity.value());
  m_card->SetCard(card);
  ShowOwned();
}

void CollectionCardPlace::ShowOwned() {
  const CardDefinition& card = *m_card->card();
  // A card that has not been collected has its object switched off; one copy is enough to switch
  // it on.
  m_card->object().setActive(Injection::Need<CollectionManager>().GetCollectedCardCount(card) > 0);
  m_card->ShowOwned();
}

// The room is passed by reference and the popup keeps its address, so the definition has to
// outlive both the wait for the popup and the popup itself.
void CollectionCardGalleryPopup::ShowPopup(const RoomDefinition& room) {
  Injection::Need<MoravelUIPopupController>().ShowPopup<CollectionCardGalleryPopup>(
      assetGuid(CollectionManager::config()->m_collectionCardGalleryPopup),
      [&room](CollectionCardGalleryPopup& popup) { popup.SetupForRoom(room); });
}

// Can run again on a popup that is already open. DoCompleteShow won't come a second time then, so
// the cards are shown from here; otherwise they wait for it.
void CollectionCardGalleryPopup::SetupForRoom(const RoomDefinition& room) {
  m_room = &room;
  m_roomName->m_text = Loc::Translate(room.m_roomName);
  m_roomPicture->Show(assetGuid(room.m_roomIconAlbum));
  addRows();
  // Owned cards start unseen, so that showCards can let them land. Those still missing are marked
  // as shown at once.
  for (const auto& place : m_places) place->m_card->SetShown(!place->m_card->object().activeSelf());
  auto& collection = Injection::Need<CollectionManager>();
  collection.onChange.set(*this, [this] {
    for (const auto& place : m_places) place->ShowOwned();
    SetRewardStates();
    if (!hasPrizes()) closeRoomForPrizes();
  });
  m_completion->onInfo.set(*this, [this] { leadToPrize(); });
  // Must run before hasPrizes is asked, which goes by whether the two indicators are active, and
  // this is what brings them up to date.
  SetRewardStates();
  m_roomForPrizes->setActive(hasPrizes());
  // Asked for twice, by a quick finger.
  if (isShown()) showCards();
}

bool CollectionCardGalleryPopup::hasPrizes() const {
  return m_total->object().activeSelf() || m_completion->object().activeSelf();
}

// The last one has just been taken: the cards move up to the title.
void CollectionCardGalleryPopup::closeRoomForPrizes() {
  auto* room = m_roomForPrizes->find<LayoutElement>();
  // Starts from the present height, so a further change after the room has closed only moves it
  // from 0 to 0.
  tweenValue(object().world(), *room, room->m_preferredHeight, 0.f, 0.3f, [room](float height) {
    room->m_preferredHeight = height;
  });
}

// It stands below the cards.
void CollectionCardGalleryPopup::leadToPrize() { tweenScroll(*m_scrollView, {0, 0}, 0.5f); }

// A text ends the row before it.
void CollectionCardGalleryPopup::addRows() {
  // Walks over a copy, since destroying a row may alter the list of children.
  for (const auto& row : std::vector(m_rows->children())) row->destroy();
  // The places belonged to the rows just destroyed, so they must not be kept.
  m_places.clear();
  struct Entry {
    StoryProgressionNodeAddress place;
    const CardDefinition* card;
    const RoomText* text;
  };
  // Each entry carries either a card or a text, and the other pointer is null; the loop below
  // tells them apart by that.
  std::vector<Entry> entries;
  for (const auto& card : m_room->roomCards())
    entries.push_back({StoryProgressionNodeAddress(card->m_storyTask), card.get(), nullptr});
  for (const auto& text : m_room->m_roomTexts) {
    if (text) entries.push_back({StoryProgressionNodeAddress(text->m_storyTask), nullptr, text.get()});
  }
  // Being stable matters for entries at the same point of the story: cards were added first, so
  // they stay in front of a text there, and cards keep their own order.
  std::ranges::stable_sort(entries,
                           [](const Entry& a, const Entry& b) { return std::is_lt(a.place <=> b.place); });
  // The unused second half of the latest card row, if there is one. Cards A, B, C, a text and then
  // D give the rows A B, C alone, the text, and D alone: the text clears it, so D can't slip in
  // beside C above the text.
  CollectionCardPlace* free = nullptr;
  for (const Entry& entry : entries) {
    if (entry.text) {
      m_textRow.instantiate(*m_rows)->m_text->m_text = Loc::Translate(entry.text->m_text);
      free = nullptr;
      continue;
    }
    // Takes the free half and clears it in one step, so a third card starts a new row.
    CollectionCardPlace* place = std::exchange(free, nullptr);
    if (place) {
      place->object().setActive(true);
    } else {
      const auto* row = m_cardRow.instantiate(*m_rows);
      place = row->m_first.get();
      free = row->m_second.get();
      // Stays off until a card takes it, so an odd card stands without an empty neighbour.
      free->object().setActive(false);
    }
    place->SetCard(*entry.card);
    m_places.emplace_back(place);
  }
}

void CollectionCardGalleryPopup::SetRewardStates() {
  using Kind = RoomPrize::Kind;
  // Only the album prize is laid out in full here. The two indicators look up their own state from
  // the room and the kind.
  const RoomPrize prize = Injection::Need<CollectionManager>().GetPrize(*m_room, Kind::Album);
  m_total->Show(*m_room, Kind::CardTotal);
  m_completion->Show(*m_room, Kind::Album);
  m_prize->setActive(prize.rewards);
  if (!prize.rewards) return;
  m_prizeAnimator->setBool("isRewardAvailable", prize.isReady());
  m_prizeAnimator->setBool("isRewardPrestige", prize.isForGold);
  m_prizeText->object().setActive(!prize.isReady());
  // Names the cards still missing: with 7 of 9 collected, it says 2. The label is hidden once the
  // prize is ready.
  m_prizeText->m_text = Loc::TranslateWithReplacement("ui-collection-popup-gallery-decorationrewardcardsleft",
                                                      "0",
                                                      std::to_string(prize.total - prize.count));
  // A scene is seen when it plays.
  Rewards shown = *prize.rewards;
  std::erase_if(shown, [](const auto& reward) { return dynamic_cast<RewardItemCutscene*>(reward.get()); });
  m_prizeRewards->SetRewards(shown);
  // Cells are matched to rewards by index. That holds because the scenes were taken out of the
  // copy before it was given to the display, not afterwards.
  for (size_t i = 0; i < m_prizeRewards->cells().size(); ++i) {
    // Asks about this single reward, so that only the cell of a decoration gets a preview button.
    const ShopItemDefinitionUpgradeOption* decoration = townPrizeAmong({shown[i]});
    if (!decoration) continue;
    m_prizeRewards->cells()[i]->find<RewardImageDisplay>()->AddCollectionRewardPreviewButton(
        *this, [this, decoration] { PreviewMetaReward(*decoration); });
  }
}

void CollectionCardGalleryPopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  // Reported only once the popup is fully open, not when it is merely asked for.
  Injection::Need<CollectionManager>().AcknowledgeRoomUnlock(*m_room);
  showCards();
}

// They land one after the other, and can be tapped from then on.
void CollectionCardGalleryPopup::showCards() {
  // Only owned cards add to the wait, so missing ones leave no gap in the rhythm. With a step of
  // 0.1 and owned, missing, owned, the waits are 0, 0.1 and 0.1.
  float delay = 0;
  for (const auto& place : m_places) {
    CollectionCardUIElement* card = place->m_card.get();
    tweenWait(object().world(), *card, delay)->completed.add(*card, [card] {
      card->SetShown(true);
      card->m_buttonEnabled = true;
    });
    if (card->object().activeSelf()) delay += m_cardShowDelaySeconds;
  }
  // Whoever has filled the album sees all of it, and then what that brings.
  constexpr float Look = 0.6f;
  const bool isReady =
      Injection::Need<CollectionManager>().GetPrize(*m_room, RoomPrize::Kind::Album).isReady();
  // Remembers the state of this showing and leads only when the prize has become ready since the
  // last one. If it is not ready now, that is remembered too, and a later showing may lead again.
  if (std::exchange(m_hasLed, isReady) || !isReady) return;
  // Compared again after the wait: if the player has scrolled in the meantime, the view is not
  // pulled away.
  const float place = m_scrollView->normalizedPosition().y;
  tweenWait(object().world(), *m_scrollView, delay + Look)->completed.add(*this, [this, place] {
    // A lesson may point at one of the cards.
    const bool isFree = !Injection::Need<ITutorialManager>().hasActiveTutorial();
    if (isFree && m_scrollView->normalizedPosition().y == place) leadToPrize();
  });
}

void CollectionCardGalleryPopup::DoCompleteClose() {
  DefaultSoundsPopupBase::DoCompleteClose();
  // This popup marks the cards as seen only after it has closed, not while they are being looked
  // at.
  Injection::Need<CollectionManager>().SetAllSeenInAlbum(*m_room);
}

void CollectionCardGalleryPopup::OnClaimRewardButton() {
  auto& collection = Injection::Need<CollectionManager>();
  // Fetched before claiming, because the claim can change what GetPrize answers, while the rewards
  // are still needed below.
  const RoomPrize prize = collection.GetPrize(*m_room, RoomPrize::Kind::Album);
  const auto flights = collection.ClaimPrize(*m_room, RoomPrize::Kind::Album, &m_prizeRewards->object());
  // Without flights there is nothing to present, and the rewards are not touched.
  if (!flights) return;
  // A decoration gets a further step in the same sequence, which shows it in town.
  if (const ShopItemDefinitionUpgradeOption* decoration = townPrizeAmong(*prize.rewards))
    flights->Add(make<PrizeInTown>(*decoration, "CollectionPrize"));
  Injection::Need<IRewardPresenter>().Play(flights);
}

// The decoration among the prizes stands in town for as long as the player looks at it.
void CollectionCardGalleryPopup::PreviewMetaReward(const ShopItemDefinitionUpgradeOption& decoration) {
  auto data =
      MetaItemPreviewData::Of(decoration,
                              assetGuid(CollectionManager::config()->m_collectionMetaRewardPreviewPopup),
                              "CollectionPreview");
  data.isPremium = true;
  data.forceShowTooltip = true;
  // Held by the popup, so the preview outlives this call. Another preview takes the place of the
  // former one.
  m_preview = make<PrizePreview>();
  m_preview->show(data);
}

}  // namespace mirrowen

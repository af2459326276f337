/*
 * Shows what came out of packs that were just opened, in two popups: one goes pack by pack and
 * adds the albums' prizes, the other has each card once, the best first. Both take a list of
 * OpenedPack in Initialise, which fills them with hidden cards; DoCompleteShow then reveals these
 * one by one, so Initialise has to come first. The states of the cards are those recorded in the
 * list, but prizes are read from CollectionManager as they are now, so the packs must have been
 * opened there before.
 */
#include "meta/collection/PackHistory.h"

#include <algorithm>
#include <map>

#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/collection/PackDefinitions.h"
#include "engine/Tween.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "meta/characters/RecolorItem.h"
#include "meta/collection/AlbumScreens.h"
#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/RoomPrizeIndicator.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(CollectionPackHistoryPackElement, Component, (m_stars))
SCREEN_TYPE(CollectionCardUIElementPackHistory, Component, (m_card, m_overlay, m_points))
SCREEN_TYPE(CollectionPackRewardHistoryPopup,
            DefaultSoundsPopupBase,
            (m_cards,
             m_milestones,
             m_pointsWrapper,
             m_points,
             m_pack,
             m_card,
             m_total,
             m_completion,
             m_cardShowDelaySeconds))
SCREEN_TYPE(CollectionPackRewardSummaryPopup,
            DefaultSoundsPopupBase,
            (m_albums, m_cards, m_pointsWrapper, m_points, m_cover, m_card, m_cardShowDelaySeconds),
            (OnPullHistoryButton))

using State = PackCard::State;

void ColourPack(const SceneObject& look, const PackDefinition& pack) {
  auto* colours = look.findBelow<RecolorItem>();
  // A pack without a palette gets a default one instead of being skipped: the opening popup
  // recolours the same object for pack after pack, which would otherwise keep the colours of the
  // one before.
  const Ref<ColorPalette> own = pack.m_colourPalette ? pack.m_colourPalette : make<ColorPalette>();
  if (colours) colours->GenerateColoursAndInitialise(*own);
}

static void clear(const SceneObject& list) {
  for (const auto& child : std::vector(list.children())) child->destroy();
}

// The cards come one after the other.
static void showOneByOne(const SceneObject& list, float delay) {
  float start = 0;
  // All waits start now and differ in length: with a delay of 0.1, three cards appear after 0, 0.1
  // and 0.2 seconds.
  for (auto* card : list.findAllBelow<CollectionCardUIElement>()) {
    tweenWait(list.world(), *card, start)->completed.add(*card, [card] { card->SetShown(true); });
    start += delay;
  }
}

static void showPoints(const std::vector<OpenedPack>& packs, SceneObject& wrapper, Label& label) {
  int32_t points = 0;
  for (const OpenedPack& opened : packs) points += opened.points();
  wrapper.setActive(points > 0);
  label.m_text = "+" + std::to_string(points);
}

void CollectionPackHistoryPackElement::SetPackIcon(const PackDefinition& pack) {
  ColourPack(object(), pack);
  m_stars->SetupCardDefinitionStars(pack.m_uiRarity.value());
}

void CollectionCardUIElementPackHistory::SetCard(const PackCard& drawn) {
  m_card->SetCard(*drawn.card);
  // The card is complete in both states: with Prestige this copy did it, with Duplicate it was so
  // already.
  m_card->SetCount(drawn.count, drawn.state == State::Prestige || drawn.state == State::Duplicate);
  m_card->SetShown(false);
  m_overlay->setActive(drawn.state == State::Duplicate);
  m_points->m_text = "+" + std::to_string(drawn.points);
}

void CollectionPackRewardHistoryPopup::Initialise(const std::vector<OpenedPack>& packs) {
  clear(*m_cards);
  for (const OpenedPack& opened : packs) {
    // Packs and cards are siblings in one list, so the order of creation puts each pack before its
    // own cards. A pack that content has lost leaves only its cards.
    auto* pack = m_pack.instantiate(*m_cards);
    if (opened.pack) pack->SetPackIcon(*opened.pack);
    for (const PackCard& drawn : opened.cards) m_card.instantiate(*m_cards)->SetCard(drawn);
  }
  showMilestones(packs);
  showPoints(packs, *m_pointsWrapper, *m_points);
}

// Of every album that a card has joined, in the order of the cards.
void CollectionPackRewardHistoryPopup::showMilestones(const std::vector<OpenedPack>& packs) {
  std::vector<std::pair<const RoomDefinition*, bool>>
      rooms;  // and whether it has become fuller, or more golden
  for (const OpenedPack& opened : packs) {
    for (const PackCard& drawn : opened.cards) {
      const RoomDefinition* room = drawn.card->m_room.value();
      if (!room || drawn.state == State::Duplicate) continue;
      auto known = std::ranges::find(rooms, room, &std::pair<const RoomDefinition*, bool>::first);
      if (known == rooms.end()) known = rooms.insert(rooms.end(), {room, false});
      // New and Prestige can move the album prize on, while Normal only adds a copy. Once true it
      // stays so: a New and then a Normal card of one room still bring up both kinds of prize.
      known->second |= drawn.state != State::Normal;
    }
  }
  SceneObject& list = m_milestones->find<ScrollView>()->m_content->object();
  clear(list);
  bool isAnyShown = false;
  // Once all prizes of a kind are taken, rewards is null and there is no indicator. Each ready one
  // moves to the very front, so of two ready ones the later stands first.
  const auto show =
      [&](const TemplateOf<RoomPrizeIndicator>& look, const RoomDefinition& room, RoomPrize::Kind kind) {
        const RoomPrize prize = Injection::Need<CollectionManager>().GetPrize(room, kind);
        if (!prize.rewards) return;
        auto* indicator = look.instantiate(list);
        indicator->Show(room, kind);
        indicator->ShowRoom();
        // Its note would end at the list's edge.
        indicator->onInfo.add(*this, [this, indicator] {
          const auto corners = needRect(indicator->object()).worldCorners();
          SceneObject& note = indicator->m_tooltip->object();
          // The position is set after the change of parent and in world coordinates, so the new
          // parent's own place doesn't shift it.
          note.setParent(object());
          note.setWorldPosition((corners[1] + corners[2]) * 0.5f);
        });
        indicator->onClaimed.add(*this, [this](const Rewards& prize) { onClaimed.raise(prize); });
        isAnyShown = true;
        // What can be had comes first.
        if (prize.isReady()) indicator->object().setSiblingIndex(0);
      };
  for (const auto& [room, isFuller] : rooms) {
    show(m_total, *room, RoomPrize::Kind::CardTotal);
    if (isFuller) show(m_completion, *room, RoomPrize::Kind::Album);
  }
  m_milestones->setActive(isAnyShown);
}

void CollectionPackRewardHistoryPopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  showOneByOne(*m_cards, m_cardShowDelaySeconds);
}

void CollectionPackRewardSummaryPopup::Initialise(const std::vector<OpenedPack>& packs) {
  m_packs = packs;
  clear(*m_albums);
  clear(*m_cards);
  std::vector<const CardDefinition*> cards;
  std::vector<const RoomDefinition*> rooms;
  const auto addOnce = [](auto& list, const auto* one) {
    if (one && !contains(list, one)) list.push_back(one);
  };
  const auto& collection = Injection::Need<CollectionManager>();
  for (const OpenedPack& opened : packs) {
    for (const PackCard& drawn : opened.cards) {
      if (drawn.state == State::Duplicate) continue;
      addOnce(cards, drawn.card);
      const RoomDefinition* room = drawn.card->m_room.value();
      // Asked as of now, so a prize that was ready before these packs brings its album up as well.
      if (room && collection.HasPrize(*room)) addOnce(rooms, room);
    }
  }
  const auto worth = [&](const CardDefinition* card) {
    const RarityDefinition* rarity = card->m_rarity.value();
    // A pair compares its first part first, so a prestiged card with 1 star comes before a plain
    // one with 3. The sort is stable: equals keep the order in which they were drawn. No rarity
    // counts as 0 stars.
    return std::pair(collection.IsCardPrestiged(*card), rarity ? rarity->m_uiStarCount : 0);
  };
  std::ranges::stable_sort(cards, std::greater(), worth);
  for (const RoomDefinition* room : rooms) m_cover.instantiate(*m_albums)->Initialise(*room);
  for (const CardDefinition* definition : cards) {
    auto* card = m_card.instantiate(*m_cards);
    card->SetCard(*definition);
    card->SetCount(collection.GetCollectedCardCount(*definition), collection.IsCardPrestiged(*definition));
    card->SetShown(false);
  }
  showPoints(packs, *m_pointsWrapper, *m_points);
}

void CollectionPackRewardSummaryPopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  showOneByOne(*m_cards, m_cardShowDelaySeconds);
}

void CollectionPackRewardSummaryPopup::OnPullHistoryButton() {
  // The list is captured by value, so the history can be filled even if this popup is gone by
  // then.
  Injection::Need<MoravelUIPopupController>().ShowPopup<CollectionPackRewardHistoryPopup>(
      assetGuid(CollectionManager::config()->m_packRewardHistoryPopup),
      [packs = m_packs](CollectionPackRewardHistoryPopup& popup) { popup.Initialise(packs); });
}

}  // namespace mirrowen

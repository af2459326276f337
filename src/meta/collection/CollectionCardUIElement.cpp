/*
 * Shows one collection card: its picture, room icon, stamp, stars and a bar of copies towards the
 * prestige threshold. SetCard has to come first, because the counting methods and the button read
 * the card it stores. ShowOwned then takes the numbers from CollectionManager, while CountUp plays
 * the arrival of one more copy. A tap opens the info popup and marks the card as seen.
 */
#include "meta/collection/CollectionCardUIElement.h"

#include <algorithm>

#include "content/data/collection/CardDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/ProgressBar.h"
#include "foundation/Injection.h"
#include "meta/chat/ChatNodeInstances.h"
#include "meta/collection/CollectionCardInfoPopup.h"
#include "meta/collection/CollectionManager.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

SCREEN_TYPE(CollectionRarityStarUI, Component, ())
SCREEN_TYPE(
    CollectionCardUIElement,
    Component,
    (m_buttonEnabled, m_picture, m_room, m_field, m_stars, m_count, m_bar, m_barNew, m_new, m_animator),
    (OnButton))

void CollectionRarityStarUI::SetupCardDefinitionStars(const RarityDefinition* rarity) {
  // A rarity of two stars over five children leaves children 0 and 1 active and switches the other
  // three off.
  const auto& stars = object().children();
  for (size_t i = 0; i < stars.size(); ++i) stars[i]->setActive(rarity && int32_t(i) < rarity->m_uiStarCount);
}

const char* CollectionRarityStarUI::StampStyle(const RarityDefinition* rarity) {
  const int32_t stars = rarity ? rarity->m_uiStarCount : 0;
  return stars > 2 ? "stampRare" : stars > 1 ? "stampFine" : "stamp";
}

void CollectionCardUIElement::SetCard(const CardDefinition& card) {
  m_card = &card;
  const RarityDefinition* rarity = card.m_rarity.value();
  const RoomDefinition* room = card.m_room.value();
  // Set before Show, so that a picture drawn during that call would still find its handler.
  m_picture->onDrawn.set(*this, [](const SceneObject& drawn) {
    if (auto* moment = drawn.findBelow<ChatNodeTemplateInstance>()) moment->ShowCardLayout();
  });
  m_picture->Show(assetGuid(card.m_cardTemplate));
  if (room) m_room->Show(assetGuid(room->m_roomIconCard));
  m_field->m_style = CollectionRarityStarUI::StampStyle(rarity);
  m_stars->SetupCardDefinitionStars(rarity);
  if (rarity) m_barNew->m_color = rarity->m_progressBarColour;
}

void CollectionCardUIElement::ShowOwned() {
  const auto& collection = Injection::Need<CollectionManager>();
  SetCount(collection.GetCollectedCardCount(*m_card), collection.IsCardPrestiged(*m_card));
  m_new->setActive(collection.IsNewUnseenCard(*m_card));
}

float CollectionCardUIElement::partOf(int32_t copies) const {
  // A threshold below 1 is raised to 1 to keep the division sound. With a threshold of 4, 3 copies
  // give 0.75 and 9 give 1.
  return std::min(float(copies) / float(std::max(m_card->m_prestigeThreshold, 1)), 1.f);
}

void CollectionCardUIElement::showCount(int32_t copies) {
  const int32_t needed = std::max(m_card->m_prestigeThreshold, 1);
  m_count->m_text = std::to_string(std::min(copies, needed)) + "/" + std::to_string(needed);
}

void CollectionCardUIElement::SetCount(int32_t copies, bool isPrestiged) {
  // However it has become gold.
  if (isPrestiged) copies = m_card->m_prestigeThreshold;
  showCount(copies);
  m_bar->m_value = m_barNew->m_value = partOf(copies);
  const RarityDefinition* rarity = m_card->m_rarity.value();
  m_bar->m_fillStyle = isPrestiged ? "fillSun" : "fillTinted";
  m_bar->m_color = isPrestiged || !rarity ? Color{1, 1, 1, 1} : rarity->m_progressBarAnimColour;
  m_animator->setBool("isPrestige", isPrestiged);
}

void CollectionCardUIElement::CountUp(int32_t copies) {
  // Begins one copy back and not gold, even if this copy completes the card. With a threshold of 4
  // and 3 copies, m_barNew grows from 0.5 to 0.75 while m_bar stays at 0.5, and the label changes
  // from 2/4 to 3/4 when the tween is done.
  SetCount(copies - 1, false);
  const auto growing = tweenMember(object().world(), *m_barNew, m_barNew->m_value, partOf(copies), 0.3f);
  growing->delay(0.15f);
  growing->completed.add(*this, [this, copies] { showCount(copies); });
}

void CollectionCardUIElement::SetShown(bool isShown) { m_animator->setBool("Show", isShown); }

void CollectionCardUIElement::OnButton() {
  if (!m_buttonEnabled) return;
  CollectionCardInfoPopup::ShowPopup(*m_card);
  Injection::Need<CollectionManager>().SetCardSeenInAlbum(*m_card);
}

}  // namespace mirrowen

#include "meta/collection/CollectionCardUIElement.h"

#include "content/data/collection/CardDefinitions.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/ProgressBar.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(CollectionCardUIElement,
               Component,
               (m_picture, m_room, m_field, m_stars, m_count, m_bar, m_animator))

void CollectionCardUIElement::SetCard(const CardDefinition& card) {
  m_card = &card;
  const RarityDefinition* rarity = card.m_rarity.value();
  const RoomDefinition* room = card.m_room.value();
  const int32_t stars = rarity ? rarity->m_uiStarCount : 0;
  if (m_picture) m_picture->Show(assetGuid(card.m_cardTemplate));
  if (m_room && room) m_room->Show(assetGuid(room->m_roomIconCard));
  if (m_field) m_field->m_style = stars > 2 ? "stampRare" : stars > 1 ? "stampFine" : "stamp";
  for (size_t i = 0; m_stars && i < m_stars->children().size(); ++i)
    m_stars->children()[i]->setActive(int32_t(i) < stars);
}

void CollectionCardUIElement::SetCount(int32_t copies, bool isPrestiged) {
  const int32_t needed = m_card ? std::max(m_card->m_prestigeThreshold, 1) : 1;
  copies = std::min(copies, needed);
  if (m_count) m_count->m_text = std::to_string(copies) + "/" + std::to_string(needed);
  if (m_bar) m_bar->m_value = float(copies) / float(needed);
  if (m_animator) m_animator->setBool("isPrestige", isPrestiged);
}

}  // namespace mirrowen

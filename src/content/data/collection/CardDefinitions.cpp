/*
 * Gives the members of the card collection records their field numbers and finds the cards that
 * belong to a rarity or a room. Both lookups share one search that climbs from the row to its
 * database, filters the cards there and keeps the result in the row's own cache.
 */
#include "content/data/collection/CardDefinitions.h"

#include "content/data/collection/CollectionDatabase.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(RarityDefinition,
                FIELD(3, m_uiStarCount),
                FIELD(1, m_duplicatePointValue),
                FIELD(2, m_duplicatePointCost),
                FIELD(4, m_progressBarColour),
                FIELD(5, m_progressBarAnimColour))

MIRROWEN_FIELDS(CardDefinition,
                FIELD(1, m_cardTemplate),
                FIELD(5, m_storyTask),
                FIELD(2, m_rarity),
                FIELD(3, m_room),
                FIELD(4, m_prestigeThreshold))

MIRROWEN_FIELDS(RoomText, FIELD(0, m_storyTask), FIELD(1, m_text))

MIRROWEN_FIELDS(RoomTotalCardReward,
                FIELD(0, m_cardTotalRequired),
                FIELD(1, m_reward).of(RewardItemInheritance))

MIRROWEN_FIELDS(RoomDefinition,
                FIELD(1, m_unlockConditions).of(DataConditionInheritance),
                FIELD(3, m_roomIconAlbum),
                FIELD(5, m_roomIconCard),
                FIELD(12, m_roomIconMilestone),
                FIELD(4, m_roomName),
                FIELD(6, m_completeReward).of(RewardItemInheritance),
                FIELD(8, m_prestigeReward).of(RewardItemInheritance),
                FIELD(11, m_cardTotalRewards),
                FIELD(10, m_roomTexts))

using Cards = std::vector<Ref<CardDefinition>>;

// The cards of the row's own database that refer to it by `reference`; searched once, until the content
// changes.
template <class Row>
static const Cards& cardsOf(const Row& row,
                            VeskItemReference<Row> CardDefinition::*reference,
                            std::optional<Cards>& cache) {
  // Tests whether a list is stored, not whether it has entries, so a row without cards is not
  // searched again.
  if (cache) return *cache;
  // Stored before the search, so the early return below also caches an empty list. Ask only once
  // the row stands in its database.
  Cards& cards = cache.emplace();
  const VeskIdentifiedItem* table = row.parent();
  // The row's parent is its table and the table's parent the database. The cast gives null if that
  // parent is of another type.
  const auto* database = table ? dynamic_cast<const CollectionDatabase*>(table->parent()) : nullptr;
  if (!database) return cards;
  for (CardDefinition& card : *database->m_cards) {
    // Compares addresses, not ids: only a card whose reference resolves to this very object
    // counts, not one that points to an equal copy.
    if ((card.*reference).value() == &row) cards.emplace_back(&card);
  }
  return cards;
}

// The first call fills m_cardCache even though the method is const, so it is a write where threads
// are concerned.
const Cards& RarityDefinition::rarityCards() const {
  return cardsOf(*this, &CardDefinition::m_rarity, m_cardCache);
}
// Differs from rarityCards only in the member pointer, which makes the search compare each card's
// room.
const Cards& RoomDefinition::roomCards() const {
  return cardsOf(*this, &CardDefinition::m_room, m_cardCache);
}

}  // namespace mirrowen

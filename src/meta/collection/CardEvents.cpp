/*
 * Turns cards that a player has just received into analytics events, with one entry for each card
 * and further entries for the album prizes they count towards. Both events are built by the same
 * two helpers; a purchase is treated like a single card that turned golden and brought no points.
 */
#include "meta/collection/CardEvents.h"

#include <algorithm>

#include "foundation/Injection.h"
#include "save/records/economy/CollectionSaveRecords.h"

namespace mirrowen {

using State = PackCard::State;

static CardAnalyticData dataOf(const CardDefinition& card, State state, int32_t points) {
  const RarityDefinition* rarity = card.m_rarity.value();
  // The total is the count at the time of the call, so two copies of one card in the same pack
  // both report the final number.
  return {.roomid = card.m_room.rowId(),
          .cardid = card.id(),
          .rarity = rarity ? rarity->m_uiStarCount : 0,
          .total = Injection::Need<CollectionManager>().GetCollectedCardCount(card),
          .status = state == State::Prestige    ? "Prestige"
                    : state == State::Duplicate ? "Points"
                                                : "Normal",
          .points = points};
}

static void addAlbums(const CardDefinition& card, State state, std::vector<AlbumAnalyticData>& albums) {
  const RoomDefinition* room = card.m_room.value();
  // A duplicate became points, so it moves no album forward.
  if (!room || state == State::Duplicate) return;
  const auto& collection = Injection::Need<CollectionManager>();
  const RoomProgress progress = collection.GetProgress(*room);
  const RoomPrize next = collection.GetPrize(*room, RoomPrize::Kind::CardTotal);
  // Without rewards there is no next step, and next.step must not be used as an index.
  if (next.rewards)
    albums.push_back({room->id(),
                      "CardTotal",
                      progress.copies,
                      next.step,
                      room->m_cardTotalRewards[size_t(next.step)]->m_cardTotalRequired});
  // Step 0 counts different cards and step 1 golden ones. The golden count is told only once the
  // prize for the full album has been taken.
  if (state == State::New) {
    albums.push_back({room->id(), "Unique", progress.owned, 0, progress.cards});
  } else if (state == State::Prestige && collection.HasTakenAlbumPrize(*room)) {
    albums.push_back({room->id(), "Unique", progress.prestiged, 1, progress.cards});
  }
}

CardPackOpenedEvent MakeCardPackOpenedEvent(const PackCollectionHistoryDto& pack,
                                            const std::vector<PackCard>& cards) {
  CardPackOpenedEvent event{.packDefinitionId = pack.m_pack.m_Id, .packInstanceUniqueId = pack.m_guid};
  for (const PackCard& drawn : cards) {
    event.cards.push_back(dataOf(*drawn.card, drawn.state, drawn.points));
    // Entries are added card by card, so two new cards of one room give that room two entries with
    // the same progress.
    addAlbums(*drawn.card, drawn.state, event.albums);
  }
  return event;
}

CardPrestigePurchasedEvent MakeCardPrestigePurchasedEvent(const CardDefinition& card) {
  CardPrestigePurchasedEvent event{.cards = {dataOf(card, State::Prestige, 0)}};
  addAlbums(card, State::Prestige, event.albums);
  return event;
}

}  // namespace mirrowen

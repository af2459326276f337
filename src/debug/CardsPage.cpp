/*
 * Builds the debug page for the card collection: opening packs, going back in the pack history,
 * finishing tutorials, and setting or gilding cards one by one or all together. The page function
 * lists the controls, and their callbacks do the work later, when a tester uses them. For that
 * reason the callbacks fetch the managers again and hold references to the cards and history
 * entries they need. Choices come back as text, so packs and history entries are found again by
 * the text they were listed under.
 */
#include <algorithm>

#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "debug/DebugOptions.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardContext.h"
#include "engine/Hash.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "meta/ITutorialManager.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/PackHistory.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// At once, with all that waited before it. What came out is shown.
static void openPack(const PackDefinition& pack) {
  auto& collection = Injection::Need<CollectionManager>();
  collection.AddPack(pack, RewardContext::Debug());
  // The new pack joins those already waiting, and the loop opens packs until none is left. It
  // relies on OpenPack taking the pack out of the waiting ones.
  std::vector<OpenedPack> opened;
  while (const auto waiting = collection.GetWaitingPack()) opened.push_back(collection.OpenPack(*waiting));
  Injection::Need<MoravelUIPopupController>().ShowPopup<CollectionPackRewardSummaryPopup>(
      guidOfPath("templates/CollectionPackRewardSummaryPopup"),
      [opened](CollectionPackRewardSummaryPopup& popup) { popup.Initialise(opened); });
}

static void setAllCards(int32_t count) {
  for (const CardDefinition& card : *CMS::collection()->m_cards)
    Injection::Need<CollectionManager>().DebugSetCardCount(card, count);
}

// Free, or for the points that it costs.
static void gild(const CardDefinition& card, bool isFree) {
  auto& collection = Injection::Need<CollectionManager>();
  // This comes before the payment, so a card that is already gilded never costs points a second
  // time.
  if (collection.IsCardPrestiged(card)) return;
  const auto cost = float(collection.GetPrestigeCost(card));
  auto& currencies = Injection::Need<CurrencyManager>();
  // Checked before spending, so a card that can't be paid for leaves both the points and the card
  // as they are.
  if (!isFree && !currencies.CanAffordToSpendCurrency(CurrencyId::CollectionPoints, cost)) return;
  if (!isFree) currencies.SpendCurrency(CurrencyId::CollectionPoints, cost, false, "");
  collection.PrestigeCard(card);
}

static void finishLessons() {
  for (const TutorialDefinition* lesson : Injection::Need<CollectionManager>().GetTutorials()) {
    // Empty entries and lessons without an identifier are passed over, as there is nothing to mark
    // as completed.
    const TutorialIdentifier* taught = lesson ? lesson->m_identifier.value() : nullptr;
    if (taught) Injection::Need<ITutorialManager>().SetTutorialCompleted(CmsId(*taught));
  }
}

// Serves as both the label and the key of a history entry, so writeHistory must use it for listing
// and for finding alike.
static std::string describe(const PackCollectionHistoryDto& pack) {
  return toIsoText(pack.m_awardTime) + " " + pack.m_pack.m_Id;
}

// The newest first: whoever tries a pack's rules again goes back a few packs.
static void writeHistory(DebugPage& page) {
  std::vector<Ref<PackCollectionHistoryDto>> packs;
  std::vector<std::string> choices;
  for (const auto& entry : Injection::Need<PlayerModel>().collectionModel.saved().m_collectionHistory) {
    // The history holds records of other kinds too; the cast keeps just the packs.
    if (auto* pack = dynamic_cast<PackCollectionHistoryDto*>(entry.get())) packs.emplace_back(pack);
  }
  std::ranges::reverse(packs);
  for (const auto& pack : packs) choices.push_back(describe(*pack));
  page.choice("DebugTruncateCollectionHistory", "", choices, [packs](const std::string& chosen) {
    // Should two entries read the same, the one nearer the top of the list is taken, which is the
    // later one in the saved history.
    const auto pack = std::ranges::find(packs, chosen, [](const auto& known) { return describe(*known); });
    if (pack != packs.end()) Injection::Need<CollectionManager>().DebugTruncateCollectionHistory(**pack);
  });
}

static void writeCard(DebugPage& page, const Ref<CardDefinition>& card) {
  auto& collection = Injection::Need<CollectionManager>();
  page.number("card-" + card->id(), collection.GetCollectedCardCount(*card), [card](int64_t count) {
    // Clamped while still 64 bits wide, so a huge number can't wrap when narrowed: 12 becomes 7
    // and -3 becomes 0.
    Injection::Need<CollectionManager>().DebugSetCardCount(*card, int32_t(std::clamp<int64_t>(count, 0, 7)));
  });
  // A gilded card keeps its count field but has no gold choice, since gild would do nothing for
  // it.
  if (collection.IsCardPrestiged(*card)) return;
  page.choice("gold-" + card->id(),
              "",
              {"for " + std::to_string(collection.GetPrestigeCost(*card)) + " points"},
              [card](auto&) { gild(*card, false); });
}

void cardsPage(DebugPage& page) {
  auto* collection = Injection::Get<CollectionManager>();
  if (!collection) return;
  std::vector<std::string> packs;
  for (const PackDefinition& pack : *CMS::collection()->m_packs) packs.push_back(pack.id());
  page.choice("OpenPack", "", packs, [](const std::string& id) {
    // The id is looked up anew when chosen; one that is no longer known does nothing.
    if (const PackDefinition* pack = CMS::collection()->m_packs->GetById(id)) openPack(*pack);
  });
  writeHistory(page);
  page.action("MarkTutorialsAsCompleted", finishLessons);
  page.action("AllCardsOnce", [] { setAllCards(1); });
  page.action("AllCardsFourTimes", [] { setAllCards(4); });
  page.action("AllCardsGold", [] {
    // Gilds free of charge, so the points balance neither limits this nor changes.
    for (const CardDefinition& card : *CMS::collection()->m_cards) gild(card, true);
  });
  for (const RoomDefinition& room : *CMS::collection()->m_rooms) {
    const RoomPrize next = collection->GetPrize(room, RoomPrize::Kind::Album);
    page.heading(room.id());
    page.show("Room Complete Reward Collected?", collection->HasTakenAlbumPrize(room) ? "Yes" : "No");
    // Read the other way round: an album prize still to be had means "No", and none left means
    // "Yes".
    page.show("Room Prestige Reward Collected?", next.rewards ? "No" : "Yes");
    for (const Ref<CardDefinition>& card : room.roomCards()) writeCard(page, card);
  }
}

}  // namespace mirrowen

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/PackDefinitions.h"
#include "debug/DebugOptions.h"
#include "economy/RewardContext.h"
#include "engine/Hash.h"
#include "foundation/Injection.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/PackHistory.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// At once, with all that waited before it. What came out is shown.
static void openPack(const PackDefinition& pack) {
  auto& collection = Injection::Need<CollectionManager>();
  collection.AddPack(pack, RewardContext::Debug());
  std::vector<OpenedPack> opened;
  while (const auto waiting = collection.GetWaitingPack()) opened.push_back(collection.OpenPack(*waiting));
  const auto parameters = make<PopupInstanceParameters<CollectionPackRewardSummaryPopup>>();
  parameters->SetupFunction = [opened](CollectionPackRewardSummaryPopup& popup) { popup.Initialise(opened); };
  Injection::Need<MoravelUIPopupController>().ShowPopup<CollectionPackRewardSummaryPopup>(
      guidOfPath("templates/CollectionPackRewardSummaryPopup"), parameters);
}

static void setAllCards(int32_t count) {
  for (const CardDefinition& card : *CMS::collection()->m_cards)
    Injection::Need<CollectionManager>().DebugSetCardCount(card, count);
}

static void gildAllCards() {
  for (const CardDefinition& card : *CMS::collection()->m_cards)
    Injection::Need<CollectionManager>().PrestigeCard(card);
}

void cardsPage(DebugPage& page) {
  auto* collection = Injection::Get<CollectionManager>();
  if (!collection) return;
  std::vector<std::string> packs;
  for (const PackDefinition& pack : *CMS::collection()->m_packs) packs.push_back(pack.id());
  page.choice("OpenPack", "", packs, [](const std::string& id) {
    if (const PackDefinition* pack = CMS::collection()->m_packs->GetById(id)) openPack(*pack);
  });
  page.action("AllCardsOnce", [] { setAllCards(1); });
  page.action("AllCardsFourTimes", [] { setAllCards(4); });
  page.action("AllCardsGold", gildAllCards);
  for (const RoomDefinition& room : *CMS::collection()->m_rooms) {
    const RoomPrize next = collection->GetPrize(room, RoomPrize::Kind::Album);
    page.heading(room.id());
    page.show("Full album's prize", collection->HasTakenAlbumPrize(room) ? "taken" : "not taken");
    page.show("Golden album's prize", next.rewards ? "not taken" : "taken");
    for (const Ref<CardDefinition>& card : room.roomCards()) {
      page.number("card-" + card->id(), collection->GetCollectedCardCount(*card), [card](int64_t count) {
        Injection::Need<CollectionManager>().DebugSetCardCount(*card,
                                                               int32_t(std::clamp<int64_t>(count, 0, 7)));
      });
    }
  }
}

}  // namespace mirrowen

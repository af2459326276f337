/*
 * Keeps the player's collection in the save: copies of cards, the history of packs and the prizes
 * taken in rooms. A pack goes through two stages. AddPack fixes its cards and appends them to the
 * history, and OpenPack later grants them through RewardsManager, whose handlers from
 * addCollectionRewards call back into AddCard; until then the cards don't count as owned. Reads go
 * through cards() and writes through edit(), and onChange tells listeners afterwards. Room
 * progress and prizes are worked out from the copies at each call, so the save holds just what has
 * been claimed.
 */
#include "meta/collection/CollectionManager.h"

#include <algorithm>
#include <map>

#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "economy/RewardsManager.h"
#include "engine/Unicode.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/RandomNumberGenerator.h"
#include "meta/IRewardPresenter.h"
#include "meta/collection/CardEvents.h"
#include "meta/collection/CardPackContentEvaluator.h"
#include "meta/collection/CollectionCardInfoPopup.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "services/WalletEventData.h"
#include "state/TimeUtil.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/features/FeatureModel.h"
#include "state/progression/StoryProgressionNodeAddress.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

namespace {

CardDefinition* cardOf(const CmsId& id) { return CMS::collection()->m_cards->GetById(id); }

// What the save says of a row, or null.
template <class Record>
Record* recordOf(const std::vector<Ref<Record>>& records, CmsId Record::*id, const VeskTableItem& row) {
  // A linear search that steps over null records; the first match wins.
  for (const Ref<Record>& record : records) {
    if (record && (record.get()->*id).Equals(row)) return record.get();
  }
  return nullptr;
}

const CollectionCardDto* recordOf(const CollectionModelDto& model, const CardDefinition& card) {
  return recordOf(model.m_collectionCards, &CollectionCardDto::m_cardDefinition, card);
}

const CollectionRoomDto& recordOf(const CollectionModelDto& model, const RoomDefinition& room) {
  // A room without a record reads as one with default values, so callers need no null check. The
  // object is shared by all such rooms, hence const; writing goes through edit(room).
  static const CollectionRoomDto unknown;
  const auto* known = recordOf(model.m_collectionRooms, &CollectionRoomDto::m_roomDefinition, room);
  return known ? *known : unknown;
}

// Finds the card's record or appends one. The reference is to the record and not to its slot in
// the vector, so it stays good when more cards are appended.
CollectionCardDto& editCard(CollectionModelDto& model, const CardDefinition& card) {
  auto& cards = model.m_collectionCards;
  if (CollectionCardDto* known = recordOf(cards, &CollectionCardDto::m_cardDefinition, card)) return *known;
  cards.push_back(make<CollectionCardDto>());
  cards.back()->m_cardDefinition = CmsId(card);
  return *cards.back();
}

// Older versions have written some rooms twice.
void mergeRooms(std::vector<Ref<CollectionRoomDto>>& rooms) {
  // The first record of a room keeps its place and later ones are folded into it. Flags are joined
  // with or, and the higher mark wins: 10 and 25 become 25, so a prize claimed under either record
  // isn't offered again.
  std::vector<Ref<CollectionRoomDto>> merged;
  // Nulls go first, because the comparison below dereferences both sides.
  std::erase(rooms, nullptr);
  for (const Ref<CollectionRoomDto>& room : rooms) {
    const auto known = std::ranges::find_if(
        merged, [&](const auto& other) { return other->m_roomDefinition == room->m_roomDefinition; });
    if (known == merged.end()) {
      merged.push_back(room);
      continue;
    }
    CollectionRoomDto& kept = **known;
    kept.m_unlockAcknowledged |= room->m_unlockAcknowledged;
    kept.m_completeAcknowledged |= room->m_completeAcknowledged;
    kept.m_prestigeAcknowledged |= room->m_prestigeAcknowledged;
    int32_t& mark = kept.m_cardCountAtHighestCardTotalRewardCollected;
    mark = std::max(mark, room->m_cardCountAtHighestCardTotalRewardCollected);
  }
  rooms = std::move(merged);
}

// Null for a null entry as well as for an entry of another kind, so loops over the history need a
// single test.
Ref<PackCollectionHistoryDto> asPack(const Ref<AbstractCollectionHistoryDto>& entry) {
  return Ref<PackCollectionHistoryDto>(dynamic_cast<PackCollectionHistoryDto*>(entry.get()));
}

// How many packs the player has got since the last one with such a card, and whether there was one.
template <class IsSuch>
std::pair<int32_t, bool> packsWithout(const CollectionModelDto& model, bool onlyWaiting, IsSuch isSuch) {
  // Walks from the newest entry to the oldest and stops at the first pack with a match. If the two
  // newest packs have none and the third has one, the result is {2, true}; with no match at all it
  // is the number of packs looked at, and false. Entries that aren't packs don't count, and
  // neither do opened ones when onlyWaiting is set.
  int32_t count = 0;
  for (size_t i = model.m_collectionHistory.size(); i-- > 0;) {
    const auto pack = asPack(model.m_collectionHistory[i]);
    if (!pack || (onlyWaiting && pack->m_rewardAcknowledged)) continue;
    // An id that the content no longer knows can't be a match.
    const auto holds = [&](const CmsId& id) { return cardOf(id) && isSuch(*cardOf(id)); };
    if (std::ranges::any_of(pack->m_cards, holds)) return {count, true};
    ++count;
  }
  return {count, false};
}

// Where the story and the collection stood, for support.
std::string ModelStateToHash(const CollectionManager& collection) {
  // The result can be read back: the goal padded to three characters, the task to two, then the
  // cards as text at four bits each. Cards follow the order of rooms in the content, so reading
  // one back needs the same content.
  const StoryProgressionNodeAddress story(Injection::Get<PlayerModel>()->CurrentStoryAddress());
  const auto padded = [](std::string text, size_t length) {
    // Pads on the left and cuts nothing: a goal of "12" becomes "#12", while one of four
    // characters stays whole.
    return text.size() < length ? std::string(length - text.size(), '#') + text : text;
  };
  const std::string task = story.task() == "Intro" ? "0" : story.task() == "Outro" ? "99" : story.task();
  std::string bytes;
  bool isFirst = true;
  for (const RoomDefinition& room : *CMS::collection()->m_rooms) {
    for (const Ref<CardDefinition>& card : room.roomCards()) {
      // Three bits are left for the copies, so 7 stands for seven or more.
      const int32_t copies = std::clamp(collection.GetCollectedCardCount(*card), 0, 7);
      const int32_t four = copies | (collection.IsCardPrestiged(*card) ? 8 : 0);
      // Two cards share a byte, the first in its upper half. 3 copies give 3, and 5 copies of a
      // gold card give 5 | 8 = 13, which together make 0x3D. An odd last card leaves the lower
      // half at zero.
      isFirst ? bytes.push_back(char(four << 4)) : void(bytes.back() = char(bytes.back() | four));
      isFirst = !isFirst;
    }
  }
  return padded(story.goal(), 3) + padded(task, 2) + engine::textOf(charactersOf(bytes));
}

void note(CollectionModelDto& model,
          const Ref<AbstractCollectionHistoryDto>& entry,
          const std::vector<const CardDefinition*>& cards,
          const CollectionManager& collection,
          const std::string& guid = {}) {
  // A guid from outside is kept if no entry has it yet; an empty or taken one is replaced by a
  // fresh one. Callers that need the final guid must read it from the entry.
  const bool isTaken = std::ranges::any_of(model.m_collectionHistory,
                                           [&](const auto& known) { return known && known->m_guid == guid; });
  entry->m_guid = guid.empty() || isTaken ? Guid::unique().toString() : guid;
  for (const CardDefinition* card : cards) entry->m_cards.emplace_back(*card);
  entry->m_awardTime = TimeUtil::now();
  // Taken before the entry's own cards are granted. For a pack, OpenPack writes it anew after the
  // grant.
  entry->m_modelStateHash = ModelStateToHash(collection);
  model.m_collectionHistory.push_back(entry);
}

}  // namespace

const CollectionModelDto& CollectionManager::cards() const {
  // Before there is a player, reads see an empty collection. edit() has no such fallback and needs
  // the PlayerModel to be there.
  static const CollectionModelDto none;
  const auto* player = Injection::Get<PlayerModel>();
  return player ? player->collectionModel.saved() : none;
}

CollectionModelDto& CollectionManager::edit() {
  return Injection::Get<PlayerModel>()->collectionModel.edit();
}

// The writing counterpart of recordOf for rooms: a room without a record gets one here, where the
// reader would hand out the shared default.
CollectionRoomDto& CollectionManager::edit(const RoomDefinition& room) {
  auto& rooms = edit().m_collectionRooms;
  if (CollectionRoomDto* known = recordOf(rooms, &CollectionRoomDto::m_roomDefinition, room)) return *known;
  rooms.push_back(make<CollectionRoomDto>());
  rooms.back()->m_roomDefinition = CmsId(room);
  return *rooms.back();
}

void CollectionManager::Initialize() {
  // Checked through the reading side first, so the save isn't opened for editing when there are
  // too few rooms for a duplicate.
  if (cards().m_collectionRooms.size() > 1) mergeRooms(edit().m_collectionRooms);
}

const CollectionFeatureConfigDefinition* CollectionManager::config() {
  return CMS::collection() ? CMS::collection()->m_config.value() : nullptr;
}

bool CollectionManager::IsActive() {
  // The config is tested first, because IsMissingAssets gets it dereferenced.
  return config() && FeatureModel::IsFeatureActive(GameFeature::CollectionFeature) &&
         !IsMissingAssets(*config());
}

bool CollectionManager::HasLearnt(const VeskItemReference<TutorialDefinition>& lesson) {
  // A lesson without a definition or an identifier counts as learnt, so nothing waits for one that
  // can't be completed.
  const TutorialIdentifier* known = lesson.value() ? lesson.value()->m_identifier.value() : nullptr;
  return !known || Injection::Need<ITutorialManager>().IsTutorialCompleted(CmsId(*known));
}

std::vector<TutorialDefinition*> CollectionManager::GetTutorials() const {
  if (!IsActive()) return {};
  // It is about a pack that has a new card for sure, which isn't on offer when there is none.
  const auto& firstSwap = config()->m_duplicatePointToPackTutorial;
  // The lesson is asked about first, which spares the walk over all cards once it is completed.
  const bool hasFirstSwap = !HasLearnt(firstSwap) && CanFindNewCard();
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  const auto* card = popups ? popups->GetPopupOfType<CollectionCardInfoPopup>() : nullptr;
  // Places in the list may be null, so callers have to test each. The swap lesson is null once
  // learnt or when no new card can be found, and the last one is null unless an open card popup
  // says that the player can pay.
  return {config()->m_tutorial.value(),
          config()->m_sameCardMultipleTutorial.value(),
          config()->m_duplicatePointReceivedTutorial.value(),
          config()->m_duplicatePointDirectToStoreTutorial.value(),
          hasFirstSwap ? firstSwap.value() : nullptr,
          card && card->CanPay() ? config()->m_duplicatePointToPrestigeTutorial.value() : nullptr};
}

// ---- Cards

int32_t CollectionManager::GetCollectedCardCount(const CardDefinition& card) const {
  const CollectionCardDto* known = recordOf(cards(), card);
  return known ? known->m_numCollected : 0;
}

bool CollectionManager::IsCardPrestiged(const CardDefinition& card) const {
  const CollectionCardDto* known = recordOf(cards(), card);
  // Either sign is enough. The flag covers a card bought with points while copies were missing;
  // the count covers a threshold that has come down since the save, as when 4 copies meet a
  // threshold lowered from 5 to 4.
  return known && (known->m_isPrestiged || known->m_numCollected >= card.m_prestigeThreshold);
}

bool CollectionManager::IsNewUnseenCard(const CardDefinition& card) const {
  const CollectionCardDto* known = recordOf(cards(), card);
  return known && known->m_numCollected > 0 && !known->m_hasSeenInAlbum;
}

std::vector<CardDefinition*> CollectionManager::GetUncollectedCards() const {
  std::vector<CardDefinition*> missing;
  // Goes over all rooms, locked ones too, and a card in an unopened pack still counts as missing.
  // CanFindNewCard narrows this down.
  for (const RoomDefinition& room : *CMS::collection()->m_rooms) {
    for (const Ref<CardDefinition>& card : room.roomCards()) {
      if (GetCollectedCardCount(*card) == 0) missing.push_back(card.get());
    }
  }
  return missing;
}

bool CollectionManager::CanFindNewCard() const {
  return std::ranges::any_of(GetUncollectedCards(), [this](const CardDefinition* card) {
    // A card that already lies in an unopened pack is as good as found, so it doesn't count here.
    return IsRoomAvailable(*card->m_room.value()) && GetPendingCardCount(*card) == 0;
  });
}

void CollectionManager::SetCardSeenInAlbum(const CardDefinition& card) {
  // Leaves early so that a card already seen causes neither an edit of the save nor an onChange.
  if (!IsNewUnseenCard(card)) return;
  editCard(edit(), card).m_hasSeenInAlbum = true;
  onChange.raise();
}

void CollectionManager::SetAllSeenInAlbum(const RoomDefinition& room) {
  // Listeners hear of the whole room once, and not at all if nothing in it was unseen.
  if (GetProgress(room).unseen == 0) return;
  for (const Ref<CardDefinition>& card : room.roomCards()) {
    if (IsNewUnseenCard(*card)) editCard(edit(), *card).m_hasSeenInAlbum = true;
  }
  onChange.raise();
}

void CollectionManager::AddCard(const CardDefinition& card) {
  // Copies stop at gold. With a threshold of 4 the fourth copy sets the flag and a fifth is
  // dropped here; OpenPack has by then turned that one into points, if its rarity gives some.
  if (IsCardPrestiged(card)) return;
  CollectionCardDto& owned = editCard(edit(), card);
  ++owned.m_numCollected;
  owned.m_isPrestiged = owned.m_numCollected >= card.m_prestigeThreshold;
  onChange.raise();
}

int32_t CollectionManager::GetPrestigeCost(const CardDefinition& card) const {
  const RarityDefinition* rarity = card.m_rarity.value();
  if (IsCardPrestiged(card))
    Log::Error("[CollectionManager] Trying to prestige already-prestiged card! " + card.id());
  if (!rarity || IsCardPrestiged(card)) return 0;
  // The price covers the copies still missing: at 50 points each, with a threshold of 5 and 2
  // owned, it is 3 * 50 = 150.
  return rarity->m_duplicatePointCost * (card.m_prestigeThreshold - GetCollectedCardCount(card));
}

void CollectionManager::PrestigeCard(const CardDefinition& card) {
  if (IsCardPrestiged(card)) return;
  const auto entry = make<PrestigePurchaseCollectionHistoryDto>();
  // The price must be read before the flag is set, since a gold card costs 0 and logs an error. It
  // is noted here, not charged.
  entry->m_price = GetPrestigeCost(card);
  note(edit(), entry, {&card}, *this);
  CollectionCardDto& owned = editCard(edit(), card);
  // At least one copy, because GetUncollectedCards goes by the count and not by the flag; a bought
  // card would otherwise still pass for missing.
  owned.m_numCollected = std::max(owned.m_numCollected, 1);
  owned.m_isPrestiged = true;
  track(MakeCardPrestigePurchasedEvent(card));
  onChange.raise();
}

void CollectionManager::DebugSetCardCount(const CardDefinition& card, int32_t count) {
  CollectionCardDto& owned = editCard(edit(), card);
  owned.m_numCollected = count;
  // Written both ways, so a lower count also takes the gold away again.
  owned.m_isPrestiged = count >= card.m_prestigeThreshold;
  onChange.raise();
}

void CollectionManager::DebugTruncateCollectionHistory(const PackCollectionHistoryDto& first) {
  auto& history = edit().m_collectionHistory;
  // Compared by address, so the argument has to be the entry held in the save; a copy of it is not
  // found and nothing is erased.
  const auto from = std::ranges::find(history, &first, [](const auto& entry) { return entry.get(); });
  const auto countsPacks = [&](const Ref<AbstractPackRuleDefinition>& rule) {
    const auto* unseen = dynamic_cast<const CardUnseenGuaranteeRuleDefinition*>(rule.get());
    return unseen && int32_t(history.size()) > unseen->m_maximumWaitPackCount;
  };
  // The left side is the number of entries about to go. If it exceeds the packs since the last new
  // card, the pack that reset the counter may be among them, and the counter isn't worked out
  // again here. The message matters just when some rule waits for fewer packs than the history
  // holds.
  if (history.end() - from > cards().m_numberOfPacksSinceNewCard && config() &&
      std::ranges::any_of(config()->m_packDropRules, countsPacks))
    Log::Error(
        "[CollectionDebug] Count since new card may not be accurate because this pack was before the most "
        "recent new card. The since-new-card count isn't calculated from pack history at runtime - instead "
        "the count is updated in the save as relevant with each new pack - so the results you see here may "
        "be different.");
  // Takes the given entry and all later ones. The reference passed in may be dead after this.
  history.erase(from, history.end());
  onChange.raise();
}

CardDefinition* CollectionManager::GetTutorialCard(bool withSeveral) const {
  CardDefinition* found = nullptr;
  const auto starsOf = [](const CardDefinition& card) {
    const RarityDefinition* rarity = card.m_rarity.value();
    // A card without a rarity sorts behind all others, so it is picked only if there is nothing
    // better.
    return rarity ? rarity->m_uiStarCount : INT32_MAX;
  };
  for (const RoomDefinition* room : GetAvailableRooms()) {
    for (const Ref<CardDefinition>& card : room->roomCards()) {
      const int32_t copies = GetCollectedCardCount(*card);
      if (copies == 0 || IsCardPrestiged(*card)) continue;
      // With withSeveral the first card that has two or more copies ends the search, and without
      // one the result is null, as found stays unset. Otherwise the card with the fewest stars
      // wins, and a tie stays with the one met first.
      if (withSeveral && copies > 1) return card.get();
      if (!withSeveral && (!found || starsOf(*card) < starsOf(*found))) found = card.get();
    }
  }
  return found;
}

// ---- Packs

void CollectionManager::AddPack(const PackDefinition& pack,
                                const RewardContext& context,
                                const std::string& guid) {
  static const std::vector<Ref<AbstractPackRuleDefinition>> none;
  // Several packs of one grant come at the same moment, and must not be equal.
  int64_t seed = TimeUtil::deviceTime().ticks();
  for (const Ref<AbstractCollectionHistoryDto>& entry : cards().m_collectionHistory) {
    // Goes past the highest seed in the history, also when the device clock has been set back:
    // with 1000 stored and a clock at 990, the new seed is 1001.
    if (const auto drawn = asPack(entry)) seed = std::max(seed, drawn->m_randomSeed + 1);
  }
  RandomNumberGenerator random{uint64_t(seed)};
  // The seed goes into the history next to the cards it has drawn.
  AddPack(pack,
          EvaluateCardPackDrop(pack, random, *this, config() ? config()->m_packDropRules : none),
          context,
          guid,
          seed);
}

// Fixes the cards without giving them: they wait in the history until OpenPack. Rewards that name
// their cards come straight here and skip the draw.
void CollectionManager::AddPack(const PackDefinition& pack,
                                const std::vector<CardDefinition*>& cards,
                                const RewardContext& context,
                                const std::string& guid,
                                int64_t seed) {
  std::string ids;
  for (const CardDefinition* card : cards) ids += " " + card->id();
  Log::MessageRelease("[CollectionManager] Card results from pack " + pack.id() + ":" + ids);
  const auto entry = make<PackCollectionHistoryDto>();
  entry->m_pack = CmsId(pack);
  entry->m_randomSeed = seed;
  entry->m_trackingContext = context.value;
  note(edit(), entry, {cards.begin(), cards.end()}, *this, guid);
  // Logged from the entry, because note may have replaced the guid that was passed in.
  Log::MessageRelease("[RewardsManager] Assigning pack reward guid: " + entry->m_guid);
  onChange.raise();
}

bool CollectionManager::PromisesNewCard(const PackDefinition& pack) const {
  const auto promisesIt = [&](const Ref<AbstractPackRuleDefinition>& rule) {
    const auto* promise = dynamic_cast<const CardUnseenGuaranteeRuleDefinition*>(rule.get());
    // A wait of 0 packs means that the rule is due at once, so a new card is owed in this very
    // pack. A longer wait promises nothing about a single pack.
    return promise && promise->m_maximumWaitPackCount == 0 && promise->DoesRuleApplyToPack(*this, pack);
  };
  return config() && std::ranges::any_of(config()->m_packDropRules, promisesIt);
}

Ref<PackCollectionHistoryDto> CollectionManager::GetWaitingPack() const {
  // New entries go to the end, so this finds the oldest one first and packs are opened in the
  // order they came. It relies on entries of other kinds counting as acknowledged, as one that
  // didn't would end the search with null.
  for (const Ref<AbstractCollectionHistoryDto>& entry : cards().m_collectionHistory) {
    if (entry && !entry->IsRewardAcknowledged()) return asPack(entry);
  }
  return nullptr;
}

std::vector<PackCard> CollectionManager::GetCards(const PackCollectionHistoryDto& pack) const {
  std::vector<PackCard> drawn;
  // Running counts within this pack, so that a card drawn twice is judged the second time with the
  // first already added.
  std::map<const CardDefinition*, int32_t> copies;
  for (const CmsId& id : pack.m_cards) {
    CardDefinition* card = cardOf(id);
    if (!card) continue;  // content has lost it
    // A gold card needs nothing more, so a further copy lies above 0 and becomes a duplicate, even
    // if it was bought with copies missing.
    const int32_t needed = IsCardPrestiged(*card) ? 0 : card->m_prestigeThreshold;
    // emplace leaves an existing count alone, so the number owned is used just for the first of
    // several equal cards.
    int32_t& count = copies.emplace(card, GetCollectedCardCount(*card)).first->second;
    ++count;
    // The later tests override the earlier ones. With a threshold of 3 and 1 owned, three more
    // copies count 2, 3 and 4: Normal, Prestige and Duplicate. With a threshold of 1 a first copy
    // matches both of the last two tests and ends as New.
    PackCard::State state = PackCard::State::Normal;
    if (count > needed) state = PackCard::State::Duplicate;
    if (count == needed) state = PackCard::State::Prestige;
    if (count == 1) state = PackCard::State::New;
    const RarityDefinition* rarity = card->m_rarity.value();
    const bool pays = state == PackCard::State::Duplicate && rarity;
    drawn.push_back({card, state, count, pays ? rarity->m_duplicatePointValue : 0});
  }
  return drawn;
}

int32_t OpenedPack::points() const {
  int32_t sum = 0;
  for (const PackCard& drawn : cards) sum += drawn.points;
  return sum;
}

OpenedPack CollectionManager::OpenPack(PackCollectionHistoryDto& pack) {
  // The argument must be the entry in the save, since opening is recorded on it.
  OpenedPack opened{CMS::collection()->m_packs->GetById(pack.m_pack), {}};
  if (pack.m_rewardAcknowledged) {
    Log::Error("Trying to acknowledge collection record with guid " + pack.m_guid +
               " but it's already acknowledged!");
    // A second opening grants nothing and returns the pack without cards.
    return opened;
  }
  // Has to come before the grant: afterwards the owned counts would include these cards and no
  // first copy would look new.
  opened.cards = GetCards(pack);
  // The player got nothing, but what waits behind this pack must be reached.
  if (opened.cards.empty())
    Log::Error("[CollectionPackRewardPopup] Card pack flow trying to show for pack record " + pack.m_guid +
               " but no cards in pack!! Something has gone horribly wrong, exiting flow early to avoid "
               "softlock. " +
               pack.m_pack.m_Id);
  Rewards rewards;
  // Duplicates are handed over as well; AddCard ignores them once the card is gold.
  for (const PackCard& drawn : opened.cards) {
    const auto card = make<RewardItemCollectionCard>();
    card->m_card.setValue(drawn.card);
    rewards.push_back(card);
  }
  // Points of all duplicates go into one reward: two duplicates worth 10 and 25 give 35.
  if (opened.points() > 0) {
    rewards.push_back(make<RewardItemCollectionPoints>());
    rewards.back()->m_rewardAmount = opened.points();
  }
  // First, so that no listener of the grant can open it again.
  pack.m_rewardAcknowledged = true;
  const bool hasNewCard = std::ranges::count(opened.cards, PackCard::State::New, &PackCard::state) > 0;
  int32_t& packsSinceNewCard = edit().m_numberOfPacksSinceNewCard;
  // This counter runs over opened packs and isn't rebuilt from the history, so each opening must
  // update it.
  packsSinceNewCard = hasNewCard ? 0 : packsSinceNewCard + 1;
  // Lives until the method returns, so it spans both the grant and the event after it.
  const AnalyticsEventGroupScope together;
  Injection::Need<RewardsManager>().ApplyReward(
      ApplyRewardData(rewards,
                      RewardContext::CollectionFeature(),
                      RewardReasonCollectionFeature::CollectionPack(),
                      pack.m_pack.m_Id,
                      pack.m_guid));
  // Replaces the text from the time of the draw with one that includes the cards just given.
  pack.m_modelStateHash = ModelStateToHash(*this);
  track(MakeCardPackOpenedEvent(pack, opened.cards));
  onChange.raise();
  return opened;
}

int32_t CollectionManager::GetPendingCardCount(const CardDefinition& card) const {
  int32_t count = 0;
  for (const Ref<AbstractCollectionHistoryDto>& entry : cards().m_collectionHistory) {
    // Counts copies and not packs: a card that lies twice in one waiting pack adds 2.
    if (entry && !entry->IsRewardAcknowledged())
      count +=
          int32_t(std::ranges::count_if(entry->m_cards, [&](const CmsId& id) { return id.Equals(card); }));
  }
  return count;
}

int32_t CollectionManager::GetPackOpenCountSinceRarityIncludingUnopenedPacks(
    const RarityDefinition& rarity) const {
  const auto isSuch = [&](const CardDefinition& card) { return card.m_rarity.value() == &rarity; };
  // The extra one is the pack about to be drawn. If the last two packs lacked this rarity, the
  // next is number 3; if there has been none at all, it is the number of packs plus one.
  return packsWithout(cards(), false, isSuch).first + 1;
}

int32_t CollectionManager::GetPackOpenCountSinceRoomIncludingUnopenedPacks(const RoomDefinition& room) const {
  const auto isSuch = [&](const CardDefinition& card) { return card.m_room.value() == &room; };
  return packsWithout(cards(), false, isSuch).first + 1;
}

int32_t CollectionManager::GetPackOpenCountSinceNewCardIncludingUnopenedPacks() const {
  const auto isSuch = [this](const CardDefinition& card) { return GetCollectedCardCount(card) == 0; };
  // Opened packs are covered by the counter in the save, so just the waiting ones are walked. A
  // card is new here as long as no copy of it is owned.
  const auto [waiting, isFound] = packsWithout(cards(), true, isSuch);
  return waiting + (isFound ? 1 : cards().m_numberOfPacksSinceNewCard);
}

// ---- Rooms

bool CollectionManager::IsRoomAvailable(const RoomDefinition& room) const {
  return DataConditionalResolver::Instance().Resolve(room.m_unlockConditions, ResolveLogic::All);
}

std::vector<RoomDefinition*> CollectionManager::GetAvailableRooms() const {
  std::vector<RoomDefinition*> rooms;
  for (RoomDefinition& room : *CMS::collection()->m_rooms) {
    if (IsRoomAvailable(room)) rooms.push_back(&room);
  }
  return rooms;
}

bool CollectionManager::HasAcknowledgedRoomUnlock(const RoomDefinition& room) const {
  return recordOf(cards(), room).m_unlockAcknowledged;
}

void CollectionManager::AcknowledgeRoomUnlock(const RoomDefinition& room) {
  if (HasAcknowledgedRoomUnlock(room)) return;
  edit(room).m_unlockAcknowledged = true;
  onChange.raise();
}

void CollectionManager::AcknowledgeAllRoomsUnlock() {
  // Each room that wasn't acknowledged yet raises onChange by itself.
  for (const RoomDefinition* room : GetAvailableRooms()) AcknowledgeRoomUnlock(*room);
}

RoomProgress CollectionManager::GetProgress(const RoomDefinition& room) const {
  RoomProgress progress;
  for (const Ref<CardDefinition>& card : room.roomCards()) {
    const int32_t copies = GetCollectedCardCount(*card);
    const bool isPrestiged = IsCardPrestiged(*card);
    ++progress.cards;
    progress.owned += copies > 0 || isPrestiged;
    progress.prestiged += isPrestiged;
    progress.unseen += IsNewUnseenCard(*card);
    // A gold card counts in full: bought at 1 copy with a threshold of 5 it adds 5, so buying also
    // moves the player towards the card total prizes.
    progress.copies += isPrestiged ? card->m_prestigeThreshold : copies;
  }
  return progress;
}

RoomPrize CollectionManager::GetPrize(const RoomDefinition& room, RoomPrize::Kind kind) const {
  const RoomProgress progress = GetProgress(room);
  const CollectionRoomDto& known = recordOf(cards(), room);
  if (kind == RoomPrize::Kind::Album) {
    // The two album prizes come one after the other: all cards owned, then all cards gold. The
    // second isn't offered before the first is claimed, even when the album is already all gold.
    if (!known.m_completeAcknowledged) return {&room.m_completeReward, progress.owned, progress.cards};
    if (!known.m_prestigeAcknowledged)
      return {&room.m_prestigeReward, progress.prestiged, progress.cards, 1, true};
    return {};
  }
  // Progress is measured from the step before, which expects the steps in rising order. With steps
  // at 5 and 12, the first claimed and 9 copies, the prize shows 9 - 5 = 4 of 12 - 5 = 7, with
  // number 1.
  int32_t before = 0, number = 0;
  for (const Ref<RoomTotalCardReward>& step : room.m_cardTotalRewards) {
    if (step && step->m_cardTotalRequired > known.m_cardCountAtHighestCardTotalRewardCollected)
      return {&step->m_reward, progress.copies - before, step->m_cardTotalRequired - before, number};
    if (step) before = step->m_cardTotalRequired;
    // Null steps are counted too, so the number stays a valid index into m_cardTotalRewards, where
    // ClaimPrize uses it.
    ++number;
  }
  return {};
}

bool CollectionManager::HasTakenAlbumPrize(const RoomDefinition& room) const {
  return recordOf(cards(), room).m_completeAcknowledged;
}

bool CollectionManager::HasPrize(const RoomDefinition& room) const {
  return GetPrize(room, RoomPrize::Kind::Album).isReady() ||
         GetPrize(room, RoomPrize::Kind::CardTotal).isReady();
}

bool CollectionManager::HasNews(const RoomDefinition& room) const {
  // A locked room has no news, even if one of its prizes could be claimed.
  return IsRoomAvailable(room) && (!HasAcknowledgedRoomUnlock(room) || HasPrize(room));
}

bool CollectionManager::HasNews() const {
  if (GetWaitingPack()) return true;
  for (const RoomDefinition& room : *CMS::collection()->m_rooms) {
    if (HasNews(room)) return true;
  }
  return false;
}

Ref<MergerRewardUISequenceQueue> CollectionManager::ClaimPrize(const RoomDefinition& room,
                                                               RoomPrize::Kind kind,
                                                               SceneObject* from) {
  const RoomPrize prize = GetPrize(room, kind);
  if (!prize.isReady()) return nullptr;
  const bool isForCopies = kind == RoomPrize::Kind::CardTotal;
  using Reason = RewardReasonCollectionFeature;
  // The id joins the room and the step, as in "hall_1" for step 1 of a room "hall", which tells
  // the steps of one room apart.
  const ApplyRewardData grant(*prize.rewards,
                              RewardContext::CollectionFeature(),
                              isForCopies ? Reason::CardTotal() : Reason::Unique(),
                              room.id() + "_" + std::to_string(prize.step));
  const GivenRewards given =
      Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(grant, {from}, FlySourceType::UI);
  // The prize is marked as claimed after the grant has gone through, so a refused one can be tried
  // again.
  if (!given.isGiven) return nullptr;
  CollectionRoomDto& known = edit(room);
  // The mark moves to the total of this step, not to the copies owned. With steps at 5 and 12 and
  // 20 copies, the first claim sets it to 5 and the step at 12 is still offered. For the album,
  // the first claim sets the complete flag and the next one the prestige flag.
  if (isForCopies) {
    known.m_cardCountAtHighestCardTotalRewardCollected =
        room.m_cardTotalRewards[size_t(prize.step)]->m_cardTotalRequired;
  } else {
    (known.m_completeAcknowledged ? known.m_prestigeAcknowledged : known.m_completeAcknowledged) = true;
  }
  onChange.raise();
  return given.flight;
}

// ---- Rewards

static const PackDefinition* packOf(const RewardItemCollectionPack& item) { return item.m_pack.value(); }
// These overloads let one template serve both kinds of item. The support kinds carry a plain id
// and look it up in the content, so the result may be null.
static const PackDefinition* packOf(const RewardItemSupportCollectionPack& item) {
  return CMS::collection()->m_packs->GetById(item.m_packId);
}
static const CardDefinition* cardOf(const RewardItemCollectionPrestige& item) {
  return item.m_cardToPrestige.value();
}
static const CardDefinition* cardOf(const RewardItemSupportCollectionPrestige& item) {
  return CMS::collection()->m_cards->GetById(item.m_cardId);
}

static std::vector<CardDefinition*> cardsOf(const RewardItemSupportCollectionCustomCardList& item) {
  std::vector<CardDefinition*> cards;
  for (const std::string& id : item.m_cardIds) {
    // Unknown ids are left out and the rest are still given; a list with no known card at all is
    // held back by the test in addCollectionRewards.
    if (CardDefinition* card = CMS::collection()->m_cards->GetById(id)) cards.push_back(card);
  }
  return cards;
}

template <class T>
static void addPacks(RewardsManager& rewards) {
  // The first function decides whether the item can be given, the second gives it. The second
  // dereferences the pack without a test of its own, so it relies on the first having passed.
  rewards.AddKind<T>([](const T& item, const ApplyRewardData&) { return packOf(item) != nullptr; },
                     [](T& item, const ApplyRewardData& data, WalletEventData& wallet) {
                       const PackDefinition& pack = *packOf(item);
                       // The item's guid goes along, so the history entry can carry the same one
                       // as the reward.
                       Injection::Need<CollectionManager>().AddPack(pack, data.context, item.m_guid);
                       wallet.Add(pack.id(), 1);
                     });
}

template <class T>
static void addPrestige(RewardsManager& rewards) {
  rewards.AddKind<T>([](const T& item, const ApplyRewardData&) { return cardOf(item) != nullptr; },
                     [](T& item, const ApplyRewardData&, WalletEventData&) {
                       // For a card that is already gold this does nothing, and the reward is used
                       // up without a history entry.
                       Injection::Need<CollectionManager>().PrestigeCard(*cardOf(item));
                     });
}

// What the content doesn't know waits for newer one.
void addCollectionRewards(RewardsManager& rewards) {
  addPacks<RewardItemCollectionPack>(rewards);
  addPacks<RewardItemSupportCollectionPack>(rewards);
  addPrestige<RewardItemCollectionPrestige>(rewards);
  addPrestige<RewardItemSupportCollectionPrestige>(rewards);
  // The pack only wraps what support has chosen.
  rewards.AddKind<RewardItemSupportCollectionCustomCardList>(
      [](const RewardItemSupportCollectionCustomCardList& item, const ApplyRewardData&) {
        const auto* config = CollectionManager::config();
        // All three parts are needed: the second function dereferences the config and its pack,
        // and a pack without known cards would open empty.
        return config && config->m_customerSupportPack.value() && !cardsOf(item).empty();
      },
      [](RewardItemSupportCollectionCustomCardList& item, const ApplyRewardData& data, WalletEventData&) {
        const PackDefinition& pack = *CollectionManager::config()->m_customerSupportPack.value();
        Injection::Need<CollectionManager>().AddPack(pack, cardsOf(item), data.context, item.m_guid);
      });
  rewards.AddKind<RewardItemCollectionCard>(
      [](const RewardItemCollectionCard& item, const ApplyRewardData&) {
        return item.m_card.value() != nullptr;
      },
      [](RewardItemCollectionCard& item, const ApplyRewardData&, WalletEventData& wallet) {
        // The way back from OpenPack, which builds one such item per drawn card. The wallet notes
        // a copy even where AddCard drops it because the card is gold.
        Injection::Need<CollectionManager>().AddCard(*item.m_card.value());
        wallet.Add(item.m_card.rowId(), 1);
      });
}

}  // namespace mirrowen

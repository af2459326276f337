/*
 * Checks the rules of the card collection without screens: what a pack holds, what its cards
 * become, and what rooms pay. Gifts go in as rewards and wait as packs in the saved history, where
 * their cards are pending; OpenPack turns them into collected copies, gold or points. Most tests
 * follow that path through the helpers of the fixture and read the result from the manager, some
 * after a restart to see what the save has kept. The tests on luck compare drawn packs with the
 * limits and chances in the content.
 */
#include <cmath>
#include <map>
#include <set>

#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/rewards/CollectionRewards.h"
#include "economy/RewardEvents.h"
#include "foundation/RandomNumberGenerator.h"
#include "meta/collection/CardLessons.h"
#include "meta/collection/CardPackContentEvaluator.h"
#include "meta/collection/CollectionManager.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "support/MetaGame.h"
#include "support/Wish.h"

namespace mirrowen {
namespace {

// The real cards: eight in the market, as many in the deep, which a new player can't reach yet.
class CollectionTest : public MetaGame {
 protected:
  using State = PackCard::State;

  CollectionTest() {
    Injection::Map<IPlayerModel>(player);
    beginStory();
  }
  // On its own because player->Reset() wipes the story too, and a draw depends on which rooms are
  // available.
  void beginStory() { player->progression.SetStoryData({.storyCurrent = "1.Intro"}); }

  // The base call comes first, since the feature and the rewards used below rely on it. The
  // collection pointer belongs to the latest call, so copies of it should not be kept across one.
  void makeManagers() override {
    MetaGame::makeManagers();
    FeatureModel::GetFeature(GameFeature::CollectionFeature)->SetActive(true);
    collection = add<CollectionManager>();
    addCollectionRewards(*rewards);
  }
  static const CardDefinition& card(const char* id) { return *CMS::collection()->m_cards->GetById(id); }
  static const RoomDefinition& room(const char* id) { return *CMS::collection()->m_rooms->GetById(id); }
  // One reward with an amount becomes that many waiting packs. A failed ASSERT_TRUE leaves just
  // this helper, and the test itself runs on.
  void give(const char* pack, int32_t amount = 1) {
    const auto reward = make<RewardItemCollectionPack>();
    reward->m_pack.setValue(CMS::collection()->m_packs->GetById(pack));
    reward->m_rewardAmount = amount;
    ASSERT_TRUE(rewards->ApplyReward(ApplyRewardData({reward}, RewardContext::Gift())));
  }
  // Sends exactly these cards, in this order, as one waiting pack. Ids that the content doesn't
  // know are left out of what GetCards returns.
  void giveCards(const std::vector<std::string>& ids) {
    const auto reward = make<RewardItemSupportCollectionCustomCardList>();
    reward->m_cardIds = ids;
    ASSERT_TRUE(rewards->ApplyReward(ApplyRewardData({reward})));
  }
  // Asks for the next pack after each opening, so the loop ends only because OpenPack takes a pack
  // out of the waiting ones.
  int32_t openAll() {
    int32_t count = 0;
    for (; const auto pack = collection->GetWaitingPack(); ++count) collection->OpenPack(*pack);
    return count;
  }
  // Pairs what a card would become with the number of copies there would be by then, in the order
  // of the draw.
  std::vector<std::pair<State, int32_t>> lookInto(const PackCollectionHistoryDto& pack) const {
    std::vector<std::pair<State, int32_t>> seen;
    for (const PackCard& drawn : collection->GetCards(pack)) seen.emplace_back(drawn.state, drawn.count);
    return seen;
  }

  CollectionManager* collection = nullptr;
};

TEST_F(CollectionTest, APackWaitsInTheSaveAndIsOpenedOnce) {
  give("firstCards");
  EXPECT_EQ(collection->GetPendingCardCount(card("bread")), 2);
  EXPECT_EQ(collection->GetCollectedCardCount(card("bread")), 0);
  EXPECT_EQ(collection->GetPackOpenCountSinceNewCardIncludingUnopenedPacks(), 1);
  restart();
  const Ref<PackCollectionHistoryDto> pack = collection->GetWaitingPack();
  ASSERT_TRUE(pack);
  // The count runs on within the pack: the first loaf is new, the second makes two copies, and the
  // honey-pot is new again.
  EXPECT_EQ(lookInto(*pack),
            (std::vector<std::pair<State, int32_t>>{{State::New, 1}, {State::Normal, 2}, {State::New, 1}}));
  collection->OpenPack(*pack);
  // Opening a pack again must add nothing: bread stays at 2 instead of going to 4.
  collection->OpenPack(*pack);
  EXPECT_EQ(collection->GetCollectedCardCount(card("bread")), 2);
  EXPECT_FALSE(collection->GetWaitingPack());
  restart();
  EXPECT_FALSE(collection->GetWaitingPack());
  EXPECT_EQ(collection->GetCollectedCardCount(card("honey-pot")), 1);
}

// By which support finds it in the save.
TEST_F(CollectionTest, APackKeepsTheNameThatItWasSentWith) {
  const auto reward = make<RewardItemSupportCollectionPack>();
  reward->m_packId = "firstCards";
  reward->m_guid = "sent";
  // The same gift is applied twice. The first keeps the name it came with, and the second gets a
  // fresh one of 36 characters, the length of a GUID with its hyphens.
  for (int i = 0; i < 2; ++i) ASSERT_TRUE(rewards->ApplyReward(ApplyRewardData({reward})));
  const auto& history = player->collectionModel.saved().m_collectionHistory;
  ASSERT_EQ(history.size(), 2u);
  EXPECT_EQ(history[0]->m_guid, "sent");
  EXPECT_EQ(history[1]->m_guid.size(), 36u) << "no two have the same";
  // Truncating takes out the entry that is passed in, so of two just the first is left.
  collection->DebugTruncateCollectionHistory(dynamic_cast<PackCollectionHistoryDto&>(*history[1]));
  ASSERT_EQ(history.size(), 1u);
  EXPECT_EQ(history[0]->m_guid, "sent");
}

TEST_F(CollectionTest, WhatTheSecondPackHoldsIsJudgedAfterTheFirst) {
  // A violin is prestiged with two copies, and pays ten points from then on.
  giveCards({"violin"});
  giveCards({"violin", "violin", "nobody", "bread"});
  // With this opened there is one violin. In the next pack the second copy therefore turns it
  // gold, the third is a duplicate worth ten points, and the collected count stays at 2.
  collection->OpenPack(*collection->GetWaitingPack());
  const Ref<PackCollectionHistoryDto> second = collection->GetWaitingPack();
  EXPECT_EQ(
      lookInto(*second),
      (std::vector<std::pair<State, int32_t>>{{State::Prestige, 2}, {State::Duplicate, 3}, {State::New, 1}}));
  collection->OpenPack(*second);
  EXPECT_EQ(collection->GetCollectedCardCount(card("violin")), 2);
  EXPECT_EQ(balance(CurrencyId::CollectionPoints), 10);
}

TEST_F(CollectionTest, GoldCostsWhatCopiesAreLackingAndPaysLikeAnyOther) {
  collection->AddCard(card("bread"));
  // Twelve points for four lacking copies makes three points a copy.
  EXPECT_EQ(collection->GetPrestigeCost(card("bread")), 12) << "for four copies";
  collection->PrestigeCard(card("bread"));
  // Bread is gold by now, so this further loaf becomes a point instead of a copy.
  giveCards({"bread"});
  openAll();
  EXPECT_EQ(balance(CurrencyId::CollectionPoints), 1);
}

// Small packs have no violins of their own.
TEST_F(CollectionTest, TheSeventhPackWithoutANewCardHasOne) {
  for (const Ref<CardDefinition>& each : room("market").roomCards()) {
    if (each->id() != "violin" && each->id() != "bread") collection->DebugSetCardCount(*each, 1);
  }
  // Bread is new in this pack, so the count of packs without a new card starts over. Three opened
  // and four waiting packs then make seven, and the last must hold the violin, the one market card
  // still missing.
  give("firstCards");
  openAll();
  give("pocketful", 3);
  openAll();
  give("pocketful", 4);
  EXPECT_EQ(collection->GetPendingCardCount(card("violin")), 1);
}

TEST_F(CollectionTest, RoomsPayForCopiesForAllCardsAndForPrestige) {
  // Copies count too: these five cards pass the first total of 4, and the one left over goes
  // towards the next total of 6.
  giveCards({"bread", "bread", "cheese", "lemon", "teapot"});
  openAll();
  const RoomDefinition& market = room("market");
  EXPECT_FALSE(collection->GetPrize(market, RoomPrize::Kind::Album).isReady());
  const RoomPrize first = collection->GetPrize(market, RoomPrize::Kind::CardTotal);
  EXPECT_TRUE(first.isReady());
  EXPECT_EQ(first.total, 4);
  // A claim whose rewards can't be given must leave the prize ready, or the player would lose it.
  // The cast is needed because a prize hands out its rewards as const.
  failToGive(const_cast<Rewards&>(*first.rewards),
             [&] { (void)collection->ClaimPrize(market, RoomPrize::Kind::CardTotal, nullptr); });
  EXPECT_TRUE(collection->GetPrize(market, RoomPrize::Kind::CardTotal).isReady()) << "nothing was given";
  (void)collection->ClaimPrize(market, RoomPrize::Kind::CardTotal, nullptr);
  const RoomPrize next = collection->GetPrize(market, RoomPrize::Kind::CardTotal);
  EXPECT_EQ(next.count, 1);
  EXPECT_EQ(next.total, 6);

  // The four cards still lacking, which makes eight and completes the market.
  giveCards({"honey-pot", "umbrella", "violin", "framed-picture"});
  openAll();
  EXPECT_TRUE(collection->GetPrize(market, RoomPrize::Kind::Album).isReady());
  // The second claim must do nothing: the album prize for gold comes next, and no card is gold
  // yet.
  for (int i = 0; i < 2; ++i) (void)collection->ClaimPrize(market, RoomPrize::Kind::Album, nullptr);
  // Noted after the first album prize, so the 15 gems below are the prize for gold alone, paid
  // once although it is claimed twice.
  const float gems = balance(CurrencyId::Gems);
  for (const Ref<CardDefinition>& each : market.roomCards()) collection->PrestigeCard(*each);
  for (int i = 0; i < 2; ++i) (void)collection->ClaimPrize(market, RoomPrize::Kind::Album, nullptr);
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 15);
  // Nine copies were given and 4 of them are already paid for. The remaining 5 fall short of the 6
  // that step 1 wants, so these steps are reached through what PrestigeCard adds.
  for (int step = 1; step < 5; ++step) {
    EXPECT_EQ(collection->GetPrize(market, RoomPrize::Kind::CardTotal).step, step);
    (void)collection->ClaimPrize(market, RoomPrize::Kind::CardTotal, nullptr);
  }
  // When the last step has been paid there are no rewards left to point to, so whoever reads a
  // prize must expect null here.
  for (const RoomPrize::Kind kind : {RoomPrize::Kind::Album, RoomPrize::Kind::CardTotal})
    EXPECT_FALSE(collection->GetPrize(market, kind).rewards);
}

TEST_F(CollectionTest, ARoomThatOlderVersionsHaveWrittenTwicePaysOnce) {
  const RoomDefinition& market = room("market");
  for (const Ref<CardDefinition>& each : market.roomCards()) collection->DebugSetCardCount(*each, 1);
  for (const RoomPrize::Kind kind : {RoomPrize::Kind::Album, RoomPrize::Kind::CardTotal})
    (void)collection->ClaimPrize(market, kind, nullptr);
  auto& rooms = player->collectionModel.edit().m_collectionRooms;
  // A blank record for the same room now stands in front of the real one. Whoever took the first
  // match would find nothing claimed and pay both prizes again.
  rooms.insert(rooms.begin(), make<CollectionRoomDto>());
  rooms[0]->m_roomDefinition = rooms[1]->m_roomDefinition;
  restart();
  EXPECT_TRUE(collection->GetPrize(market, RoomPrize::Kind::Album).isForGold);
  EXPECT_EQ(collection->GetPrize(market, RoomPrize::Kind::CardTotal).step, 1);
}

TEST_F(CollectionTest, ALessonGivesWhatACardLacksForGold) {
  // Two copies are not enough for gold, and what is lacking has to arrive in a single pack.
  collection->DebugSetCardCount(card("umbrella"), 2);
  std::string told;
  // Joins context, reason and id in this order, so one comparison covers all three.
  shellBus->Add<GameEvents::RewardsClaimed>(*clock, [&](const auto& claimed) {
    told = claimed.context.value + " " + claimed.reason.value + " " + claimed.rewardId;
  });
  CardLessons::GivePrestigePack("sameCardTwice");
  EXPECT_EQ(told, "free tutorial sameCardTwice");
  EXPECT_EQ(openAll(), 1);
  EXPECT_TRUE(collection->IsCardPrestiged(card("umbrella")));
}

TEST_F(CollectionTest, LuckHasLimits) {
  // Small packs have no rare cards, but each thirteenth must have one.
  give("pocketful", 100);
  int32_t without = 0, longest = 0;
  while (const auto pack = collection->GetWaitingPack()) {
    EXPECT_GE(pack->m_cards.size(), 3u);
    const auto cards = collection->GetCards(*pack);
    const bool hasRare = std::ranges::any_of(cards, [](const PackCard& drawn) {
      EXPECT_EQ(drawn.card->m_room.value()->id(), "market");
      return drawn.card->m_rarity.value()->id() == "rare";
    });
    without = hasRare ? 0 : without + 1;
    longest = std::max(longest, without);
    collection->OpenPack(*pack);
  }
  EXPECT_EQ(longest, 12);
}

TEST_F(CollectionTest, NoBasketHoldsACardThrice) {
  give("marketBasket", 40);
  while (const auto pack = collection->GetWaitingPack()) {
    // Counts how often each card of the pack occurs in it; a pair is allowed, a third copy is not.
    for (const CmsId& id : pack->m_cards) EXPECT_LE(std::ranges::count(pack->m_cards, id), 2);
    collection->OpenPack(*pack);
  }
}

TEST_F(CollectionTest, TheSeedDrawsTheSameCardsAgain) {
  give("treasure", 2);
  // The first of the two packs, so it was drawn while nothing else was pending. The state built
  // below has to match that moment, or the same seed would lead to other cards.
  const Ref<PackCollectionHistoryDto> pack = collection->GetWaitingPack();
  const Ref<PackCollectionHistoryDto> kept(pack);
  player->Reset();
  beginStory();
  // The save holds the seed as a signed number, and the generator takes it unsigned.
  RandomNumberGenerator random{uint64_t(kept->m_randomSeed)};
  const auto again = EvaluateCardPackDrop(*CMS::collection()->m_packs->GetById("treasure"),
                                          random,
                                          *collection,
                                          CollectionManager::config()->m_packDropRules);
  ASSERT_EQ(again.size(), 6u);
  ASSERT_EQ(again.size(), kept->m_cards.size());
  // Compared place by place, since the order of the cards must come back as well.
  for (size_t i = 0; i < again.size(); ++i) EXPECT_TRUE(kept->m_cards[i].Equals(*again[i]));
}

TEST_F(CollectionTest, PacksThatComeTogetherAreDrawnApart) {
  give("treasure", 3);
  std::set<int64_t> seeds;
  for (const auto& entry : player->collectionModel.saved().m_collectionHistory)
    seeds.insert(dynamic_cast<const PackCollectionHistoryDto&>(*entry).m_randomSeed);
  // A set drops repeats, so three entries mean that no two packs share a seed.
  EXPECT_EQ(seeds.size(), 3u);
}

// Support's gifts come from outside, and content forgets cards.
TEST_F(CollectionTest, WhatNobodyKnowsHoldsNothingUp) {
  const auto unknown = make<RewardItemSupportCollectionPack>();
  unknown->m_packId = "nothing";
  (void)rewards->ApplyReward(ApplyRewardData({unknown}));
  EXPECT_FALSE(collection->GetWaitingPack());

  give("firstCards");
  // Overwrites the cards inside the waiting pack with ids that match nothing. That pack must still
  // open and make way, so both loaves below come from the second one.
  for (CmsId& id : collection->GetWaitingPack()->m_cards) id = CmsId("gone", Guid::unique());
  give("firstCards");
  EXPECT_EQ(openAll(), 2);
  EXPECT_EQ(collection->GetCollectedCardCount(card("bread")), 2);
}

// A player for whom every album is open, and no rule has anything to say.
struct NobodysCards final : ICardCollection {
  bool IsRoomAvailable(const RoomDefinition&) const override { return true; }
  int32_t GetCollectedCardCount(const CardDefinition&) const override { return 0; }
  int32_t GetPendingCardCount(const CardDefinition&) const override { return 0; }
  std::vector<CardDefinition*> GetUncollectedCards() const override { return {}; }
  int32_t GetPackOpenCountSinceRarityIncludingUnopenedPacks(const RarityDefinition&) const override {
    return 0;
  }
  int32_t GetPackOpenCountSinceRoomIncludingUnopenedPacks(const RoomDefinition&) const override { return 0; }
  int32_t GetPackOpenCountSinceNewCardIncludingUnopenedPacks() const override { return 0; }
};

TEST_F(CollectionTest, ANewCardIsPromisedOnlyWhereThereIsOne) {
  const PackDefinition& pick = *CMS::collection()->m_packs->GetById("tildasPick");
  std::vector<std::string> cards;
  for (const Ref<CardDefinition>& card : room("market").roomCards()) cards.push_back(card->id());
  // One card is held back so that the same pack can be asked twice: the promise holds while this
  // card is lacking, and no longer holds once it is pending, though nothing has been opened in
  // between.
  const std::string last = cards.back();
  cards.pop_back();
  giveCards(cards);
  openAll();
  EXPECT_TRUE(collection->CanKeepPromise(pick));
  giveCards({last});
  EXPECT_FALSE(collection->CanKeepPromise(pick)) << "the last one lies in a pack that waits";
  EXPECT_TRUE(collection->CanKeepPromise(*CMS::collection()->m_packs->GetById("armful")));
}

// CARD_PACKS=1000000 looks more closely.
TEST_F(CollectionTest, PacksHoldWhatTheyPromise) {
  const int packs = wish("CARD_PACKS", 2000);
  // The fixed seed makes a failure come back in the next run with the same number of packs.
  RandomNumberGenerator random{7};
  for (const PackDefinition& pack : *CMS::collection()->m_packs) {
    // As its screen shows it: so many cards of each source, on average. No two sources of a drop overlap.
    std::map<const AbstractPoolSource*, double> expected, variance, found;
    for (const Ref<CardDropDefinition>& drop : pack.m_packContents) {
      for (const Ref<AbstractPoolSource>& source : drop->m_cardPool) {
        // Each card of a drop is an independent draw. For 2000 packs, a drop of 3 cards and a
        // source with weight 1 of 4, that gives 1500 expected cards and a variance of 1500 * 0.75
        // = 1125.
        const double chance = double(source->weight()) / double(drop->GetInternalTotalWeight());
        expected[source.get()] = packs * drop->m_numberOfCards * chance;
        variance[source.get()] = expected[source.get()] * (1 - chance);
      }
    }
    // The last cast is to a reference and throws for a source of another kind, so a new kind of
    // source needs its own branch here.
    const auto isFrom = [](const CardDefinition& card, const AbstractPoolSource& source) {
      if (const auto* all = dynamic_cast<const RarityPoolSource*>(&source))
        return card.m_rarity.value() == all->m_rarity.value();
      if (const auto* room = dynamic_cast<const RoomPoolSource*>(&source))
        return card.m_room.value() == room->m_room.value();
      return &card == dynamic_cast<const CardPoolSource&>(source).m_card.value();
    };
    for (int i = 0; i < packs; ++i) {
      // Neither drop rules nor owned cards are passed in, so nothing but the weights of the pack
      // decides.
      const auto cards = EvaluateCardPackDrop(pack, random, NobodysCards(), {});
      ASSERT_EQ(cards.size(), size_t(pack.GetTotalCardCount()));
      // Cards come in the order of the drops. After drops of 2 and 1 cards, places 0 and 1 belong
      // to the first and place 2 to the second.
      size_t next = 0;
      for (const Ref<CardDropDefinition>& drop : pack.m_packContents) {
        for (int32_t n = 0; n < drop->m_numberOfCards; ++n, ++next) {
          const auto source = std::ranges::find_if(
              drop->m_cardPool, [&](const auto& other) { return isFrom(*cards[next], *other); });
          ASSERT_NE(source, drop->m_cardPool.end()) << pack.id();
          ++found[source->get()];
        }
      }
    }
    // Five standard deviations, about 168 cards around the 1500 above, leave chance very little
    // room to fail the test. The tiny addition is for a source that is sure to be drawn: its
    // variance is 0, and rounding alone could miss. A source that was not drawn at all counts as
    // 0.
    for (const auto& [source, count] : expected)
      EXPECT_NEAR(found[source], count, 5 * std::sqrt(variance[source]) + 1e-6)
          << pack.id() << ", " << source->GetLogInfo();
  }
}

}  // namespace
}  // namespace mirrowen

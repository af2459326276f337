/*
 * Exercises the rules that steer what a card pack draws: when a guarantee applies, which pool
 * sources can serve it, which source it adds when a pack has none, and how drop weights add up.
 * The fixture is itself the card collection, so tests pass *this to the rules, which ask it for
 * rooms and counts. Tests change its answers through two fields: wait, the packs opened since the
 * last hit, and pending, a card in an unopened pack.
 */
#include <gtest/gtest.h>

#include <map>

#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/PackRules.h"

namespace mirrowen {
namespace {

// Two rooms with a common and a rare card each, of which the player has the common ones.
class PackRules : public testing::Test, public ICardCollection {
 public:
  bool IsRoomAvailable(const RoomDefinition&) const override { return true; }
  // Ids starting with c count as owned once and others not at all: cA gives 1, rA gives 0.
  int32_t GetCollectedCardCount(const CardDefinition& card) const override { return card.id()[0] == 'c'; }
  int32_t GetPendingCardCount(const CardDefinition& card) const override { return &card == pending; }
  // Stays the same when a test sets pending, so a rule that wants new cards has to ask for the
  // pending count as well.
  std::vector<CardDefinition*> GetUncollectedCards() const override {
    return {cards.at("rA"), cards.at("rB")};
  }
  int32_t GetPackOpenCountSinceRarityIncludingUnopenedPacks(const RarityDefinition&) const override {
    return wait;
  }
  int32_t GetPackOpenCountSinceRoomIncludingUnopenedPacks(const RoomDefinition&) const override {
    return wait;
  }
  int32_t GetPackOpenCountSinceNewCardIncludingUnopenedPacks() const override { return wait; }

 protected:
  PackRules() {
    database.m_rarities->Add(common);
    database.m_rarities->Add(rare);
    database.m_rooms->Add(roomA);
    database.m_rooms->Add(roomB);
    // The fallback source of the unseen rule is expected to carry this value as its weight.
    rare->m_duplicatePointValue = 8;
    const auto add =
        [&](const char* id, const Ref<RarityDefinition>& rarity, const Ref<RoomDefinition>& room) {
          const auto card = make<CardDefinition>();
          card->m_Id = id;
          card->m_rarity.setValue(rarity.get());
          card->m_room.setValue(room.get());
          database.m_cards->Add(card);
          // The map holds plain pointers; once the lambda returns, the table is what keeps the
          // card alive.
          cards[id] = card.get();
        };
    add("cA", common, roomA);
    add("cB", common, roomB);
    add("rA", rare, roomA);
    add("rB", rare, roomB);
  }
  // Runs before the members are destroyed, so the pointers in cards are still valid here. Clearing
  // the references breaks the ownership cycle that would otherwise keep rooms and cards alive.
  ~PackRules() override {
    // Rooms keep their cards and cards their rooms.
    for (auto& [id, card] : cards) card->m_room.setValue(nullptr), card->m_rarity.setValue(nullptr);
  }

  template <class T>
  static Ref<T> row(const char* id) {
    auto made = make<T>();
    made->m_Id = id;
    // The first two characters of the id tell the guids apart: co for common, ra for rare. For the
    // one-letter ids A and B the second byte is the string's terminating zero.
    made->m_Guid.bytes[0] = uint8_t(id[0]), made->m_Guid.bytes[1] = uint8_t(id[1]);
    return made;
  }

  CollectionDatabase database;
  const Ref<RarityDefinition> common = row<RarityDefinition>("common"), rare = row<RarityDefinition>("rare");
  const Ref<RoomDefinition> roomA = row<RoomDefinition>("A"), roomB = row<RoomDefinition>("B");
  std::map<std::string, CardDefinition*> cards;
  const CardDefinition* pending = nullptr;
  int32_t wait = 0;
};

TEST_F(PackRules, GuaranteesWaitForAsManyPacksAsTheySay) {
  PackDefinition pack, other;
  CardRarityGuaranteeRuleDefinition rarity;
  rarity.m_rarityToGuarantee.setValue(rare.get());
  CardUnseenGuaranteeRuleDefinition unseen;
  // The rarity rule keeps its default interval of 100 packs, which must be exceeded: at 100 it
  // does not apply yet, at 101 it does. The unseen rule already applies at 100.
  wait = 100;
  EXPECT_FALSE(rarity.DoesRuleApplyToPack(*this, pack));
  EXPECT_TRUE(unseen.DoesRuleApplyToPack(*this, pack));
  wait = 101;
  EXPECT_TRUE(rarity.DoesRuleApplyToPack(*this, pack));
  const auto named = make<PackDefinition>();
  // Until now the list was empty and the rule held for an unlisted pack. Naming one narrows it to
  // that pack, although wait still stands at 101.
  rarity.m_applicablePacks.emplace_back(named.get());
  EXPECT_TRUE(rarity.DoesRuleApplyToPack(*this, *named));
  EXPECT_FALSE(rarity.DoesRuleApplyToPack(*this, pack));
}

TEST_F(PackRules, KnowWhichSourcesCanServeThem) {
  const auto single = make<CardPoolSource>();
  single->m_card.setValue(cards["cA"]);
  const auto allRare = make<RarityPoolSource>();
  allRare->m_rarity.setValue(rare.get());
  const auto commonOfA = make<RoomPoolSource>();
  commonOfA->m_room.setValue(roomA.get());
  commonOfA->m_roomRarityWeights = {make<RoomRarityWeight>()};
  commonOfA->m_roomRarityWeights[0]->m_rarity.setValue(common.get());

  CardRarityGuaranteeRuleDefinition rarity;
  rarity.m_rarityToGuarantee.setValue(rare.get());
  CardRoomGuaranteeRuleDefinition room;
  room.m_roomToGuarantee.setValue(roomB.get());
  CardUnseenGuaranteeRuleDefinition unseen;
  DuplicateCardIntraPackRuleDefinition duplicates;
  // Each row holds a rule and its answers for the three sources and for a null one. The room rule
  // wants room B, so allRare serves it through rB, while cA and the source for room A do not. The
  // duplicate rule rejects no source, not even null.
  const struct {
    const AbstractPackRuleDefinition& rule;
    bool single, allRare, commonOfA, nothing;
  } cases[] = {
      {rarity, false, true, false, false},
      {room, false, true, false, false},
      {unseen, false, true, true, false},
      {duplicates, true, true, true, true},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(c.rule.CanSourceSatisfyRule(*this, single.get()), c.single) << c.rule.GetLogDescription();
    EXPECT_EQ(c.rule.CanSourceSatisfyRule(*this, allRare.get()), c.allRare) << c.rule.GetLogDescription();
    EXPECT_EQ(c.rule.CanSourceSatisfyRule(*this, commonOfA.get()), c.commonOfA) << c.rule.GetLogDescription();
    EXPECT_EQ(c.rule.CanSourceSatisfyRule(*this, nullptr), c.nothing) << c.rule.GetLogDescription();
  }
  EXPECT_EQ(rarity.GetLogDescription(), "RequireRarity(rare)_Every100Packs");
}

TEST_F(PackRules, OfferCardsWhenAPackHasNone) {
  // A room gives only cards of weighted rarities: without weights the guarantee would have nothing to draw.
  CardRoomGuaranteeRuleDefinition room;
  room.m_roomToGuarantee.setValue(roomB.get());
  const auto sources = room.CreatePoolSourceFallback(*this);
  ASSERT_EQ(sources.size(), 1u);
  // One weight for each of the two rarities that the fixture put into the database.
  EXPECT_EQ(static_cast<RoomPoolSource&>(*sources[0]).m_roomRarityWeights.size(), 2u);

  CardUnseenGuaranteeRuleDefinition unseen;
  // With rA waiting in an unopened pack, only rB is left of the two uncollected cards, so one
  // source is expected and not two.
  pending = cards["rA"];
  const auto missing = unseen.CreatePoolSourceFallback(*this);
  ASSERT_EQ(missing.size(), 1u);
  EXPECT_EQ(missing[0]->GetLogInfo(), "CardPoolSource (rB)");
  EXPECT_EQ(missing[0]->weight(), 8);
}

TEST_F(PackRules, ACardInAPackThatWaitsIsNoNewOne) {
  const CardUnseenGuaranteeRuleDefinition unseen;
  EXPECT_TRUE(unseen.DoesCardSatisfyRule(*this, {}, *cards["rA"]));
  pending = cards["rA"];
  EXPECT_FALSE(unseen.DoesCardSatisfyRule(*this, {}, *cards["rA"]));
}

TEST_F(PackRules, CountWeightsWithoutOverflowAndBelowZero) {
  CardDropDefinition drop;
  for (const int32_t weight : {INT32_MAX, INT32_MAX, -5}) {
    drop.m_cardPool.push_back(make<CardPoolSource>());
    drop.m_cardPool.back()->m_weight = weight;
  }
  drop.m_cardPool.push_back(nullptr);
  // The sum is 4294967294, which does not fit into 32 bits. The weight of -5 and the null source
  // add nothing to it.
  EXPECT_EQ(drop.GetInternalTotalWeight(), 2 * int64_t(INT32_MAX));
}

}  // namespace
}  // namespace mirrowen

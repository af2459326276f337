/*
 * Decides when a pack rule applies and which sources and cards fulfil it. DoesRuleApplyToPack
 * checks the pack and, for guarantees, how long the player has waited; CanSourceSatisfyRule then
 * tells whether a pool source could help, and DoesCardSatisfyRule judges a single card. If no
 * source of the pack fits, CreatePoolSourceFallback supplies new ones. The rules keep no progress
 * themselves: counts come from the ICardCollection passed in, which they only read. Ask
 * DoesRuleApplyToPack first, since the other methods don't check that a guarantee's target is set.
 */
#include "content/data/collection/PackRules.h"

#include <algorithm>

#include "content/framework/Fields.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

// The unseen-card guarantee has an empty list because the inherited packs and wait count are all
// it needs.
MIRROWEN_FIELDS(AbstractPackRuleDefinition, FIELD(0, m_applicablePacks))

MIRROWEN_FIELDS(AbstractCardGuaranteeRuleDefinition, FIELD(1, m_maximumWaitPackCount))

MIRROWEN_FIELDS(CardRarityGuaranteeRuleDefinition, FIELD(1, m_rarityToGuarantee))

MIRROWEN_FIELDS(CardRoomGuaranteeRuleDefinition, FIELD(1, m_roomToGuarantee))

MIRROWEN_FIELDS(CardUnseenGuaranteeRuleDefinition)

MIRROWEN_FIELDS(AbstractIntraPackRuleDefinition)

MIRROWEN_FIELDS(DuplicateCardIntraPackRuleDefinition, FIELD(1, m_maxOfSameCard))

MIRROWEN_UNION(AbstractPackRuleDefinitionInheritance,
               {&AbstractPackRuleDefinition::Record, 0},
               {&AbstractCardGuaranteeRuleDefinition::Record, 1},
               {&CardRarityGuaranteeRuleDefinition::Record, 2},
               {&CardRoomGuaranteeRuleDefinition::Record, 3},
               {&CardUnseenGuaranteeRuleDefinition::Record, 4},
               {&AbstractIntraPackRuleDefinition::Record, 5},
               {&DuplicateCardIntraPackRuleDefinition::Record, 6})

static bool isUnseen(const ICardCollection& collection, const CardDefinition& card) {
  // Waiting packs count as well. Otherwise a card already drawn but not yet opened would pass as
  // new a second time.
  return collection.GetCollectedCardCount(card) == 0 && collection.GetPendingCardCount(card) == 0;
}

// False for an empty list, so a room or rarity without cards can't fulfil the unseen-card rule.
static bool isAnyUnseen(const ICardCollection& collection, const std::vector<Ref<CardDefinition>>& cards) {
  return std::any_of(
      cards.begin(), cards.end(), [&](const auto& card) { return isUnseen(collection, *card); });
}

bool AbstractPackRuleDefinition::DoesRuleApplyToPack(const ICardCollection&,
                                                     const PackDefinition& pack) const {
  // Packs are compared by address, so a reference has to resolve to this very definition. One that
  // resolves to null matches no pack.
  return m_applicablePacks.empty() ||
         std::ranges::any_of(m_applicablePacks, [&](const auto& named) { return named.value() == &pack; });
}

bool CardRarityGuaranteeRuleDefinition::DoesRuleApplyToPack(const ICardCollection& collection,
                                                            const PackDefinition& pack) const {
  const RarityDefinition* rarity = m_rarityToGuarantee.value();
  // The target is tested first because the count below dereferences it. The count has to exceed
  // the limit: with a limit of 100, a count of 100 doesn't trigger the rule and 101 does.
  return rarity && AbstractPackRuleDefinition::DoesRuleApplyToPack(collection, pack) &&
         collection.GetPackOpenCountSinceRarityIncludingUnopenedPacks(*rarity) > m_maximumWaitPackCount;
}

bool CardRarityGuaranteeRuleDefinition::CanSourceSatisfyRule(const ICardCollection&,
                                                             const AbstractPoolSource* source) const {
  const RarityDefinition* rarity = m_rarityToGuarantee.value();
  // The kinds of source are told apart by casts, and a cast of a null source gives null, so null
  // falls through to the final false. A new kind of source also ends there until it gets a branch
  // of its own.
  if (auto* single = dynamic_cast<const CardPoolSource*>(source)) {
    const CardDefinition* card = single->m_card.value();
    return card && card->m_rarity.value() == rarity;
  }
  if (auto* all = dynamic_cast<const RarityPoolSource*>(source)) return all->m_rarity.value() == rarity;
  if (auto* room = dynamic_cast<const RoomPoolSource*>(source)) {
    const auto& weights = room->m_roomRarityWeights;
    // A room is judged by the rarities in its weight list, not by the cards it holds. Null entries
    // are skipped.
    return std::ranges::any_of(
        weights, [&](const auto& weight) { return weight && weight->m_rarity.value() == rarity; });
  }
  return false;
}

bool CardRarityGuaranteeRuleDefinition::DoesCardSatisfyRule(const ICardCollection&,
                                                            const std::vector<CardDefinition*>&,
                                                            const CardDefinition& card) const {
  // Compares definitions by address. Two unset references would be equal, which is why the rule
  // has to have been found applicable before.
  return card.m_rarity.value() == m_rarityToGuarantee.value();
}

std::vector<Ref<AbstractPoolSource>> CardRarityGuaranteeRuleDefinition::CreatePoolSourceFallback(
    const ICardCollection&) const {
  // A single source is enough, as a rarity source covers the cards of its rarity. Its weight stays
  // at the default of 1, which has nothing to compete with in this list.
  auto source = make<RarityPoolSource>();
  source->m_rarity = m_rarityToGuarantee;
  return {source};
}

std::string CardRarityGuaranteeRuleDefinition::GetLogDescription() const {
  return "RequireRarity(" + m_rarityToGuarantee.rowId() + ")_Every" + std::to_string(m_maximumWaitPackCount) +
         "Packs";
}

bool CardRoomGuaranteeRuleDefinition::DoesRuleApplyToPack(const ICardCollection& collection,
                                                          const PackDefinition& pack) const {
  const RoomDefinition* room = m_roomToGuarantee.value();
  // Same test as for a rarity, but with the count kept for the room, so one pack can be overdue
  // for both.
  return room && AbstractPackRuleDefinition::DoesRuleApplyToPack(collection, pack) &&
         collection.GetPackOpenCountSinceRoomIncludingUnopenedPacks(*room) > m_maximumWaitPackCount;
}

bool CardRoomGuaranteeRuleDefinition::CanSourceSatisfyRule(const ICardCollection&,
                                                           const AbstractPoolSource* source) const {
  const RoomDefinition* room = m_roomToGuarantee.value();
  if (auto* single = dynamic_cast<const CardPoolSource*>(source)) {
    const CardDefinition* card = single->m_card.value();
    return card && card->m_room.value() == room;
  }
  if (auto* whole = dynamic_cast<const RoomPoolSource*>(source)) return whole->m_room.value() == room;
  // A rarity source spans rooms, so its cards are searched for one that lies in the wanted room.
  // One match is enough, even if most draws from the source would miss the room;
  // DoesCardSatisfyRule has to check the card that is drawn.
  if (auto* all = dynamic_cast<const RarityPoolSource*>(source)) {
    const RarityDefinition* rarity = all->m_rarity.value();
    // Without a rarity there is no card list to search.
    if (!rarity) return false;
    const auto& cards = rarity->rarityCards();
    return std::any_of(
        cards.begin(), cards.end(), [&](const auto& card) { return card->m_room.value() == room; });
  }
  return false;
}

bool CardRoomGuaranteeRuleDefinition::DoesCardSatisfyRule(const ICardCollection&,
                                                          const std::vector<CardDefinition*>&,
                                                          const CardDefinition& card) const {
  return card.m_room.value() == m_roomToGuarantee.value();
}

std::vector<Ref<AbstractPoolSource>> CardRoomGuaranteeRuleDefinition::CreatePoolSourceFallback(
    const ICardCollection&) const {
  auto source = make<RoomPoolSource>();
  source->m_room = m_roomToGuarantee;
  // All cards of the room alike: a room gives only cards whose rarity has a weight.
  std::vector<const RarityDefinition*> weighted;
  // An unset room leaves the weight list empty, and the source is returned all the same.
  if (const RoomDefinition* room = m_roomToGuarantee.value()) {
    for (const Ref<CardDefinition>& card : room->roomCards()) {
      const RarityDefinition* rarity = card->m_rarity.value();
      // Skips cards without a rarity, which no weight could cover, and rarities already listed.
      // Cards of rarities A, A, B and none thus give two entries, A and B.
      if (!rarity || contains(weighted, rarity)) continue;
      weighted.push_back(rarity);
      // The new entry keeps its default weight of 1. As the weight counts per card, equal entries
      // give the cards equal chances whatever their rarity.
      source->m_roomRarityWeights.push_back(make<RoomRarityWeight>());
      source->m_roomRarityWeights.back()->m_rarity = card->m_rarity;
    }
  }
  return {source};
}

std::string CardRoomGuaranteeRuleDefinition::GetLogDescription() const {
  return "RequireRoom(" + m_roomToGuarantee.rowId() + ")_Every" + std::to_string(m_maximumWaitPackCount) +
         "Packs";
}

bool CardUnseenGuaranteeRuleDefinition::DoesRuleApplyToPack(const ICardCollection& collection,
                                                            const PackDefinition& pack) const {
  // Here reaching the limit is enough: with a limit of 100, the rule applies at a count of 100.
  // There is no target to test, as any card new to the player will do.
  return AbstractPackRuleDefinition::DoesRuleApplyToPack(collection, pack) &&
         collection.GetPackOpenCountSinceNewCardIncludingUnopenedPacks() >= m_maximumWaitPackCount;
}

bool CardUnseenGuaranteeRuleDefinition::CanSourceSatisfyRule(const ICardCollection& collection,
                                                             const AbstractPoolSource* source) const {
  // Unlike the rarity and room rules, this one depends on the player, so the answer for the same
  // source changes as cards are collected or drawn into waiting packs.
  if (auto* single = dynamic_cast<const CardPoolSource*>(source)) {
    const CardDefinition* card = single->m_card.value();
    return card && isUnseen(collection, *card);
  }
  // A rarity or room passes if at least one of its cards is unseen. The draw may still hit a card
  // the player has, so the card itself is checked separately.
  if (auto* all = dynamic_cast<const RarityPoolSource*>(source)) {
    const RarityDefinition* rarity = all->m_rarity.value();
    return rarity && isAnyUnseen(collection, rarity->rarityCards());
  }
  if (auto* whole = dynamic_cast<const RoomPoolSource*>(source)) {
    const RoomDefinition* room = whole->m_room.value();
    return room && isAnyUnseen(collection, room->roomCards());
  }
  return false;
}

bool CardUnseenGuaranteeRuleDefinition::DoesCardSatisfyRule(const ICardCollection& collection,
                                                            const std::vector<CardDefinition*>&,
                                                            const CardDefinition& card) const {
  // Cards already in the pack being filled are not looked at here; the test relies on the
  // collection's counts alone.
  return isUnseen(collection, card);
}

// Every card that the player lacks, by what copies of it are worth.
std::vector<Ref<AbstractPoolSource>> CardUnseenGuaranteeRuleDefinition::CreatePoolSourceFallback(
    const ICardCollection& collection) const {
  std::vector<Ref<AbstractPoolSource>> sources;
  for (CardDefinition* card : collection.GetUncollectedCards()) {
    // Uncollected cards may still sit in waiting packs. Leaving those out keeps the list in line
    // with isUnseen, so the cards offered also pass DoesCardSatisfyRule.
    if (!card || collection.GetPendingCardCount(*card) > 0) continue;
    auto source = make<CardPoolSource>();
    source->m_card.setValue(card);
    const RarityDefinition* rarity = card->m_rarity.value();
    // Point values become odds: a card worth 20 is chosen twice as often as one worth 10. A card
    // without a rarity stays in the list with weight 0 and adds nothing to the total.
    source->m_weight = rarity ? rarity->m_duplicatePointValue : 0;
    sources.push_back(source);
  }
  // Empty when each card is collected or waiting in a pack, so a caller has to cope with having
  // nothing to draw from.
  return sources;
}

std::string CardUnseenGuaranteeRuleDefinition::GetLogDescription() const {
  return "RequireCardNewToPlayer_Every" + std::to_string(m_maximumWaitPackCount) + "Packs";
}

bool DuplicateCardIntraPackRuleDefinition::DoesCardSatisfyRule(const ICardCollection&,
                                                               const std::vector<CardDefinition*>& packCards,
                                                               const CardDefinition& card) const {
  // Counts the copies already in the pack, before this card is added. With a maximum of 3, a third
  // copy is accepted because 2 is below 3, and a fourth is refused. A maximum of 0 or less refuses
  // any card.
  return std::ranges::count(packCards, &card) < m_maxOfSameCard;
}

std::string DuplicateCardIntraPackRuleDefinition::GetLogDescription() const {
  return "LimitDuplicateCards_MaxDupeCount(" + std::to_string(m_maxOfSameCard) + ")";
}

}  // namespace mirrowen

/*
 * Draws the cards of a pack by weighted chance while keeping to the rules that apply to it.
 * Evaluate first parts the rules into guarantees, which the pack owes, and limits, which narrow
 * the choice; then it fills the places of each drop, and at the end it adds cards for guarantees
 * that are still open. Every drawn card goes through add, which strikes off what the card has met,
 * so later draws depend on earlier ones. All chance comes from one generator, so an extra, missing
 * or moved draw changes what a seed gives.
 */
#include "meta/collection/CardPackContentEvaluator.h"

#include <algorithm>

#include "content/data/collection/PackRules.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "foundation/RandomNumberGenerator.h"

namespace mirrowen {
namespace {

using Guarantee = AbstractCardGuaranteeRuleDefinition;

// The item is borrowed, not owned. The weight is a share of the sum of all weights, not a
// percentage.
template <class T>
struct Choice {
  T* item;
  int64_t weight;
};

// Null where there is nothing to choose from; the last where nothing has a weight.
template <class T>
T* choose(const std::vector<Choice<T>>& choices, RandomNumberGenerator& random) {
  if (choices.empty()) return nullptr;
  int64_t total = 0;
  for (const Choice<T>& choice : choices) total += choice.weight;
  // With weights 3 and 1, a draw of 2 leaves 2 - 3 = -1 and takes the first item; a draw of 3
  // leaves 0, then -1, and takes the second. The sum is kept in 64 bits and capped to what GetInt
  // accepts.
  int64_t drawn = random.GetInt(int32_t(std::min<int64_t>(total, INT32_MAX)));
  for (const Choice<T>& choice : choices) {
    if ((drawn -= choice.weight) < 0) return choice.item;
  }
  return choices.back().item;
}

std::vector<Choice<const AbstractPoolSource>> choicesOf(const std::vector<Ref<AbstractPoolSource>>& sources) {
  std::vector<Choice<const AbstractPoolSource>> choices;
  for (const Ref<AbstractPoolSource>& source : sources) {
    // Empty entries are dropped here, so the code that draws from the list can use each item
    // without a check.
    if (source) choices.push_back({source.get(), source->weight()});
  }
  return choices;
}

class Evaluator {
 public:
  Evaluator(const PackDefinition& pack, const ICardCollection& collection, RandomNumberGenerator& random)
      : m_pack(pack), m_collection(collection), m_random(random) {}

  std::vector<CardDefinition*> Evaluate(const std::vector<Ref<AbstractPackRuleDefinition>>& rules) {
    for (const Ref<AbstractPackRuleDefinition>& rule : rules) {
      if (!rule || !rule->DoesRuleApplyToPack(m_collection, m_pack)) continue;
      if (auto* guarantee = dynamic_cast<const Guarantee*>(rule.get())) {
        // Their order counts: both places that serve guarantees go through them from the back, so
        // the last rule of the list comes first.
        m_guarantees.push_back(guarantee);
      } else {
        m_limits.push_back(rule.get());
      }
    }
    std::string found;
    for (const Guarantee* rule : m_guarantees) found += rule->GetLogDescription() + "\n";
    for (const AbstractPackRuleDefinition* rule : m_limits) found += rule->GetLogDescription() + "\n";
    Log::MessageRelease("[CardPackContentEvaluator] Applicable rules found: " + found);
    for (size_t index = 0; index < m_pack.m_packContents.size(); ++index) {
      const Ref<CardDropDefinition>& drop = m_pack.m_packContents[index];
      std::string ids;
      // A missing drop gives no cards, and a place that could not be filled makes the pack one
      // card shorter.
      for (int32_t i = 0; drop && i < drop->m_numberOfCards; ++i) {
        if (add(selectCard(*drop))) ids += " " + m_cards.back()->id();
      }
      Log::MessageRelease("[CardPackContentEvaluator] Card results from drop definition at index " +
                          std::to_string(index) + ":" + ids);
    }
    // Walks a reversed copy, because add and the erase below take rules out of m_guarantees
    // meanwhile.
    for (const Guarantee* rule : std::vector(m_guarantees.rbegin(), m_guarantees.rend())) {
      if (!contains(m_guarantees, rule)) continue;  // an earlier one has met it
      const auto sources = rule->CreatePoolSourceFallback(m_collection);
      const AbstractPoolSource* source = choose(choicesOf(sources), m_random);
      // One source is drawn for the rule, and if it gives no card, no other is tried. The null
      // means that its cards are not tested against the rule or the limits of a room-free draw.
      if (source && add(choose(cardsOf(*source, nullptr), m_random))) {
        // The call to add strikes off only rules whose own test the card passes, so this one is
        // removed explicitly.
        std::erase(m_guarantees, rule);
        Log::MessageRelease("[CardPackContentEvaluator] Added bonus card " + m_cards.back()->id() +
                            " to satisfy rule " + rule->GetLogDescription());
      } else {
        Log::MessageRelease("[CardPackContentEvaluator] No cards found that can guarantee rule of type " +
                            rule->GetLogDescription() + ", exiting early");
      }
    }
    std::string owed;
    for (const Guarantee* rule : m_guarantees) owed += "\n  " + rule->GetLogDescription();
    if (!owed.empty()) {
      Log::MessageRelease("[CardPackContentEvaluator] Could not satisfy applicable rules in pack " +
                          m_pack.id() + ":" + owed);
    }
    // The list is moved out, so an evaluator serves for one pack only.
    return std::move(m_cards);
  }

 private:
  // The cards that the source gives now. Those for a rule keep to the limits as well; of the others, only
  // those of a room do.
  std::vector<Choice<CardDefinition>> cardsOf(const AbstractPoolSource& source, const Guarantee* rule) {
    if (const auto* all = dynamic_cast<const RarityPoolSource*>(&source))
      return cardsOfRarity(all->m_rarity.value(), rule, rule != nullptr);
    if (const auto* room = dynamic_cast<const RoomPoolSource*>(&source)) return cardsOfRoom(*room, rule);
    const auto* single = dynamic_cast<const CardPoolSource*>(&source);
    CardDefinition* card = single ? single->m_card.value() : nullptr;
    const RoomDefinition* room = card ? card->m_room.value() : nullptr;
    // In its place comes one like it that the player may have already.
    if (room && !m_collection.IsRoomAvailable(*room))
      card = choose(cardsOfRarity(card->m_rarity.value(), rule, true), m_random);
    // There is no card if the source is of another kind, names none, or no replacement was found.
    // A replacement has already passed the limits, so they are not asked again.
    if (!card || !isAllowed(*card, rule, false)) return {};
    return {{card, 1}};
  }

  std::vector<Choice<CardDefinition>> cardsOfRarity(const RarityDefinition* rarity,
                                                    const Guarantee* rule,
                                                    bool isLimited) const {
    std::vector<Choice<CardDefinition>> cards;
    if (!rarity) return cards;
    for (const Ref<CardDefinition>& card : rarity->rarityCards()) {
      const RoomDefinition* room = card->m_room.value();
      // Cards of rooms that are still closed are left out, and the others all have the same
      // chance.
      if (room && m_collection.IsRoomAvailable(*room) && isAllowed(*card, rule, isLimited))
        cards.push_back({card.get(), 1});
    }
    return cards;
  }

  std::vector<Choice<CardDefinition>> cardsOfRoom(const RoomPoolSource& source, const Guarantee* rule) const {
    std::vector<Choice<CardDefinition>> cards;
    const RoomDefinition* room = source.m_room.value();
    if (!room || !m_collection.IsRoomAvailable(*room)) return cards;
    for (const Ref<CardDefinition>& card : room->roomCards()) {
      const auto isOfCard = [&](const Ref<RoomRarityWeight>& weight) {
        return weight && weight->m_rarity.value() == card->m_rarity.value();
      };
      const auto& weights = source.m_roomRarityWeights;
      // Searched from the back, so the last entry for a rarity counts: with 5 and later 2 for the
      // same one, the weight is 2. Each card carries the full weight, so ten such cards weigh 20
      // together. A card whose rarity has no entry is left out.
      const auto weight = std::find_if(weights.rbegin(), weights.rend(), isOfCard);
      if (weight != weights.rend() && isAllowed(*card, rule, true))
        cards.push_back({card.get(), std::max((*weight)->m_weight, 0)});
    }
    return cards;
  }

  bool isAllowed(const CardDefinition& card, const Guarantee* rule, bool isLimited) const {
    const auto allows = [&](const AbstractPackRuleDefinition* asked) {
      // The cards drawn so far are passed along, so the answer for the same card can change from
      // one place to the next.
      return asked->DoesCardSatisfyRule(m_collection, m_cards, card);
    };
    return (!rule || allows(rule)) && (!isLimited || std::ranges::all_of(m_limits, allows));
  }

  // The first guarantee that any source can meet gets this place; only if none can be met is the
  // draw free. Within each attempt, sources are drawn by weight until one gives a card.
  CardDefinition* selectCard(const CardDropDefinition& drop) {
    for (const Guarantee* rule : std::vector(m_guarantees.rbegin(), m_guarantees.rend())) {
      auto sources = choicesOf(drop.m_cardPool);
      // Sources that cannot meet the rule go before the draw, so they take no share of the chance.
      std::erase_if(sources, [&](const auto& source) {
        return !rule->CanSourceSatisfyRule(m_collection, source.item);
      });
      while (const AbstractPoolSource* source = choose(sources, m_random)) {
        if (CardDefinition* card = choose(cardsOf(*source, rule), m_random)) return card;
        // Taking out the source that gave nothing is what ends the loop, since choose returns null
        // for an empty list.
        std::erase_if(sources, [&](const auto& tried) { return tried.item == source; });
      }
    }
    // One without any card for this player leaves its place to the others.
    auto sources = choicesOf(drop.m_cardPool);
    while (const AbstractPoolSource* source = choose(sources, m_random)) {
      if (CardDefinition* card = choose(cardsOf(*source, nullptr), m_random)) return card;
      std::erase_if(sources, [&](const auto& tried) { return tried.item == source; });
    }
    std::string tried;
    for (const Ref<AbstractPoolSource>& source : drop.m_cardPool) {
      if (source) tried += " " + source->GetLogInfo();
    }
    Log::Error("[CardPackContentEvaluator] A place in a pack stays empty: " + m_pack.id() + tried);
    return nullptr;
  }

  bool add(CardDefinition* card) {
    if (!card) return false;
    // One card can meet several guarantees at once. They are asked before the card joins m_cards,
    // so that a rule sees the same earlier cards as when the card was chosen.
    std::erase_if(m_guarantees, [&](const Guarantee* rule) {
      return rule->DoesCardSatisfyRule(m_collection, m_cards, *card);
    });
    m_cards.push_back(card);
    return true;
  }

  const PackDefinition& m_pack;
  const ICardCollection& m_collection;
  RandomNumberGenerator& m_random;
  std::vector<const Guarantee*> m_guarantees;  // those that the pack still owes
  // Like the guarantees, these point into the caller's list of rules, which has to outlive the
  // evaluation.
  std::vector<const AbstractPackRuleDefinition*> m_limits;
  std::vector<CardDefinition*> m_cards;
};

}  // namespace

std::vector<CardDefinition*> EvaluateCardPackDrop(const PackDefinition& pack,
                                                  RandomNumberGenerator& random,
                                                  const ICardCollection& collection,
                                                  const std::vector<Ref<AbstractPackRuleDefinition>>& rules) {
  return Evaluator(pack, collection, random).Evaluate(rules);
}

}  // namespace mirrowen

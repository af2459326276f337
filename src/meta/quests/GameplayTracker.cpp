/*
 * Turns game events into points for quests. The kinds table ties each record type of tracker
 * definition to its rules, its analytics name, its looks and the words for its target. Activate
 * looks up the row and subscribes every rule in it; a rule answers an event with a Worth, and
 * listen raises onTrackerUpdate when there is one. The rules keep no state: they read the
 * tracker's definition and its current targets at the time of the event, so SetTargets also works
 * on a tracker that already listens.
 */
#include "meta/quests/GameplayTracker.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "board/BoardRewards.h"
#include "board/GameEvents.h"
#include "board/entities/GameEntity.h"
#include "board/entities/MoveActions.h"
#include "board/entities/PlayerMoveEntity.h"
#include "board/grid/GridEvents.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/OrderEvents.h"
#include "content/CMSService.h"
#include "content/data/currency/RewardTypeSettings.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/data/quests/QuestDatabase.h"
#include "content/data/quests/QuestTrackerAssets.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/AdEvents.h"
#include "economy/CurrencyEvents.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyStat.h"
#include "economy/RewardEvents.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "meta/rewards/RewardSettingsController.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {
namespace {

using Tracker = GameplayTracker;
using Worth = std::optional<int32_t>;

// ---- What something is worth that happened; none when it doesn't count

Worth score(const Tracker& tracker, bool counts) {
  // An empty Worth and a Worth of 0 differ: listen drops the first but reports the second. So what
  // doesn't count has to be nullopt.
  return counts ? Worth(tracker.definition().m_scoreAwarded) : std::nullopt;
}

bool isTarget(const Tracker& tracker, const GameEntityDefinition* item) {
  const auto& targets = tracker.targets();
  // A null item never counts, even when the list is empty and lets everything else through.
  // Targets are compared by CmsId and not by address, and null entries in the list are skipped.
  return item && (targets.empty() || std::ranges::any_of(targets, [item](const GameEntityDefinition* target) {
                    return target && CmsId(*target).Equals(*item);
                  }));
}

// Without a word about boards in the content, only the main board counts.
bool isOnBoard(const Ref<BoardLogic>& logic, const IBoardManager* board) {
  if (!board) return false;
  if (!logic) return board->boardId() == BoardId::Default;
  const auto boards = ExtractValues(logic->m_boards);
  const bool isListed = contains(boards, board->definition());
  // With Include a board must be listed, otherwise it must not be. If the list holds only board A
  // and the logic isn't Include, A gives true == false and doesn't count, while B gives false ==
  // false and does. An empty list with Include therefore counts no board.
  return isListed == (logic->m_inclusion == InclusionLogic::Include);
}

Worth merged(const Tracker& tracker, const GameEvents::ObjectsMerged& event) {
  // A definition that isn't a BaseMergeTrackerDefinition has no board logic to offer; the null
  // passed on then limits it to the default board.
  const auto* merge = dynamic_cast<const BaseMergeTrackerDefinition*>(&tracker.definition());
  return score(tracker,
               isOnBoard(merge ? merge->m_boardLogic : nullptr, event.boardManager) &&
                   isTarget(tracker, event.resultEntity->definition()));
}

Worth generated(const Tracker& tracker, const GameEvents::ObjectSpawned& event) {
  return score(tracker, isTarget(tracker, event.entity->definition()));
}

Worth split(const Tracker& tracker, const GameEvents::BoosterActivated& event) {
  const auto* action = event.boosterEntity->find<BoosterSplitAction>();
  if (!action) return std::nullopt;
  // Each matching entity of the split scores by itself: two targets at 5 points give 10, one
  // target and one other item give 5. With no match the result is nullopt, not 0.
  const auto halves = std::ranges::count_if(action->entities.entities(), [&](const GameEntity* item) {
    return isTarget(tracker, item->definition());
  });
  return halves > 0 ? Worth(int32_t(halves) * tracker.definition().m_scoreAwarded) : std::nullopt;
}

Worth given(const Tracker& tracker, const RewardAppliedEvent& event) {
  // One score for the whole reward, however many of its items match: three matching items at 2
  // points still give 2.
  return score(tracker, std::ranges::any_of(GetItems(*event.reward), [&](const Ref<LevelLayoutItem>& item) {
                 return item && isTarget(tracker, item->GetGameEntityDefinition());
               }));
}

Worth unwrapped(const Tracker& tracker, const GameEvents::BubbleItemPurchased& event) {
  return score(tracker, isTarget(tracker, event.entity->definition()));
}

Worth bubblePaid(const Tracker& tracker, const GameEvents::BubbleItemPurchased& event) {
  const GameEntityDefinition* item = event.entity->definition();
  // isTarget is false for a null item, so it has to come first: only then may the item be asked
  // for its component. Without that component or an opening cost there is no price to score.
  const auto* bubble = isTarget(tracker, item)
                           ? item->GetComponentDefinition<BonusItemSpawnerComponent::Definition>()
                           : nullptr;
  if (!bubble || !bubble->m_openingCost) return std::nullopt;
  return GetScoreForPrice(tracker.definition<BubbleSpendTrackerDefinition>().m_scoreMultiplier,
                          float(bubble->m_openingCost->m_amount));
}

Worth served(const Tracker& tracker, const OrderCompletedEvent& event) {
  const auto& boards = tracker.definition<CustomerTrackerDefinition>().m_boardLogic;
  return score(tracker, isOnBoard(boards, event.orderManager->boardManager()));
}

Worth energyUsed(const Tracker& tracker, const GameEvents::EnergyUsed& event) {
  // Scores once per use, not per unit: using 5 energy at 1 point gives 1. The amount only has to
  // be above 0.
  return score(tracker, event.energyType == CurrencyId::Energy && event.amount > 0);
}

Worth energyBought(const Tracker& tracker, const BoughtEnergyEvent& event) {
  // Energy that came without a cost counts nothing; otherwise the points follow the price and not
  // the amount of energy.
  if (!event.cost) return std::nullopt;
  return GetScoreForPrice(tracker.definition<EnergyPurchaseTrackerDefinition>().m_scoreMultiplier,
                          float(event.cost->m_amount));
}

Worth generatorSkipped(const Tracker& tracker, const GameEvents::GeneratorCooldown& event) {
  // The way of paying is known only from the context text, so a skip counts if "gem" occurs
  // anywhere in it. The search is case-sensitive, and changing that text where the event is raised
  // would silently stop this kind.
  if (event.context.find("gem") == std::string::npos) return std::nullopt;
  return GetScoreForPrice(tracker.definition<GeneratorSkipTrackerDefinition>().m_scoreMultiplier,
                          float(event.cost));
}

Worth storeItemBought(const Tracker& tracker, const GameEvents::StoreItemPurchased& event) {
  // Prices in other currencies are ignored rather than converted, since the multiplier applies to
  // gems.
  if (!event.cost || event.cost->m_currency != CurrencyId::Gems) return std::nullopt;
  return GetScoreForPrice(tracker.definition<StoreItemSpendTrackerDefinition>().m_scoreMultiplier,
                          float(event.cost->m_amount));
}

Worth adWatched(const Tracker& tracker, const GameEvents::AdWatched&) { return score(tracker, true); }

Worth sold(const Tracker& tracker, const GameEvents::ObjectSold& event) {
  return score(tracker, event.cost > 0);
}

// Nobody tidies up by selling the same thing again and again.
Worth unsold(const Tracker& tracker, const GameEvents::BoardItemUnsold& event) {
  // Mirrors sold with the same condition and the opposite sign, so selling and taking back at 3
  // points gives +3 and then -3.
  return event.cost > 0 ? Worth(-tracker.definition().m_scoreAwarded) : std::nullopt;
}

Worth gemsSpent(const Tracker&, const GameCurrencySpentEvent& event) {
  // Truncated before it is converted, so 2.9 gems count as 2 and not as 3. The score is the amount
  // itself; m_scoreAwarded plays no part.
  return event.currencyId == CurrencyId::Gems ? Worth(roundToInt(std::trunc(event.amount))) : std::nullopt;
}

Worth spent(const Tracker& tracker, const GameCurrencySpentEvent& event) {
  const auto& definition = tracker.definition<CurrencySpentTrackerDefinition>();
  return event.currencyId == definition.m_id ? Worth(roundToInt(std::trunc(event.amount))) : std::nullopt;
}

bool names(const std::vector<Ref<RewardSourceData>>& sources, RewardSource source) {
  // An AllRewards entry in the list matches whatever source is asked for; a null entry matches
  // nothing, and neither does an empty list.
  return std::ranges::any_of(sources, [source](const Ref<RewardSourceData>& data) {
    return data && (data->m_rewardSource == RewardSource::AllRewards || data->m_rewardSource == source);
  });
}

// Gives the reward's amount with the given sign if its currency and source count. Several entries
// may name the same currency, and one that fits is enough. With Coins valid from source A, 50
// coins from A give 50 (or -50 with sign -1), and the same coins from B give nothing.
Worth amountOf(const Tracker& tracker, const RewardItem& reward, RewardSource source, int32_t sign) {
  const auto* currency = dynamic_cast<const IRewardItemCurrency*>(&reward);
  bool isValid = false;
  for (const Ref<CurrencyTrackerData>& data : tracker.definition<CurrencyTrackerDefinition>().m_currencies) {
    if (!currency || !data || data->m_id != currency->Currency()) continue;
    // An exclusion beats every valid source, also one that an earlier entry has already found.
    // That is why it returns at once, while a valid source is only noted and the loop goes on.
    if (names(data->m_excludedSources, source)) return std::nullopt;
    isValid |= names(data->m_validSources, source);
  }
  return isValid ? Worth(sign * reward.m_rewardAmount) : std::nullopt;
}
Worth earned(const Tracker& tracker, const RewardAppliedEvent& event) {
  return amountOf(tracker, *event.reward, event.source, 1);
}
Worth undone(const Tracker& tracker, const RewardUndoneEvent& event) {
  // The source passed is AllRewards itself, so names matches only entries that list AllRewards.
  return amountOf(tracker, *event.reward, RewardSource::AllRewards, -1);
}

// The whole balance, each time that it has changed by a reward.
template <class Event>
Worth balance(const Tracker& tracker, const Event& event) {
  // A null reward stays null through the cast, as does one that isn't a currency; both count
  // nothing.
  const auto* currency = dynamic_cast<const IRewardItemCurrency*>(event.reward.get());
  const CurrencyId wanted = tracker.definition<CurrentCurrencyTrackerDefinition>().m_id;
  return currency && currency->Currency() == wanted ? Worth(tracker.GetScoreAwarded()) : std::nullopt;
}

// ---- What it is called in a quest's description

template <class List, class Name>
std::string listed(const List& list, const std::string& between, Name name) {
  std::string names;
  // Null entries are left out together with their separator, which is only put between names: A,
  // null, B with "/" becomes "A/B".
  for (const auto& each : list)
    if (each) names += (names.empty() ? "" : between) + name(*each);
  return names;
}
std::string orElse() { return " " + Loc::GetTranslationById("ui-or") + " "; }

std::string items(const Tracker& tracker, bool useSingular) {
  return listed(tracker.targets(), orElse(), [&](const GameEntityDefinition& item) {
    return Loc::Translate(useSingular ? item.m_name : item.m_namePlural);
  });
}
std::string paths(const Tracker& tracker, bool) {
  return listed(ExtractValues(tracker.definition<MergePathTrackerDefinition>().m_mergePaths),
                orElse(),
                [](const GameplayMergePathDefinition& path) { return Loc::Translate(path.m_name); });
}

std::string nameOf(CurrencyId currency, bool useSingular) {
  const auto* looks = Injection::Get<RewardSettingsController>();
  // The controller is optional here: without it, or without settings for the currency, the name is
  // empty.
  const RewardTypeSettings* settings = looks ? looks->GetRewardSettingsForCurrencyId(currency) : nullptr;
  return settings ? Loc::Translate(useSingular ? settings->m_singularName : settings->m_pluralName) : "";
}
// Each that counts, once, however many entries it has.
std::string currencies(const Tracker& tracker, bool useSingular) {
  std::vector<CurrencyId> named;
  std::string names;
  for (const Ref<CurrencyTrackerData>& data : tracker.definition<CurrencyTrackerDefinition>().m_currencies) {
    // An entry without valid sources can't make anything count in amountOf, so the description
    // doesn't promise it.
    if (!data || data->m_validSources.empty() || contains(named, data->m_id)) continue;
    named.push_back(data->m_id);
    names += (names.empty() ? "" : "/") + nameOf(data->m_id, useSingular);
  }
  return names;
}
std::string gems(const Tracker&, bool useSingular) { return nameOf(CurrencyId::Gems, useSingular); }
std::string ads(const Tracker&, bool useSingular) {
  return Loc::GetTranslationById(useSingular ? "quest-target-ad" : "quest-target-ads");
}
std::string anyItems(const Tracker&, bool useSingular) {
  return Loc::GetTranslationById(useSingular ? "quest-target-item" : "quest-target-items");
}

// ---- Which of it each kind counts, and how its quests look

using Looks = VeskItemReference<TrackerAssetDefinition> QuestTrackerAssets::*;

// One row of the table below. Its functions are plain pointers, so a row holds no state and all
// trackers of a kind can share it; whatever differs between them comes from the tracker passed in.
struct Kind {
  const RecordType* definition;
  const char* name;  // for analytics; null for those that no quest has had yet
  // A pointer to a member and not to an asset: the table is built without the content, and
  // GetAssetsForTracker applies it to the assets loaded at the time.
  Looks looks;
  std::string (*target)(const Tracker& tracker, bool useSingular);
  void (*listen)(Tracker& tracker);
};

// Subscribes one rule; the event type is deduced from the rule's own signature, so a rule is
// enough to say what is heard. The handler keeps a reference to the tracker and runs under its
// ownership, which is what stopListening ends.
template <class Event>
void listen(Tracker& tracker, Worth (*rule)(const Tracker&, const Event&)) {
  hearMeta<Event>(tracker, [&tracker, rule](const Event& event) {
    // This tests whether there is a value, not whether it differs from 0, so negative scores and
    // zeros are raised too.
    if (const Worth worth = rule(tracker, event)) tracker.onTrackerUpdate.raise(*worth);
  });
}

// The rules are template arguments so that the lambda needs no capture; with one it couldn't
// become the plain function pointer in Kind. The fold subscribes them in the order written, each
// to its own event.
template <class Definition, auto... rules>
constexpr Kind kind(const char* name,
                    Looks looks = &QuestTrackerAssets::m_Default,
                    std::string (*target)(const Tracker&, bool) = items) {
  return {&Definition::Record, name, looks, target, [](Tracker& tracker) { (listen(tracker, rules), ...); }};
}

// A kind with several rules reports the sum of what they find, each from its own event. Keep one
// row per definition type, because kindOf takes the first that fits.
const Kind kinds[] = {
    kind<MergeAnyItemTrackerDefinition, merged>("merge", &QuestTrackerAssets::m_MergeAnyItem),
    kind<MergePathTrackerDefinition, merged>("merge", &QuestTrackerAssets::m_MergePath, paths),
    kind<MergeGameEntityTrackerDefinition, merged>("merge", &QuestTrackerAssets::m_MergeEntity),
    kind<GenerateAnyItemTrackerDefinition, generated, split>("generate",
                                                             &QuestTrackerAssets::m_GenerateAnyItem),
    kind<GenerateGameEntityTrackerDefinition, generated, split>("generate",
                                                                &QuestTrackerAssets::m_GenerateEntity),
    kind<MakeItemTrackerDefinition, merged, generated, split, given, unwrapped>(
        "merge", &QuestTrackerAssets::m_MergeEntity),
    kind<RewardTrackerDefinition, given>("reward"),
    kind<BubbleTrackerDefinition, unwrapped>("bubble"),
    kind<BubbleSpendTrackerDefinition, bubblePaid>("bubbleSpend", &QuestTrackerAssets::m_BubbleSpend, gems),
    kind<CustomerTrackerDefinition, served>("customer", &QuestTrackerAssets::m_ServeCustomers),
    kind<EnergyTrackerDefinition, energyUsed>("energy", &QuestTrackerAssets::m_EnergyUsage),
    kind<EnergyPurchaseTrackerDefinition, energyBought>(nullptr),
    kind<GeneratorSkipTrackerDefinition, generatorSkipped>(nullptr),
    kind<StoreItemSpendTrackerDefinition, storeItemBought>(nullptr),
    kind<AdWatchTrackerDefinition, adWatched>("adWatch", &QuestTrackerAssets::m_AdWatch, ads),
    kind<SellItemTrackerDefinition, sold, unsold>("sell", &QuestTrackerAssets::m_SellItem, anyItems),
    kind<GemSpendTrackerDefinition, gemsSpent>("gemSpend", &QuestTrackerAssets::m_GemSpend, gems),
    kind<CurrencySpentTrackerDefinition, spent>(nullptr),
    kind<CurrencyTrackerDefinition, earned, undone>(
        "currency", &QuestTrackerAssets::m_EarnCurrency, currencies),
    kind<CurrentCurrencyTrackerDefinition, balance<RewardAppliedEvent>, balance<RewardUndoneEvent>>(nullptr),
};

const Kind* kindOf(const AbstractTrackerDefinition& definition) {
  // Compares the address of the record type, so the match is exact: a definition derived from a
  // listed one needs its own row.
  const auto found = std::ranges::find(kinds, &definition.recordType(), &Kind::definition);
  return found == std::end(kinds) ? nullptr : found;
}

std::vector<GameEntityDefinition*> targetsOf(const AbstractTrackerDefinition& definition) {
  // Definitions that name their items themselves come first. Otherwise only merge paths give
  // targets, joined path after path; all others give an empty list, which isTarget reads as
  // everything.
  if (const auto* items = dynamic_cast<const ITrackerGameEntityProvider*>(&definition))
    return items->GetTargets();
  std::vector<GameEntityDefinition*> targets;
  if (const auto* merge = dynamic_cast<const MergePathTrackerDefinition*>(&definition)) {
    for (const GameplayMergePathDefinition* path : ExtractValues(merge->m_mergePaths)) {
      const auto items = path ? ExtractValues(path->m_items) : std::vector<GameEntityDefinition*>();
      targets.insert(targets.end(), items.begin(), items.end());
    }
  }
  return targets;
}

}  // namespace

// m_definition is declared before m_targets and so is initialised first; targetsOf must read the
// member, as the parameter has been moved from by then. The definition must not be null.
GameplayTracker::GameplayTracker(Ref<AbstractTrackerDefinition> definition)
    : m_definition(std::move(definition)), m_targets(targetsOf(*m_definition)) {
  if (!kindOf(*m_definition))
    Log::Error("Could not find tracker for definition " + std::string(m_definition->recordType().name) + "!");
}

void GameplayTracker::Activate() {
  const Kind* kind = kindOf(*m_definition);
  if (!kind) return;
  // Drops earlier subscriptions first, or a second Activate would have each event counted twice.
  stopListening();
  kind->listen(*this);
}

bool IsTrackerPlayed(const VeskItem& definition) {
  // The cast is unchecked: the caller must pass a tracker definition and no other content.
  return kindOf(static_cast<const AbstractTrackerDefinition&>(definition)) != nullptr;
}

const TrackerAssetDefinition* GetAssetsForTracker(const AbstractTrackerDefinition& definition) {
  const Kind* kind = kindOf(definition);
  const Ref<QuestTrackerAssets>& assets = CMS::quests()->m_trackerAssets;
  // An unknown kind gets the default looks. The result is null when the database has no tracker
  // assets, so callers have to check it.
  return assets ? ((*assets).*(kind ? kind->looks : &QuestTrackerAssets::m_Default)).value() : nullptr;
}

std::string GetTrackerName(const AbstractTrackerDefinition& definition) {
  const Kind* kind = kindOf(definition);
  // Kinds with a null name take the same way as unknown ones: the record type's name is used, and
  // the log says so each time.
  if (kind && kind->name) return kind->name;
  const std::string type(definition.recordType().name);
  Log::Error("No defined tracker analytics id for quest tracker of type " + type);
  return type;
}

int32_t GetScoreForPrice(float scoreMultiplier, float price) {
  // A multiplier that is NaN counts as 1, so the price itself is the score. A price of 30 gives 15
  // at 0.5 and 30 at NaN; a negative product gives 0, so a price never takes points away.
  const float multiplier = std::isnan(scoreMultiplier) ? 1 : scoreMultiplier;
  return std::max(roundToInt(multiplier * price), 0);
}

int32_t GameplayTracker::GetScoreAwarded() const {
  const auto* owned = dynamic_cast<const CurrentCurrencyTrackerDefinition*>(m_definition.get());
  const auto* currencies = Injection::Get<CurrencyManager>();
  // Each step may yield null, for another kind, no currency manager or no such currency, and all
  // of them end in 0.
  const CurrencyStat* stat = owned && currencies ? currencies->GetCurrency(owned->m_id) : nullptr;
  return stat ? GetScoreForPrice(1, stat->GetValue()) : 0;
}

std::string GameplayTracker::GetTargetString(bool useSingular) const {
  const Kind* kind = kindOf(*m_definition);
  return kind ? kind->target(*this, useSingular) : "";
}

}  // namespace mirrowen

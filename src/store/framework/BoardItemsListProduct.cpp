/*
 * Fills the shelves of a shop with board items from the merge paths within the player's reach. An
 * evaluation gathers candidates with their gem prices, keeps the present products unless it is a
 * refresh or the first one, and draws an item for each slot left, going on to fallback slots when
 * nothing fits. A drawn item becomes a product built at runtime from a template, so saved products
 * are restored by matching their items with the candidates and building them again. The variant
 * for timed customers offers only the path of an ordered item, and clears the shelves when they no
 * longer match it.
 */
#include "store/framework/BoardItemsListProduct.h"

#include <functional>

#include "board/GameEntityDtoUtil.h"
#include "board/items/GameMergeModel.h"
#include "board/items/MergePath.h"
#include "board/managers/GridManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/GameplayOrderSlot.h"
#include "content/CMSService.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/store/StoreCostDefinitions.h"
#include "content/framework/VeskItemUtil.h"
#include "economy/TimersManager.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/gameplay/BoardId.h"
#include "save/gameplay/GameplayModel.h"
#include "save/records/player/StoreProductStateRecords.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreHierarchyUtil.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StoreProduct.h"

namespace mirrowen {

// A cost set in gems wins. One in another currency is logged and passed over, and the opening cost
// of the item's bubble is used if that is in gems. The result is -1 when neither gives a gem
// price.
static int32_t gemCostOf(const GameEntityDefinition& item, const StoreProductComponent::Definition& sold) {
  if (sold.m_cost && sold.m_cost->m_currency == CurrencyId::Gems) return sold.m_cost->m_amount;
  if (sold.m_cost)
    Log::Error(
        "Store Error: Store evaluation of Board Products found an item that has a cost override but it's not "
        "set to Gems currency. GameEntity Id: " +
        item.id() + ", resolving with the automated cost calculation. FIX THIS DATA");
  const auto* bubble = item.GetComponentDefinition<BonusItemSpawnerComponent::Definition>();
  const CurrencyAmount* cost = bubble ? bubble->m_openingCost.get() : nullptr;
  return cost && cost->m_currency == CurrencyId::Gems ? cost->m_amount : -1;
}

// All paths that something on the board or in its storage belongs to, or generates.
static std::vector<MergePath*> reachablePaths(BoardManager& board) {
  std::vector<MergePath*> paths;
  // Without a grid the result is empty, whatever the storage holds.
  if (!board.grid()) return paths;
  // Several items often share a path; each path is listed once, or its items would be candidates
  // twice and be drawn more often.
  const auto add = [&](MergePath* path) {
    if (path && !contains(paths, path)) paths.push_back(path);
  };
  const auto& mergeModel = Injection::Need<GameMergeModel>();
  const auto addItem = [&](const GameEntityDto* saved) {
    const GameEntityDefinition* item = GameEntityDtoUtil::FindGameEntityDefinition(saved);
    // Empty cells and saved items without a definition add nothing.
    if (!item) return;
    add(mergeModel.GetPath(*item));
    for (MergePath* path : mergeModel.GetMergePathsFromGameEntityDefinition(*item)) add(path);
  };
  for (const auto& saved : board.grid()->GetEntityDto()) addItem(saved.get());
  if (InventoryManager* storage = board.inventory()) {
    for (const InventorySlot* slot : storage->GetAllInventorySlots()) addItem(slot->m_storedEntity.get());
  }
  return paths;
}

// Null for what isn't an item of the board.
static const GameEntityDefinition* itemOf(const AbstractStoreProduct& product) {
  const auto* sold = product.GetFeature<DynamicBoardItemProductFeature>();
  return sold ? sold->gameEntity.get() : nullptr;
}

// How many levels of a path are sold, from the lowest: up to the first one that the player has yet to make,
// less the offset.
static int32_t levelsOnSale(const std::vector<bool>& created, int32_t offset) {
  // With every level made, the search ends at the size of the list, which the next lines treat as
  // the top of the path.
  const auto next = std::ranges::find(created, false);
  const int32_t first = int32_t(next - created.begin());
  // With 8 levels, the first 3 made and an offset of 1, first is 3 and 3 + 1 - 1 = 3 levels are
  // sold. With 7 or all 8 made, the whole path is sold and the offset doesn't apply.
  return first + 1 >= int32_t(created.size()) ? int32_t(created.size()) : first + 1 - offset;
}

// Looked up on each call and null when there is no boards manager or content names no board, so
// callers have to check it.
BoardManager* BoardItemsListProduct::board() const {
  const auto* boards = Injection::Get<MultipleBoardsManager>();
  const BoardDefinition* definition = m_list->m_boardDefinition.value();
  return boards && definition ? boards->GetBoardByDefinition(definition->id()) : nullptr;
}

// Appends to the list, lowest level first. A count of zero or less adds nothing, which covers an
// offset larger than the player's progress.
void BoardItemsListProduct::addCandidates(const MergePath& path,
                                          int32_t levels,
                                          std::vector<Candidate>& candidates) {
  for (int32_t level = 0; level < levels; ++level) {
    GameEntityDefinition* item = path.GetDefinitionAtLevel(level);
    if (!item) {
      // A gap in the path is reported but doesn't stop the levels above it. An item without a
      // store component is left out silently, as it isn't meant for sale.
      Log::Error("MergePath " + path.id() + " has a null item on index " + std::to_string(level) + ".");
    } else if (const auto* sold = item->GetComponentDefinition<StoreProductComponent::Definition>()) {
      candidates.push_back({item, gemCostOf(*item, *sold)});
    }
  }
}

// Empty without a board or the player's progress. The timed variant replaces this step, and
// evaluation, restoring and HasOtherGoods all go through it.
std::vector<BoardItemsListProduct::Candidate> BoardItemsListProduct::ResolveAllProductCandidates() const {
  std::vector<Candidate> candidates;
  auto* progress = Injection::Get<GameplayModel>();
  if (!board() || !progress) return candidates;
  for (const MergePath* path : reachablePaths(*board())) {
    const auto created = progress->itemDiscovery().GetCreatedValuesForPath(*path->definition);
    addCandidates(*path, levelsOnSale(created, offset()), candidates);
  }
  return candidates;
}

// Draws one item for the slot, or for the first of its fallbacks that has any, and adds it to the
// used ones so that no later slot gets it. The result points into the candidates, so that list
// must outlive it and stay unchanged.
const BoardItemsListProduct::Candidate* BoardItemsListProduct::FindForSlot(
    const StoreBoardItemResultItemDefinition* slot,
    const std::vector<Candidate>& candidates,
    Items& used) const {
  const Items shown = shownItems();
  // Remembers the slots already visited, so that fallbacks which lead back to one another end the
  // search instead of looping forever.
  std::vector<const StoreBoardItemResultItemDefinition*> tried;
  // A player who has made nothing yet has no shop of items, and no shelf of it needs to say so.
  while (slot && !candidates.empty() && !contains(tried, slot)) {
    std::vector<const Candidate*> eligible;
    for (const Candidate& candidate : candidates) {
      // The price must suit this slot, and the item must not be on another shelf of the same
      // evaluation.
      if (slot->AcceptsCost(candidate.gemCost) && !contains(used, candidate.item)) {
        eligible.push_back(&candidate);
      }
    }
    const auto isNew = [&](const Candidate* candidate) { return !contains(shown, candidate->item); };
    // Items that aren't shown yet go first. If A, B and C fit and A is shown, the draw is between
    // B and C; if only A fits, A may come again.
    if (std::ranges::any_of(eligible, isNew)) std::erase_if(eligible, std::not_fn(isNew));
    if (auto& store = Injection::Need<StoreManager>(); !eligible.empty()) {
      const Candidate* drawn = eligible[size_t(store.chance.GetInt(int32_t(eligible.size())))];
      used.push_back(drawn->item);
      return drawn;
    }
    tried.push_back(slot);
    const auto* next = slot->m_fallbackSlotDefinition.value();
    const auto amountOf = [](const Ref<CurrencyAmount>& cost, int32_t without) {
      return std::to_string(cost ? cost->m_amount : without);
    };
    // The report gives each candidate with its price and whether it was used, which tells a price
    // range that is too narrow from a shop that ran out of items.
    std::string report = "Shop Error: No candidates found for Board Item shop slot " + slot->id() +
                         (next ? ", attempting to execute fallback slot " + next->id() : "") +
                         ". Min: " + amountOf(slot->m_minCost, 0) + ", max: " + amountOf(slot->m_maxCost, -1);
    for (const Candidate& candidate : candidates)
      report += "\n - " + candidate.item->id() + ", cost: " + std::to_string(candidate.gemCost) +
                (contains(used, candidate.item) ? " (used)" : "");
    Log::Warning(report);
    slot = next;
  }
  return nullptr;
}

// With isInStock set, products that have nothing left are skipped; products that aren't board
// items are skipped in either case.
BoardItemsListProduct::Items BoardItemsListProduct::shownItems(bool isInStock) const {
  Items shown;
  for (const Ref<AbstractStoreProduct>& product : GetEvaluatedProducts()) {
    const GameEntityDefinition* item = itemOf(*product);
    if (item && (!isInStock || HasAnythingLeft(*product))) shown.push_back(item);
  }
  return shown;
}

// Tells whether new goods could bring something the player can't buy now. Only items still in
// stock count as shown, so a sold-out item counts as other goods if it is still a candidate and
// its price fits a slot.
bool BoardItemsListProduct::HasOtherGoods() const {
  const Items shown = shownItems(true);
  const auto fits = [this](const Candidate& candidate) {
    return std::ranges::any_of(ExtractValues(m_list->m_resultSlots), [&](const auto* slot) {
      return slot && slot->AcceptsCost(candidate.gemCost);
    });
  };
  return std::ranges::any_of(ResolveAllProductCandidates(), [&](const Candidate& candidate) {
    return !contains(shown, candidate.item) && fits(candidate);
  });
}

StoreProducts BoardItemsListProduct::ExecuteEvaluation(const StoreEvaluationParameters& parameters) {
  StoreProducts chosen;
  Items used;
  // An ordinary evaluation keeps what is on the shelves. Kept items go into used as well, or a
  // free slot could offer the same item a second time.
  if (!parameters.IsRefresh && !parameters.IsInitialEvaluation) {
    for (const Ref<AbstractStoreProduct>& product : GetProducts()) {
      const GameEntityDefinition* item = itemOf(*product);
      if (!item) continue;
      chosen.push_back(product);
      used.push_back(item);
    }
  }
  const auto candidates = ResolveAllProductCandidates();
  const auto slots = ExtractValues(m_list->m_resultSlots);
  // Kept products take the first places: with 4 slots and 3 products kept, only the slot at index
  // 3 is drawn for. On a refresh all 4 are.
  for (size_t i = chosen.size(); i < slots.size(); ++i) {
    if (!slots[i])
      Log::Error("Shop Error: Board Item shop slot " + std::to_string(i) + " is null: " + m_list->id());
    // A null slot or one without a match adds no product, so the list may be shorter than the
    // slots.
    if (const Candidate* found = FindForSlot(slots[i], candidates, used)) {
      chosen.push_back(makeProduct(*found));
    }
  }
  return chosen;
}

// The template's look, with the item as its goods and the item's price.
Ref<AbstractStoreProduct> BoardItemsListProduct::makeProduct(const Candidate& candidate) {
  // Null both when content names no template and when it names another kind of product; a blank
  // definition then takes its place.
  const auto* productTemplate =
      dynamic_cast<const StoreProductDefinition*>(m_list->m_productTemplate.value());
  if (!productTemplate)
    Log::Error("Attempting to Create a store Product Definition from a null Product Template. " +
               m_list->id());
  // Name, price, goods and stock are written into this definition below, so it must be a copy: the
  // template serves the other items too.
  auto definition =
      productTemplate ? VeskItemUtil::Duplicate(*productTemplate) : make<StoreProductDefinition>();
  const std::string& itemId = candidate.item->id();
  definition->setId(itemId);
  // Derived from the item's id alone, so the same item has the same identity each time its product
  // is made.
  definition->setGuid(StoreHierarchyUtil::CreateGuidFromString("boardItemStoreProduct:" + itemId));

  definition->m_displayName = candidate.item->m_name;

  auto item = make<GameEntityLevelLayoutItem>();
  item->m_entity.setValue(candidate.item);
  auto reward = make<RewardItemGameEntity>();
  reward->m_items = {item};
  // Without a board the goods go to the default one.
  reward->m_boardId = board() ? board()->boardId().id : BoardId::Default;
  definition->m_rewards = {reward};
  auto cost = make<CurrencyCostDefinition>();
  cost->m_cost = make<CurrencyAmount>();
  cost->m_cost->m_amount = candidate.gemCost;
  cost->m_cost->m_currency = CurrencyId::Gems;
  definition->m_cost = cost;

  const auto* sold = candidate.item->GetComponentDefinition<StoreProductComponent::Definition>();
  // Whatever else the look says of its stock holds.
  std::vector<Ref<AbstractStoreProductFeatureDefinition>> features;
  // Features are copied one by one for the same reason: the stock limit set below belongs to this
  // item only.
  if (productTemplate) {
    for (const auto& feature : productTemplate->GetFeatures())
      features.push_back(VeskItemUtil::Duplicate(*feature));
  }
  const auto isStock = [](const auto& feature) {
    return dynamic_cast<StockStoreProductFeatureDefinition*>(feature.get()) != nullptr;
  };
  // Adds a stock feature if the template has none. The search in the next line relies on it, as it
  // dereferences its result unchecked.
  if (std::ranges::none_of(features, isStock)) features.push_back(make<StockStoreProductFeatureDefinition>());
  auto& stock = static_cast<StockStoreProductFeatureDefinition&>(**std::ranges::find_if(features, isStock));
  // An override counts only above zero: with a default of 5, an override of 3 gives 3 and one of 0
  // gives 5.
  stock.m_maxStock =
      sold && sold->m_maximumStockOverride > 0 ? sold->m_maximumStockOverride : m_list->m_defaultMaximumStock;
  stock.m_showStockOnDisplays = true;
  definition->UpdateFeatures(features);
  CMSService::SharedRegistry().PropagateRegistry(*definition);

  auto product = make<StoreProduct>(*definition, this);
  product->IsDynamicProduct = true;
  // This feature ties the product to its item. Without it itemOf gives null, and the product would
  // be neither kept by the next evaluation nor counted as shown.
  auto feature = make<DynamicBoardItemProductFeature>(*product);
  feature->gameEntity = candidate.item;
  product->AddFeature(feature);
  return product;
}

// The products were made at runtime, so each is built again from its saved item and then given its
// saved state. The price comes from the present candidates.
void BoardItemsListProduct::FromDto(const Ref<StoreProductStateDTO>& state) {
  AbstractCompositeProduct::FromDto(state);
  if (!state) return;
  const auto candidates = ResolveAllProductCandidates();
  StoreProducts restored;
  for (const auto& child : state->m_childProducts) {
    if (!child) continue;
    for (const auto& feature : child->m_featureState) {
      const auto* saved = dynamic_cast<const DynamicBoardItemProductFeatureStateDTO*>(feature.get());
      // An item that is no longer a candidate finds no match, and its product is dropped.
      const auto candidate = std::ranges::find_if(
          candidates, [&](const Candidate& c) { return saved && saved->m_boardItemId.Equals(*c.item); });
      if (candidate == candidates.end()) continue;
      const auto product = makeProduct(*candidate);
      product->FromDto(child);
      restored.push_back(product);
      // One match is enough; going on could restore the same child twice.
      break;
    }
  }
  ProductList().AddProducts(restored);
}

// ---- For a customer who came for a short while

std::vector<BoardItemsListProduct::Candidate>
TimedCustomerBoardItemsListProduct::ResolveAllProductCandidates() const {
  std::vector<Candidate> candidates;
  auto* progress = Injection::Get<GameplayModel>();
  const ITimedOrderManager* timed =
      board() && board()->orders() ? board()->orders()->timedOrderManager() : nullptr;
  const GameplayOrderSlot* slot = timed ? timed->timedSlot() : nullptr;
  // Only an open order with items gives the shop something to sell; otherwise the list is empty.
  if (!progress || !slot || !slot->hasOpenOrder() || slot->order()->GetOrderItems().empty())
    return candidates;
  // Whose time is up leaves as soon as the board is seen.
  const auto* order = dynamic_cast<const TimedProceduralGameplayOrder*>(slot->order());
  const DateTime now = Injection::Need<TimersManager>().GetServerPreferredNow();
  // An order started at 12:00 that lasts 30 minutes offers nothing from 12:30 on. Orders of
  // another type have no such check.
  if (order && now >= order->startTime + order->orderDuration) return candidates;
  // Only the first item of the order counts; its merge path supplies all candidates.
  const GameEntityDefinition* wanted = slot->order()->GetOrderItems().front()->gameEntityDefinition.get();
  const MergePath* path = wanted ? Injection::Need<GameMergeModel>().GetPath(*wanted) : nullptr;
  if (!path) return candidates;
  const auto created = progress->itemDiscovery().GetCreatedValuesForPath(*path->definition);
  // Up to what was ordered, or to the first that the player has yet to make.
  const int32_t next = int32_t(std::ranges::find(created, false) - created.begin());
  // With 10 levels, level 4 wanted and 6 the first not made, the smallest is 4, so 5 levels are
  // sold, or 4 after an offset of 1. The size less one caps the result when every level is made,
  // and the offset is dropped if the whole path is on sale.
  int32_t levels = std::min({path->GetLevelNumber(*wanted), next, int32_t(created.size()) - 1}) + 1;
  if (levels < int32_t(created.size())) levels -= offset();
  addCandidates(*path, levels, candidates);
  return candidates;
}

StoreProducts TimedCustomerBoardItemsListProduct::ExecuteEvaluation(
    const StoreEvaluationParameters& parameters) {
  const auto candidates = ResolveAllProductCandidates();
  StoreEvaluationParameters changed = parameters;
  // What the last customer wanted leaves all shelves to the next one.
  changed.IsRefresh |= std::ranges::any_of(GetProducts(), [&](const Ref<AbstractStoreProduct>& product) {
    // One product outside the present candidates is enough. With no open order there are no
    // candidates, so whatever is left on the shelves goes.
    return !std::ranges::count(candidates, itemOf(*product), &Candidate::item);
  });
  // With the refresh flag set, the base keeps no product and draws for each slot; otherwise it
  // fills only the free ones.
  return BoardItemsListProduct::ExecuteEvaluation(changed);
}

}  // namespace mirrowen

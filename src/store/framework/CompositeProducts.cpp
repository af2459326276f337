/*
 * Decides which children a composite product offers, and keeps that choice in its saved state.
 * EvaluateProducts runs each choice: it asks the subclass for a list through ExecuteEvaluation,
 * brings the product list in line with it, then writes the time, checksum and guids to the state.
 * The subclasses differ only in how they choose: by a selection logic, by what was bought so far,
 * or by making products up. The state doesn't exist before the first activation, so a choice made
 * earlier waits in m_evaluated until CreateNewState copies it.
 */
#include "store/framework/CompositeProducts.h"

#include "content/CMSService.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreProductFeatures.h"
#include "content/framework/Fields.h"
#include "content/framework/VeskJson.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/records/player/StoreProductStateRecords.h"
#include "store/StorePlacementId.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreHierarchyUtil.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StoreProduct.h"

namespace mirrowen {

MIRROWEN_FIELDS(MockStoreCompositeDynamicProductDefinition)

// What it comes with was chosen just before.
Ref<StoreProductStateDTO> AbstractCompositeProduct::CreateNewState() const {
  // EvaluateProducts had no state to write these guids to, so they are taken from m_evaluated.
  // Without them drawByChance would count the first products as not shown yet.
  auto state = make<CompositeProductStateDTO>();
  for (const Ref<AbstractStoreProduct>& product : m_evaluated)
    state->m_productsEvaluatedPreviously.push_back(product->guid());
  return state;
}

// Also null for a state of another type, which is why FromDto converts a plain one before it is
// stored.
CompositeProductStateDTO* AbstractCompositeProduct::compositeState() const {
  return dynamic_cast<CompositeProductStateDTO*>(m_state.get());
}

// Without a state there is no checksum to compare, so nothing is pending. The stored one dates
// from the last EvaluateProducts that found a state.
bool AbstractCompositeProduct::PendingStructureChange() const {
  return m_state && m_state->m_stateChecksum != Checksum();
}

StoreProducts AbstractCompositeProduct::availableChildren() const {
  StoreProducts available;
  for (const Ref<AbstractStoreProduct>& product : GetProducts()) {
    if (product->IsProductAvailable()) available.push_back(product);
  }
  return available;
}

// Only dynamic products leave the list when they aren't chosen. The fixed children stay, so that
// availableChildren can find them again at the next evaluation.
void AbstractCompositeProduct::EvaluateProducts(const StoreEvaluationParameters& parameters) {
  const StoreProducts chosen = ExecuteEvaluation(parameters);
  for (const Ref<AbstractStoreProduct>& product : GetProducts()) {
    if (product->IsDynamicProduct && !contains(chosen, product)) {
      ProductList().RemoveProduct(*product);
    }
  }
  ProductList().AddProducts(chosen);
  m_evaluated = chosen;
  if (CompositeProductStateDTO* state = compositeState()) {
    state->m_dateEvaluated = parameters.CurrentTime;
    state->m_stateChecksum = Checksum();
    for (const Ref<AbstractStoreProduct>& product : chosen) {
      auto& shown = state->m_productsEvaluatedPreviously;
      // Guids are added to those of earlier evaluations, not put in their place, and each is kept
      // once. Only drawByChance empties the list.
      if (!contains(shown, product->guid())) shown.push_back(product->guid());
    }
  }
  RegisterChange();
}

// A plain product may have become one that chooses since it was saved.
void AbstractCompositeProduct::FromDto(const Ref<StoreProductStateDTO>& state) {
  Ref<StoreProductStateDTO> own = state;
  // The fields are carried over by writing the plain state as JSON and reading that into a
  // composite one. A null state is passed on as it is.
  if (state && !dynamic_cast<CompositeProductStateDTO*>(state.get())) {
    own = make<CompositeProductStateDTO>();
    VeskJson::Read(*own, VeskJson::Write(*state));
  }
  AbstractStoreProduct::FromDto(own);
}

// Those that were not shown yet come first. Once all were, it begins anew.
StoreProducts CompositeListStoreProduct::drawByChance(const StoreProducts& candidates) {
  // Take A, B and C with two wanted, and A and B shown before. C is drawn first as the only fresh
  // one; then A and B become fresh again, shown is cleared, and one of them is drawn, say A.
  // EvaluateProducts records C and A, so B is the one to come first next time.
  auto& store = Injection::Need<StoreManager>();
  CompositeProductStateDTO* state = compositeState();
  // Stands in for the saved list before the first activation, when every candidate counts as
  // fresh.
  std::vector<Guid> none;
  std::vector<Guid>& shown = state ? state->m_productsEvaluatedPreviously : none;
  StoreProducts fresh, seen, chosen;
  for (const Ref<AbstractStoreProduct>& product : candidates) {
    (contains(shown, product->guid()) ? seen : fresh).push_back(product);
  }
  // A count below 1 means all of them. The cap at the number of candidates keeps the loop below
  // from running out of products to draw.
  const size_t wanted = m_logic->m_outputCount < 1
                            ? candidates.size()
                            : std::min(candidates.size(), size_t(m_logic->m_outputCount));
  while (chosen.size() < wanted) {
    if (fresh.empty()) {
      fresh = std::exchange(seen, {});
      shown.clear();
    }
    const auto drawn = fresh.begin() + store.chance.GetInt(int32_t(fresh.size()));
    chosen.push_back(*drawn);
    // Taken out so that one evaluation can't draw the same product twice.
    fresh.erase(drawn);
  }
  return chosen;
}

// What was bought last comes last.
static void putInTurn(StoreProducts& products) {
  // The sort is stable, so products with equal dates keep the order they came in. DateTime::min(),
  // which the offer track reads as not bought, sorts before any real purchase.
  std::ranges::stable_sort(products, {}, [](const auto& product) { return product->DatePurchased(); });
}

StoreProducts CompositeListStoreProduct::ExecuteEvaluation(const StoreEvaluationParameters&) {
  StoreProducts candidates = availableChildren();
  if (dynamic_cast<RandomItemCompositeListLogic*>(m_logic.get())) return drawByChance(candidates);
  if (dynamic_cast<CyclicCompositeListLogic*>(m_logic.get())) {
    // Turns change only the order: m_outputCount isn't applied here.
    putInTurn(candidates);
  } else if (dynamic_cast<OutputLimitCompositeListLogic*>(m_logic.get())) {
    // With a limit of 3 and five available, the first three stay. A limit of 0 or less leaves them
    // all.
    if (m_logic->m_outputCount > 0)
      candidates.resize(std::min(candidates.size(), size_t(m_logic->m_outputCount)));
  } else if (m_logic) {
    // The available products are still offered in their own order. Having no logic at all gives
    // the same result without the error.
    Log::Error("CompositeListStoreProduct list resolution for logic type " +
               std::string(m_logic->recordType().name) + " was not implemented.");
  }
  return candidates;
}

void CompositeListStoreProduct::FromDto(const Ref<StoreProductStateDTO>& state) {
  AbstractCompositeProduct::FromDto(state);
  // The base class has to load the state first, as IsActive is asked afterwards. All children are
  // put in turn here, not just the available ones.
  if (!IsActive() || !dynamic_cast<CyclicCompositeListLogic*>(m_logic.get())) return;
  StoreProducts products = GetProducts();
  putInTurn(products);
  ProductList().AddProducts(products);
}

OfferTrackStoreProduct::OfferTrackStoreProduct(OfferTrackProductDefinition& definition,
                                               IStoreActiveItem* parent)
    : AbstractCompositeProduct(definition, parent) {
  auto offers = ExtractValues(definition.m_candidates);
  // The repeating list goes in last, behind the single offers.
  offers.push_back(definition.m_repeatingComposite.value());
  addChildren(offers);
}

StoreProducts OfferTrackStoreProduct::ExecuteEvaluation(const StoreEvaluationParameters& parameters) {
  // Any other evaluation, such as a refresh, gets an empty list.
  if (!parameters.IsInitialEvaluation && !parameters.IsPurchaseEvaluation) return {};
  StoreProducts offers = availableChildren();
  if (parameters.IsPurchaseEvaluation) {
    std::erase_if(offers, [](const auto& offer) { return offer->DatePurchased() != DateTime::min(); });
  }
  return offers;
}

StoreProducts OfferTrackStoreProduct::GetOffersLeft() {
  // Looks through nested lists too, but keeps only active StoreProducts, so the composites
  // themselves don't count as offers.
  StoreProducts left = ProductList().GetProductsRecursive();
  std::erase_if(left, [](const Ref<AbstractStoreProduct>& product) {
    return !dynamic_cast<const StoreProduct*>(product.get()) || !product->IsActive() ||
           !HasAnythingLeft(*product);
  });
  return left;
}

// This and GetOffersLeft call each other. That ends after one step, because GetOffersLeft passes
// on only StoreProducts, and a track isn't one. A product without the stock feature counts as
// having something left.
bool HasAnythingLeft(AbstractStoreProduct& product) {
  const auto* stock = product.GetFeature<ProductFeatureStock>();
  auto* track = dynamic_cast<OfferTrackStoreProduct*>(&product);
  return (!stock || stock->HasStock()) && (!track || !track->GetOffersLeft().empty());
}

StoreProducts MockStoreCompositeDynamicProduct::ExecuteEvaluation(const StoreEvaluationParameters&) {
  StoreProducts made;
  for (int32_t i = 0; i < 6; ++i) {
    const auto definition = make<StoreProductDefinition>();
    definition->setId("DummyProduct" + std::to_string(i));
    definition->setGuid(StoreHierarchyUtil::CreateGuidFromString(definition->id()));
    const auto gems = make<RewardItemGem>();
    // From 20 gems for the first to 70 for the sixth.
    gems->m_rewardAmount = 20 + 10 * i;
    definition->m_rewards = {gems};
    const auto stock = make<StockStoreProductFeatureDefinition>();
    stock->m_maxStock = 5;
    const auto cell = make<SectionCellProductFeatureDefinition>();
    cell->m_placement.setValue(
        CMS::monetisation()->m_placements->GetById(StorePlacementId::Bank_Section_Gems));
    definition->UpdateFeatures({stock, cell});
    made.push_back(make<StoreProduct>(*definition, this));
  }
  return made;
}

}  // namespace mirrowen

/*
 * Works out which products below a rule, a product or a placement are on offer, then switches
 * products on and off to match. Each Evaluate picks the roots and hands them to run, where a
 * ProductEvaluation walks down from each and collects what is offered, what belongs and what was
 * dropped. Composites choose which products are walked next, so a product is reached only through
 * the choices above it. run then keeps a fixed order: dropped products go, activation is brought
 * in line, the store updates its state, rules are checked, and listeners hear of it last.
 */
#include "store/framework/StoreEvaluation.h"

#include "content/data/store/StoreProductFeatures.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "state/TimeUtil.h"
#include "store/framework/BoardItemsListProduct.h"
#include "store/framework/CompositeProducts.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StorePlacement.h"
#include "store/framework/StorePresentationRule.h"

namespace mirrowen {

namespace {

// Only what is in structure gets switched, so a product in output must be in structure too to
// become active.
struct Result {
  StoreProducts output;     // to be on offer
  StoreProducts structure;  // all that belong to what was looked at
  StoreProducts destroyed;  // those that did until now
};

void append(StoreProducts& to, const StoreProducts& products) {
  to.insert(to.end(), products.begin(), products.end());
}

StoreProducts withAllBelow(AbstractStoreProduct& product) {
  StoreProducts all{Ref(&product)};
  append(all, product.ProductList().GetProductsRecursive());
  return all;
}

template <class F>
void tryTo(const AbstractStoreProduct& product, const std::string& what, F step) {
  // A product that throws is logged and passed over, so the walk goes on with the others.
  try {
    step();
  } catch (const std::exception& exception) {
    Log::Exception(what + product.id(), exception);
  }
}

class ProductEvaluation {
 public:
  explicit ProductEvaluation(const StoreEvaluationParameters& parameters) : m_parameters(parameters) {}

  void evaluate(AbstractStoreProduct& root) {
    // Taken before the walk, since evaluating a composite can change its children. With A and B
    // before, and B and C after, A lands in destroyed while B and C are in structure.
    const StoreProducts before = withAllBelow(root);
    std::vector<Ref<AbstractStoreProduct>> waiting{Ref(&root)};
    // The list grows while it is walked: visit appends to it, which can move its elements. Hence
    // the index instead of an iterator, and a copied Ref instead of a reference into the list.
    for (size_t i = 0; i < waiting.size(); ++i) visit(Ref(waiting[i]), waiting);
    const StoreProducts after = withAllBelow(root);
    append(m_result.structure, after);
    for (const auto& product : before) {
      if (!contains(after, product)) m_result.destroyed.push_back(product);
    }
  }

  Result& result() { return m_result; }
  const std::vector<Ref<AbstractCompositeProduct>>& evaluatedComposites() const { return m_evaluated; }

 private:
  void visit(const Ref<AbstractStoreProduct>& product, StoreProducts& waiting) {
    auto* composite = dynamic_cast<AbstractCompositeProduct*>(product.get());
    if (!composite) {
      if (m_parameters.IsRefresh)
        tryTo(*product, "StoreManagerProductEvaluator: Product Evaluation: ", [&] { product->Refresh(); });
      m_result.output.push_back(product);
      return;
    }
    // An initial evaluation alone doesn't force a new choice, so results that exist already
    // survive it.
    const bool isForced = m_parameters.IsRefresh || m_parameters.IsShowEvaluation ||
                          m_parameters.IsPurchaseEvaluation || m_parameters.IsStructureEvaluation;
    if (isForced || !composite->HasResults()) {
      tryTo(*composite, "StoreManagerProductEvaluator: Composite Product Evaluation: ", [&] {
        composite->EvaluateProducts(m_parameters);
      });
      m_evaluated.push_back(Ref(composite));
    }
    // Asked again, because the evaluation may have brought results or failed. Without results
    // nothing below is walked, and that branch stays out of output.
    if (!composite->HasResults()) return;
    m_result.output.push_back(product);
    append(waiting, composite->GetEvaluatedProducts());
  }

  const StoreEvaluationParameters m_parameters;
  Result m_result;
  std::vector<Ref<AbstractCompositeProduct>> m_evaluated;
};

}  // namespace

template <class F>
bool StoreManagerEvaluator::run(StoreEvaluationParameters parameters, F evaluate) {
  // One moment serves the whole run, for the choices as well as for the switching. It must be set
  // before the evaluation is built, which keeps its own copy of the parameters.
  const DateTime now = parameters.CurrentTime = TimeUtil::now();
  ProductEvaluation evaluation(parameters);
  const Result& result = evaluation.result();
  std::vector<Ref<StorePresentationRule>> rules;
  // A counter rather than a flag, so that a run inside another doesn't seem to end the outer one.
  ++m_running;
  evaluate(evaluation);
  for (const auto& product : result.destroyed) {
    if (product->IsActive()) product->Deactivate(now);
  }
  m_store.Products.UnregisterProducts(result.destroyed);
  for (const auto& product : result.structure) {
    // Rules are gathered from the whole structure, offered or not, so that a rule whose products
    // were all switched off is checked too.
    StorePresentationRule* rule = product->PresentationRule();
    if (rule && !contains(rules, Ref(rule))) rules.push_back(Ref(rule));
    const bool isOffered = contains(result.output, product);
    // A product that is active and still offered is left alone, not activated a second time.
    if (isOffered == product->IsActive()) continue;
    isOffered ? product->Activate(now) : product->Deactivate(now);
  }
  --m_running;

  m_store.Products.UpdateProductsState(result.structure);
  for (const auto& rule : rules) m_store.PresentationRules.CheckAfterEvaluation(*rule);
  for (const auto& composite : evaluation.evaluatedComposites()) composite->onEvaluate.raise(*composite);
  return !result.output.empty();
}

bool StoreManagerEvaluator::Evaluate(StorePresentationRule& rule, StoreEvaluationParameters parameters) {
  return run(parameters, [&](ProductEvaluation& evaluation) {
    for (const auto& product : rule.GetProducts()) {
      // New content brings nothing back that was sold out, or over.
      const bool isOver =
          product->WasActive() && !dynamic_cast<const AbstractCompositeProduct*>(product.get());
      // A product skipped here enters none of the lists, so run leaves it as it is.
      if (!parameters.IsStructureEvaluation || !isOver) evaluation.evaluate(*product);
    }
  });
}

void StoreManagerEvaluator::Evaluate(AbstractStoreProduct& product, StoreEvaluationParameters parameters) {
  AbstractStoreProduct* root = &product;
  if (parameters.IsPurchaseEvaluation) {
    // What content wants to be chosen anew, as far up as possible.
    root = nullptr;
    // The climb goes on past a match, so the topmost wins: with the feature on the product and on
    // its grandparent, the grandparent becomes the root. With no match nothing is run.
    for (AbstractStoreProduct* above = &product; above; above = above->ParentProduct()) {
      if (above->GetFeatureDefinition<ReEvaluateOnPurchaseProductFeatureDefinition>()) root = above;
    }
  }
  if (root) run(parameters, [&](ProductEvaluation& evaluation) { evaluation.evaluate(*root); });
}

// Shelves get new goods whenever the player is about to look at them, but for those of a timed customer; all
// else waits for its day.
static bool isFilledAnew(const AbstractStoreProduct& product, const StoreEvaluationParameters& parameters) {
  // An active parent is enough, because a composite without results is switched off itself and
  // couldn't be filled here again otherwise.
  const bool isOffered = product.IsActive() || (product.Parent() && product.Parent()->IsActive());
  if (!isOffered || !product.GetFeatureDefinition<ReEvaluateOnRefreshProductFeatureDefinition>())
    return false;
  // typeid accepts exactly BoardItemsListProduct and no class derived from it, while dynamic_cast
  // lets every composite through.
  return parameters.IsShowEvaluation ? typeid(product) == typeid(BoardItemsListProduct)
                                     : dynamic_cast<const AbstractCompositeProduct*>(&product) != nullptr;
}

void StoreManagerEvaluator::Evaluate(AbstractStorePlacement& placement,
                                     StoreEvaluationParameters parameters) {
  run(parameters, [&](ProductEvaluation& evaluation) {
    StoreProducts done;
    const auto evaluate = [&](const Ref<AbstractStoreProduct>& product) {
      if (contains(done, product)) return;
      // Noted before the evaluation, so that children count as done even if it drops them. An
      // active child that comes up after its parent is then not evaluated again.
      append(done, withAllBelow(*product));
      evaluation.evaluate(*product);
    };
    const StoreProducts active = m_store.Products.GetActiveProductsForPlacement(placement);
    for (const auto& product : m_store.Products.GetProductsForPlacement(placement)) {
      if (isFilledAnew(*product, parameters)) evaluate(product);
    }
    if (parameters.IsShowEvaluation) return;
    for (const auto& product : active) evaluate(product);
  });
}

}  // namespace mirrowen

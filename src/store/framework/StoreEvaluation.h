#pragma once

#include "engine/Time.h"
#include "store/framework/StoreActiveItem.h"

namespace mirrowen {

class AbstractStorePlacement;
class StoreManager;
class StorePresentationRule;

// Why the store looks at what it offers. Choices that were made stand unless there is a reason among these.
struct StoreEvaluationParameters {
  bool IsInitialEvaluation = false;    // at the start, or at the start of a rule
  bool IsStructureEvaluation = false;  // content may have changed since the last choice
  bool IsRefresh = false;              // new goods have come
  bool IsShowEvaluation = false;       // the player is about to look
  bool IsPurchaseEvaluation = false;   // something was bought
  DateTime CurrentTime{};              // filled in by the evaluator
};

// Decides which products are on offer now, below a product, a rule or in a placement, and makes it so: what
// was chosen is activated, what was not is switched off, and what no longer belongs to the store goes.
class StoreManagerEvaluator {
 public:
  explicit StoreManagerEvaluator(StoreManager& store) : m_store(store) {}

  // True when at least one product is on offer.
  bool Evaluate(StorePresentationRule& rule, StoreEvaluationParameters parameters);
  void Evaluate(AbstractStoreProduct& product, StoreEvaluationParameters parameters);
  void Evaluate(AbstractStorePlacement& placement, StoreEvaluationParameters parameters);
  // Products come and go; what becomes of their rules is decided afterwards.
  bool isRunning() const { return m_running > 0; }

 private:
  template <class F>
  bool run(StoreEvaluationParameters parameters, F evaluate);

  StoreManager& m_store;
  int m_running = 0;
};

}  // namespace mirrowen

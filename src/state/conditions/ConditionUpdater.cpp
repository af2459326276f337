/*
 * Keeps a list of callbacks with their owners, and runs those whose flags match a change. Changes
 * go through a queue, so that one told from within a callback waits for the pass under way.
 * Removal only clears the owner or swaps the list out, which keeps a running pass intact, as it
 * works on its own copy.
 */
#include "state/conditions/ConditionUpdater.h"

#include <algorithm>

#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"

namespace mirrowen {

void ConditionUpdater::AddConditionUpdater(const Object& owner,
                                           Types changes,
                                           std::function<void()> evaluate) {
  if (m_isDisposed) return;
  // Entries whose owner was removed or has died are dropped here, not at removal.
  std::erase_if(m_allConditionUpdaters, [](const auto& updater) { return !updater->owner; });
  const auto isSame = [&](const auto& updater) { return updater->owner.get() == &owner; };
  if (std::ranges::any_of(m_allConditionUpdaters, isSame)) return;
  const auto updater = make<Updater>();
  updater->owner = &owner;
  updater->changes = changes;
  updater->evaluate = std::move(evaluate);
  // Listed before it is evaluated, so that a callback which removes its own owner finds the entry.
  m_allConditionUpdaters.push_back(updater);
  updater->evaluate();
}

// One that was removed during a pass may belong to what is being torn down.
void ConditionUpdater::RemoveConditionUpdater(const Object& owner) {
  for (const Ref<Updater>& updater : m_allConditionUpdaters) {
    if (updater->owner.get() == &owner) updater->owner = nullptr;
  }
}

void ConditionUpdater::RemoveAllConditionUpdaters() {
  for (const Ref<Updater>& updater : std::exchange(m_allConditionUpdaters, {})) updater->owner = nullptr;
}

void ConditionUpdater::Dispose() {
  m_isDisposed = true;
  RemoveAllConditionUpdaters();
}

void ConditionUpdater::evaluateList(Types change) {
  if (m_isDisposed) return;
  // The kind now running has already left the queue, so a callback that tells it again gets one
  // more pass. Only equal values are merged: All and Currency both stay.
  if (!contains(m_evaluationQueue, change)) m_evaluationQueue.push_back(change);
  if (m_isEvaluating) return;
  const Ref<ConditionUpdater> self(this);  // an updater may bring about the reload that ends this
  m_isEvaluating = true;
  while (!m_evaluationQueue.empty()) {
    const Types next = m_evaluationQueue.front();
    m_evaluationQueue.erase(m_evaluationQueue.begin());
    runPass(next);
  }
  m_isEvaluating = false;
}

void ConditionUpdater::runPass(Types change) {
  // An exception ends this pass but not the queue. If it got out, m_isEvaluating would stay true
  // and no later pass would run.
  try {
    for (const Ref<Updater>& updater : std::vector(m_allConditionUpdaters)) {
      // The owner is looked at just before the call, since an earlier callback in this pass may
      // have removed it.
      if (updater->owner && (updater->changes & change)) updater->evaluate();
    }
  } catch (const std::exception& exception) {
    Log::Exception(exception);
  }
}

}  // namespace mirrowen

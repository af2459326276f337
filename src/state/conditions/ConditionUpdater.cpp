#include "state/conditions/ConditionUpdater.h"

#include <algorithm>

#include "foundation/Log.h"
#include "state/TimeUtil.h"

namespace mirrowen {

std::vector<ConditionUpdater::Registration>::iterator ConditionUpdater::find(
    const IConditionUpdater& updater) {
  return std::find_if(m_allConditionUpdaters.begin(),
                      m_allConditionUpdaters.end(),
                      [&](const Registration& r) { return r.updater.get() == &updater; });
}

void ConditionUpdater::AddConditionUpdater(IConditionUpdater* updater) {
  if (!updater) {
    Log::Error("Provided Condition Updater is null");
    return;
  }
  if (find(*updater) != m_allConditionUpdaters.end()) return;
  std::erase_if(m_allConditionUpdaters, [](const Registration& r) { return !r.updater; });
  m_allConditionUpdaters.push_back({updater, {}});
  if (auto* scheduled = dynamic_cast<ITimeScheduleConditionUpdater*>(updater)) {
    scheduled->onScheduledDateChanged.add(*this, [this, updater] { evaluate(*updater, true); });
  }
  evaluate(*updater, false);
}

void ConditionUpdater::RemoveConditionUpdater(IConditionUpdater& updater) {
  const auto registration = find(updater);
  if (registration == m_allConditionUpdaters.end()) return;
  m_allConditionUpdaters.erase(registration);
  if (auto* scheduled = dynamic_cast<ITimeScheduleConditionUpdater*>(&updater)) {
    scheduled->onScheduledDateChanged.remove(*this);
  }
}

void ConditionUpdater::RemoveAllConditionUpdaters() {
  while (!m_allConditionUpdaters.empty()) {
    if (IConditionUpdater* updater = m_allConditionUpdaters.back().updater.get()) {
      RemoveConditionUpdater(*updater);
    } else {
      m_allConditionUpdaters.pop_back();
    }
  }
}

bool ConditionUpdater::concerns(IConditionUpdater& updater, Types change) {
  switch (change) {
    case Types::All:
      return true;
    case Types::TimeInterval:
      return dynamic_cast<ITimedConditionUpdater*>(&updater);
    case Types::Progression:
      return dynamic_cast<IProgressionConditionUpdater*>(&updater);
    case Types::Currency:
      return dynamic_cast<ICurrencyConditionUpdater*>(&updater);
    case Types::FeatureFlag:
      return dynamic_cast<IFeatureFlagConditionUpdater*>(&updater);
    case Types::LiveOp:
      return dynamic_cast<ILiveOpConditionUpdater*>(&updater);
    case Types::EndOfContent:
      return dynamic_cast<IEndOfContentConditionUpdater*>(&updater);
    case Types::Purchase:
      return dynamic_cast<IPurchaseConditionUpdater*>(&updater);
    case Types::Schedule:
      return dynamic_cast<IScheduleConditionUpdater*>(&updater);
  }
  return false;
}

void ConditionUpdater::evaluateList(Types change) {
  if (std::find(m_evaluationQueue.begin(), m_evaluationQueue.end(), change) == m_evaluationQueue.end()) {
    m_evaluationQueue.push_back(change);
  }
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
  std::vector<Weak<IConditionUpdater>> concerned;
  for (const Registration& registration : m_allConditionUpdaters) {
    if (registration.updater && concerns(*registration.updater, change))
      concerned.push_back(registration.updater);
  }
  try {
    for (const auto& updater : concerned) {
      // One that was removed meanwhile may belong to what is being torn down.
      if (updater && find(*updater) != m_allConditionUpdaters.end()) evaluate(*updater, false);
    }
  } catch (const std::exception& exception) {
    Log::Exception(exception);
  }
}

void ConditionUpdater::evaluate(IConditionUpdater& updater, bool mayWait) {
  const DateTime now = TimeUtil::deviceTime();
  if (const auto* scheduled = dynamic_cast<ITimeScheduleConditionUpdater*>(&updater)) {
    const auto date = scheduled->NextScheduledDate();
    if (date && *date <= now) mayWait = false;
  }
  if (const auto* timed = dynamic_cast<ITimedConditionUpdater*>(&updater)) {
    if (const auto registration = find(updater); registration != m_allConditionUpdaters.end()) {
      if (mayWait && now - registration->lastEvaluated < timed->ConditionUpdateInterval()) return;
      registration->lastEvaluated = now;
    }
  }
  updater.EvaluateConditions();
}

}  // namespace mirrowen

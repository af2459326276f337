/*
 * Ties timelines together through their events. Adding one hooks five of them: an evaluation or an
 * executed step goes on to the other timelines, while the remaining three are raised again as the
 * evaluator's own. Removing a timeline takes all five hooks off again.
 */
#include "state/progression/ProgressionEvaluator.h"

#include <algorithm>
#include <stdexcept>

namespace mirrowen {

void ProgressionEvaluator::AddProgressionTimeline(const Ref<ProgressionTimeline>& timeline) {
  // A second add is ignored, so no event is hooked twice. A timeline held by another evaluator
  // must be removed there first.
  if (timeline->evaluator == this) return;
  if (timeline->evaluator) {
    throw std::logic_error("The Progression Timeline is already owned by a different Evaluator");
  }
  timeline->evaluator = this;
  m_timelines.push_back(timeline);

  timeline->onTargetEvaluation.add(*this, [this](ProgressionTimeline& evaluated, ProgressionNode&) {
    // Walks a copy, because listeners may add or remove timelines meanwhile; one removed during
    // the loop still gets its turn. The timeline that raised the event is skipped, as it is
    // already being evaluated.
    for (const auto& other : std::vector(m_timelines)) {
      if (other != &evaluated) other->Evaluate();
    }
  });
  timeline->onStepExecuted.add(
      *this, [this](ProgressionTimeline& advanced, ProgressionNode& node, ProgressionStep step) {
        for (const auto& other : std::vector(m_timelines)) {
          // The others take the step through their path as an external one, since the node isn't
          // theirs.
          if (other != &advanced) other->path().RespondToExternalStepEvent(node, step);
        }
      });
  timeline->onChange.add(*this, [this](auto&... change) { onChange.raise(change...); });
  timeline->onResponderActivated.add(*this,
                                     [this](auto&... change) { onResponderActivated.raise(change...); });
  timeline->onResponderDeactivated.add(*this,
                                       [this](auto&... change) { onResponderDeactivated.raise(change...); });
}

void ProgressionEvaluator::RemoveProgressionTimeline(ProgressionTimeline& timeline) {
  const auto entry = std::find(m_timelines.begin(), m_timelines.end(), &timeline);
  if (entry == m_timelines.end()) return;
  timeline.evaluator = nullptr;
  timeline.onTargetEvaluation.remove(*this);
  timeline.onStepExecuted.remove(*this);
  timeline.onChange.remove(*this);
  timeline.onResponderActivated.remove(*this);
  timeline.onResponderDeactivated.remove(*this);
  // Comes last, because it may drop the final reference to the timeline that the lines above still
  // use.
  m_timelines.erase(entry);
}

void ProgressionEvaluator::RebuildAll() {
  // Two passes, since a condition may name a node on another timeline: all timelines rebuild
  // before conditions are looked at.
  for (const auto& timeline : m_timelines) timeline->Rebuild();
  for (const auto& timeline : m_timelines) timeline->RebuildConditions();
}

void ProgressionEvaluator::EvaluateAll() {
  // Whoever hears of a change may add and remove timelines.
  for (const auto& timeline : std::vector(m_timelines)) timeline->Evaluate();
}

ProgressionNode* ProgressionEvaluator::GetNode(const Guid& guid) const {
  for (const auto& timeline : m_timelines) {
    if (ProgressionNode* node = timeline->nodeIndex.GetNode(guid)) return node;
  }
  return nullptr;
}

ProgressionNode* ProgressionEvaluator::GetNode(const IProgressionDefinition* definition) const {
  return definition ? GetNode(definition->guid()) : nullptr;
}

ProgressionResponder* ProgressionEvaluator::GetResponder(const Guid& guid) const {
  for (const auto& timeline : m_timelines) {
    if (ProgressionResponder* responder = timeline->responderIndex.GetResponder(guid)) return responder;
  }
  return nullptr;
}

}  // namespace mirrowen

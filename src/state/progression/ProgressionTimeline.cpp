/*
 * Ties a path, its nodes and its responders together: passes the path's events on as its own and
 * keeps the order in which the parts are rebuilt and evaluated.
 */
#include "state/progression/ProgressionTimeline.h"

#include "state/progression/ProgressionEvaluator.h"

namespace mirrowen {

ProgressionTimeline::ProgressionTimeline(Ref<IProgressionPath> path,
                                         Ref<const ProgressionFrameworkItemIndex> types)
    : m_path(std::move(path)), m_types(std::move(types)) {
  m_path->timeline = this;
  m_path->onCurrentNodeChanged.add(*this, [this](ProgressionNode* node) { onChange.raise(*this, node); });
  m_path->onStepExecuted.add(*this, [this](ProgressionStep step, ProgressionNode& node) {
    // Comes first, so that those who listen to the timeline find the responders up to date.
    responders.ProcessPathEvent(step, node);
    onStepExecuted.raise(*this, node, step);
    onChange.raise(*this, &node);
  });
}

void ProgressionTimeline::Rebuild() {
  nodeIndex.RebuildIndex(GetDefinition().GetProgressionNodes());
  onNodesRebuilt();
  // Looks up starts and ends among the nodes, so these must be complete.
  responderIndex.Rebuild(GetGlobalResponders());
}

void ProgressionTimeline::Evaluate() {
  m_path->Evaluate();
  // Follows the path, since it reads the node where the walk came to rest.
  responders.Evaluate();
}

void ProgressionTimeline::EvaluateTo(ProgressionNode& node) {
  m_path->EvaluateTo(node);
  responders.Evaluate();
  onTargetEvaluation.raise(*this, node);
}

}  // namespace mirrowen

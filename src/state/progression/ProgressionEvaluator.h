#pragma once

#include "state/progression/ProgressionTimeline.h"

namespace mirrowen {

// Holds the timelines together: a step on one reaches the others, which may wait for it, and content may name
// a node of any of them. Who wants to know of progress, whichever it is, listens here.
class ProgressionEvaluator : public Object {
 public:
  Event<ProgressionTimeline&, ProgressionNode*> onChange;
  Event<ProgressionTimeline&, ProgressionResponder&, ProgressionNode&, ProgressionStep> onResponderActivated;
  Event<ProgressionTimeline&, ProgressionResponder&, ProgressionNode&, ProgressionStep>
      onResponderDeactivated;

  // A timeline belongs to one evaluator at a time.
  void AddProgressionTimeline(const Ref<ProgressionTimeline>& timeline);
  void RemoveProgressionTimeline(ProgressionTimeline& timeline);
  const std::vector<Ref<ProgressionTimeline>>& timelines() const { return m_timelines; }

  void RebuildAll();
  void EvaluateAll();

  // On the first timeline that has it.
  ProgressionNode* GetNode(const Guid& guid) const;
  ProgressionNode* GetNode(const IProgressionDefinition* definition) const;
  ProgressionResponder* GetResponder(const Guid& guid) const;

 private:
  std::vector<Ref<ProgressionTimeline>> m_timelines;
};

}  // namespace mirrowen

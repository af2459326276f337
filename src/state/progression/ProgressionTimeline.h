#pragma once

#include "engine/Event.h"
#include "state/progression/ProgressionFrameworkItemIndex.h"
#include "state/progression/ProgressionNodeIndex.h"
#include "state/progression/ProgressionResponders.h"

namespace mirrowen {

class ProgressionEvaluator;

// Moves the player along the nodes of a timeline: knows the node where the player stands, and takes its
// steps.
class IProgressionPath : public Object {
 public:
  // Set by the timeline.
  Weak<ProgressionTimeline> timeline;

  Event<ProgressionNode*> onCurrentNodeChanged;
  Event<ProgressionStep, ProgressionNode&> onStepExecuted;

  // The end-of-path node once everything is complete; null before the first evaluation.
  virtual ProgressionNode* currentNode() const = 0;
  // The step's place in the order in which nodes take them, or -1 for one that this path does not use.
  virtual int32_t GetStepIndex(ProgressionStep step) const = 0;
  virtual bool IsResponderDisabled(const Guid& guid) const = 0;

  // Brings all nodes to the state that fits the saved progress, or that node as the place where the player
  // stands.
  virtual void Evaluate() = 0;
  virtual void EvaluateTo(ProgressionNode& node) = 0;
  // A node of another timeline has taken a step, which may be what a node here waits for.
  virtual void RespondToExternalStepEvent(ProgressionNode& node, ProgressionStep step) = 0;
};

// One ordered track of progress, such as the story or the player's levels: the nodes that content gives it,
// the path along them, and the responders, which hold on stretches of it.
class ProgressionTimeline : public Object {
 public:
  ProgressionTimeline(Ref<IProgressionPath> path, Ref<const ProgressionFrameworkItemIndex> types);

  Event<ProgressionTimeline&, ProgressionNode&, ProgressionStep> onStepExecuted;
  // A step was taken, or the player stands on another node.
  Event<ProgressionTimeline&, ProgressionNode*> onChange;
  Event<ProgressionTimeline&, ProgressionResponder&, ProgressionNode&, ProgressionStep> onResponderActivated;
  Event<ProgressionTimeline&, ProgressionResponder&, ProgressionNode&, ProgressionStep>
      onResponderDeactivated;
  Event<ProgressionTimeline&, ProgressionNode&> onTargetEvaluation;

  // Makes nodes and responders from content. Progress is lost until the next evaluation.
  void Rebuild();
  void RebuildConditions() { nodeIndex.RebuildConditions(); }
  void Evaluate();
  void EvaluateTo(ProgressionNode& node);

  IProgressionPath& path() const { return *m_path; }
  const ProgressionFrameworkItemIndex& types() const { return *m_types; }

  Weak<ProgressionEvaluator> evaluator;  // set by it
  ProgressionNodeIndex nodeIndex{*this};
  ResponderIndex responderIndex{*this};
  ResponderManager responders{*this};

 protected:
  virtual const IProgressionTimelineDefinition& GetDefinition() const = 0;
  // Responders that belong to no node.
  virtual std::vector<ProgressionResponderDefinition*> GetGlobalResponders() const { return {}; }
  virtual void onNodesRebuilt() {}

 private:
  Ref<IProgressionPath> m_path;
  Ref<const ProgressionFrameworkItemIndex> m_types;
};

}  // namespace mirrowen

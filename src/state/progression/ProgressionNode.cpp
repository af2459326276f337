/*
 * Keeps a node's progress as step bits beside the highest step reached, and works out from them
 * what is done or blocked. Conditions ask the required node through HasCompletedStep(), so a
 * completed node satisfies any step.
 */
#include "state/progression/ProgressionNode.h"

#include <algorithm>

#include "state/progression/ProgressionTimeline.h"

namespace mirrowen {

static bool contains(ProgressionStep steps, ProgressionStep step) {
  // A step made of several bits needs all of them: holding 0b001 does not contain 0b011.
  return (int32_t(steps) & int32_t(step)) == int32_t(step);
}

bool NodeBlockingCondition::isBlocked() const {
  // Without a required node the condition blocks nothing.
  return requiredNode && !requiredNode->HasCompletedStep(requiredStep);
}

bool ProgressionNode::isCompleted() const {
  return contains(allCompletedSteps(), ProgressionStep::Completed);
}

bool ProgressionNode::HasCompletedStep(ProgressionStep step) const {
  return isCompleted() || contains(allCompletedSteps(), step);
}

void ProgressionNode::SetCompletedStep(ProgressionStep step) {
  // Completion is final here; only SetState() or Reset() takes it back.
  if (isCompleted()) return;
  m_completedSteps = ProgressionStep(int32_t(m_completedSteps) | int32_t(step));
  const IProgressionPath& path = timeline->path();
  // Rank comes from the path's order of steps, not from bit values, so the node needs its timeline
  // by now.
  if (path.GetStepIndex(step) > path.GetStepIndex(m_highestCompletedStep)) m_highestCompletedStep = step;
}

void ProgressionNode::SetState(bool complete) {
  m_completedSteps = m_highestCompletedStep = complete ? ProgressionStep::Completed : ProgressionStep::None;
}

std::vector<NodeBlockingCondition> ProgressionNode::GetBlockingConditions(ProgressionStep step) const {
  std::vector<NodeBlockingCondition> conditions = blockingConditions;
  std::erase_if(conditions, [&](const NodeBlockingCondition& condition) { return condition.step != step; });
  return conditions;
}

bool ProgressionNode::IsBlockedOnStep(ProgressionStep step) const {
  return std::ranges::any_of(GetBlockingConditions(step), &NodeBlockingCondition::isBlocked);
}

ProgressionNode& ProgressionNode::GetTopLevelNode() {
  // Stops below the root, the node without a parent. The root itself comes back unchanged.
  ProgressionNode* node = this;
  while (node->parent && node->parent->parent) node = node->parent;
  return *node;
}

ProgressionNode* ProgressionNode::findDescendant(std::span<const int32_t> positions) const {
  const ProgressionNode* node = this;
  ProgressionNode* found = nullptr;
  for (const int32_t position : positions) {
    if (position < 0 || size_t(position) >= node->children.size()) return nullptr;
    // Positions {1, 0} lead to the first child of the second child.
    node = found = node->children[size_t(position)];
  }
  return found;
}

void ProgressionNode::Reset() {
  SetState(false);
  // Clears this node's side only; its neighbours keep their pointers to it until they are reset or
  // linked anew.
  parent = previousSibling = nextSibling = previousInPath = nextInPath = nullptr;
  children.clear();
  blockingConditions.clear();
  dependingNodes.clear();
  OnReset();
}

}  // namespace mirrowen

#pragma once

#include <span>
#include <vector>

#include "content/data/story/ProgressionDefinitions.h"

namespace mirrowen {

class ProgressionNode;
class ProgressionResponderDefinition;
class ProgressionTimeline;

// A step of a node can't be taken before another node, which may be on another timeline, has come far enough.
struct NodeBlockingCondition {
  ProgressionStep step;
  Weak<const ProgressionNode> requiredNode;
  ProgressionStep requiredStep;

  bool isBlocked() const;
};

// A day of the story, a task or a level of the player, as it is played. Nodes form a tree in which everyone
// has children to take in order. The path leads through all of it: each node, then its children, then the
// next.
//
// The node index makes the nodes from content, links them and owns them.
class ProgressionNode : public Object {
 public:
  Guid guid;
  Weak<IProgressionDefinition> definition;
  Weak<ProgressionTimeline> timeline;
  int32_t index = 0;      // among the parent's children
  int32_t pathIndex = 0;  // on the path

  ProgressionNode* parent = nullptr;  // the root for nodes at the top
  ProgressionNode* previousSibling = nullptr;
  ProgressionNode* nextSibling = nullptr;
  ProgressionNode* previousInPath = nullptr;
  ProgressionNode* nextInPath = nullptr;
  std::vector<ProgressionNode*> children;
  std::vector<NodeBlockingCondition> blockingConditions;
  // Those that wait for this one, on any timeline.
  std::vector<Weak<ProgressionNode>> dependingNodes;

  // True for the node behind the last one, where a timeline stands when all is done.
  virtual bool isEndOfPath() const { return false; }
  // What holds while the player is on a stretch of the path that begins or ends below this node.
  virtual std::vector<ProgressionResponderDefinition*> responderDefinitions() const { return {}; }

  virtual ProgressionStep allCompletedSteps() const { return m_completedSteps; }
  // The one that comes last on the path's list of steps.
  virtual ProgressionStep completedStep() const { return m_highestCompletedStep; }
  bool isCompleted() const;
  // Completed counts for every step.
  bool HasCompletedStep(ProgressionStep step) const;
  void SetCompletedStep(ProgressionStep step);
  // All done, or nothing yet.
  void SetState(bool complete);

  // Those of just this step, whether they still block it or not.
  std::vector<NodeBlockingCondition> GetBlockingConditions(ProgressionStep step) const;
  bool IsBlockedOnStep(ProgressionStep step) const;

  // What reports call it: its address, or the number of a level.
  virtual std::string ToString() const { return std::to_string(index + 1); }

  // The day of a task; a day itself.
  ProgressionNode& GetTopLevelNode();
  // Where these positions among the children lead, level by level; null when they lead nowhere or there are
  // none.
  ProgressionNode* findDescendant(std::span<const int32_t> positions) const;

  // Takes the node out of the tree, without progress.
  void Reset();

 protected:
  virtual void OnReset() {}

 private:
  ProgressionStep m_completedSteps = ProgressionStep::None;
  ProgressionStep m_highestCompletedStep = ProgressionStep::None;
};

}  // namespace mirrowen

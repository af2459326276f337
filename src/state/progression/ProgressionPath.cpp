/*
 * Walks the player along the nodes. enter makes a node current and goes through its steps in
 * order, take performs one of them and enters whatever next names, and so the two call each other
 * until a step has to wait or the path ends. EvaluateTo first sets the state of the nodes directly
 * and then starts this walk from the given node. Later on, ProcessStep takes steps on demand, and
 * RespondToExternalStepEvent enters the current node again when a condition has come free.
 */
#include "state/progression/ProgressionPath.h"

#include <algorithm>

#include "engine/EnumNames.h"
#include "engine/TypeName.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"

namespace mirrowen {

int32_t ProgressionPath::GetStepIndex(ProgressionStep step) const {
  const auto found = std::find(m_steps.begin(), m_steps.end(), step);
  return found == m_steps.end() ? -1 : int32_t(found - m_steps.begin());
}

bool ProgressionPath::IsResponderDisabled(const Guid& guid) const {
  return contains(m_disabledResponders, guid);
}

// The responders are evaluated before the event, so its listeners find them up to date. A guid
// that is already in the list is not added twice, but the event is raised all the same.
void ProgressionPath::AddDisabledResponder(const Guid& guid) {
  if (!IsResponderDisabled(guid)) {
    m_disabledResponders.push_back(guid);
    if (timeline) timeline->responders.Evaluate();
  }
  onResponderDisabled.raise();
}

// Where the player goes once the node has taken the step: the node itself to stay, null for the end of the
// path.
ProgressionNode* ProgressionPath::next(ProgressionStep step, ProgressionNode& node) const {
  switch (step) {
    case ProgressionStep::Unlocked:
    case ProgressionStep::Started:
      return node.children.empty() ? &node : node.children.front();
    case ProgressionStep::Completed: {
      // The root has no parent, so a node right below it counts as top. Elsewhere the last child
      // hands back to its parent, which can complete once its children have.
      const bool isTop = !node.parent || !node.parent->parent;
      return node.nextSibling ? node.nextSibling : isTop ? nullptr : node.parent;
    }
    default:
      return &node;
  }
}

void ProgressionPath::Evaluate() {
  if (ProgressionNode* node = savedNode()) {
    EvaluateTo(*node);
  } else {
    Log::Error("Unable to evaluate progression, no target node available.");
  }
}

void ProgressionPath::EvaluateTo(ProgressionNode& node) {
  if (!timeline) return;
  node.SetState(false);
  ProgressionNode& standing = checkGate(node);
  Log::MessageRelease("ProgressionPath.Evaluation_SetState(): " + typeName(typeid(*this)) +
                      ": Evaluation_SetState: node: " + standing.ToString() +
                      " step: " + std::string(enumName<ProgressionStep>(int32_t(savedStep()))));
  // Whoever came to the end of the path may find a new day there today, and goes on with its first task.
  const bool leadsOn = !standing.children.empty() && savedStep() != ProgressionStep::Completed;
  // take passes over steps that are already marked on a node with children, so marking them here
  // would keep the walk from going down to the first child.
  if (!standing.isEndOfPath() && !leadsOn) {
    // A step at index 2 marks the first three; one that the path doesn't use gives -1 and marks
    // nothing.
    const int32_t last = GetStepIndex(savedStep());
    for (int32_t i = 0; i <= last; ++i) standing.SetCompletedStep(m_steps[size_t(i)]);
  }
  for (const Ref<ProgressionNode>& other : timeline->nodeIndex.GetAllNodes()) {
    if (other != &node) other->SetState(other->pathIndex < node.pathIndex);
  }
  // A parent has a lower pathIndex than its children, so the loop above gave it true although it
  // isn't finished. With the parent at 0 and the node at 2, 0 < 2 holds; here the parent goes back
  // to false and gets the early steps, but not Completed.
  for (ProgressionNode* above = node.parent; above; above = above->parent) {
    above->SetState(false);
    for (const ProgressionStep step : {ProgressionStep::Visible,
                                       ProgressionStep::Unlocked,
                                       ProgressionStep::Started,
                                       ProgressionStep::Seen}) {
      above->SetCompletedStep(step);
    }
  }
  enter(&node);
}

void ProgressionPath::enter(ProgressionNode* entered) {
  if (!timeline) return;
  if (!entered) entered = timeline->nodeIndex.GetEndOfPath();
  if (!entered) return;
  const Ref<ProgressionNode> node(&checkGate(*entered));
  // Entering the current node again raises no event, but still goes through its steps.
  if (m_currentNode != node.get()) {
    m_currentNode = node;
    onMoved(*node);
    onCurrentNodeChanged.raise(node.get());
  }
  if (node->isEndOfPath()) return;
  if (node->isCompleted()) return enter(next(ProgressionStep::Completed, *node));
  for (const ProgressionStep step : m_steps) {
    // An open step that isn't automatic ends the walk here until ProcessStep takes it.
    if (!node->HasCompletedStep(step) && !canBeAutomatic(step, *node)) return;
    // On false the player may already stand elsewhere through a nested enter, so the loop must not
    // go on with this node.
    if (!take(step, *node)) return;
  }
}

// The one place where a step is taken. False when the player has left the node or can't go on.
bool ProgressionPath::take(ProgressionStep step, ProgressionNode& node) {
  // A level that has started starts again with the game, for those who listen.
  const bool isRepeated = step == ProgressionStep::Started && node.children.empty();
  if (node.HasCompletedStep(step) && !isRepeated) return true;
  if (node.IsBlockedOnStep(step)) return false;
  if (step == ProgressionStep::Completed &&
      !std::ranges::all_of(node.children, [](const auto* child) { return child->isCompleted(); })) {
    return false;
  }
  // Marked before anybody is told, so listeners already see the step as taken.
  node.SetCompletedStep(step);
  onStepTaken(step, node);
  onStepExecuted.raise(step, node);
  ProgressionNode* following = next(step, node);
  if (following == &node) return true;
  enter(following);
  return false;
}

// Looks at earlier steps only: the step at index 2 needs those at 0 and 1, the one at index 0
// needs none, and a step already taken still gives true.
bool ProgressionPath::CanProcessStep(ProgressionStep step, const ProgressionNode& node) const {
  const int32_t index = GetStepIndex(step);
  if (index < 0 || node.isEndOfPath()) return false;
  return std::all_of(m_steps.begin(), m_steps.begin() + index, [&](ProgressionStep earlier) {
    return node.HasCompletedStep(earlier);
  });
}

bool ProgressionPath::ProcessStep(ProgressionStep step, ProgressionNode& node) {
  if (!CanProcessStep(step, node)) return false;
  const Ref<ProgressionNode> kept(&node);
  take(step, node);
  return true;
}

// What the current node waited for may have come: it goes on by itself where nothing else holds it.
void ProgressionPath::RespondToExternalStepEvent(ProgressionNode& node, ProgressionStep step) {
  const Ref<ProgressionNode> current(currentNode());
  if (!current) return;
  // The lowest step that came free and the lowest still held, with INT32_MAX for none. They
  // compare by enum value, not by place in m_steps. With 3 free and 5 held, 3 < 5 lets the node go
  // on; with 5 free and 3 held, the earlier step still stops it.
  int32_t released = INT32_MAX, blocked = INT32_MAX;
  for (const NodeBlockingCondition& condition : current->blockingConditions) {
    if (condition.requiredNode != &node || condition.requiredStep != step) continue;
    int32_t& lowest = condition.isBlocked() ? blocked : released;
    if (condition.isBlocked() || !current->HasCompletedStep(condition.step)) {
      lowest = std::min(lowest, int32_t(condition.step));
    }
  }
  if (released < blocked && !current->IsBlockedOnStep(ProgressionStep(released))) enter(current.get());
}

}  // namespace mirrowen

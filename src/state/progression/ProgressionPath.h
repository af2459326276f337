#pragma once

#include "state/progression/ProgressionTimeline.h"

namespace mirrowen {

// The rules of walking a timeline. A node takes its steps in the order that the path gives; some steps it
// takes by itself as soon as it may, others wait for the game to say so:
//
//   path.ProcessStep(ProgressionStep::Completed, node);
//
// A node with children hands over to the first of them once it is unlocked or started, and completes only
// after them; one that is complete hands over to the next, or to its parent.
class ProgressionPath : public IProgressionPath {
 public:
  explicit ProgressionPath(std::vector<ProgressionStep> steps) : m_steps(std::move(steps)) {}

  ProgressionNode* currentNode() const override { return m_currentNode.get(); }
  int32_t GetStepIndex(ProgressionStep step) const override;

  // Whether it is the step's turn: the node has taken all that come before it.
  bool CanProcessStep(ProgressionStep step, const ProgressionNode& node) const;
  // The same answer, and takes the step when nothing else speaks against it.
  bool ProcessStep(ProgressionStep step, ProgressionNode& node);

  void Evaluate() override;
  void EvaluateTo(ProgressionNode& node) override;
  void RespondToExternalStepEvent(ProgressionNode& node, ProgressionStep step) override;

  // Responders that never hold again for this player.
  const std::vector<Guid>& disabledResponders() const { return m_disabledResponders; }
  bool IsResponderDisabled(const Guid& guid) const override;
  void AddDisabledResponder(const Guid& guid);
  Event<> onResponderDisabled;

 protected:
  virtual bool canBeAutomatic(ProgressionStep step, const ProgressionNode& node) const = 0;
  // Where the saved progress stands; null when there is no node at all.
  virtual ProgressionNode* savedNode() const = 0;
  virtual ProgressionStep savedStep() const = 0;
  // The node itself, or one that stands in its place because the player may not go there yet.
  virtual ProgressionNode& checkGate(ProgressionNode& node) { return node; }
  // Before anybody else hears of it.
  virtual void onMoved(ProgressionNode&) {}
  virtual void onStepTaken(ProgressionStep, ProgressionNode&) {}

  std::vector<Guid> m_disabledResponders;

 private:
  ProgressionNode* next(ProgressionStep step, ProgressionNode& node) const;
  void enter(ProgressionNode* node);
  bool take(ProgressionStep step, ProgressionNode& node);

  const std::vector<ProgressionStep> m_steps;
  Weak<ProgressionNode> m_currentNode;
};

}  // namespace mirrowen

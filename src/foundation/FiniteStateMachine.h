#pragma once

#include <initializer_list>
#include <memory>
#include <vector>

#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

// One thing that a state machine can be busy with. A state says itself when it is done, with EndState.
class AbstractState : public Object {
 public:
  Event<AbstractState&> onComplete;

  bool isComplete() const { return m_isCompleted; }

  // Once, before any state of the machine is entered.
  void Init();
  void Enable();
  void Disable() { OnDisable(); }
  void Update();
  void EndState();

 protected:
  virtual void OnInit() {}
  virtual void OnEnable() {}
  virtual void OnDisable() {}
  virtual void OnUpdate() {}

 private:
  bool m_isInitialized = false;
  bool m_isCompleted = false;
};

// A way from one state to another, open while Validate says so.
class AbstractTransition : public Object {
 public:
  virtual bool Validate() = 0;
  virtual void OnInit() {}
  // Around the time in which the machine is in the state that the transition leaves.
  virtual void OnEnable() {}
  virtual void OnDisable() {}

 protected:
  AbstractState& from() const { return *m_from; }
  AbstractState& to() const { return *m_to; }

 private:
  friend class FiniteStateMachine;

  Weak<AbstractState> m_from, m_to;
};

// The usual way on: open when the state is done.
class StateCompletedTransition final : public AbstractTransition {
 public:
  bool Validate() override { return from().isComplete(); }
};

// What a state is beside its own class to complete the machine as a whole once it is done. No way leads out
// of it.
struct IFsmExitState {};

// Completes the machine as soon as it is entered.
class FsmExitState final : public AbstractState, public IFsmExitState {
 protected:
  void OnEnable() override { EndState(); }
};

enum class ExecutionState : int32_t { Stopped, Running, Paused, Complete };

// States, and the ways between them. Update, called once a frame, lets the current state work and then
// follows the first open transition, through several states in one frame if need be; a state entered so is
// first updated in the next frame. A state that is done and has no way out stops the machine; an exit state
// completes it.
class FiniteStateMachine : public Object {
 public:
  Event<AbstractState&> onStateChanged;
  // With the previous and the new state of execution.
  Event<ExecutionState, ExecutionState> onExecutionStateChanged;

  void AddState(const Ref<AbstractState>& state);
  void AddTransition(const AbstractState& from,
                     const AbstractState& to,
                     const Ref<AbstractTransition>& transition);
  template <class T>
  void AddTransition(const AbstractState& from, const AbstractState& to) {
    AddTransition(from, to, make<T>());
  }
  // Leads from each of the states to the next.
  template <class T>
  void AddQueue(std::initializer_list<Ref<AbstractState>> states) {
    for (const Ref<AbstractState>* to = states.begin() + 1; to < states.end(); ++to)
      AddTransition<T>(*to[-1], **to);
  }
  void SetStartState(const AbstractState& state);
  std::vector<Ref<AbstractState>> GetAllStates() const;
  // Each once, in the order in which they were added.
  const std::vector<Ref<AbstractTransition>>& GetAllTransitions() const { return m_transitions; }
  // Those out of the current state.
  std::vector<Ref<AbstractTransition>> GetActiveTransitions() const;

  // Start does this where it has not been done.
  void Init();
  void Start();
  void Start(const AbstractState& startState);
  void Update();
  void Pause();
  void Resume();
  void Stop();

  AbstractState* currentState() const { return m_current ? m_current->state.get() : nullptr; }
  ExecutionState executionState() const { return m_executionState; }
  bool isRunning() const { return m_executionState == ExecutionState::Running; }
  bool isPaused() const { return m_executionState == ExecutionState::Paused; }
  bool isInitialised() const { return m_isInitialised; }

 private:
  struct Node;
  struct Way {
    Ref<AbstractTransition> transition;
    Node* to;
  };
  struct Node {
    Ref<AbstractState> state;
    std::vector<Way> ways;
  };

  Node* find(const AbstractState& state);
  const Way* findOpenWay() const;
  void enter(Node& node);
  void leave();
  void setExecutionState(ExecutionState state);

  std::vector<std::unique_ptr<Node>> m_states;
  std::vector<Ref<AbstractTransition>> m_transitions;
  Node* m_startState = nullptr;
  Node* m_current = nullptr;
  ExecutionState m_executionState = ExecutionState::Stopped;
  bool m_isInitialised = false;
};

// A state that is busy with a machine of its own, from its start to its exit state.
class AbstractNestedFsmState : public AbstractState {
 protected:
  // Without a machine it is a plain state.
  explicit AbstractNestedFsmState(Ref<FiniteStateMachine> nestedFsm = nullptr)
      : m_nestedFsm(std::move(nestedFsm)) {}

  virtual void OnNestedFsmComplete() { EndState(); }

  void OnInit() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

  const Ref<FiniteStateMachine> m_nestedFsm;
};

}  // namespace mirrowen

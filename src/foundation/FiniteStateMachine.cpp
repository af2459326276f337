/*
 * Keeps states as nodes, each with its ways out, and moves from one to the next by asking the
 * transitions on each Update. A state that calls EndState only sets its flag and tells its
 * listeners; the machine sees it when it next asks a transition, or finds that the state has no
 * way out. All changes of state go through leave and enter, which pair the enable and disable
 * calls of a state and its transitions. A nested machine is driven by the state that holds it and
 * reports back through onExecutionStateChanged.
 */
#include "foundation/FiniteStateMachine.h"

#include <algorithm>
#include <stdexcept>

#include "engine/TypeName.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

std::string nameOf(const Object& object) { return typeName(typeid(object)); }

}  // namespace

void AbstractState::Init() {
  if (m_isInitialized) return Log::Error("State " + nameOf(*this) + " has already been initialized.");
  OnInit();
  // Set after OnInit, so EndState is refused while OnInit is still at work.
  m_isInitialized = true;
}

void AbstractState::Enable() {
  // A state that is entered again has to finish again.
  m_isCompleted = false;
  OnEnable();
}

void AbstractState::Update() {
  if (!m_isCompleted) OnUpdate();
}

void AbstractState::EndState() {
  if (!m_isInitialized) {
    return Log::Error("You cannot call EndState when the state is not initialized. " + nameOf(*this));
  }
  // Set before the listeners are told, so that isComplete is already true for them.
  m_isCompleted = true;
  onComplete.raise(*this);
}

void FiniteStateMachine::AddState(const Ref<AbstractState>& state) {
  if (find(*state)) {
    return Log::Error("State " + nameOf(*state) + " already registered to FSM " + nameOf(*this));
  }
  // Each node has its own allocation, so the pointers in m_current, m_startState and the ways stay
  // valid when the vector grows.
  m_states.push_back(std::make_unique<Node>(Node{state, {}}));
}

void FiniteStateMachine::AddTransition(const AbstractState& from,
                                       const AbstractState& to,
                                       const Ref<AbstractTransition>& transition) {
  Node* const node = find(from);
  Node* const target = find(to);
  for (const AbstractState* missing : {node ? nullptr : &from, target ? nullptr : &to}) {
    if (!missing) continue;
    return Log::Error(std::string("Tried to assign a transition ") + (missing == &from ? "from" : "to") +
                      " a state " + nameOf(*missing) + " that is not registered in current FSM " +
                      nameOf(*this) + ".");
  }
  if (node == target) {
    return Log::Error(
        "Tried to create a transition loop between the same state, provide a different from and to state for "
        "FSM " +
        nameOf(*this));
  }
  if (dynamic_cast<const IFsmExitState*>(&from)) {
    return Log::Error("You cannot assign a transition from an IFsmExitState state");
  }
  // The same transition may lead out of several states, but only once out of each.
  if (std::any_of(
          node->ways.begin(), node->ways.end(), [&](const Way& w) { return w.transition == transition; })) {
    return Log::Error("Tried to add Transition " + nameOf(*transition) +
                      " that is already registered in FSM " + nameOf(*this) + ".");
  }
  if (!contains(m_transitions, transition)) m_transitions.push_back(transition);
  transition->m_from = node->state;
  transition->m_to = target->state;
  node->ways.push_back({transition, target});
}

void FiniteStateMachine::SetStartState(const AbstractState& state) {
  Node* const node = find(state);
  if (!node) {
    return Log::Error("Tried to set start state " + nameOf(state) + ", but it's not registered in the FSM " +
                      nameOf(*this));
  }
  m_startState = node;
}

std::vector<Ref<AbstractState>> FiniteStateMachine::GetAllStates() const {
  std::vector<Ref<AbstractState>> states;
  for (const auto& node : m_states) states.push_back(node->state);
  return states;
}

std::vector<Ref<AbstractTransition>> FiniteStateMachine::GetActiveTransitions() const {
  std::vector<Ref<AbstractTransition>> transitions;
  if (m_current) {
    for (const Way& way : m_current->ways) transitions.push_back(way.transition);
  }
  return transitions;
}

void FiniteStateMachine::Init() {
  // Without a start state nothing is marked as done, so a later call can still do it.
  if (m_isInitialised || !m_startState) return;
  // All states come before the first transition, so a transition's OnInit finds every state
  // initialised.
  for (const auto& node : m_states) node->state->Init();
  for (const auto& node : m_states) {
    for (const Way& way : node->ways) way.transition->OnInit();
  }
  m_isInitialised = true;
}

void FiniteStateMachine::Start() {
  if (isRunning()) return Log::Error("The State Machine is already running.");
  if (isPaused()) {
    return Log::Error("The State Machine is Paused, Resume() instead of Start().");
  }
  if (!m_startState) return Log::Error("No start state set in FSM " + className(typeid(*this)));
  Init();
  // Listeners hear of Running before the start state is entered, while currentState() is still
  // null.
  setExecutionState(ExecutionState::Running);
  enter(*m_startState);
}

void FiniteStateMachine::Start(const AbstractState& startState) {
  SetStartState(startState);
  Start();
}

void FiniteStateMachine::Update() {
  if (!m_current || !isRunning()) return;
  if (!m_current->state->isComplete()) m_current->state->Update();
  // OnUpdate may have stopped or paused the machine.
  if (!m_current || !isRunning()) return;

  if (m_current->ways.empty()) {
    if (!m_current->state->isComplete()) return;
    // Read before leave(), which clears m_current.
    const bool exit = dynamic_cast<const IFsmExitState*>(m_current->state.get());
    leave();
    return setExecutionState(exit ? ExecutionState::Complete : ExecutionState::Stopped);
  }
  // If A is done and B ends itself in OnEnable, one Update can go from A through B to C. An exit
  // state reached here completes the machine only in the next Update, by the check above.
  while (const Way* open = findOpenWay()) {
    Log::MessageRelease("FSM Transition from " + nameOf(*m_current->state) + " to " +
                        nameOf(*open->to->state));
    leave();
    enter(*open->to);
  }
}

void FiniteStateMachine::Pause() {
  if (isPaused()) return;
  if (!isRunning()) throw std::logic_error("Cannot pause a FSM that isn't running.");
  // The current state stays entered and is not disabled; Update merely returns early until Resume.
  setExecutionState(ExecutionState::Paused);
}

void FiniteStateMachine::Resume() {
  if (isPaused()) setExecutionState(ExecutionState::Running);
}

void FiniteStateMachine::Stop() {
  if (m_executionState == ExecutionState::Stopped) return Log::Error("State machine already stopped");
  // Does nothing after Complete, when the machine has already left its last state.
  leave();
  setExecutionState(ExecutionState::Stopped);
}

FiniteStateMachine::Node* FiniteStateMachine::find(const AbstractState& state) {
  for (const auto& node : m_states) {
    if (node->state == &state) return node.get();
  }
  return nullptr;
}

const FiniteStateMachine::Way* FiniteStateMachine::findOpenWay() const {
  if (!m_current || !isRunning()) return nullptr;
  // Ways are asked in the order in which they were added, and the first open one wins.
  for (const Way& way : m_current->ways) {
    if (way.transition->Validate()) return &way;
  }
  return nullptr;
}

void FiniteStateMachine::enter(Node& node) {
  m_current = &node;
  onStateChanged.raise(*node.state);
  // The transitions go first, so one that listens to the state also hears an EndState made in its
  // OnEnable. leave() goes the other way round.
  for (const Way& way : node.ways) way.transition->OnEnable();
  node.state->Enable();
}

void FiniteStateMachine::leave() {
  if (!m_current) return;
  m_current->state->Disable();
  for (const Way& way : m_current->ways) way.transition->OnDisable();
  m_current = nullptr;
}

void FiniteStateMachine::setExecutionState(ExecutionState state) {
  // The new state is stored before the listeners hear, so isRunning() and the like already agree
  // with what they are told.
  onExecutionStateChanged.raise(std::exchange(m_executionState, state), state);
}

void AbstractNestedFsmState::OnInit() {
  if (m_nestedFsm) m_nestedFsm->Init();
}

void AbstractNestedFsmState::OnEnable() {
  if (!m_nestedFsm) return;
  m_nestedFsm->onExecutionStateChanged.add(*this, [this](ExecutionState, ExecutionState state) {
    // A nested machine that merely stops, in a state that is no exit, does not complete this
    // state.
    if (state == ExecutionState::Complete) OnNestedFsmComplete();
  });
  m_nestedFsm->Start();
}

void AbstractNestedFsmState::OnDisable() {
  if (!m_nestedFsm) return;
  // Removed before Stop, so that this state does not hear of the stop it causes.
  m_nestedFsm->onExecutionStateChanged.remove(*this);
  if (m_nestedFsm->isRunning() || m_nestedFsm->isPaused()) m_nestedFsm->Stop();
}

void AbstractNestedFsmState::OnUpdate() {
  // When the nested machine completes here, EndState is called by default within OnUpdate, so the
  // outer machine can move on in the same Update.
  if (m_nestedFsm && m_nestedFsm->isRunning()) m_nestedFsm->Update();
}

}  // namespace mirrowen

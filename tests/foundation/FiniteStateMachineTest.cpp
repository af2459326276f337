/*
 * Drives a state machine by hand, one Update per frame, and reads from a shared diary what its
 * states did. A CountedState ends itself after a given number of updates. The machine then follows
 * a transition that lets it pass, stays if every one is closed, stops if there is none, or
 * completes at an exit state. Misuse is mostly reported on the console, where a recorder collects
 * it for the tests.
 */
#include <gtest/gtest.h>

#include "foundation/FiniteStateMachine.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

class CountedState : public AbstractState {
 public:
  CountedState(std::string& diary, std::string name, int updates)
      : m_diary(diary), m_name(name), m_updates(updates) {}

 protected:
  void OnInit() override { m_diary += m_name + ":init "; }
  void OnEnable() override {
    m_diary += m_name + ":on ";
    // Filled anew at each entry, so the state can run again after a restart.
    m_left = m_updates;
    // With 0 updates the state ends while it is still being switched on, and the machine has to
    // cope with that.
    if (m_left == 0) EndState();
  }
  void OnDisable() override { m_diary += m_name + ":off "; }
  void OnUpdate() override {
    m_diary += m_name + " ";
    // Compares with exactly 0, so a further update would go below it and not end the state twice.
    if (--m_left == 0) EndState();
  }

 private:
  std::string& m_diary;
  const std::string m_name;
  const int m_updates;
  int m_left = 0;
};

struct Closed : AbstractTransition {
  bool Validate() override { return false; }
};

class FiniteStateMachineTests : public testing::Test {
 protected:
  Ref<CountedState> step(std::string name, int updates) {
    Ref<CountedState> state = make<CountedState>(diary, name, updates);
    machine.AddState(state);
    return state;
  }
  std::string takeDiary() { return std::exchange(diary, {}); }

  engine::ConsoleRecorder console;
  std::string diary;
  FiniteStateMachine machine;
};

TEST_F(FiniteStateMachineTests, FollowsFinishedStatesWithinOneFrame) {
  const auto a = step("a", 2), b = step("b", 0), c = step("c", 1);
  // Links the states in a row, a to b and b to c, each link open once the state before it is
  // complete.
  machine.AddQueue<StateCompletedTransition>({a, b, c});
  machine.SetStartState(*a);
  machine.Start();
  EXPECT_EQ(takeDiary(), "a:init b:init c:init a:on ");
  machine.Update();
  EXPECT_EQ(takeDiary(), "a ");
  // The second update ends a. b ends as soon as it is entered, so the same call goes on to c,
  // which is switched on but gets its first update in the next frame.
  machine.Update();
  EXPECT_EQ(takeDiary(), "a a:off b:on b:off c:on ");
  EXPECT_EQ(machine.currentState(), c.get());
  machine.Update();
  EXPECT_EQ(takeDiary(), "c c:off ");
  // c has no transition and is no exit state, so the machine is stopped, not complete. Starting
  // again does not repeat the init calls.
  EXPECT_EQ(machine.executionState(), ExecutionState::Stopped);

  machine.Start();
  EXPECT_EQ(takeDiary(), "a:on ");
  EXPECT_TRUE(console.errors.empty());
}

TEST_F(FiniteStateMachineTests, StaysWhereEveryWayIsClosed) {
  const auto a = step("a", 1), b = step("b", 1);
  machine.AddTransition<Closed>(*a, *b);
  machine.SetStartState(*a);
  machine.Start();
  machine.Update();
  machine.Update();
  // a is complete after the first update, but having a transition, even a closed one, keeps the
  // machine running in it.
  EXPECT_EQ(machine.currentState(), a.get());
  EXPECT_TRUE(machine.isRunning());
}

TEST_F(FiniteStateMachineTests, WaitsWhilePaused) {
  const auto a = step("a", 1);
  machine.SetStartState(*a);
  EXPECT_THROW(machine.Pause(), std::logic_error);
  machine.Start();
  takeDiary();
  machine.Pause();
  machine.Update();
  EXPECT_EQ(takeDiary(), "");
  machine.Resume();
  // What a state does may pause the machine, too.
  a->onComplete.add(*a, [this](AbstractState&) { machine.Pause(); });
  machine.Update();
  EXPECT_EQ(takeDiary(), "a ");
  machine.Resume();
  machine.Update();
  EXPECT_EQ(takeDiary(), "a:off ");
}

// Adds nothing to the base but a way to make it with a given machine.
class Nest : public AbstractNestedFsmState {
 public:
  explicit Nest(Ref<FiniteStateMachine> machine) : AbstractNestedFsmState(machine) {}
};

TEST_F(FiniteStateMachineTests, GoesOnWhenANestedMachineReachesItsExit) {
  const Ref<FiniteStateMachine> inner = make<FiniteStateMachine>();
  const Ref<CountedState> work = make<CountedState>(diary, "work", 1);
  const Ref<FsmExitState> exit = make<FsmExitState>();
  inner->AddState(work);
  inner->AddState(exit);
  inner->AddTransition<StateCompletedTransition>(*work, *exit);
  inner->SetStartState(*work);
  const Ref<Nest> nest = make<Nest>(inner);
  machine.AddState(nest);
  const auto after = step("after", 1);
  machine.AddTransition<StateCompletedTransition>(*nest, *after);
  machine.SetStartState(*nest);

  machine.Start();
  // Updates the inner machine too, which finishes work and moves to its exit without being
  // complete yet. The next update completes it, and the outer machine goes on to after in the same
  // call.
  machine.Update();
  EXPECT_EQ(inner->currentState(), exit.get());
  machine.Update();
  EXPECT_EQ(inner->executionState(), ExecutionState::Complete);
  EXPECT_EQ(machine.currentState(), after.get());
  EXPECT_TRUE(console.errors.empty());
}

// The eight errors are: a start without a start state, a state added twice, an unknown start
// state, a transition to an unknown state, one from a state to itself, one out of an exit state,
// the same transition twice, and ending a state that is not running. The first transition from a
// to exit is valid.
TEST_F(FiniteStateMachineTests, RefusesWhatCannotWork) {
  machine.Start();
  const auto a = step("a", 1);
  const Ref<FsmExitState> exit = make<FsmExitState>(), stranger = make<FsmExitState>();
  const Ref<Closed> closed = make<Closed>();
  machine.AddState(exit);
  machine.AddState(exit);
  machine.SetStartState(*stranger);
  machine.AddTransition(*a, *stranger, closed);
  machine.AddTransition(*a, *a, closed);
  machine.AddTransition(*exit, *a, closed);
  machine.AddTransition(*a, *exit, closed);
  machine.AddTransition(*a, *exit, closed);
  a->EndState();
  EXPECT_EQ(console.errors.size(), 8u);
  EXPECT_EQ(machine.executionState(), ExecutionState::Stopped);
  EXPECT_FALSE(a->isComplete());
}

TEST_F(FiniteStateMachineTests, CompletesWithAnExitStateThatHasWorkToDo) {
  // An ordinary state that is also marked as an exit, so the machine may complete only when the
  // state has done its work.
  struct LastWork : CountedState, IFsmExitState {
    using CountedState::CountedState;
  };
  const auto a = step("a", 1);
  const Ref<LastWork> last = make<LastWork>(diary, "last", 2);
  machine.AddState(last);
  machine.AddTransition<StateCompletedTransition>(*a, *last);
  machine.AddTransition<StateCompletedTransition>(*last, *a);
  EXPECT_EQ(console.errors,
            std::vector<std::string>{"You cannot assign a transition from an IFsmExitState state"});
  machine.Start(*a);
  // The way back from last was refused, so the one from a is the only transition there is.
  EXPECT_EQ(machine.GetActiveTransitions(), machine.GetAllTransitions());
  // The first update ends a and enters last, the second is the first of the two that last needs.
  // The third one completes the machine.
  for (int frame = 0; frame < 2; ++frame) machine.Update();
  EXPECT_TRUE(machine.isRunning());
  machine.Update();
  EXPECT_EQ(machine.executionState(), ExecutionState::Complete);
  EXPECT_TRUE(machine.GetActiveTransitions().empty());
}

}  // namespace
}  // namespace mirrowen

#pragma once

#include "engine/Async.h"
#include "foundation/FiniteStateMachine.h"

namespace mirrowen {

// What a popup or a service is asked for. Its handlers own it: should they go without an answer, whoever
// waits goes on with an empty one.
template <class T>
struct Reply : Object {
  AsyncSource<T> source;
};

// A step of the start or of a reload. It is done when its work is; where that breaks off, the player is told,
// and can have it tried again.
class ShellState : public AbstractState {
 public:
  // The program ends: whatever the work still waits for, it goes no further.
  void Abandon() { markDestroyed(); }

 protected:
  virtual Async<> Work() = 0;

  void OnEnable() override { (void)run(); }

 private:
  Async<> run();
  void offerRetry(const std::string& reason);
};

}  // namespace mirrowen

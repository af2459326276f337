#pragma once

#include "engine/Async.h"
#include "foundation/FiniteStateMachine.h"

namespace mirrowen {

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
  Async<> tryAgain();
};

}  // namespace mirrowen

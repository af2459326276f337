#pragma once

#include "foundation/FiniteStateMachine.h"

namespace mirrowen {

// The whole run of the game as states: those of the start, once; then a loop that builds the meta game, runs
// it, and takes it down when it is to be built anew.
class ShellFiniteStateMachine2 final : public FiniteStateMachine {
 public:
  explicit ShellFiniteStateMachine2(engine::App& app);
};

}  // namespace mirrowen

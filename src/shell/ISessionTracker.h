#pragma once

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// In the shell's context.
class ISessionTracker {
 public:
  // Now, while no session has started.
  virtual DateTime sessionStartTime() const = 0;
  // The player's account is gone: the running game is left alone until it ends.
  virtual void RequestBrickedGame() {}

 protected:
  ~ISessionTracker() = default;
};

}  // namespace mirrowen

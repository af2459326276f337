#pragma once

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// In the shell's context.
class ISessionTracker {
 public:
  // Now, while no session has started.
  virtual DateTime sessionStartTime() const = 0;

 protected:
  ~ISessionTracker() = default;
};

}  // namespace mirrowen

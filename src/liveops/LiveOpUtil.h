#pragma once

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// What time it is for live events.
class LiveOpUtil {
 public:
  // True for the server's time that is at most some minutes old: only then does an event start or end for
  // good. Else the best guess there is, and the server is asked again.
  static bool GetCurrentTime(DateTime& time);
  static DateTime now();
};

}  // namespace mirrowen

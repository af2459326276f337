#pragma once

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// What time it is for conditions. They trust the server's time only while it is fresh.
class ConditionTimeUtils {
 public:
  // True with the server's time; false with the device's.
  static bool ResolveWithServerTime(DateTime& currentDate);
  // The time that the conditions now being resolved may use: false when they need the server's and there is
  // none. Conditions about time then don't hold.
  static bool GetTrustedTime(DateTime& currentDate);
};

}  // namespace mirrowen

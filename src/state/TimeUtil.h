#pragma once

#include <optional>

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// What time it is for the game.
class TimeUtil {
 public:
  // The server's time once it is known, else the device's; true for the server's. Always UTC.
  static bool GetCurrentTime(DateTime& time);
  static DateTime now();
  // The server's time if it was learned less than so long ago, else nothing, and the server is asked again.
  static std::optional<DateTime> freshServerTime(TimeSpan maxAge);
  // The device's clock, which the player can set.
  static DateTime deviceTime();
  // How far the device's local time is ahead of UTC now.
  static TimeSpan localOffset();
};

}  // namespace mirrowen

/*
 * Reads the battery's state through SDL and keeps the answer, so that frequent callers mostly get
 * a copy that is up to a second old.
 */
#include "engine/Battery.h"

#include <SDL.h>

#include <chrono>

namespace engine {

static Battery ask() {
  Battery battery;
  int percent = -1;
  switch (SDL_GetPowerInfo(nullptr, &percent)) {
    case SDL_POWERSTATE_ON_BATTERY:
      battery.status = "Discharging";
      break;
    case SDL_POWERSTATE_CHARGING:
      battery.status = "Charging";
      break;
    case SDL_POWERSTATE_CHARGED:
      battery.status = "Full";
      break;
    default:
      break;
  }
  // SDL leaves -1 where it knows no percentage, and `level` then keeps its own -1; 42 becomes
  // 0.42.
  if (percent >= 0) battery.level = float(percent) / 100;
  return battery;
}

Battery Battery::measure() {
  using Clock = std::chrono::steady_clock;
  static Battery battery = ask();
  static Clock::time_point asked = Clock::now();
  if (Clock::now() - asked > std::chrono::seconds(1)) {
    battery = ask();
    asked = Clock::now();
  }
  return battery;
}

}  // namespace engine

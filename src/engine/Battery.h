#pragma once

#include <string>

namespace engine {

// How the device's battery is. The device is asked at most once a second.
struct Battery {
  float level = -1;                // from 0 to 1; -1 where there is none
  std::string status = "Unknown";  // or Charging, Discharging, NotCharging, Full

  static Battery measure();
};

}  // namespace engine

#pragma once

#include <string>

#include "engine/Time.h"

namespace engine {

// 05/01/2026 09:30:00, as other services write dates.
std::string toMonthFirstText(DateTime date);

}  // namespace engine

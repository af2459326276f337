#pragma once

#include <string>

#include "engine/Json.h"
#include "foundation/Engine.h"

namespace mirrowen {

// What those who help players learn about whoever asks: the game, the device, how far he is.
struct CustomerSupport {
  // As their service takes it: tags, by which some are answered first, and a field for each fact.
  static Json GetCustomerSupportConfig();
  // The same facts to read, a line for each.
  static std::string GetBreadcrumbString();
};

}  // namespace mirrowen

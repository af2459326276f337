#pragma once

#include <cstdlib>

namespace mirrowen {

// What whoever runs a test wants of it: SEED=7 ./test …
inline int wish(const char* name, int otherwise) {
  const char* const said = std::getenv(name);
  return said ? std::atoi(said) : otherwise;
}

}  // namespace mirrowen

#pragma once

#include <cstdint>
#include <string>

namespace mirrowen {

// A place in a ranking: "1st" in English, "#1" elsewhere.
std::string GetOrdinalString(int32_t rank);

}  // namespace mirrowen

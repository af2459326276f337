#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "engine/Guid.h"

namespace engine {

std::array<uint8_t, 16> md5(std::string_view bytes);

// The guid that a path stands for. Nobody types guids: a row of the content is known by "database/table/row",
// an asset by its path in assets/ without the ending.
inline Guid guidOfPath(std::string_view path) { return {md5(path)}; }

}  // namespace engine

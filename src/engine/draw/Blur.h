#pragma once

#include <cstdint>
#include <vector>

namespace engine {

// Softens a mask, close to a Gaussian that reaches `radius` pixels. Nothing flows in from outside.
void blur(std::vector<uint8_t>& mask, int width, int height, float radius);

}  // namespace engine

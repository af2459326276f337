#pragma once

#include <cstdint>
#include <vector>

namespace engine {

// Softens a mask, close to a Gaussian that reaches `radius` pixels. Nothing flows in from outside. Of one
// that is symmetric to both sides, only the upper left quarter has to be there.
void blur(std::vector<uint8_t>& mask, int width, int height, float radius, bool isSymmetric = false);

}  // namespace engine

#include "engine/draw/Blur.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// The mean over a window of 2 * reach + 1 values, whose two ends count only in part.
void softenLine(const uint8_t* from, uint8_t* to, int count, int step, float reach) {
  const int whole = int(reach);
  const float part = reach - float(whole), scale = 1 / (2 * reach + 1);
  const auto at = [&](int i) { return i < 0 || i >= count ? 0 : int(from[i * step]); };
  int sum = 0;
  for (int i = -whole; i <= whole; ++i) sum += at(i);
  for (int i = 0; i < count; ++i) {
    const float ends = part * float(at(i - whole - 1) + at(i + whole + 1));
    to[i * step] = uint8_t((float(sum) + ends) * scale + 0.5f);
    sum += at(i + whole + 1) - at(i - whole);
  }
}

}  // namespace

void blur(std::vector<uint8_t>& mask, int width, int height, float radius) {
  std::vector<uint8_t> other(mask.size());
  for (int pass = 0; pass < 3; ++pass) {
    for (int y = 0; y < height; ++y) {
      softenLine(&mask[size_t(y) * size_t(width)], &other[size_t(y) * size_t(width)], width, 1, radius / 3);
    }
    for (int x = 0; x < width; ++x)
      softenLine(&other[size_t(x)], &mask[size_t(x)], height, width, radius / 3);
  }
}

}  // namespace engine

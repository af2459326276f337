#include "engine/draw/Blur.h"

#include <algorithm>
#include <functional>

#include "engine/Crew.h"

namespace engine {

namespace {

// Each value becomes the mean over a window of 2 * reach + 1, whose two ends count only in part.
struct Window {
  explicit Window(float reach) : whole(int(reach)), part(reach - float(whole)), scale(1 / (2 * reach + 1)) {}
  uint8_t mean(int sum, int ends) const { return uint8_t((float(sum) + part * float(ends)) * scale + 0.5f); }

  int whole;
  float part, scale;
};

void softenRow(const uint8_t* from, uint8_t* to, int count, const Window& window) {
  const auto at = [&](int i) { return i < 0 || i >= count ? 0 : int(from[i]); };
  int sum = 0;
  for (int i = -window.whole; i <= window.whole; ++i) sum += at(i);
  for (int i = 0; i < count; ++i) {
    const int next = at(i + window.whole + 1);
    to[i] = window.mean(sum, at(i - window.whole - 1) + next);
    sum += next - at(i - window.whole);
  }
}

// Some columns side by side, row by row, as they lie in memory.
void softenColumns(const uint8_t* from, uint8_t* to, int width, int height, int count, const Window& window) {
  const std::vector<uint8_t> nothing(size_t(count), 0);
  const auto row = [&](int y) {
    return y < 0 || y >= height ? nothing.data() : from + ptrdiff_t(y) * width;
  };
  std::vector<int> sums(size_t(count), 0);
  for (int y = 0; y <= std::min(window.whole, height - 1); ++y) {
    for (int x = 0; x < count; ++x) sums[size_t(x)] += row(y)[x];
  }
  for (int y = 0; y < height; ++y, to += width) {
    const uint8_t *before = row(y - window.whole - 1), *last = row(y - window.whole),
                  *next = row(y + window.whole + 1);
    for (int x = 0; x < count; ++x) {
      int& sum = sums[size_t(x)];
      to[x] = window.mean(sum, before[x] + next[x]);
      sum += next[x] - last[x];
    }
  }
}

}  // namespace

void blur(std::vector<uint8_t>& mask, int width, int height, float radius) {
  std::vector<uint8_t> other(mask.size());
  const Window window(radius / 3);
  constexpr int strip = 64, large = 1 << 17;
  const auto inStrips = [&](int length, const std::function<void(int, int)>& soften) {
    const auto work = [&](size_t i) { soften(int(i) * strip, std::min(strip, length - int(i) * strip)); };
    const auto count = size_t((length + strip - 1) / strip);
    if (width * height >= large) return Crew::shared().each(count, work);
    for (size_t i = 0; i < count; ++i) work(i);
  };
  for (int pass = 0; pass < 3; ++pass) {
    inStrips(height, [&](int first, int count) {
      for (int y = first; y < first + count; ++y) {
        const size_t row = size_t(y) * size_t(width);
        softenRow(&mask[row], &other[row], width, window);
      }
    });
    inStrips(width, [&](int first, int count) {
      softenColumns(&other[size_t(first)], &mask[size_t(first)], width, height, count, window);
    });
  }
}

}  // namespace engine

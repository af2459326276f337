/*
 * Blurs by three passes of a sliding mean, which together come close to a Gaussian. Each pass
 * softens the rows from `mask` into `other`, then the columns from `other` back into `mask`, so
 * the second step needs the first one finished. Work is cut into strips that write to separate
 * places, which lets large masks be shared out among a crew.
 */
#include "engine/draw/Blur.h"

#include <algorithm>
#include <functional>

#include "engine/Crew.h"

namespace engine {

namespace {

// Each value becomes the mean over a window of 2 * reach + 1, whose two ends count only in part.
struct Window {
  // A reach of 2.5 gives whole = 2 and part = 0.5: five values count fully and the two ends half,
  // 6 in all, so scale is 1/6.
  explicit Window(float reach) : whole(int(reach)), part(reach - float(whole)), scale(1 / (2 * reach + 1)) {}
  uint8_t mean(int sum, int ends) const { return uint8_t((float(sum) + part * float(ends)) * scale + 0.5f); }

  int whole;
  float part, scale;
};

// Reads one more than the window's reach beyond both ends.
void softenRow(const uint8_t* from, uint8_t* to, int count, const Window& window) {
  int sum = 0;
  for (int i = -window.whole; i <= window.whole; ++i) sum += from[i];
  for (int i = 0; i < count; ++i) {
    const int next = from[i + window.whole + 1];
    to[i] = window.mean(sum, from[i - window.whole - 1] + next);
    // The sum moves on by one value. It is a whole number, so no rounding error builds up along
    // the row.
    sum += next - from[i - window.whole];
  }
}

}  // namespace

void blur(std::vector<uint8_t>& mask, int width, int height, float radius, bool isSymmetric) {
  std::vector<uint8_t> other(mask.size());
  // Three passes add up their reaches to `radius`.
  const Window window(radius / 3);
  // The middle line of an odd size belongs to the part that is computed: a width of 5 gives 3
  // columns.
  const int columns = isSymmetric ? (width + 1) / 2 : width, rows = isSymmetric ? (height + 1) / 2 : height;
  constexpr int strip = 64, large = 1 << 17;
  const auto inStrips = [&](int length, const std::function<void(int, int)>& soften) {
    const auto work = [&](size_t i) { soften(int(i) * strip, std::min(strip, length - int(i) * strip)); };
    const auto count = size_t((length + strip - 1) / strip);
    if (rows * columns >= large) return Crew::shared().each(count, work);
    for (size_t i = 0; i < count; ++i) work(i);
  };
  const auto softenRows = [&](int first, int count) {
    // softenRow reads this far past both ends and finds zeros there.
    const int margin = window.whole + 1;
    std::vector<uint8_t> line(size_t(width + 2 * margin), 0);
    uint8_t* const from = line.data() + margin;
    for (int y = first; y < first + count; ++y) {
      const uint8_t* const row = &mask[size_t(y) * size_t(width)];
      std::copy_n(row, columns, from);
      // Completes the right half by mirroring: with 5 wide, values 0 1 2 are followed by 1 0.
      // Copies nothing if all columns are computed.
      std::reverse_copy(row, row + width - columns, from + columns);
      softenRow(from, &other[size_t(y) * size_t(width)], columns, window);
    }
  };
  // Side by side, row by row, as they lie in memory.
  const auto softenColumns = [&](int first, int count) {
    const std::vector<uint8_t> nothing(size_t(count), 0);
    const auto row = [&](int y) -> const uint8_t* {
      if (y < 0 || y >= height) return nothing.data();
      // Rows below the computed ones are read from their mirror image: of 5 rows, row 3 is row 1.
      return &other[size_t(y < rows ? y : height - 1 - y) * size_t(width) + size_t(first)];
    };
    std::vector<int> sums(size_t(count), 0);
    // The window of row 0; the rows above it would add nothing.
    for (int y = 0; y <= window.whole; ++y) {
      for (int x = 0; x < count; ++x) sums[size_t(x)] += row(y)[x];
    }
    for (int y = 0; y < rows; ++y) {
      const uint8_t *before = row(y - window.whole - 1), *last = row(y - window.whole),
                    *next = row(y + window.whole + 1);
      uint8_t* const to = &mask[size_t(y) * size_t(width) + size_t(first)];
      for (int x = 0; x < count; ++x) {
        int& sum = sums[size_t(x)];
        to[x] = window.mean(sum, before[x] + next[x]);
        sum += next[x] - last[x];
      }
    }
  };
  for (int pass = 0; pass < 3; ++pass) {
    inStrips(rows, softenRows);
    inStrips(columns, softenColumns);
  }
  if (!isSymmetric) return;
  // Goes downwards, because the lower rows copy upper ones that must have their right half by
  // then.
  for (int y = 0; y < height; ++y) {
    uint8_t* const row = &mask[size_t(y) * size_t(width)];
    if (y >= rows)
      std::copy_n(&mask[size_t(height - 1 - y) * size_t(width)], width, row);
    else
      std::reverse_copy(row, row + width - columns, row + columns);
  }
}

}  // namespace engine

/*
 * Holds pictures with the scaled versions in which they are shown, and decides when pixels are
 * read, made and dropped. Picture::load finds a picture by its path in `files`; of a WebP file it
 * reads just the head and leaves the pixels to full(), which reads them itself or takes them from
 * a Reading that a helper has begun. level() and sprite() make versions from full() and stamp them
 * with the shared `second`. tidy() moves that clock on and goes by the stamps to drop old
 * versions, so it has to be called regularly.
 */
#include "engine/draw/Picture.h"

#include <webp/decode.h>

#include <atomic>
#include <cmath>
#include <fstream>
#include <future>
#include <map>
#include <unordered_map>

#include "engine/Crew.h"
#include "engine/FilesAhead.h"
#include "engine/FrameBudget.h"
#include "engine/draw/PainterDrawing.h"
#include "engine/draw/Pixels.h"

namespace engine {

// Alphas of 0, 0, 255, 128 in a row give three runs: Clear up to 2, Copy up to 3, Blend up to 4.
// Ends are exclusive and kept in 16 bits, which limits the width to 65535.
Sprite::Sprite(Ref<const Surface> pixels) : m_pixels(std::move(pixels)) {
  for (int y = 0; y < m_pixels->height(); ++y) {
    const Pixel* row = m_pixels->row(y);
    m_rows.push_back(uint32_t(m_runs.size()));
    for (int x = 0; x < m_pixels->width(); ++x) {
      const uint32_t alpha = row[x] >> 24;
      const Kind kind = alpha == 0 ? Clear : alpha == 255 ? Copy : Blend;
      if (kind != Copy) m_opaque = false;
      // A row begins a run of its own even if the kind stays the same, so that m_rows can point to
      // its first run.
      const bool starts = x == 0 || m_runs.back().kind != kind;
      if (starts) m_runs.push_back({0, kind});
      m_runs.back().end = uint16_t(x + 1);
    }
  }
}

void Sprite::drawRow(Pixel* to, int x, int y, int count, Pixel tint) const {
  const Pixel* row = m_pixels->row(y);
  const int end = x + count;
  // Runs that end at or before x give no length and are skipped. x + count must not exceed the
  // width, or the walk would go on into the runs of the next row.
  for (const Run* run = &m_runs[m_rows[size_t(y)]]; x < end; ++run) {
    const int length = std::min(int(run->end), end) - x;
    if (length <= 0) continue;
    if (run->kind != Clear) {
      // White at full alpha means no tint. With another tint even opaque runs can't be copied.
      if (tint != ~Pixel(0)) {
        pixels::blendTinted(to, row + x, tint, length);
      } else if (run->kind == Copy) {
        std::memcpy(to, row + x, size_t(length) * sizeof(Pixel));
      } else {
        pixels::blend(to, row + x, length);
      }
    }
    to += length;
    x += length;
  }
}

// Counts the seconds, for all pictures.
static std::atomic<uint32_t> second = 0;

// Atomic because helpers make pictures, too, in Reading::read.
static std::atomic<uint64_t> lastId = 0;

Picture::Picture(Ref<Surface> pixels)
    : m_pixels(std::move(pixels)),
      m_scaledAt(second),
      m_size{m_pixels->width(), m_pixels->height()},
      m_id(++lastId),
      m_seen(lookAt(*m_pixels)) {}

// Knows its size but not its pixels, so m_seen stays empty until seen() or full() has them.
Picture::Picture(const std::string& path, Vector2Int size, std::shared_ptr<Reading> reading)
    : m_path(path), m_reading(std::move(reading)), m_scaledAt(second), m_size(size), m_id(++lastId) {}

Picture::Seen Picture::lookAt(const Surface& pixels) {
  const int width = pixels.width(), height = pixels.height();
  int left = width, right = 0, top = height, bottom = 0;
  for (int y = 0; y < height; ++y) {
    const Pixel* row = pixels.row(y);
    const Pixel* end = row + width;
    const Pixel* first = std::find_if(row, end, [](Pixel p) { return p != 0; });
    if (first == end) continue;
    left = std::min(left, int(first - row));
    while (end[-1] == 0) --end;
    right = std::max(right, int(end - row));
    top = std::min(top, y);
    bottom = y + 1;
  }
  // Nothing but clear pixels: the content is empty, and no margin is needed.
  if (right == 0) return {{}, true};
  const float w = float(width), h = float(height);
  // In a picture 10 wide whose columns 2 to 6 are drawn, left is 2 and right is 7, which gives 0.2
  // and a width of 0.5.
  return {{float(left) / w, float(top) / h, float(right - left) / w, float(bottom - top) / h},
          left > 0 && right < width && top > 0 && bottom < height};
}

const Picture::Seen& Picture::seen() const {
  if (!m_seen) m_seen = lookAt(*full());
  return *m_seen;
}

// Whoever comes first reads it: a helper, or the one who can't go on without it.
class Picture::Reading {
 public:
  explicit Reading(const std::string& path) : m_path(path) {}

  // Whether waiting for helpers is of no use any more.
  std::atomic<bool> isReady = false;

  void help() {
    // The flag lets one party read the file. The value is set before isReady, so whoever sees
    // isReady after this doesn't have to wait in finish().
    if (m_isBegun.test_and_set()) return;
    m_picture.set_value(read(m_path));
    isReady = true;
  }
  // Waits if a helper has begun, and otherwise reads on the spot. To be called once for a Reading,
  // as its future can be taken a single time; callers therefore move their pointer out first.
  Ref<Picture> finish() { return m_isBegun.test_and_set() ? m_picture.get_future().get() : read(m_path); }
  static Ref<Picture> read(const std::string& path) {
    Ref<Surface> pixels = Surface::load(path);
    return pixels ? make<Picture>(std::move(pixels)) : nullptr;
  }

 private:
  const std::string m_path;
  std::atomic_flag m_isBegun;
  std::promise<Ref<Picture>> m_picture;
};

namespace {

// Both are weak: the table alone keeps neither a picture nor a begun reading alive.
struct PictureFile {
  Weak<Picture> picture;
  std::weak_ptr<Picture::Reading> reading;
};
std::unordered_map<std::string, PictureFile> files;

}  // namespace

// As the file's head tells it; zero for what is no such file. The rest of it is read when it is first shown.
static Vector2Int sizeOfWebP(const std::string& path) {
  Vector2Int size;
  if (!path.ends_with(".webp")) return size;
  uint8_t head[64];
  std::filebuf file;
  // Without a buffer, just the few bytes of the head are fetched from the file. This has to come
  // before open().
  file.pubsetbuf(nullptr, 0);
  if (!file.open(path, std::ios::in | std::ios::binary)) return size;
  keepInMind(path);
  const std::streamsize bytes = file.sgetn(reinterpret_cast<char*>(head), sizeof head);
  WebPGetInfo(head, size_t(std::max<std::streamsize>(bytes, 0)), &size.x, &size.y);
  return size;
}

Ref<Picture> Picture::load(const std::string& path) {
  PictureFile& file = files[path];
  if (file.picture) return file.picture.lock();
  // Taken out of the table, so that no later load can finish the same reading again.
  const std::shared_ptr<Reading> reading = std::exchange(file.reading, {}).lock();
  Ref<Picture> picture;
  if (const Vector2Int size = sizeOfWebP(path); size.x > 0) {
    picture = make<Picture>(path, size, reading);
  } else {
    picture = reading ? reading->finish() : Reading::read(path);
    // The path lets full() read the file again after tidy() has dropped the pixels.
    if (picture) picture->m_path = path;
  }
  file.picture = picture;
  return picture;
}

static std::shared_ptr<Picture::Reading> begin(const std::string& path) {
  const auto reading = std::make_shared<Picture::Reading>(path);
  // The helper holds the reading weakly: if everybody has let go of it before its turn comes, the
  // file isn't read at all.
  const bool hasHelpers = Crew::shared().leave([wanted = std::weak_ptr(reading)] {
    if (const auto reading = wanted.lock()) reading->help();
  });
  // Without helpers nothing would ever set this, and those who wait for isReady() would wait
  // forever. finish() then reads the file itself.
  if (!hasHelpers) reading->isReady = true;
  return reading;
}

Picture::Readings Picture::readAhead(const std::vector<std::string>& paths) {
  Readings readings;
  for (const std::string& path : paths) {
    PictureFile& file = files[path];
    if (file.picture) continue;
    std::shared_ptr<Reading> reading = file.reading.lock();
    // A reading under way is shared, so a path that is named twice is read once.
    if (!reading) file.reading = reading = begin(path);
    readings.push_back(std::move(reading));
  }
  return readings;
}

std::vector<std::string> Picture::loadedFiles() {
  std::map<uint64_t, std::string> byAge;
  for (const auto& [path, file] : files) {
    // Ids rise with each picture made, which gives the order. A WebP file of which only the head
    // was read has no m_seen yet and is left out.
    if (file.picture && file.picture->m_seen) byAge[file.picture->id()] = path;
  }
  std::vector<std::string> paths;
  for (auto& [id, path] : byAge) paths.push_back(std::move(path));
  return paths;
}

static size_t bytesOf(const Surface& surface) {
  return size_t(surface.width()) * size_t(surface.height()) * sizeof(Pixel);
}

size_t Picture::bytes() const {
  size_t bytes = (m_pixels ? bytesOf(*m_pixels) : 0) + (m_grey ? m_grey->bytes() : 0);
  for (const Level& level : m_levels) bytes += level.pixels ? bytesOf(*level.pixels) : 0;
  for (const Size& size : m_sizes) {
    // At its own size it is shown as it is.
    if (size.sprite && &size.sprite->pixels() != m_pixels.get()) bytes += bytesOf(size.sprite->pixels());
  }
  return bytes;
}

// Drops what was last shown before the given second, not in it. An emptied size also loses its
// count of requests and has to earn its sprite anew. A sprite that shares m_pixels stays, as it
// has no pixels of its own.
void Picture::forgetVersions(uint32_t shownBefore) const {
  for (Level& level : m_levels) {
    if (level.shownAt < shownBefore) level = {};
  }
  for (Size& size : m_sizes) {
    if (size.sprite && size.shownAt < shownBefore && &size.sprite->pixels() != m_pixels.get()) size = {};
  }
}

bool Picture::isReady() const {
  if (m_pixels || FrameBudget::isUnlimited) return true;
  if (!m_reading) {
    m_reading = begin(m_path);
    m_scaledAt = second;  // who asks comes for it soon
  }
  return m_reading->isReady;
}

const Ref<const Surface>& Picture::full() const {
  m_scaledAt = second;
  if (m_pixels) return m_pixels;
  const std::shared_ptr<Reading> reading = std::exchange(m_reading, nullptr);
  const Ref<Picture> again = reading ? reading->finish() : Reading::read(m_path);
  // All versions and shares are reckoned from m_size, so a file that now has another size counts
  // as gone.
  if (again && again->m_size == m_size) {
    m_seen = again->m_seen;
    m_pixels = again->m_pixels;
    return m_pixels;
  }
  // Its file has gone meanwhile: the largest version is what is left.
  Ref<const Surface> left = make<Surface>(1, 1);
  const auto look = [&left](const Ref<const Surface>& version) {
    if (version && version->width() > left->width()) left = version;
  };
  for (const Level& level : m_levels) look(level.pixels);
  for (const Size& size : m_sizes) look(size.sprite ? Ref(&size.sprite->pixels()) : nullptr);
  // Brought back to the old size, so that callers can go on relying on width() and height(),
  // however blurred it gets.
  m_pixels = scaled(*left, width(), height());
  return m_pixels;
}

void Picture::tidy() {
  const uint32_t now = ++second;
  if (now % 20 == 0) painting::returnFreeTiles();
  // What may be wanted again at once: a popup that is opened anew, an item that is dragged.
  constexpr uint32_t recent = 5;
  constexpr size_t most = 8 << 20;
  std::map<uint32_t, size_t, std::greater<>> shown;
  for (const auto& [path, file] : files) {
    const Picture* const picture = file.picture.get();
    if (!picture) continue;
    if (now - picture->m_scaledAt > recent) picture->m_reading.reset();
    // Who shows it at its full size holds it, too.
    Ref<const Surface>& pixels = picture->m_pixels;
    // A single owner means that nobody but the picture holds the pixels. They can be dropped
    // because what is in `files` has a path to be read from again.
    if (pixels && pixels->owners() == 1 && now - picture->m_scaledAt > recent) pixels.reset();
    for (const Level& level : picture->m_levels) {
      if (level.pixels) shown[level.shownAt] += bytesOf(*level.pixels);
    }
    for (const Size& size : picture->m_sizes) {
      if (size.sprite) shown[size.shownAt] += bytesOf(size.sprite->pixels());
    }
  }
  size_t bytes = 0;
  // Goes from the newest second to older ones. With 5 MiB shown 1 second ago, 4 MiB 10 seconds ago
  // and 3 MiB 50 seconds ago, the sum passes 8 MiB at the second entry, and that one goes together
  // with the older one.
  for (const auto& [when, theirs] : shown) {
    bytes += theirs;
    if (bytes < most || now - when <= recent) continue;
    for (const auto& [path, file] : files) {
      if (file.picture) file.picture->forgetVersions(when + 1);
    }
    break;
  }
}

const Picture& Picture::grey() const {
  if (!m_grey) {
    const Surface& pixels = *full();
    Ref<Surface> to = make<Surface>(width(), height());
    for (int y = 0; y < height(); ++y) {
      for (int x = 0; x < width(); ++x) {
        const Pixel p = pixels.row(y)[x];
        // The weights add up to 256, so white stays 255 after the shift, and the grey can't exceed
        // the largest of the three colours. Full red gives 54 * 255 >> 8 = 53.
        const uint32_t light = (54 * (p >> 16 & 255) + 183 * (p >> 8 & 255) + 19 * (p & 255)) >> 8;
        to->row(y)[x] = (p & 0xFF000000) | light * 0x010101;
      }
    }
    m_grey = make<Picture>(std::move(to));
  }
  return *m_grey;
}

namespace {

Ref<Surface> withMargin(const Surface& from) {
  Ref<Surface> to = make<Surface>(from.width() + 2, from.height() + 2);
  for (int y = 0; y < from.height(); ++y) {
    std::memcpy(to->row(y + 1) + 1, from.row(y), size_t(from.width()) * sizeof(Pixel));
  }
  return to;
}

// For each target pixel the source pixels that it sees, and how much of each.
struct Taps {
  struct Span {
    int first, count;
    size_t weights;
  };
  std::vector<Span> spans;
  std::vector<float> weights;
  // The largest count of a span.
  int most = 0;

  Taps(int from, int to) {
    // When shrinking, the filter widens with the step, so that no source pixel is passed over.
    // From 8 to 4 pixels, step and reach are 2, and target pixel 1 has its center at 3 and sees
    // source pixels 0 to 6.
    const float step = float(from) / float(to), reach = std::max(step, 1.f);
    for (int i = 0; i < to; ++i) {
      const float center = (float(i) + 0.5f) * step;
      const int first = std::max(int(std::floor(center - 2 * reach)), 0);
      const int last = std::min(int(std::ceil(center + 2 * reach)), from);
      spans.push_back({first, last - first, weights.size()});
      most = std::max(most, last - first);
      float sum = 0;
      for (int s = first; s < last; ++s) {
        weights.push_back(catmullRom(std::abs(float(s) + 0.5f - center) / reach));
        sum += weights.back();
      }
      // Spans are cut off at the borders, and samples of the filter don't add up to exactly 1.
      // Without this, brightness and alpha would shift.
      for (size_t w = spans.back().weights; w < weights.size(); ++w) weights[w] /= sum;
    }
  }

  static float catmullRom(float x) {
    // It is 1 at 0, reaches 0 at 1 and 2, and dips below 0 between those two, which sharpens
    // edges. At an unchanged size each pixel thus keeps its value.
    if (x < 1) return (1.5f * x - 2.5f) * x * x + 1;
    if (x < 2) return ((-0.5f * x + 2.5f) * x - 4) * x + 2;
    return 0;
  }
};

}  // namespace

Ref<Surface> scaled(const Surface& from, int width, int height) {
  using Channels = float __attribute__((vector_size(16)));
  using Numbers = int32_t __attribute__((vector_size(16)));
  using Bytes = uint8_t __attribute__((vector_size(4)));
  const Taps across(from.width(), width), down(from.height(), height);

  // Of the rows that have their new width, only those are kept that are still seen.
  const auto columns = size_t(width);
  std::vector<Channels> line(size_t(from.width())), sums(columns), narrow(columns * size_t(down.most));
  // A ring of down.most rows. It suffices because spans move downwards and none is longer: with 7
  // slots, row 9 replaces row 2, which is not seen any more by then.
  const auto narrowRow = [&](int y) { return &narrow[columns * size_t(y % down.most)]; };
  int next = 0;
  const auto addRow = [&] {
    const Pixel* row = from.row(next);
    for (size_t x = 0; x < line.size(); ++x) {
      Bytes pixel;
      std::memcpy(&pixel, row + x, sizeof pixel);
      line[x] = __builtin_convertvector(pixel, Channels);
    }
    Channels* to = narrowRow(next++);
    for (int x = 0; x < width; ++x) {
      const Taps::Span& span = across.spans[size_t(x)];
      const Channels* seen = &line[size_t(span.first)];
      const float* weights = &across.weights[span.weights];
      Channels sum{};
      for (int i = 0; i < span.count; ++i) sum += seen[i] * weights[i];
      to[x] = sum;
    }
  };

  Ref<Surface> to = make<Surface>(width, height);
  for (int y = 0; y < height; ++y) {
    const Taps::Span& span = down.spans[size_t(y)];
    while (next < span.first + span.count) addRow();
    std::ranges::fill(sums, Channels{});
    for (int i = 0; i < span.count; ++i) {
      const Channels* seen = narrowRow(span.first + i);
      const float weight = down.weights[span.weights + size_t(i)];
      for (int x = 0; x < width; ++x) sums[size_t(x)] += seen[x] * weight;
    }
    for (int x = 0; x < width; ++x) {
      // The filter overshoots at edges, and no colour may exceed its alpha.
      const Channels sum = sums[size_t(x)];
      const float alpha = std::clamp(sum[3], 0.f, 255.f);
      const Channels most{alpha, alpha, alpha, alpha}, positive = sum < 0 ? Channels{} : sum;
      // Adding a half makes the conversion to whole numbers, which cuts off, round to the nearest.
      const Channels rounded = (positive > most ? most : positive) + 0.5f;
      const Bytes pixel = __builtin_convertvector(__builtin_convertvector(rounded, Numbers), Bytes);
      std::memcpy(to->row(y) + x, &pixel, sizeof pixel);
    }
  }
  return to;
}

const Ref<const Surface>& Picture::level(int index) const {
  if (margin(index) == 0) return full();
  Ref<const Surface>& level = m_levels[size_t(index)].pixels;
  m_levels[size_t(index)].shownAt = second;
  if (!level) {
    const Surface& pixels = *full();
    const float factor = std::pow(0.5f, float(index) / 2);
    // Each level shrinks both sides by the root of two. Level 2 of a picture of 100 by 60 is 50 by
    // 30, stored as 52 by 32 with its margin, and no side falls below 1.
    const auto size = [factor](int full) { return std::max(int(std::lround(float(full) * factor)), 1); };
    level = index == 0 ? withMargin(pixels) : withMargin(*scaled(pixels, size(width()), size(height())));
  }
  return level;
}

// Ends at 0 even if nothing is stored there, so level() may still have work to do for the result.
int Picture::nearestLevel(int index) const {
  while (index > 0 && !m_levels[size_t(index)].pixels) --index;
  return index;
}

Ref<const Sprite> Picture::sprite(float width, float height, int& pixelsToScale, bool isToStay) const {
  ++m_clock;
  // What flies and grows asks for another size each time: that must not push out what lies still.
  const auto age = [this](const Size& s) { return (m_clock - s.lastAsked) / (s.sprite ? 16 : 1); };
  // Takes the entry of exactly this size, or else the one with the greatest age to be replaced. A
  // sprite last asked for 80 calls ago has age 5, so an entry without one goes first if it has
  // waited 6 calls.
  Size* size = &m_sizes[0];
  for (Size& candidate : m_sizes) {
    if (candidate.width == width && candidate.height == height) {
      size = &candidate;
      break;
    }
    if (age(candidate) > age(*size)) size = &candidate;
  }
  if (size->width != width || size->height != height) *size = {width, height, 0, 0, 0, nullptr};
  size->lastAsked = m_clock;
  size->shownAt = second;
  const int w = std::max(int(std::lround(width)), 1), h = std::max(int(std::lround(height)), 1);
  const bool isFull = w == this->width() && h == this->height();
  // What scaling costs, in pixels read and written. From 200 by 200 to 100 by 100 it is 50,000, so
  // the count of requests must exceed 5 + 5 and the sprite is made at the eleventh.
  const int pixels = this->width() * this->height() + w * h;
  // The full size needs no scaling, so it skips the waiting and shares the picture's pixels.
  if (!size->sprite && isFull) size->sprite = make<Sprite>(full());
  // The longer it takes, the surer it must be that it stays.
  const bool isSure = int(++size->asked) > 5 + pixels / 10'000 && pixelsToScale > 0 && isReady();
  if (!size->sprite && (isSure || isToStay)) {
    size->sprite = make<Sprite>(scaled(*full(), w, h));
    // May fall below zero; further sprites then wait until the caller brings a new allowance,
    // except those that are to stay.
    pixelsToScale -= pixels;
  }
  return size->sprite;
}

}  // namespace engine

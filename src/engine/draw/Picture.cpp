#include "engine/draw/Picture.h"

#include <atomic>
#include <cmath>
#include <unordered_map>

#include "engine/Crew.h"
#include "engine/draw/Pixels.h"

namespace engine {

Sprite::Sprite(Ref<const Surface> pixels) : m_pixels(std::move(pixels)) {
  for (int y = 0; y < m_pixels->height(); ++y) {
    const Pixel* row = m_pixels->row(y);
    m_rows.push_back(uint32_t(m_runs.size()));
    for (int x = 0; x < m_pixels->width(); ++x) {
      const uint32_t alpha = row[x] >> 24;
      const Kind kind = alpha == 0 ? Clear : alpha == 255 ? Copy : Blend;
      if (kind != Copy) m_opaque = false;
      const bool starts = x == 0 || m_runs.back().kind != kind;
      if (starts) m_runs.push_back({0, kind});
      m_runs.back().end = uint16_t(x + 1);
    }
  }
}

void Sprite::drawRow(Pixel* to, int x, int y, int count, Pixel tint) const {
  const Pixel* row = m_pixels->row(y);
  const int end = x + count;
  for (const Run* run = &m_runs[m_rows[size_t(y)]]; x < end; ++run) {
    const int length = std::min(int(run->end), end) - x;
    if (length <= 0) continue;
    if (run->kind != Clear) {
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

Picture::Picture(Ref<Surface> pixels) : m_pixels(std::move(pixels)) {
  static std::atomic<uint64_t> lastId = 0;
  m_id = ++lastId;
  int left = width(), right = 0, top = height(), bottom = 0;
  for (int y = 0; y < height(); ++y) {
    const Pixel* row = m_pixels->row(y);
    const Pixel* end = row + width();
    const Pixel* first = std::find_if(row, end, [](Pixel p) { return p != 0; });
    if (first == end) continue;
    left = std::min(left, int(first - row));
    while (end[-1] == 0) --end;
    right = std::max(right, int(end - row));
    top = std::min(top, y);
    bottom = y + 1;
  }
  const float w = float(width()), h = float(height());
  m_hasClearEdge = left > 0 && right < width() && top > 0 && bottom < height();
  if (right > 0)
    m_content = {float(left) / w, float(top) / h, float(right - left) / w, float(bottom - top) / h};
}

static Weak<Picture>& loadedFrom(const std::string& path) {
  static std::unordered_map<std::string, Weak<Picture>> loaded;
  return loaded[path];
}

static Ref<Picture> readPicture(const std::string& path) {
  Ref<Surface> pixels = Surface::load(path);
  return pixels ? make<Picture>(std::move(pixels)) : nullptr;
}

Ref<Picture> Picture::load(const std::string& path) {
  Weak<Picture>& entry = loadedFrom(path);
  if (entry) return entry.lock();
  Ref<Picture> picture = readPicture(path);
  entry = picture;
  return picture;
}

std::vector<Ref<Picture>> Picture::loadAhead(std::vector<std::string> paths) {
  std::sort(paths.begin(), paths.end());
  paths.erase(std::unique(paths.begin(), paths.end()), paths.end());
  std::vector<Ref<Picture>> pictures;
  std::vector<const std::string*> missing;
  for (const std::string& path : paths) {
    if (Ref<Picture> known = loadedFrom(path).lock()) {
      pictures.push_back(std::move(known));
    } else {
      missing.push_back(&path);
    }
  }
  if (missing.empty()) return pictures;
  std::vector<Ref<Picture>> read(missing.size());
  Crew::shared().each(missing.size(), [&](size_t i) { read[i] = readPicture(*missing[i]); });
  for (size_t i = 0; i < missing.size(); ++i) {
    if (!read[i]) continue;
    loadedFrom(*missing[i]) = read[i];
    pictures.push_back(std::move(read[i]));
  }
  return pictures;
}

static size_t bytesOf(const Surface& surface) {
  return size_t(surface.width()) * size_t(surface.height()) * sizeof(Pixel);
}

size_t Picture::bytes() const {
  size_t bytes = bytesOf(*m_pixels) + (m_grey ? m_grey->bytes() : 0);
  for (const Ref<const Surface>& level : m_levels) bytes += level ? bytesOf(*level) : 0;
  for (const Size& size : m_sizes) bytes += size.sprite ? bytesOf(size.sprite->pixels()) : 0;
  return bytes;
}

void Picture::forgetVersions() const {
  m_levels = {};
  for (Size& size : m_sizes) {
    if (size.sprite && &size.sprite->pixels() != m_pixels.get()) size = {};
  }
}

const Picture& Picture::grey() const {
  if (!m_grey) {
    Ref<Surface> to = make<Surface>(width(), height());
    for (int y = 0; y < height(); ++y) {
      for (int x = 0; x < width(); ++x) {
        const Pixel p = m_pixels->row(y)[x];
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

  Taps(int from, int to) {
    const float step = float(from) / float(to), reach = std::max(step, 1.f);
    for (int i = 0; i < to; ++i) {
      const float center = (float(i) + 0.5f) * step;
      const int first = std::max(int(std::floor(center - 2 * reach)), 0);
      const int last = std::min(int(std::ceil(center + 2 * reach)), from);
      spans.push_back({first, last - first, weights.size()});
      float sum = 0;
      for (int s = first; s < last; ++s) {
        weights.push_back(catmullRom(std::abs(float(s) + 0.5f - center) / reach));
        sum += weights.back();
      }
      for (size_t w = spans.back().weights; w < weights.size(); ++w) weights[w] /= sum;
    }
  }

  static float catmullRom(float x) {
    if (x < 1) return (1.5f * x - 2.5f) * x * x + 1;
    if (x < 2) return ((-0.5f * x + 2.5f) * x - 4) * x + 2;
    return 0;
  }
};

}  // namespace

Ref<Surface> scaled(const Surface& from, int width, int height) {
  using Channels = float __attribute__((vector_size(16)));
  const Taps across(from.width(), width), down(from.height(), height);

  std::vector<Channels> narrow(size_t(width) * size_t(from.height()));
  std::vector<Channels> line(size_t(from.width()));
  for (int y = 0; y < from.height(); ++y) {
    const Pixel* row = from.row(y);
    for (size_t x = 0; x < line.size(); ++x) {
      const Pixel p = row[x];
      line[x] = Channels{float(p & 255), float(p >> 8 & 255), float(p >> 16 & 255), float(p >> 24)};
    }
    for (int x = 0; x < width; ++x) {
      const Taps::Span& span = across.spans[size_t(x)];
      Channels sum{};
      for (int i = 0; i < span.count; ++i) {
        sum += line[size_t(span.first + i)] * across.weights[span.weights + size_t(i)];
      }
      narrow[size_t(y) * size_t(width) + size_t(x)] = sum;
    }
  }

  Ref<Surface> to = make<Surface>(width, height);
  for (int y = 0; y < height; ++y) {
    const Taps::Span& span = down.spans[size_t(y)];
    for (int x = 0; x < width; ++x) {
      Channels sum{};
      for (int i = 0; i < span.count; ++i) {
        sum += narrow[size_t(span.first + i) * size_t(width) + size_t(x)] *
               down.weights[span.weights + size_t(i)];
      }
      // The filter overshoots at edges, and no colour may exceed its alpha.
      const float alpha = std::clamp(sum[3], 0.f, 255.f);
      const auto channel = [alpha](float c) { return uint32_t(std::clamp(c, 0.f, alpha) + 0.5f); };
      to->row(y)[x] = channel(alpha) << 24 | channel(sum[2]) << 16 | channel(sum[1]) << 8 | channel(sum[0]);
    }
  }
  return to;
}

const Ref<const Surface>& Picture::level(int index) const {
  if (margin(index) == 0) return m_pixels;
  Ref<const Surface>& level = m_levels[size_t(index)];
  if (!level) {
    const float factor = std::pow(0.5f, float(index) / 2);
    const auto size = [factor](int full) { return std::max(int(std::lround(float(full) * factor)), 1); };
    level =
        index == 0 ? withMargin(*m_pixels) : withMargin(*scaled(*m_pixels, size(width()), size(height())));
  }
  return level;
}

Ref<const Sprite> Picture::sprite(float width, float height, int& pixelsToScale) const {
  ++m_clock;
  // What flies and grows asks for another size each time: that must not push out what lies still.
  const auto age = [this](const Size& s) { return (m_clock - s.lastAsked) / (s.sprite ? 16 : 1); };
  Size* size = &m_sizes[0];
  for (Size& candidate : m_sizes) {
    if (candidate.width == width && candidate.height == height) {
      size = &candidate;
      break;
    }
    if (age(candidate) > age(*size)) size = &candidate;
  }
  if (size->width != width || size->height != height) *size = {width, height, 0, 0, nullptr};
  size->lastAsked = m_clock;
  const int w = std::max(int(std::lround(width)), 1), h = std::max(int(std::lround(height)), 1);
  const bool full = w == this->width() && h == this->height();
  if (!size->sprite && ((++size->asked > 5 && pixelsToScale > 0) || full)) {
    size->sprite = make<Sprite>(full ? m_pixels : Ref<const Surface>(scaled(*m_pixels, w, h)));
    if (!full) pixelsToScale -= w * h;
  }
  return size->sprite;
}

}  // namespace engine

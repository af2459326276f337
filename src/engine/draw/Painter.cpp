#include "engine/draw/Painter.h"

#include <algorithm>
#include <functional>
#include <map>
#include <tuple>

#include "engine/Crew.h"
#include "engine/draw/Blur.h"
#include "engine/draw/Fingerprint.h"
#include "engine/draw/Font.h"
#include "engine/draw/Path.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Shape.h"

namespace engine {

namespace {

// A tile's pixels stay in the processor's cache while everything on it is drawn.
constexpr int tileWidth = 64, tileHeight = 32;

RectInt intersection(const RectInt& a, const RectInt& b) {
  const int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x,
          y,
          std::max(std::min(a.x + a.width, b.x + b.width) - x, 0),
          std::max(std::min(a.y + a.height, b.y + b.height) - y, 0)};
}

bool isInside(const RectInt& inner, const RectInt& outer) { return intersection(inner, outer) == inner; }

void mix(Fingerprint& print, const RectInt& r) {
  print.add(uint64_t(uint32_t(r.x)) << 32 | uint32_t(r.y));
  print.add(uint64_t(uint32_t(r.width)) << 32 | uint32_t(r.height));
}

void mix(Fingerprint& print, const Affine& m) {
  for (const float number : {m.a, m.b, m.c, m.d, m.tx, m.ty}) print.add(number);
}

void mix(Fingerprint& print, const Shape& shape) {
  uint32_t words[sizeof(Shape) / sizeof(uint32_t)];
  static_assert(sizeof words == sizeof shape);
  std::memcpy(words, &shape, sizeof shape);
  for (const uint32_t word : words) print.add(uint64_t(word));
}

void coverAll(const Shape& shape, int x, int y, int count, uint8_t* to) {
  const Shape::Solid solid = shape.cover(x, y, count, to);
  std::fill(to + solid.from, to + solid.to, uint8_t(255));
}

float channel(float value) { return std::clamp(value, 0.f, 1.f) * 255; }

Pixel premultiplied(const Color& color, float alpha) {
  const float a = std::clamp(color.a * alpha, 0.f, 1.f);
  const auto times = [a](float c) { return uint32_t(channel(c) * a + 0.5f); };
  return uint32_t(255 * a + 0.5f) << 24 | times(color.r) << 16 | times(color.g) << 8 | times(color.b);
}

// The colours of a shape from its first row to its last.
struct Shades {
  Pixel top, bottom;
  int from, height;

  bool clear() const { return top >> 24 == 0 && bottom >> 24 == 0; }
  bool opaque() const { return top >> 24 == 255 && bottom >> 24 == 255; }

  // The colour of a row from x on, in a pattern of four pixels that hides the steps between neighbouring
  // shades. It stays where it is on the screen, so a shape that moves does not flicker.
  pixels::Four at(int x, int y) const {
    if (top == bottom) return pixels::Four{top, top, top, top};
    static constexpr uint32_t thresholds[4][8] = {{240, 2168, 722, 2650, 240, 2168, 722, 2650},
                                                  {3132, 1204, 3614, 1686, 3132, 1204, 3614, 1686},
                                                  {963, 2891, 481, 2409, 963, 2891, 481, 2409},
                                                  {3855, 1927, 3373, 1445, 3855, 1927, 3373, 1445}};
    const pixels::Four threshold = pixels::load(thresholds[y & 3] + (x & 3), 4);
    const int part = std::clamp(((y - from) * 2 + 1) * 2048 / std::max(height, 1), 0, 4096);
    pixels::Four color{};
    for (int shift = 0; shift < 32; shift += 8) {
      const int a = int(top >> shift & 255), b = int(bottom >> shift & 255);
      color |= (uint32_t(a * 4096 + (b - a) * part) + threshold) >> 12 << shift;
    }
    return color;
  }
};

struct Fill {
  Shape shape;
  Shades shades;
};

struct PathFill {
  Path path;
  Shades shades;
};

// The blurred mask of a rounded rectangle; its middle row and column stand for all between the corners.
struct ShadowMask {
  int width, height;
  std::vector<uint8_t> cover;
};

struct Shadow {
  const ShadowMask* mask;
  RectInt where;
  Pixel color;
};

struct Still {
  Ref<const Sprite> sprite;
  int x, y;
  Pixel tint;
};

struct Moving {
  Ref<const Surface> from;
  Affine toPicture;
  // The part that is shown; what lies outside is not drawn.
  float left, top, right, bottom;
  bool hardEdges;
  Pixel tint;
};

// What stands under it is seen within the shape, or only outside it, as far as the masks above allow:
// `parent` is the next of them, or -1. The print stands for all of that.
struct Mask {
  Shape shape;
  bool outside;
  int parent;
  uint64_t print;

  bool leavesAlone(const RectInt& area) const { return outside ? shape.misses(area) : shape.covers(area); }
  bool hides(const RectInt& area) const { return outside ? shape.covers(area) : shape.misses(area); }
};

struct Clip {
  RectInt limits;
  int mask = -1, fade = -1;
};

struct PaintedGlyph {
  Ref<const GlyphMask> mask;
  int x, y;
  // On the surface.
  RectInt bounds;
};

struct Text {
  size_t first, count;
  Pixel color;
  bool turned;
  // For turned text: from pixels to those of upright masks.
  Affine toMask;
};

// One thing to draw: the place in the list of its kind, and the innermost mask and the fade that it stands
// under, or -1.
// Steps of the same print look the same, so a tile whose prints are those of the last frame is left alone.
// What clips them has a print of its own, for it may move while the tiles inside it stay as they are.
struct Step {
  enum Kind : uint8_t { FillStep, PathStep, ShadowStep, StillStep, MovingStep, TextStep, PlaneStep } kind;
  int mask, fade;
  uint32_t index;
  RectInt bounds;
  uint64_t print, clipPrint;
};

// A step as a tile has to draw it: one that lies wholly inside a form needs not look for its edge.
struct TileStep {
  uint32_t index : 29;
  uint32_t inside : 1;
  uint32_t clipped : 1;
  // Nothing is seen there of what lies under it.
  uint32_t covers : 1;
};

struct Tile {
  RectInt area;
  bool covered = false;
  uint64_t lastPrint = 0;
  std::vector<TileStep> steps;
  // Of this frame and the last, each with all before it.
  std::vector<uint64_t> prints, lastPrints;
  // How the tile looked after the steps that have not changed for a while.
  size_t kept = 0;
  uint64_t keptPrint = 0;
  std::vector<Pixel> under;
  // What fades there, over what lies under it, as if it did not.
  std::vector<Pixel> whole;
  bool isFading = false;
};

// What lay under the masks that are being drawn.
using Saved = std::vector<std::vector<Pixel>>;

}  // namespace

struct Painter::Drawing {
  // Another painter's plane, whose zero point lies at `corner`.
  struct Scrolled {
    Drawing* plane;
    Vector2 corner;
    float stretch;

    // The part of the plane that is seen in an area, with one more pixel on each side where it is stretched.
    RectInt seenIn(const RectInt& area) const;
  };

  Surface* target = nullptr;
  // Tells another surface from the last one, even at the same address.
  Weak<Surface> lastTarget;
  int width = 0, height = 0, columns = 0, rows = 0;
  // What is drawn on: places count from wherever `home` is on the surface, and what goes beyond its right or
  // lower edge comes in again on the other side. So a plane can scroll while its tiles stay where they are.
  RectInt window;
  Vector2Int home;
  Ref<Surface> plane;
  Pixel background = 0;
  std::vector<Tile> tiles;

  Affine placement;
  float alpha = 1;
  std::vector<Clip> clips;

  std::vector<Mask> masks;
  // How much is seen of what fades, up to 255.
  std::vector<uint32_t> fades;
  std::vector<Step> steps;
  std::vector<Fill> fills;
  std::vector<PathFill> paths;
  std::vector<Shadow> shadows;
  std::vector<Still> stills;
  std::vector<Moving> movings;
  std::vector<Text> texts;
  std::vector<Scrolled> scrolled;
  std::vector<PaintedGlyph> glyphs;

  int pixelsToScale = 0, pixelsToDraw = 0;
  std::map<std::tuple<int, int, int, int>, ShadowMask> shadowMasks;
  std::vector<uint32_t> changed;

  void start(Surface& surface, Pixel color);
  void scrollTo(const RectInt& shown);
  Tile& tileAt(int column, int row);
  // From there on the pixels of a tile's row follow.
  Pixel* at(int x, int y) const;
  // `side` tells where a tile lies of the form that is drawn. What is opaque hides all before it there.
  using SideOf = std::function<Path::Side(const RectInt&)>;
  void add(Step::Kind kind,
           size_t index,
           const RectInt& bounds,
           const Fingerprint& print,
           const SideOf& side = nullptr,
           bool opaque = false);
  Shades shades(const Paint& paint, const RectInt& bounds) const;
  void addMask(Clip& clip, const Shape& shape, bool outside);
  bool isLast(const Shape& shape) const;
  void addFill(const Shape& shape, const Paint& paint);
  void addPath(Path path, const Paint& paint);
  void addMoving(uint64_t id,
                 Ref<const Surface> from,
                 const Affine& toPicture,
                 const Rect& part,
                 bool hardEdges,
                 const RectInt& bounds,
                 Pixel tint);
  const ShadowMask& shadowMask(int width, int height, int radius, int blur);

  void draw(Tile& tile) const;
  // Some of its steps, over what is there.
  void draw(const Tile& tile, size_t from, size_t to) const;
  void changeMask(const RectInt& area, std::vector<int>& open, int mask, Saved& saved) const;
  void draw(const Fill& fill, const RectInt& area) const;
  void draw(const PathFill& fill, const RectInt& area, bool inside) const;
  void draw(const Shadow& shadow, const RectInt& area) const;
  void draw(const Still& still, const RectInt& area) const;
  void draw(const Moving& moving, const RectInt& area) const;
  void draw(const Text& text, const RectInt& area) const;
  void draw(const Scrolled& part, const RectInt& area) const;
  void mixPlane(Fingerprint& print, const Scrolled& part, const RectInt& area) const;
  void coverTurned(const Text& text, const PaintedGlyph& glyph, const RectInt& row, uint8_t* cover) const;
};

Painter::Painter() : m_drawing(std::make_unique<Drawing>()) {}
Painter::~Painter() = default;

void Painter::begin(Surface& target, Color background) {
  m_drawing->start(target, premultiplied(background, 1));
}

void Painter::Drawing::start(Surface& surface, Pixel color) {
  if (lastTarget != &surface || surface.width() != width || surface.height() != height ||
      color != background) {
    lastTarget = target = &surface;
    width = surface.width();
    height = surface.height();
    background = color;
    columns = (width + tileWidth - 1) / tileWidth;
    rows = (height + tileHeight - 1) / tileHeight;
    tiles.clear();
    for (int y = 0; y < height; y += tileHeight) {
      for (int x = 0; x < width; x += tileWidth) {
        tiles.emplace_back().area = intersection({x, y, tileWidth, tileHeight}, {0, 0, width, height});
      }
    }
    window = {0, 0, width, height};
    home = {};
  }
  placement = {};
  alpha = 1;
  clips.assign(1, {window});
  // A few pictures a frame: a screen that opens shows the rest a moment later in their final quality.
  pixelsToScale = 100'000;
  pixelsToDraw = 125'000;
}

// The largest multiple of `step` that is not above `number`.
static int floored(int number, int step) {
  const int over = number % step;
  return number - (over < 0 ? over + step : over);
}

void Painter::beginPlane(const RectInt& shown, Vector2Int most, Color background, bool isPassing) {
  // One tile more than fits, for the two that are cut by the edges.
  const int width = floored(most.x + 2 * tileWidth - 1, tileWidth),
            height = floored(most.y + 2 * tileHeight - 1, tileHeight);
  Drawing& d = *m_drawing;
  if (!d.plane || d.plane->width() != width || d.plane->height() != height)
    d.plane = make<Surface>(width, height);
  d.start(*d.plane, premultiplied(background, 1));
  if (isPassing) d.pixelsToScale = d.pixelsToDraw = 0;
  d.scrollTo(shown);
}

// Tiles that have gone from sight become those that come into view on the other side.
void Painter::Drawing::scrollTo(const RectInt& shown) {
  window = {floored(shown.x, tileWidth), floored(shown.y, tileHeight), width, height};
  home = {floored(window.x, width), floored(window.y, height)};
  // Whole tiles, or those at the edges would change with every step.
  clips.assign(1,
               {{window.x,
                 window.y,
                 floored(shown.x + shown.width + tileWidth - 1, tileWidth) - window.x,
                 floored(shown.y + shown.height + tileHeight - 1, tileHeight) - window.y}});
  for (int y = 0; y < height; y += tileHeight) {
    for (int x = 0; x < width; x += tileWidth) {
      const RectInt area{window.x + x, window.y + y, tileWidth, tileHeight};
      Tile& tile = tileAt((area.x - home.x) / tileWidth, (area.y - home.y) / tileHeight);
      if (tile.area == area) continue;
      tile.area = area;
      tile.lastPrint = 0;
      tile.lastPrints.clear();
      tile.kept = 0;
    }
  }
}

Tile& Painter::Drawing::tileAt(int column, int row) {
  if (column >= columns) column -= columns;
  if (row >= rows) row -= rows;
  return tiles[size_t(row * columns + column)];
}

Pixel* Painter::Drawing::at(int x, int y) const {
  x -= home.x;
  y -= home.y;
  return target->row(y < height ? y : y - height) + (x < width ? x : x - width);
}

bool Painter::hasTimeFor(int pixels) {
  int& left = m_drawing->pixelsToDraw;
  if (left <= 0) return false;
  left -= pixels;
  return true;
}

void Painter::setPlacement(const Affine& placement, float alpha) {
  m_drawing->placement = placement;
  m_drawing->alpha = alpha;
}

const Affine& Painter::placement() const { return m_drawing->placement; }
float Painter::alpha() const { return m_drawing->alpha; }
RectInt Painter::limits() const { return m_drawing->clips.back().limits; }

void Painter::Drawing::addMask(Clip& clip, const Shape& shape, bool outside) {
  Fingerprint print;
  mix(print, shape);
  print.add(uint64_t(outside));
  if (clip.mask >= 0) print.add(masks[size_t(clip.mask)].print);
  masks.push_back({shape, outside, clip.mask, print.value});
  clip.mask = int(masks.size()) - 1;
}

void Painter::clip(Rect where, float radius, bool outside, float fadeIn) {
  Drawing& d = *m_drawing;
  Clip clip = d.clips.back();
  const Shape shape = Shape::rounded(d.placement, where, radius);
  if (!outside) clip.limits = intersection(clip.limits, shape.bounds());
  if (outside || !d.placement.upright() || radius > 0) d.addMask(clip, shape, outside);
  if (fadeIn > 0) d.addMask(clip, Shape::fadeIn(d.placement, where.x, fadeIn), false);
  d.clips.push_back(clip);
}

void Painter::clipSlice(Vector2 center, float from, float turns) {
  Drawing& d = *m_drawing;
  Clip clip = d.clips.back();
  if (turns <= 0) clip.limits = {};
  d.addMask(clip, Shape::pie(d.placement, center, from, turns), false);
  d.clips.push_back(clip);
}

void Painter::fade(float alpha) {
  Drawing& d = *m_drawing;
  Clip clip = d.clips.back();
  clip.fade = int(d.fades.size());
  d.fades.push_back(uint32_t(channel(alpha) + 0.5f));
  d.clips.push_back(clip);
}

void Painter::unclip() { m_drawing->clips.pop_back(); }

static Path::Side sideOf(const Shape& shape, const RectInt& area) {
  return shape.covers(area) ? Path::Side::Inside : Path::Side::Across;
}

void Painter::Drawing::add(Step::Kind kind,
                           size_t index,
                           const RectInt& bounds,
                           const Fingerprint& print,
                           const SideOf& side,
                           bool opaque) {
  const Clip& clip = clips.back();
  const RectInt seen = intersection(bounds, clip.limits);
  if (seen.width == 0 || seen.height == 0) return;
  Fingerprint all = print, clipping;
  all.add(uint64_t(kind));
  mix(all, bounds);
  mix(clipping, clip.limits);
  if (clip.mask >= 0) clipping.add(masks[size_t(clip.mask)].print);
  const auto step = uint32_t(steps.size());
  steps.push_back({kind, clip.mask, clip.fade, uint32_t(index), seen, all.value, clipping.value});
  const int left = seen.x - home.x, top = seen.y - home.y;
  for (int row = top / tileHeight; row * tileHeight < top + seen.height; ++row) {
    for (int column = left / tileWidth; column * tileWidth < left + seen.width; ++column) {
      Tile& tile = tileAt(column, row);
      bool masked = false, hidden = false;
      for (int m = clip.mask; m >= 0; m = masks[size_t(m)].parent) {
        masked |= !masks[size_t(m)].leavesAlone(tile.area);
        hidden |= masks[size_t(m)].hides(tile.area);
      }
      if (hidden) continue;
      const bool clipped = masked || !isInside(tile.area, clip.limits),
                 whole = !clipped && isInside(tile.area, bounds);
      bool inside = false, covers = false;
      if (side && (whole || kind == Step::PathStep)) {
        const Path::Side where = side(tile.area);
        if (where == Path::Side::Outside) continue;
        inside = where == Path::Side::Inside;
        covers = inside && whole && opaque;
      }
      if (covers) {
        // What fades hides only what fades with it.
        while (!tile.steps.empty() && (clip.fade < 0 || steps[tile.steps.back().index].fade == clip.fade))
          tile.steps.pop_back();
        tile.covered |= clip.fade < 0;
      }
      tile.steps.push_back({step, inside, clipped, covers});
    }
  }
}

Shades Painter::Drawing::shades(const Paint& paint, const RectInt& bounds) const {
  return {premultiplied(paint.top, alpha), premultiplied(paint.bottom, alpha), bounds.y, bounds.height};
}

// Whether the last step fills the same shape, as far as it is seen.
bool Painter::Drawing::isLast(const Shape& shape) const {
  if (steps.empty() || steps.back().kind != Step::FillStep) return false;
  const Step& last = steps.back();
  const Clip& clip = clips.back();
  return fills[last.index].shape == shape && last.index == fills.size() - 1 && last.mask == clip.mask &&
         last.fade == clip.fade &&
         last.bounds == intersection(shape.bounds(), clip.limits);
}

void Painter::Drawing::addFill(const Shape& shape, const Paint& paint) {
  const RectInt bounds = shape.bounds();
  const Fill fill{shape, shades(paint, bounds)};
  if (fill.shades.clear()) return;
  if (isLast(shape)) {
    // Veils over each other are one.
    Shades& all = fills.back().shades;
    const pixels::Four ends = pixels::over({all.top, all.bottom}, {fill.shades.top, fill.shades.bottom});
    all.top = ends[0];
    all.bottom = ends[1];
    Fingerprint print{steps.back().print};
    print.add(uint64_t(all.top) << 32 | all.bottom);
    steps.back().print = print.value;
    return;
  }
  Fingerprint print;
  mix(print, shape);
  print.add(uint64_t(fill.shades.top) << 32 | fill.shades.bottom);
  fills.push_back(fill);
  const auto side = [&shape](const RectInt& area) { return sideOf(shape, area); };
  add(Step::FillStep, fills.size() - 1, bounds, print, fill.shades.opaque() ? side : SideOf(), true);
}

void Painter::Drawing::addPath(Path path, const Paint& paint) {
  const RectInt bounds = path.bounds();
  const Shades colors = shades(paint, bounds);
  if (bounds.width == 0 || colors.clear()) return;
  Fingerprint print;
  for (const Vector2 point : path.points()) {
    print.add(point.x);
    print.add(point.y);
  }
  print.add(uint64_t(colors.top) << 32 | colors.bottom);
  paths.push_back({std::move(path), colors});
  // Small ones lie in few tiles, all of them near their edge.
  const bool large = bounds.width > 2 * tileWidth || bounds.height > 2 * tileHeight;
  const int left = std::max(bounds.x, clips.back().limits.x) - home.x;
  const auto side = [sides = Path::Sides(paths.back().path, left - left % tileWidth + home.x, tileWidth)](
                        const RectInt& area) mutable { return sides.of(area); };
  add(Step::PathStep, paths.size() - 1, bounds, print, large ? side : SideOf(), colors.opaque());
}

void Painter::fill(Rect where, const Paint& paint, float radius) {
  m_drawing->addFill(Shape::rounded(m_drawing->placement, where, radius), paint);
}

void Painter::outline(Rect where, const Paint& paint, float radius, float width) {
  if (width > 0) m_drawing->addFill(Shape::rounded(m_drawing->placement, where, radius, width), paint);
}

void Painter::arc(Vector2 center, float radius, float width, float from, float turns, const Paint& paint) {
  if (turns > 0)
    m_drawing->addFill(Shape::arc(m_drawing->placement, center, radius, width, from, turns), paint);
}

void Painter::line(Vector2 from, Vector2 to, float width, const Paint& paint) {
  const Vector2 way = to - from;
  const float length = std::sqrt(way.x * way.x + way.y * way.y);
  const Affine along =
      m_drawing->placement * Affine::move(from.x, from.y) * Affine::turn(std::atan2(way.y, way.x));
  m_drawing->addFill(Shape::rounded(along, {-width / 2, -width / 2, length + width, width}, width / 2),
                     paint);
}

void Painter::polygon(std::span<const Vector2> points, const Paint& paint, float radius) {
  m_drawing->addPath(Path::polygon(m_drawing->placement, points, radius), paint);
}

void Painter::curve(std::span<const Vector2> points, const Paint& paint) {
  m_drawing->addPath(Path::curve(m_drawing->placement, points), paint);
}

void Painter::oval(Rect where, const Paint& paint) {
  m_drawing->addPath(Path::oval(m_drawing->placement, where), paint);
}

const ShadowMask& Painter::Drawing::shadowMask(int width, int height, int radius, int blurred) {
  const auto [entry, added] = shadowMasks.try_emplace({width, height, radius, blurred});
  ShadowMask& mask = entry->second;
  if (added) {
    mask.width = width + 2 * blurred;
    mask.height = height + 2 * blurred;
    mask.cover.resize(size_t(mask.width) * size_t(mask.height));
    const Shape shape =
        Shape::rounded({}, {float(blurred), float(blurred), float(width), float(height)}, float(radius));
    for (int y = 0; y < (mask.height + 1) / 2; ++y)
      coverAll(shape, 0, y, mask.width, &mask.cover[size_t(y) * size_t(mask.width)]);
    blur(mask.cover, mask.width, mask.height, float(blurred), true);
  }
  return mask;
}

// As a white picture, with an edge that is `soft` on each side.
static const Picture& softShadow(int width, int height, int radius, int soft) {
  static std::map<std::tuple<int, int, int, int>, Ref<Picture>> known;
  Ref<Picture>& picture = known[{width, height, radius, soft}];
  if (picture) return *picture;
  const int columns = width + 2 * soft, rows = height + 2 * soft;
  std::vector<uint8_t> mask(size_t(columns) * size_t(rows));
  const Shape shape =
      Shape::rounded({}, {float(soft), float(soft), float(width), float(height)}, float(radius));
  for (int y = 0; y < rows; ++y) coverAll(shape, 0, y, columns, &mask[size_t(y) * size_t(columns)]);
  blur(mask, columns, rows, float(soft));
  Ref<Surface> surface = make<Surface>(columns, rows);
  std::ranges::transform(mask, surface->row(0), [](uint8_t cover) { return cover * 0x01010101u; });
  picture = make<Picture>(std::move(surface));
  return *picture;
}

void Painter::shadow(Rect where, float radius, float blur, Color color) {
  Drawing& d = *m_drawing;
  const Pixel pixel = premultiplied(color, d.alpha);
  if (pixel >> 24 == 0) return;
  const float scale = d.placement.scaling();
  if (blur * scale > 48) {
    // Mist: nobody sees that it is small and enlarged, and it is the same at every size.
    constexpr int soft = 24;
    const auto small = [blur](float length) { return std::max(int(std::lround(length * soft / blur)), 1); };
    const int columns = small(where.width), rows = small(where.height);
    const float x = where.width / float(columns), y = where.height / float(rows);
    return picture(
        softShadow(columns, rows, std::min(small(radius), std::min(columns, rows) / 2), soft),
        {where.x - soft * x, where.y - soft * y, where.width + 2 * soft * x, where.height + 2 * soft * y},
        color,
        true);
  }
  // A turned shadow falls like an upright one: it is too soft to tell.
  const Vector2 center = d.placement.apply({where.x + where.width / 2, where.y + where.height / 2});
  const int width = std::max(int(std::lround(where.width * scale)), 1);
  const int height = std::max(int(std::lround(where.height * scale)), 1);
  const int reach = std::max(int(std::lround(blur * scale)), 0);
  const int round = std::min(int(std::lround(radius * scale)), std::min(width, height) / 2);
  const int whole = 2 * (round + reach) + 1;
  const ShadowMask& mask = d.shadowMask(std::min(width, whole), std::min(height, whole), round, reach);
  const RectInt bounds{int(std::lround(center.x - float(width) / 2)) - reach,
                       int(std::lround(center.y - float(height) / 2)) - reach,
                       width + 2 * reach,
                       height + 2 * reach};
  Fingerprint print;
  mix(print, bounds);
  print.add(uint64_t(pixel) << 32 | uint64_t(round) << 16 | uint64_t(reach));
  d.shadows.push_back({&mask, bounds, pixel});
  d.add(Step::ShadowStep, d.shadows.size() - 1, bounds, print);
}

void Painter::Drawing::addMoving(uint64_t id,
                                 Ref<const Surface> from,
                                 const Affine& toPicture,
                                 const Rect& part,
                                 bool hardEdges,
                                 const RectInt& bounds,
                                 Pixel tint) {
  Fingerprint print;
  mix(print, toPicture);
  for (const float edge : {part.x, part.y, part.width, part.height}) print.add(edge);
  print.add(id);
  print.add(uint64_t(tint));
  movings.push_back(
      {std::move(from), toPicture, part.x, part.y, part.right(), part.bottom(), hardEdges, tint});
  add(Step::MovingStep, movings.size() - 1, bounds, print);
}

void Painter::picture(const Picture& picture, Rect where, Color tint, bool isPassing) {
  Drawing& d = *m_drawing;
  const Pixel factor = premultiplied(tint, d.alpha);
  if (factor >> 24 == 0) return;
  const Affine& m = d.placement;
  // Too small to be seen: what grows out of nothing begins so.
  const float wide = std::hypot(m.a, m.b) * where.width, high = std::hypot(m.c, m.d) * where.height;
  if (!(wide > 0.1f && high > 0.1f)) return;
  if (m.upright() && !isPassing) {
    const float width = where.width * m.a, height = where.height * m.d;
    if (Ref<const Sprite> sprite = picture.sprite(width, height, d.pixelsToScale)) {
      const Vector2 center = m.apply({where.x + where.width / 2, where.y + where.height / 2});
      const RectInt bounds{int(std::lround(center.x - width / 2)),
                           int(std::lround(center.y - height / 2)),
                           sprite->pixels().width(),
                           sprite->pixels().height()};
      Fingerprint print;
      mix(print, bounds);
      print.add(picture.id());
      print.add(uint64_t(factor));
      const Shape frame = Shape::rounded(m, where, 0);
      const bool opaque = factor == ~Pixel(0) && sprite->opaque();
      d.stills.push_back({std::move(sprite), bounds.x, bounds.y, factor});
      const auto side = [&frame](const RectInt& area) { return sideOf(frame, area); };
      d.add(Step::StillStep, d.stills.size() - 1, bounds, print, opaque ? side : Drawing::SideOf(), true);
      return;
    }
  }
  // The smallest level that need not be stretched.
  const float shrink = std::min(float(picture.width()) / wide, float(picture.height()) / high);
  int level = std::clamp(int(2 * std::log2(std::max(shrink, 1.f)) + 0.01f), 0, Picture::Levels - 1);
  if (isPassing) level = picture.nearestLevel(level);
  const Ref<const Surface>& from = picture.level(level);
  const auto margin = float(picture.margin(level));
  const float w = float(from->width()) - 2 * margin, h = float(from->height()) - 2 * margin;
  const Affine toPicture = Affine::move(margin, margin) * Affine::scale(w / where.width, h / where.height) *
                           Affine::move(-where.x, -where.y) * m.inverse();
  // Half a pixel around what can be seen belongs to it, so that the edges are soft; filters reach a little
  // further.
  const Rect& content = picture.content();
  const auto first = [margin](float edge) { return std::max(margin + edge - 1.5f, 0.5f); };
  const auto last = [margin](float edge, float size) {
    return std::min(margin + edge + 1.5f, size + 2 * margin - 0.5f);
  };
  const float left = first(content.x * w), top = first(content.y * h);
  const float right = last(content.right() * w, w), bottom = last(content.bottom() * h, h);
  const Rect part{left, top, right - left, bottom - top};
  const float stretchX = where.width / w, stretchY = where.height / h;
  const Rect seen{where.x + (left - margin) * stretchX,
                  where.y + (top - margin) * stretchY,
                  part.width * stretchX,
                  part.height * stretchY};
  RectInt bounds = Shape::rounded(m, seen, 0).bounds();
  bounds = {bounds.x - 1, bounds.y - 1, bounds.width + 2, bounds.height + 2};
  d.addMoving(picture.id() << 8 | uint64_t(level), from, toPicture, part, false, bounds, factor);
}

void Painter::nineSlice(const Picture& picture, Rect where, Vector4 border, float scale, Color tint) {
  Drawing& d = *m_drawing;
  const Pixel factor = premultiplied(tint, d.alpha);
  if (factor >> 24 == 0) return;
  const float w = float(picture.width()), h = float(picture.height());
  const auto margin = float(picture.margin(0));
  // Edges that find no room shrink together.
  scale = std::min({scale,
                    where.width / std::max(border.x + border.z, 1.f),
                    where.height / std::max(border.y + border.w, 1.f)});
  const float fromX[] = {0, border.x, w - border.z, w}, fromY[] = {0, border.y, h - border.w, h};
  float toX[] = {where.x, where.x + border.x * scale, where.right() - border.z * scale, where.right()};
  float toY[] = {where.y, where.y + border.y * scale, where.bottom() - border.w * scale, where.bottom()};
  const Affine& m = d.placement;
  if (m.upright()) {
    for (float& x : toX) x = (std::round(x * m.a + m.tx) - m.tx) / m.a;
    for (float& y : toY) y = (std::round(y * m.d + m.ty) - m.ty) / m.d;
  }
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const Rect from{
          fromX[column], fromY[row], fromX[column + 1] - fromX[column], fromY[row + 1] - fromY[row]};
      const Rect to{toX[column], toY[row], toX[column + 1] - toX[column], toY[row + 1] - toY[row]};
      if (from.width <= 0 || from.height <= 0 || to.width <= 0 || to.height <= 0) continue;
      const Affine toPicture = Affine::move(from.x + margin, from.y + margin) *
                               Affine::scale(from.width / to.width, from.height / to.height) *
                               Affine::move(-to.x, -to.y) * m.inverse();
      d.addMoving(picture.id() << 8,
                  picture.level(0),
                  toPicture,
                  {from.x + margin, from.y + margin, from.width, from.height},
                  true,
                  Shape::rounded(m, to, 0).bounds(),
                  factor);
    }
  }
}

void Painter::text(std::span<const PlacedGlyph> glyphs, const GlyphLook& look) {
  Drawing& d = *m_drawing;
  const Pixel color = premultiplied(look.color, d.alpha);
  const Affine& m = d.placement;
  const float scale = m.scaling();
  if (color >> 24 == 0 || look.size * scale < 0.5f) return;
  const bool turned = !m.upright() || std::abs(m.a - m.d) > 0.001f * m.a;
  Text text{d.glyphs.size(), 0, color, turned, {}};
  if (turned) text.toMask = Affine::scale(scale, scale) * m.inverse();
  const Affine toSurface = text.toMask.inverse();

  Fingerprint print;
  print.add(uint64_t(color));
  for (const float number : {look.size * scale, look.outline * scale, look.blur * scale}) print.add(number);
  if (turned) mix(print, m);
  int left = INT32_MAX, top = INT32_MAX, right = INT32_MIN, bottom = INT32_MIN;
  for (const PlacedGlyph& glyph : glyphs) {
    const Vector2 at = turned ? glyph.at * scale : m.apply(glyph.at);
    // Across, glyphs stand on quarters of a pixel; lines stand on whole ones.
    const int quarters = int(std::floor(at.x * 4 + 0.5f)), y = int(std::lround(at.y));
    const int x = quarters >> 2;
    const Ref<const GlyphMask> mask = glyph.font->mask(
        glyph.index, look.size * scale, quarters & 3, look.outline * scale, look.blur * scale);
    if (mask->width == 0) continue;
    RectInt bounds{x + mask->left, y + mask->top, mask->width, mask->height};
    if (turned) {
      const Rect upright{float(bounds.x), float(bounds.y), float(bounds.width), float(bounds.height)};
      bounds = Shape::rounded(toSurface, upright, 0).bounds();
    }
    d.glyphs.push_back({mask, x + mask->left, y + mask->top, bounds});
    print.add(glyph.font->id() << 32 | glyph.index);
    print.add(uint64_t(uint32_t(quarters)) << 32 | uint32_t(y));
    left = std::min(left, bounds.x);
    top = std::min(top, bounds.y);
    right = std::max(right, bounds.x + bounds.width);
    bottom = std::max(bottom, bounds.y + bounds.height);
  }
  text.count = d.glyphs.size() - text.first;
  if (text.count == 0) return;
  d.texts.push_back(text);
  d.add(Step::TextStep, d.texts.size() - 1, {left, top, right - left, bottom - top}, print);
}

void Painter::plane(const Painter& other, Vector2 corner, float stretch) {
  Drawing& d = *m_drawing;
  Drawing& from = *other.m_drawing;
  // The plane's outermost pixels have no neighbours to mix with.
  const int edge = stretch == 1 ? 0 : 1;
  const auto at = [stretch](int place, float zero) { return int(std::floor(float(place) * stretch + zero)); };
  const int left = at(from.window.x + edge, corner.x), top = at(from.window.y + edge, corner.y);
  const RectInt bounds{left,
                       top,
                       at(from.window.x + from.width - edge, corner.x) - left,
                       at(from.window.y + from.height - edge, corner.y) - top};
  Fingerprint print;
  for (const float number : {corner.x, corner.y, stretch}) print.add(number);
  d.scrolled.push_back({&from, corner, stretch});
  const auto inside = [](const RectInt&) { return Path::Side::Inside; };
  d.add(Step::PlaneStep, d.scrolled.size() - 1, bounds, print, inside, true);
}

std::vector<RectInt> Painter::changes() const {
  std::vector<RectInt> areas;
  RectInt strip;
  const auto finish = [&] {
    const auto above = std::ranges::find_if(areas, [&](const RectInt& area) {
      return area.x == strip.x && area.width == strip.width && area.y + area.height == strip.y;
    });
    if (above != areas.end()) {
      above->height += strip.height;
    } else if (strip.width > 0) {
      areas.push_back(strip);
    }
  };
  for (const uint32_t i : m_drawing->changed) {
    const RectInt& tile = m_drawing->tiles[i].area;
    if (strip.width == 0 || tile.y != strip.y || tile.x != strip.x + strip.width) {
      finish();
      strip = {tile.x, tile.y, 0, tile.height};
    }
    strip.width += tile.width;
  }
  finish();
  return areas;
}

RectInt Painter::end() {
  Drawing& d = *m_drawing;
  int left = d.window.x + d.width, top = d.window.y + d.height, right = d.window.x, bottom = d.window.y;
  d.changed.clear();
  for (uint32_t i = 0; i < d.tiles.size(); ++i) {
    Tile& tile = d.tiles[i];
    Fingerprint print, below;
    int fade = -1;
    const auto endFade = [&] {
      if (fade < 0) return;
      print.add(below.value);
      print.add(uint64_t(d.fades[size_t(fade)]));
    };
    tile.prints.clear();
    for (const TileStep tileStep : tile.steps) {
      const Step& step = d.steps[tileStep.index];
      if (step.fade != fade) {
        endFade();
        below = print;
        fade = step.fade;
      }
      if (tileStep.covers) print = {};
      print.add(step.print);
      if (tileStep.clipped) print.add(step.clipPrint);
      if (step.kind == Step::PlaneStep)
        d.mixPlane(print, d.scrolled[step.index], intersection(step.bounds, tile.area));
      tile.prints.push_back(print.value);
    }
    endFade();
    if (print.value == tile.lastPrint) continue;
    tile.lastPrint = print.value;
    d.changed.push_back(i);
    left = std::min(left, tile.area.x);
    top = std::min(top, tile.area.y);
    right = std::max(right, tile.area.x + tile.area.width);
    bottom = std::max(bottom, tile.area.y + tile.area.height);
  }
  // Tiles don't know of each other: where many have changed, all cores draw.
  constexpr size_t together = 16;
  const auto drawSome = [&](size_t part) {
    const size_t end = std::min((part + 1) * together, d.changed.size());
    for (size_t i = part * together; i < end; ++i) d.draw(d.tiles[d.changed[i]]);
  };
  const size_t parts = (d.changed.size() + together - 1) / together;
  if (parts > 2) {
    Crew::shared().each(parts, drawSome);
  } else {
    for (size_t part = 0; part < parts; ++part) drawSome(part);
  }
  for (Tile& tile : d.tiles) {
    tile.steps.clear();
    tile.covered = false;
  }
  d.masks.clear();
  d.fades.clear();
  d.steps.clear();
  d.fills.clear();
  d.paths.clear();
  d.shadows.clear();
  d.stills.clear();
  d.movings.clear();
  d.texts.clear();
  d.scrolled.clear();
  d.glyphs.clear();
  if (d.shadowMasks.size() > 200) d.shadowMasks.clear();
  return {left, top, std::max(right - left, 0), std::max(bottom - top, 0)};
}

void Painter::Drawing::draw(Tile& tile) const {
  const std::vector<uint64_t>&prints = tile.prints, &lastPrints = tile.lastPrints;
  const size_t count = tile.steps.size();
  const RectInt& area = tile.area;
  const auto fadeOf = [&](size_t i) { return i < count ? steps[tile.steps[i].index].fade : -1; };
  const auto maskOf = [&](size_t i) { return i < count ? steps[tile.steps[i].index].mask : -1; };
  const auto clear = [&] {
    if (tile.covered) return;
    for (int y = 0; y < area.height; ++y) std::fill_n(at(area.x, area.y + y), area.width, background);
  };
  const auto keepIn = [&](std::vector<Pixel>& pixels) {
    pixels.resize(size_t(tileWidth) * tileHeight);
    for (int y = 0; y < area.height; ++y)
      std::copy_n(at(area.x, area.y + y), area.width, &pixels[size_t(y) * tileWidth]);
  };
  const auto mix = [&](const std::vector<Pixel>& other, uint32_t part) {
    for (int y = 0; y < area.height; ++y)
      pixels::mix(at(area.x, area.y + y), &other[size_t(y) * tileWidth], part, area.width);
  };

  // What fades without a change is drawn once, and then only mixed with what lies under it.
  const int last = fadeOf(count - 1);
  const bool wasFading = std::exchange(tile.isFading, last >= 0);
  size_t end = count;
  if (last >= 0 && !lastPrints.empty() && prints.back() == lastPrints.back()) {
    while (end > 0 && fadeOf(end - 1) == last) --end;
    for (size_t i = 0; i < end; ++i) {
      if (fadeOf(i) >= 0) end = count;
    }
  }
  if (end == count) {
    tile.whole = {};
  } else if (tile.whole.empty()) {
    // In the frame before it began it was on the screen.
    if (wasFading) {
      size_t first = count - 1;
      while (first > 0 && !tile.steps[first].covers) --first;
      if (first == 0) clear();
      draw(tile, first, count);
    }
    keepIn(tile.whole);
  }

  size_t same = 0;
  while (same < end && same < lastPrints.size() && prints[same] == lastPrints[same]) ++same;
  // Not in the middle of what one mask clips, nor of what fades.
  while (same > 0 && (fadeOf(same - 1) >= 0 || (maskOf(same) != -1 && maskOf(same - 1) != -1))) --same;
  size_t from = 0;
  if (tile.kept > 0 && tile.kept <= end && prints[tile.kept - 1] == tile.keptPrint &&
      fadeOf(tile.kept - 1) < 0) {
    from = tile.kept;
    for (int y = 0; y < area.height; ++y)
      std::copy_n(&tile.under[size_t(y) * tileWidth], area.width, at(area.x, area.y + y));
  } else {
    clear();
  }
  const bool keeps = same > from + 1 && same < count;
  std::vector<Pixel> below;
  while (from < end) {
    const int fade = fadeOf(from);
    size_t next = from + 1;
    while (next < end && fadeOf(next) == fade && next != same) ++next;
    if (fade >= 0) keepIn(below);
    draw(tile, from, next);
    if (fade >= 0 && next == count && !wasFading) keepIn(tile.whole);
    if (fade >= 0) mix(below, 255 - fades[size_t(fade)]);
    if (next == same && keeps) {
      tile.kept = same;
      tile.keptPrint = prints[same - 1];
      keepIn(tile.under);
    }
    from = next;
  }
  if (end < count) mix(tile.whole, fades[size_t(last)]);
  std::swap(tile.prints, tile.lastPrints);
}

void Painter::Drawing::draw(const Tile& tile, size_t from, size_t to) const {
  std::vector<int> open;
  Saved saved;
  for (size_t i = from; i < to; ++i) {
    const Step& step = steps[tile.steps[i].index];
    if (step.mask != (open.empty() ? -1 : open.back())) changeMask(tile.area, open, step.mask, saved);
    const RectInt area = intersection(step.bounds, tile.area);
    switch (step.kind) {
      case Step::FillStep:
        draw(fills[step.index], area);
        break;
      case Step::PathStep:
        draw(paths[step.index], area, tile.steps[i].inside);
        break;
      case Step::ShadowStep:
        draw(shadows[step.index], area);
        break;
      case Step::StillStep:
        draw(stills[step.index], area);
        break;
      case Step::MovingStep:
        draw(movings[step.index], area);
        break;
      case Step::TextStep:
        draw(texts[step.index], area);
        break;
      case Step::PlaneStep:
        draw(scrolled[step.index], area);
        break;
    }
  }
  changeMask(tile.area, open, -1, saved);
}

// A mask keeps what lay under it when it opens, and puts it back where it hides when it closes.
void Painter::Drawing::changeMask(const RectInt& area, std::vector<int>& open, int mask, Saved& saved) const {
  std::vector<int> wanted;
  for (int m = mask; m >= 0; m = masks[size_t(m)].parent) wanted.insert(wanted.begin(), m);
  size_t same = 0;
  while (same < open.size() && same < wanted.size() && open[same] == wanted[same]) ++same;

  while (open.size() > same) {
    const Mask& closing = masks[size_t(open.back())];
    open.pop_back();
    if (closing.leavesAlone(area)) continue;
    const std::vector<Pixel>& before = saved[open.size()];
    uint8_t cover[tileWidth];
    for (int y = 0; y < area.height; ++y) {
      coverAll(closing.shape, area.x, area.y + y, area.width, cover);
      if (closing.outside) {
        for (uint8_t& c : cover) c = uint8_t(255 - c);
      }
      pixels::restore(at(area.x, area.y + y), &before[size_t(y) * tileWidth], cover, area.width);
    }
  }
  for (; open.size() < wanted.size(); open.push_back(wanted[open.size()])) {
    if (masks[size_t(wanted[open.size()])].leavesAlone(area)) continue;
    if (saved.size() <= open.size()) saved.resize(open.size() + 1);
    std::vector<Pixel>& before = saved[open.size()];
    before.resize(size_t(tileWidth) * tileHeight);
    for (int y = 0; y < area.height; ++y) {
      std::copy_n(at(area.x, area.y + y), area.width, &before[size_t(y) * tileWidth]);
    }
  }
}

void Painter::Drawing::draw(const Fill& fill, const RectInt& area) const {
  // Of what is large, most tiles lie wholly inside or in the middle of a border.
  if (fill.shape.misses(area)) return;
  const bool isWhole = fill.shape.covers(area);
  uint8_t cover[tileWidth];
  for (int y = area.y; y < area.y + area.height; ++y) {
    const pixels::Four color = fill.shades.at(area.x, y);
    Pixel* row = at(area.x, y);
    const auto [from, to] =
        isWhole ? Shape::Solid{0, area.width} : fill.shape.cover(area.x, y, area.width, cover);
    pixels::blendCovered(row, cover, color, from);
    pixels::blendColor(row + from, color, to - from);
    pixels::blendCovered(row + to, cover + to, color, area.width - to);
  }
}

void Painter::Drawing::draw(const PathFill& fill, const RectInt& area, bool inside) const {
  if (inside) {
    for (int y = area.y; y < area.y + area.height; ++y) {
      pixels::blendColor(at(area.x, y), fill.shades.at(area.x, y), area.width);
    }
    return;
  }
  uint8_t cover[tileWidth * tileHeight];
  fill.path.cover(area, cover, tileWidth);
  for (int y = 0; y < area.height; ++y) {
    const pixels::Four color = fill.shades.at(area.x, area.y + y);
    pixels::blendCovered(at(area.x, area.y + y), cover + y * tileWidth, color, area.width);
  }
}

void Painter::Drawing::draw(const Shadow& shadow, const RectInt& area) const {
  const ShadowMask& mask = *shadow.mask;
  const pixels::Four color = {shadow.color, shadow.color, shadow.color, shadow.color};
  // Beyond the middle, places count from the far edge.
  const auto place = [](int at, int size, int maskSize) {
    const int middle = maskSize / 2;
    return at <= middle ? at : std::max(at - size + maskSize, middle);
  };
  const int x = area.x - shadow.where.x, middle = mask.width / 2;
  const int left = std::clamp(middle - x, 0, area.width);
  const int right = std::clamp(shadow.where.width - mask.width + middle - x, left, area.width);
  uint8_t cover[tileWidth];
  for (int y = area.y; y < area.y + area.height; ++y) {
    const uint8_t* row =
        &mask.cover[size_t(place(y - shadow.where.y, shadow.where.height, mask.height)) * size_t(mask.width)];
    if (left == 0 && right == area.width) {
      const uint32_t all = row[middle];
      pixels::blendColor(at(area.x, y), pixels::times(color, pixels::Four{all, all, all, all}), area.width);
      continue;
    }
    std::copy_n(row + std::min(x, middle), left, cover);
    std::fill(cover + left, cover + right, row[middle]);
    std::copy_n(row + mask.width - shadow.where.width + x + right, area.width - right, cover + right);
    pixels::blendCovered(at(area.x, y), cover, color, area.width);
  }
}

void Painter::Drawing::draw(const Still& still, const RectInt& area) const {
  for (int y = area.y; y < area.y + area.height; ++y) {
    still.sprite->drawRow(at(area.x, y), area.x - still.x, y - still.y, area.width, still.tint);
  }
}

namespace {

// Narrows `from` and `to` to the steps for which start + step * i lies in [low, high).
void limit(double start, double step, double low, double high, int& from, int& to) {
  if (step == 0) {
    if (start < low || start >= high) to = from;
    return;
  }
  const double a = (low - start) / step, b = (high - start) / step;
  const double first = std::ceil(std::clamp(std::min(a, b), double(from), double(to)));
  const double last = std::ceil(std::clamp(std::max(a, b), double(from), double(to)));
  from = int(first);
  to = std::max(int(last), from);
}

// For each 256th part of the way to the next pixel: how much this one counts, and how much the next.
struct Weights {
  pixels::Halves pair[256], both[256][2];
  constexpr Weights() : pair(), both() {
    for (int i = 0; i < 256; ++i) {
      const auto next = uint16_t(i), own = uint16_t(256 - i);
      pair[i] = pixels::Halves{own, own, own, own, next, next, next, next};
      both[i][0] = pixels::Halves{own, own, own, own, own, own, own, own};
      both[i][1] = pixels::Halves{next, next, next, next, next, next, next, next};
    }
  }
};
const Weights weights;

// Mixes the four pixels around a place, given in 1/65536 of a pixel; the two halves still have to be added.
inline pixels::Halves sample(const Pixel* from, int width, int32_t u, int32_t v) {
  const Pixel* pixel = from + (v >> 16) * width + (u >> 16);
  uint64_t upper, lower;
  std::memcpy(&upper, pixel, sizeof upper);
  std::memcpy(&lower, pixel + width, sizeof lower);
  const pixels::Halves* down = weights.both[v >> 8 & 255];
  const pixels::Halves column = (pixels::widened(upper) * down[0] + pixels::widened(lower) * down[1]) >> 8;
  return column * weights.pair[u >> 8 & 255];
}

// Two pixels from their samples.
inline uint64_t joined(pixels::Halves a, pixels::Halves b) {
  using Eight = uint8_t __attribute__((vector_size(8)));
  const pixels::Halves sum = (__builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11) +
                              __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15)) >>
                             8;
  const Eight bytes = __builtin_convertvector(sum, Eight);
  uint64_t pair;
  std::memcpy(&pair, &bytes, sizeof pair);
  return pair;
}

// A number kept between two others. std::clamp works on references, which would keep it out of registers.
inline int32_t within(int32_t number, int32_t low, int32_t high) {
  return number < low ? low : number > high ? high : number;
}

}  // namespace

void Painter::Drawing::draw(const Moving& moving, const RectInt& area) const {
  const Affine& m = moving.toPicture;
  const Surface& from = *moving.from;
  const double one = 65536;
  // Hard edges repeat their last pixel instead of mixing with what lies beyond.
  const double edge = moving.hardEdges ? 0.5 : 0;
  const auto lowU = int32_t((moving.left + edge - 0.5) * one),
             lowV = int32_t((moving.top + edge - 0.5) * one);
  const int32_t highU = std::max(int32_t((moving.right - edge - 0.5) * one) - 1, lowU);
  const int32_t highV = std::max(int32_t((moving.bottom - edge - 0.5) * one) - 1, lowV);
  const auto stepU = int32_t(std::lround(m.a * one)), stepV = int32_t(std::lround(m.b * one));
  const Pixel* source = from.row(0);
  const int width = from.width();
  Pixel line[tileWidth];
  for (int y = area.y; y < area.y + area.height; ++y) {
    const double u = double(m.a) * (area.x + 0.5) + double(m.c) * (y + 0.5) + m.tx;
    const double v = double(m.b) * (area.x + 0.5) + double(m.d) * (y + 0.5) + m.ty;
    int first = 0, last = area.width;
    limit(u, m.a, moving.left, moving.right, first, last);
    limit(v, m.b, moving.top, moving.bottom, first, last);
    if (first >= last) continue;
    auto atU = int32_t((u + double(m.a) * first - 0.5) * one);
    auto atV = int32_t((v + double(m.b) * first - 0.5) * one);
    const int count = last - first;
    // The way through the picture is straight: with both ends inside, all of it is.
    const int32_t endU = atU + stepU * (count - 1), endV = atV + stepV * (count - 1);
    const bool inside = std::min(atU, endU) >= lowU && std::max(atU, endU) <= highU &&
                        std::min(atV, endV) >= lowV && std::max(atV, endV) <= highV;
    const auto fetch = [&](auto kept) {
      const auto next = [&] {
        const int32_t fromU = kept ? within(atU, lowU, highU) : atU,
                      fromV = kept ? within(atV, lowV, highV) : atV;
        atU += stepU;
        atV += stepV;
        return sample(source, width, fromU, fromV);
      };
      int x = 0;
      for (; x + 2 <= count; x += 2) {
        const pixels::Halves left = next();
        const uint64_t pair = joined(left, next());
        std::memcpy(line + x, &pair, sizeof pair);
      }
      if (x < count) {
        const pixels::Halves only = next();
        line[x] = Pixel(joined(only, only));
      }
    };
    if (inside) {
      fetch(std::false_type());
    } else {
      fetch(std::true_type());
    }
    Pixel* to = at(area.x + first, y);
    if (moving.tint == ~Pixel(0)) {
      pixels::blend(to, line, count);
    } else {
      pixels::blendTinted(to, line, moving.tint, count);
    }
  }
}

RectInt Painter::Drawing::Scrolled::seenIn(const RectInt& area) const {
  if (stretch == 1) return {area.x - int(corner.x), area.y - int(corner.y), area.width, area.height};
  const auto at = [this](int place, float zero) {
    return int(std::floor((float(place) + 0.5f - zero) / stretch - 0.5f));
  };
  const int left = at(area.x, corner.x), top = at(area.y, corner.y);
  return {left,
          top,
          at(area.x + area.width - 1, corner.x) + 2 - left,
          at(area.y + area.height - 1, corner.y) + 2 - top};
}

void Painter::Drawing::draw(const Scrolled& part, const RectInt& area) const {
  const Drawing& plane = *part.plane;
  const RectInt seen = part.seenIn(area);
  // Where the surface ends, the plane goes on at its beginning.
  const auto copyRow = [&](int y, Pixel* to) {
    const int edge = plane.home.x + plane.width, end = seen.x + seen.width;
    for (int x = seen.x; x < end;) {
      const int count = (x < edge ? std::min(end, edge) : end) - x;
      std::copy_n(plane.at(x, y), count, to);
      to += count;
      x += count;
    }
  };
  if (part.stretch == 1) {
    for (int y = 0; y < area.height; ++y) copyRow(seen.y + y, at(area.x, area.y + y));
    return;
  }
  constexpr int room = tileWidth + 2;
  Pixel pixels[room * (tileHeight + 2)];
  for (int y = 0; y < seen.height; ++y) copyRow(seen.y + y, pixels + y * room);
  const float one = 65536;
  const auto step = int32_t(one / part.stretch);
  const auto start = [&](int place, float zero, int from) {
    return int32_t(((float(place) + 0.5f - zero) / part.stretch - 0.5f - float(from)) * one);
  };
  // First two rows are mixed, then the neighbours in what that gives.
  pixels::Halves line[room / 2 + 1];
  int32_t v = std::max(start(area.y, part.corner.y, seen.y), 0);
  for (int y = area.y; y < area.y + area.height; ++y, v += step) {
    const Pixel* upper = pixels + (v >> 16) * room;
    const pixels::Halves* down = weights.both[v >> 8 & 255];
    for (int x = 0; x < seen.width; x += 2) {
      uint64_t above, below;
      std::memcpy(&above, upper + x, sizeof above);
      std::memcpy(&below, upper + room + x, sizeof below);
      line[x / 2] = (pixels::widened(above) * down[0] + pixels::widened(below) * down[1]) >> 8;
    }
    int32_t u = std::max(start(area.x, part.corner.x, seen.x), 0);
    Pixel* row = at(area.x, y);
    const auto next = [&] {
      pixels::Halves pair;
      std::memcpy(&pair, reinterpret_cast<const uint16_t*>(line) + (u >> 16) * 4, sizeof pair);
      return pair * weights.pair[std::exchange(u, u + step) >> 8 & 255];
    };
    int x = 0;
    for (; x + 2 <= area.width; x += 2) {
      const pixels::Halves left = next();
      const uint64_t pair = joined(left, next());
      std::memcpy(row + x, &pair, sizeof pair);
    }
    if (x < area.width) {
      const pixels::Halves only = next();
      row[x] = Pixel(joined(only, only));
    }
  }
}

// What the tiles of a plane show that lie there.
void Painter::Drawing::mixPlane(Fingerprint& print, const Scrolled& part, const RectInt& area) const {
  Drawing& plane = *part.plane;
  const RectInt seen = part.seenIn(area);
  const int left = seen.x - plane.home.x, top = seen.y - plane.home.y;
  for (int row = top / tileHeight; row * tileHeight < top + seen.height; ++row) {
    for (int column = left / tileWidth; column * tileWidth < left + seen.width; ++column)
      print.add(plane.tileAt(column, row).lastPrint);
  }
}

// Neighbours may overlap, most of all their outlines and shadows: where they do, the fuller one counts.
void Painter::Drawing::draw(const Text& text, const RectInt& area) const {
  uint8_t cover[tileWidth * tileHeight] = {};
  bool isSeen = false;
  for (size_t i = text.first; i < text.first + text.count; ++i) {
    const PaintedGlyph& glyph = glyphs[i];
    const GlyphMask& mask = *glyph.mask;
    const RectInt seen = intersection(glyph.bounds, area);
    if (seen.width == 0) continue;
    isSeen |= seen.height > 0;
    for (int y = seen.y; y < seen.y + seen.height; ++y) {
      uint8_t* to = cover + (y - area.y) * tileWidth + (seen.x - area.x);
      if (text.turned) {
        coverTurned(text, glyph, {seen.x, y, seen.width, 1}, to);
        continue;
      }
      const uint8_t* row = &mask.cover[size_t(y - glyph.y) * size_t(mask.width) + size_t(seen.x - glyph.x)];
      for (int x = 0; x < seen.width; ++x) to[x] = std::max(to[x], row[x]);
    }
  }
  if (!isSeen) return;
  const pixels::Four color = {text.color, text.color, text.color, text.color};
  for (int y = 0; y < area.height; ++y)
    pixels::blendCovered(at(area.x, area.y + y), cover + y * tileWidth, color, area.width);
}

void Painter::Drawing::coverTurned(const Text& text,
                                   const PaintedGlyph& glyph,
                                   const RectInt& row,
                                   uint8_t* cover) const {
  const Affine& m = text.toMask;
  const GlyphMask& mask = *glyph.mask;
  const Vector2 start = m.apply({float(row.x) + 0.5f, float(row.y) + 0.5f}) -
                        Vector2{float(glyph.x) + 0.5f, float(glyph.y) + 0.5f};
  int from = 0, to = row.width;
  limit(start.x, m.a, 0, mask.width - 1, from, to);
  limit(start.y, m.b, 0, mask.height - 1, from, to);
  // In 1/65536 of a pixel, and mixed in 1/256.
  const float one = 65536;
  const int32_t last = ((mask.width - 1) << 16) - 1, lowest = ((mask.height - 1) << 16) - 1;
  for (int x = from; x < to; ++x) {
    const int32_t u = within(int32_t((start.x + float(x) * m.a) * one), 0, last),
                  v = within(int32_t((start.y + float(x) * m.b) * one), 0, lowest);
    const uint8_t* upper = &mask.cover[size_t(v >> 16) * size_t(mask.width) + size_t(u >> 16)];
    const uint8_t* lower = upper + mask.width;
    const int right = u >> 8 & 255, down = v >> 8 & 255;
    const int above = upper[0] * (256 - right) + upper[1] * right,
              below = lower[0] * (256 - right) + lower[1] * right;
    cover[x] = std::max(cover[x], uint8_t((above * (256 - down) + below * down + 32768) >> 16));
  }
}

}  // namespace engine

#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/FrameBudget.h"
#include "engine/draw/Fingerprint.h"
#include "engine/draw/Font.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Path.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Shape.h"

namespace engine {

// What a painter notes down while a frame is described (Painter.cpp), and the tiles that it draws from that
// at the frame's end (PainterTiles.cpp).
namespace painting {

// A tile's pixels stay in the processor's cache while everything on it is drawn.
constexpr int tileWidth = 64, tileHeight = 32;

inline RectInt intersection(const RectInt& a, const RectInt& b) {
  const int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x,
          y,
          std::max(std::min(a.x + a.width, b.x + b.width) - x, 0),
          std::max(std::min(a.y + a.height, b.y + b.height) - y, 0)};
}

// The smallest that holds both; an empty one counts for nothing.
inline RectInt united(const RectInt& a, const RectInt& b) {
  if (a.width <= 0 || a.height <= 0) return b;
  if (b.width <= 0 || b.height <= 0) return a;
  const int x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

inline bool isInside(const RectInt& inner, const RectInt& outer) {
  return intersection(inner, outer) == inner;
}

inline void coverAll(const Shape& shape, int x, int y, int count, uint8_t* to) {
  const Shape::Solid solid = shape.cover(x, y, count, to);
  std::fill(to + solid.from, to + solid.to, uint8_t(255));
}

// The colours of a shape from its first row to its last.
struct Shades {
  Pixel top, bottom;
  int from, height;
  friend bool operator==(const Shades&, const Shades&) = default;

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

  size_t bytes() const { return cover.size(); }
};

struct Shadow {
  std::shared_ptr<const ShadowMask> mask;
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
struct Stencil {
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

// Tells where a tile lies of the form that is drawn.
using SideOf = std::function<Path::Side(const RectInt&)>;

// One thing to draw: the place in the list of its kind, and the innermost mask and the fade that it stands
// under, or -1.
// Steps of the same print look the same, so a tile whose prints are those of the last frame is left alone.
// What clips them has a print of its own, for it may move while the tiles inside it stay as they are.
struct Step {
  enum Kind : uint8_t {
    FillStep,
    PathStep,
    ShadowStep,
    StillStep,
    MovingStep,
    TextStep,
    PlaneStep,
    LayerStep,
    ListStep
  } kind;
  int mask, fade;
  uint32_t index;
  // What can be seen of it, all of it, and how far its clips reach.
  RectInt bounds, whole, limits;
  uint64_t print, clipPrint;
  SideOf side;
  // It hides all before it where it is inside.
  bool isOpaque;
};

// What is left of a step in the next frame, to find where something has changed.
struct Trace {
  RectInt bounds;
  uint64_t print;
  friend bool operator==(const Trace&, const Trace&) = default;
};

// A step as a tile has to draw it: one that lies wholly inside a form needs not look for its edge.
struct TileStep {
  uint32_t index : 29;
  uint32_t inside : 1;
  uint32_t clipped : 1;
  // Nothing is seen there of what lies under it.
  uint32_t covers : 1;
};

// What is put aside of a tile. All of them share large pieces of memory: the system takes its time for each
// of thousands of small ones, just when a popup comes or goes.
class Aside {
 public:
  Aside() = default;
  Aside(Aside&& other) noexcept : m_pixels(std::exchange(other.m_pixels, nullptr)) {}
  Aside& operator=(Aside&& other) noexcept {
    std::swap(m_pixels, other.m_pixels);
    return *this;
  }
  ~Aside() { clear(); }

  bool empty() const { return !m_pixels; }
  const Pixel* row(int y) const { return m_pixels + y * tileWidth; }
  // To be written all over.
  Pixel* fresh();
  void clear();

 private:
  Pixel* m_pixels = nullptr;
};

// Where a popup was, a few tiles stay here and there: they would keep all of its memory. The next one gets
// new pieces, which come sooner than single tiles.
void returnFreeTiles();

struct Tile {
  RectInt area;
  bool covered = false;
  // Whether anything was drawn there at last, and whether that was opaque all over.
  bool isClear = true, isOpaque = false;
  // In which frame it was drawn last, and for how many it waits since.
  int64_t drawnAt = 0;
  int waited = 0;
  uint64_t lastPrint = 0;
  std::vector<TileStep> steps;
  // Of this frame and the last, each with all before it.
  std::vector<uint64_t> prints, lastPrints;
  // How the tile looked after the steps that have not changed for a while.
  size_t kept = 0;
  uint64_t keptPrint = 0;
  Aside under;
  void forgetUnder() {
    kept = 0;
    under.clear();
  }
  // What fades there, over what lies under it, as if it did not.
  Aside whole;
  bool isFading = false;
  // What lies on a plane that moves, all in one: so it is not drawn anew for each of its steps. That rounds
  // otherwise than one after the other, so a plane at rest gets the real thing.
  Aside above;
  uint64_t abovePrint = 0;
  bool isOverPlane = false;
};

// What lay under the masks that are being drawn.
using Saved = std::vector<std::vector<Pixel>>;

}  // namespace painting

using namespace painting;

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
  // Of a layer: how far what is drawn reaches, and who shows it.
  RectInt reach;
  Drawing* shownBy = nullptr;
  bool isAhead = false;
  std::vector<const Drawing*> layers;
  Pixel background = 0;
  std::vector<Tile> tiles;

  Affine placement;
  float alpha = 1;
  std::vector<Clip> clips;

  std::vector<Stencil> masks;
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

  // Tiles that may have changed, each marked and all within an area. The others know nothing of the steps.
  std::vector<uint8_t> isDue;
  RectInt dueArea;
  bool isAllDue = true;
  int64_t frame = 0;
  std::optional<FrameBudget> budget;
  FrameBudget::Clock::time_point began;
  FrameBudget::Clock::duration lastFrame = std::chrono::seconds(1);
  // The shorter of the last two: that in which a popup is made may be long anywhere.
  FrameBudget::Clock::duration frameLength = lastFrame;
  std::vector<Trace> traces, lastTraces;
  // What lies over the whole screen fades, or is as dark as before and has something else below it now.
  bool changesAtOnce = false;

  int pixelsToScale = 0, pixelsToDraw = 0;
  // From when somebody first wants to make something for later use in this frame.
  std::optional<FrameBudget> timeToPrepare;
  bool hasTime();
  // Whether all is drawn as large as in the last frame.
  float lastScale = 0;
  bool keepsScale = false;
  std::vector<uint32_t> changed;
  // Where the plane was last, and for how many frames it counts as moving.
  Vector2 lastCorner;
  float lastStretch = 0;
  int moving = 0;

  void start(Surface& surface, Pixel color);
  void startFrame();
  void forgetSteps();
  void makeDue(const RectInt& area);
  void findDue();
  // Hands the steps to the tiles that are due.
  void share();
  // Whether nobody sees it when a tile begins to change a moment later.
  bool mayWait(const Tile& tile) const;
  void addTo(Tile& tile, uint32_t step) const;
  void scrollTo(const RectInt& shown);
  Tile& tileAt(int column, int row);
  // Visits the tiles of which something lies in an area.
  template <class F>
  void forTiles(const RectInt& area, const F& visit) {
    const int left = area.x - home.x, top = area.y - home.y;
    for (int row = top / tileHeight; row * tileHeight < top + area.height; ++row) {
      for (int column = left / tileWidth; column * tileWidth < left + area.width; ++column)
        visit(tileAt(column, row));
    }
  }
  // Whether anything, or all, was drawn at last in an area of this plane.
  Path::Side sideIn(const RectInt& area);
  // From there on the pixels of a tile's row follow.
  Pixel* at(int x, int y) const {
    x -= home.x;
    y -= home.y;
    return target->row(y < height ? y : y - height) + (x < width ? x : x - width);
  }
  void add(Step::Kind kind,
           size_t index,
           const RectInt& bounds,
           const Fingerprint& print,
           SideOf side = nullptr,
           bool isOpaque = false);
  Shades shades(const Paint& paint, const RectInt& bounds) const;
  bool isNear(const Rect& where, float around) const;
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

  void fetchAhead(const RectInt& area) const;
  void keep(const RectInt& area, Pixel* pixels) const;
  void draw(Tile& tile) const;
  // False where that is of no use.
  bool drawOverPlane(Tile& tile) const;
  // True when a layer had it ready.
  bool take(Tile& tile) const;
  // Some of its steps, over what is there.
  void draw(const Tile& tile, size_t from, size_t to) const;
  void changeMask(const RectInt& area, std::vector<int>& open, int mask, Saved& saved) const;
  void draw(const Fill& fill, const RectInt& area) const;
  void draw(const PathFill& fill, const RectInt& area, bool inside) const;
  void draw(const Shadow& shadow, const RectInt& area) const;
  void draw(const Still& still, const RectInt& area) const;
  void draw(const Moving& moving, const RectInt& area) const;
  bool drawUpright(const Moving& moving, const RectInt& area, bool covers) const;
  void draw(const Text& text, const RectInt& area) const;
  void draw(const Scrolled& part, const RectInt& area) const;
  void drawList(const Scrolled& part, const RectInt& area) const;
  void addList(Drawing& list);
  void mixPlane(Fingerprint& print, const Scrolled& part, const RectInt& area) const;
  void coverTurned(const Text& text, const PaintedGlyph& glyph, const RectInt& row, uint8_t* cover) const;
};

}  // namespace engine

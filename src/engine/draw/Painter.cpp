/*
 * Records what is to be drawn as a list of steps, and at the end of a frame draws only those tiles
 * whose content has changed. A begin function chooses the surface and resets the frame. Then
 * fills, paths, shadows, pictures, texts and planes each put their data into an array of their
 * kind, and add() notes a step with its bounds, clip and fingerprint. end() compares the steps
 * with those of the last frame, hands them to the tiles they touch, and draws each tile whose
 * fingerprint is new, on several cores when there are many. Planes and layers have painters of
 * their own, which must have ended before the painter that shows them ends, because it reads the
 * state of their tiles.
 */
#include <map>
#include <optional>
#include <tuple>

#include "engine/Crew.h"
#include "engine/draw/Blur.h"
#include "engine/draw/PainterDrawing.h"

namespace engine {

namespace {

void mix(Fingerprint& print, const RectInt& r) {
  // The detour through uint32_t keeps a negative y from spreading its sign over the upper half,
  // where x lies.
  print.add(uint64_t(uint32_t(r.x)) << 32 | uint32_t(r.y));
  print.add(uint64_t(uint32_t(r.width)) << 32 | uint32_t(r.height));
}

void mix(Fingerprint& print, const Affine& m) {
  for (const float number : {m.a, m.b, m.c, m.d, m.tx, m.ty}) print.add(number);
}

// Hashes the bytes of the shape, four at a time. Shape must therefore stay plain data without
// padding: unset bytes would give equal shapes different prints, and their tiles would be drawn in
// every frame.
void mix(Fingerprint& print, const Shape& shape) {
  uint32_t words[sizeof(Shape) / sizeof(uint32_t)];
  static_assert(sizeof words == sizeof shape);
  std::memcpy(words, &shape, sizeof shape);
  for (const uint32_t word : words) print.add(uint64_t(word));
}

// Not rounded yet: callers add 0.5 before they cut it to a whole number.
float channel(float value) { return std::clamp(value, 0.f, 1.f) * 255; }

// Colours are multiplied by their alpha, so no channel is ever above the alpha. White at half
// alpha gives 255 * 0.5 + 0.5 = 128 in all four, which is 0x80808080.
Pixel premultiplied(const Color& color, float alpha) {
  const float a = std::clamp(color.a * alpha, 0.f, 1.f);
  const auto times = [a](float c) { return uint32_t(channel(c) * a + 0.5f); };
  return uint32_t(255 * a + 0.5f) << 24 | times(color.r) << 16 | times(color.g) << 8 | times(color.b);
}

}  // namespace

Painter::Painter() : m_drawing(std::make_unique<Drawing>()) {}
Painter::~Painter() = default;

void Painter::begin(Surface& target, Color background) {
  m_drawing->start(target, premultiplied(background, 1));
}

void Painter::Drawing::start(Surface& surface, Pixel color) {
  // The fingerprints in the tiles describe the pixels that this surface holds. They stay valid
  // only for the same surface, size and background; otherwise all tiles are made anew and drawn.
  if (lastTarget != &surface || surface.width() != width || surface.height() != height ||
      color != background) {
    lastTarget = target = &surface;
    width = surface.width();
    height = surface.height();
    background = color;
    columns = (width + tileWidth - 1) / tileWidth;
    rows = (height + tileHeight - 1) / tileHeight;
    tiles.clear();
    // Row by row, since tileAt() finds a tile by row * columns + column. Tiles at the right and
    // lower edge are cut to the surface.
    for (int y = 0; y < height; y += tileHeight) {
      for (int x = 0; x < width; x += tileWidth) {
        tiles.emplace_back().area = intersection({x, y, tileWidth, tileHeight}, {0, 0, width, height});
      }
    }
    window = {0, 0, width, height};
    home = {};
    isAllDue = true;
  }
  startFrame();
}

// Resets what belongs to one frame: placement, alpha, the stack of clips and the budgets. The
// steps are not cleared here, that is done by forgetSteps() when a frame ends. Its window must be
// set before, because the first clip is made from it.
void Painter::Drawing::startFrame() {
  placement = {};
  alpha = 1;
  clips.assign(1, {window});
  const FrameBudget::Clock::time_point now = FrameBudget::Clock::now();
  // Who wasn't seen for a while can't tell how long frames are.
  const auto since = now - std::exchange(began, now);
  // The shorter of the last two frames counts, so that a single slow one changes nothing: 16 ms
  // followed by 40 ms still gives 16. After a longer rest both numbers stay as they were.
  if (since < std::chrono::milliseconds(250)) frameLength = std::min(since, std::exchange(lastFrame, since));
  budget.emplace(std::chrono::milliseconds(6), now);
  // A few pictures a frame: a screen that opens shows the rest a moment later in their final quality.
  pixelsToScale = 100'000;
  pixelsToDraw = 125'000;
  // The clock for preparations starts with the first question in hasTime(), not with the frame.
  timeToPrepare.reset();
}

// The largest multiple of `step` that is not above `number`.
static int floored(int number, int step) {
  // The remainder of a negative number is negative in C++, and division alone would round towards
  // zero. With a step of 64, -5 leaves -5, which becomes 59, and the result is -64. The step must
  // be above zero.
  const int over = number % step;
  return number - (over < 0 ? over + step : over);
}

void Painter::beginPlane(const RectInt& shown, Vector2Int most, Color background, bool isPassing) {
  // One tile more than fits, for the two that are cut by the edges.
  const int width = floored(most.x + 2 * tileWidth - 1, tileWidth),
            height = floored(most.y + 2 * tileHeight - 1, tileHeight);
  Drawing& d = *m_drawing;
  d.shownBy = nullptr;
  // As long as the size stays, the surface does too. Then start() keeps the tiles, and scrollTo()
  // has to renew only those that change their place.
  if (!d.plane || d.plane->width() != width || d.plane->height() != height)
    d.plane = make<Surface>(width, height);
  d.start(*d.plane, premultiplied(background, 1));
  // What scrolls takes most of the frame.
  d.pixelsToScale = isPassing ? 0 : d.pixelsToScale / 2;
  d.pixelsToDraw = isPassing ? 0 : d.pixelsToDraw / 2;
  d.scrollTo(shown);
}

// Starts a frame that shows nothing: add() returns before it notes a step. What remains of the
// drawing calls is their preparation, such as glyph masks, shadows and sprites, which are then
// ready when a real frame asks for them. Time and pixels are not limited here.
void Painter::beginAhead(const RectInt& most) {
  Drawing& d = *m_drawing;
  d.startFrame();
  d.clips.assign(1, {most});
  d.isAhead = true;
  d.pixelsToDraw = INT32_MAX;
  d.forgetSteps();
}

// Starts a layer, whose surface is only as large as what is drawn on it. `reach` is what the steps
// have covered so far, and add() lets it grow. When it no longer fits into the window, a larger
// surface is made here, and with it all tiles. The other painter must have begun its frame
// already, because its budgets are taken over, and it has to live until endLayer() gives them
// back.
void Painter::beginLayer(const Painter& other, const RectInt& most) {
  Drawing& d = *m_drawing;
  // What scrolled until now has its tiles in other places.
  if (!d.shownBy) d.window = d.reach = {};
  d.reach = intersection(d.reach, most);  // the window may be smaller than it was
  if (!isInside(d.reach, d.window)) {
    // What moves in it will want more.
    const int more = d.plane ? 4 * tileWidth : 0;
    const RectInt room = intersection(
        {d.reach.x - more, d.reach.y - more, d.reach.width + 2 * more, d.reach.height + 2 * more}, most);
    // Rounded outwards to whole tiles. If they were 64 wide, a room from -10 to 10 would begin at
    // -64 and end at floored(73) = 64, which makes a width of 128.
    const int left = floored(room.x, tileWidth), top = floored(room.y, tileHeight);
    const int width = floored(room.x + room.width + tileWidth - 1, tileWidth) - left,
              height = floored(room.y + room.height + tileHeight - 1, tileHeight) - top;
    d.plane = make<Surface>(width, height);
    d.start(*d.plane, 0);
    // Has to follow start(), which sets the window and the home to the origin and lays the tiles
    // out from there. The loop below moves the tiles to the same place.
    d.window = {left, top, width, height};
    d.home = {left, top};
    // New memory is clear. Where nothing lies it is never touched, which would take the longest of all.
    for (Tile& tile : d.tiles) {
      tile.area.x += left;
      tile.area.y += top;
      // The print that end() finds for a tile without steps, so that such a tile counts as
      // unchanged.
      tile.lastPrint = Fingerprint().value;
    }
  }
  d.startFrame();
  d.clips.assign(1, {most});
  d.shownBy = other.m_drawing.get();
  d.pixelsToScale = d.shownBy->pixelsToScale;
  d.pixelsToDraw = d.shownBy->pixelsToDraw;
}

// Returns false and draws nothing when the steps went beyond the window. Their reach is kept, so
// that the next beginLayer() makes a surface that is large enough, and the same content can be
// recorded again. The budgets go back to the painter that shows the layer in both cases.
bool Painter::endLayer() {
  Drawing& d = *m_drawing;
  d.shownBy->pixelsToScale = d.pixelsToScale;
  d.shownBy->pixelsToDraw = d.pixelsToDraw;
  if (!isInside(d.reach, d.window)) {
    d.forgetSteps();
    return false;
  }
  end();
  return true;
}

// Tiles that have gone from sight become those that come into view on the other side.
void Painter::Drawing::scrollTo(const RectInt& shown) {
  const RectInt last = window;
  window = {floored(shown.x, tileWidth), floored(shown.y, tileHeight), width, height};
  // Tiles that come into view need all steps that lie there, also those that are the same as in
  // the last frame and that findDue() would pass over.
  isAllDue |= window != last;
  // The plane is used as a ring: a place in the content keeps its pixels for as long as it is in
  // view. With a plane of 192 and tiles of 64, a view from 130 has its window at 128 and its home
  // at 0. The tile at 128 is in column 2, and the one at 192 would be in column 3, which tileAt()
  // turns into column 0.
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
      // A tile that kept its place keeps its pixels and its print as well. For the others
      // everything is forgotten. In particular, a `drawnAt` of 0 forbids mayWait() to leave them
      // as they are, since their pixels show another place.
      if (tile.area == area) continue;
      tile.area = area;
      tile.lastPrint = 0;
      tile.drawnAt = 0;
      tile.lastPrints.clear();
      tile.forgetUnder();
    }
  }
}

// Wraps around once only: column and row must not be negative and must be below twice the number
// of columns and rows. scrollTo() keeps to that, as the window begins less than one plane after
// the home.
Tile& Painter::Drawing::tileAt(int column, int row) {
  if (column >= columns) column -= columns;
  if (row >= rows) row -= rows;
  return tiles[size_t(row * columns + column)];
}

// Its rows lie far apart in memory: the processor would wait for each.
void Painter::Drawing::fetchAhead(const RectInt& area) const {
  // One request for each cache line of 64 bytes is enough. It is made for writing, and being a
  // mere hint it changes no result.
  constexpr int line = 64 / sizeof(Pixel);
  for (int y = area.y; y < area.y + area.height; ++y) {
    const Pixel* const row = at(area.x, y);
    for (int x = 0; x < area.width; x += line) __builtin_prefetch(row + x, 1, 2);
  }
}

// How long that takes depends on the device, and on what is made.
bool Painter::Drawing::hasTime() {
  if (isAhead) return true;
  if (!timeToPrepare) timeToPrepare.emplace(std::chrono::milliseconds(3));
  return timeToPrepare->lasts();
}

// With 0 pixels only the clock is asked, otherwise only the pixels count. The last request may
// overdraw: with 1 pixel left 50,000 are still granted, and the next request is refused. So large
// things get their turn too, though only one at a time.
bool Painter::hasTimeFor(int pixels) {
  int& left = m_drawing->pixelsToDraw;
  if (left <= 0 || (pixels == 0 && !m_drawing->hasTime())) return false;
  left -= pixels;
  return true;
}

// Replaces the placement and doesn't multiply it with the last one. Steps and clips that were
// noted before are not affected, because they hold shapes that have been placed already.
void Painter::setPlacement(const Affine& placement, float alpha) {
  m_drawing->placement = placement;
  m_drawing->alpha = alpha;
}

const Affine& Painter::placement() const { return m_drawing->placement; }
float Painter::alpha() const { return m_drawing->alpha; }
RectInt Painter::limits() const { return m_drawing->clips.back().limits; }

// Masks form chains through their parents, and -1 ends a chain. The print of the parent goes into
// that of the child, so one number stands for the whole chain.
void Painter::Drawing::addMask(Clip& clip, const Shape& shape, bool outside) {
  Fingerprint print;
  mix(print, shape);
  print.add(uint64_t(outside));
  if (clip.mask >= 0) print.add(masks[size_t(clip.mask)].print);
  masks.push_back({shape, outside, clip.mask, print.value});
  clip.mask = int(masks.size()) - 1;
}

// Each call pushes exactly one clip, which begins as a copy of the last, and needs one unclip().
// An upright rectangle with sharp corners is fully described by the limits and gets no mask, which
// spares the tiles work. A clip that keeps the outside can't narrow the limits, so it is always a
// mask.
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
  // Nothing gets through an empty slice, but a clip is still pushed, so that unclip() finds its
  // partner.
  if (turns <= 0) clip.limits = {};
  d.addMask(clip, Shape::pie(d.placement, center, from, turns), false);
  d.clips.push_back(clip);
}

// Everything drawn until unclip() is faded as one group, known by its index in `fades`. A step
// holds a single index, so a fade within another takes its place and doesn't multiply with it.
void Painter::fade(float alpha) {
  Drawing& d = *m_drawing;
  Clip clip = d.clips.back();
  clip.fade = int(d.fades.size());
  d.fades.push_back(uint32_t(channel(alpha) + 0.5f));
  d.clips.push_back(clip);
}

// The clip that the frame began with has to stay, since all drawing reads the last one.
void Painter::unclip() { m_drawing->clips.pop_back(); }

// Notes a step for data that the caller has already put at `index` of the array for this kind.
// When nothing of it can be seen, the data stays there without a step. The content and the
// clipping get separate prints, so that a tile which the clip doesn't cut can ignore changes of
// the clip.
void Painter::Drawing::add(Step::Kind kind,
                           size_t index,
                           const RectInt& bounds,
                           const Fingerprint& print,
                           SideOf side,
                           bool isOpaque) {
  if (isAhead) return;
  const Clip& clip = clips.back();
  RectInt seen = intersection(bounds, clip.limits);
  if (shownBy) {
    // Before the cut to the window: what lies beyond it must be known to endLayer().
    reach = united(reach, seen);
    seen = intersection(seen, window);
  }
  if (seen.width == 0 || seen.height == 0) return;
  Fingerprint all = print, clipping;
  all.add(uint64_t(kind));
  mix(all, bounds);
  mix(clipping, clip.limits);
  if (clip.mask >= 0) clipping.add(masks[size_t(clip.mask)].print);
  steps.push_back({kind,
                   clip.mask,
                   clip.fade,
                   uint32_t(index),
                   seen,
                   bounds,
                   clip.limits,
                   all.value,
                   clipping.value,
                   std::move(side),
                   isOpaque});
}

void Painter::Drawing::makeDue(const RectInt& area) {
  forTiles(area, [this](const Tile& tile) {
    // The index follows from the address, so the tile has to be an element of `tiles` and not a
    // copy.
    isDue[size_t(&tile - tiles.data())] = true;
    dueArea = united(dueArea, tile.area);
  });
}

// A still screen has the same steps in each frame, and one on which something moves has few others.
void Painter::Drawing::findDue() {
  traces.clear();
  for (const Step& step : steps) {
    // The trace takes in all that can alter the look of a step: its own content, the clip, the
    // strength of its fade and, for planes and lists, the prints of the tiles that they show.
    Fingerprint print{step.print};
    print.add(step.clipPrint);
    print.add(uint64_t(step.fade));
    if (step.fade >= 0) print.add(uint64_t(fades[size_t(step.fade)]));
    if (step.kind == Step::PlaneStep || step.kind == Step::ListStep)
      mixPlane(print, scrolled[step.index], step.bounds);
    traces.push_back({step.bounds, print.value});
  }
  // From here on `lastTraces` are those of this frame, and `traces` those of the one before.
  std::swap(traces, lastTraces);
  changesAtOnce = false;
  if (std::exchange(isAllDue, false)) {
    isDue.assign(tiles.size(), true);
    dueArea = window;
    return;
  }
  // Equal steps at both ends are skipped. If A B C becomes A X B C, only X remains between them,
  // and only its tiles are due. If B becomes X, the tiles of both are, because B has to vanish
  // from where it was.
  const std::vector<Trace>&now = lastTraces, &before = traces;
  size_t first = 0, end = now.size(), endBefore = before.size();
  while (first < std::min(end, endBefore) && now[first] == before[first]) ++first;
  while (std::min(end, endBefore) > first && now[end - 1] == before[endBefore - 1]) --end, --endBefore;
  for (size_t i = first; i < std::max(end, endBefore); ++i) {
    if (end == endBefore && now[i] == before[i]) continue;
    if (i < end) makeDue(now[i].bounds);
    if (i < endBefore) makeDue(before[i].bounds);
  }
  // Looks for changes that would look broken if some tiles came later than others: a group of
  // neighbouring steps with one fade that spans the window, a large opaque thing that moved, or a
  // translucent fill over the whole window that has only changed its place in the order.
  RectInt fading;
  for (size_t i = first; i < end; ++i) {
    if (i == first || steps[i].fade != steps[i - 1].fade) fading = {};
    if (steps[i].fade >= 0) fading = united(fading, steps[i].bounds);
    const bool isDark =
        steps[i].kind == Step::FillStep && !steps[i].side && isInside(window, steps[i].bounds);
    const auto last = before.begin() + ptrdiff_t(endBefore);
    // A curtain that comes down would have holes.
    const RectInt& seen = steps[i].bounds;
    const bool hasMoved = i >= endBefore || before[i].bounds != seen;
    // Both are asked, because addFill() says opaque for every fill and leaves out the side for
    // those that are translucent. In a window of 1000 by 2000, one that is 1000 by 1200 counts as
    // large: twice its area is above that of the window.
    const bool isCurtain = steps[i].isOpaque && steps[i].side && hasMoved &&
                           2 * seen.width * seen.height > window.width * window.height;
    changesAtOnce |= isInside(window, fading) || isCurtain ||
                     (isDark && std::find(before.begin() + ptrdiff_t(first), last, now[i]) != last);
  }
}

void Painter::Drawing::share() {
  // In the order in which they were recorded, so that the steps of each tile lie from back to
  // front. Tiles that are not due get none and keep their pixels.
  for (uint32_t i = 0; i < steps.size(); ++i) {
    const RectInt area = intersection(steps[i].bounds, dueArea);
    if (area.width == 0 || area.height == 0) continue;
    forTiles(area, [&](Tile& tile) {
      if (isDue[size_t(&tile - tiles.data())]) addTo(tile, i);
    });
  }
}

// Decides what a step means for one tile. It is dropped when a mask hides the tile or when its
// shape lies elsewhere. When it is opaque and fills the tile, what lies below it is dropped
// instead. `clipped` remains false where neither masks nor limits cut the tile, and then the clip
// has no part in the print of the tile.
void Painter::Drawing::addTo(Tile& tile, uint32_t index) const {
  const Step& step = steps[index];
  bool masked = false, hidden = false;
  for (int m = step.mask; m >= 0; m = masks[size_t(m)].parent) {
    masked |= !masks[size_t(m)].leavesAlone(tile.area);
    hidden |= masks[size_t(m)].hides(tile.area);
  }
  if (hidden) return;
  const bool clipped = masked || !isInside(tile.area, step.limits),
             whole = !clipped && isInside(tile.area, step.whole);
  const bool hasHoles =
      step.kind == Step::PathStep || step.kind == Step::LayerStep || step.kind == Step::ListStep;
  bool inside = false, covers = false;
  // For most kinds the side is asked only when the tile lies wholly within the bounds and the
  // clip, so their functions may simply answer Inside. Paths, layers and lists can also miss a
  // tile that lies within their bounds, so they are asked in every case.
  if (step.side && (whole || hasHoles)) {
    const Path::Side where = step.side(tile.area);
    if (where == Path::Side::Outside) return;
    inside = where == Path::Side::Inside;
    covers = inside && whole && step.isOpaque;
  }
  if (covers) {
    // What fades hides only what fades with it.
    while (!tile.steps.empty() && (step.fade < 0 || steps[tile.steps.back().index].fade == step.fade))
      tile.steps.pop_back();
    tile.covered |= step.fade < 0;
  }
  tile.steps.push_back({index, inside, clipped, covers});
}

Shades Painter::Drawing::shades(const Paint& paint, const RectInt& bounds) const {
  // The ends of the gradient belong to the whole shape and not to the part that is seen, so the
  // colours don't shift when a clip cuts it.
  return {premultiplied(paint.top, alpha), premultiplied(paint.bottom, alpha), bounds.y, bounds.height};
}

// Whether the last step fills the same shape, as far as it is seen.
bool Painter::Drawing::isLast(const Shape& shape) const {
  if (steps.empty() || steps.back().kind != Step::FillStep) return false;
  const Step& last = steps.back();
  const Clip& clip = clips.back();
  // A fill that was out of sight left its data but no step. Then the index of the last step is not
  // that of the last fill, and the two must not be merged.
  return fills[last.index].shape == shape && last.index == fills.size() - 1 && last.mask == clip.mask &&
         last.fade == clip.fade && last.bounds == intersection(shape.bounds(), clip.limits);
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
    // The step stays and its print is extended by the mixed colours, so that one veil more or less
    // is noticed.
    Fingerprint print{steps.back().print};
    print.add(uint64_t(all.top) << 32 | all.bottom);
    steps.back().print = print.value;
    return;
  }
  Fingerprint print;
  mix(print, shape);
  print.add(uint64_t(fill.shades.top) << 32 | fill.shades.bottom);
  fills.push_back(fill);
  // Holds the index and not a reference, because the array may move when further fills are added.
  // Shape::covers() only tells whether the whole area is filled, so everything else is Across.
  const auto side = [this, index = fills.size() - 1](const RectInt& area) {
    return fills[index].shape.covers(area) ? Path::Side::Inside : Path::Side::Across;
  };
  add(Step::FillStep, fills.size() - 1, bounds, print, fill.shades.opaque() ? side : SideOf(), true);
}

// Takes over the path, and notes it with its colours and points as the print. Only large paths can
// tell on which side a tile lies.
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
  // Counted from the home, so that the columns of the sides match those of the tiles. With a home
  // of 0 and tiles of 64, a path from 100 on gets 100 - 36 = 64 as its first column.
  const int left = std::max(bounds.x, clips.back().limits.x) - home.x;
  const auto side = [this,
                     index = paths.size() - 1,
                     first = left - left % tileWidth + home.x,
                     sides = std::optional<Path::Sides>()](const RectInt& area) mutable {
    // Made when the first tile asks, and kept in the function for the others. A path of which no
    // due tile asks costs nothing here.
    if (!sides) sides.emplace(paths[index].path, first, tileWidth);
    return sides->of(area);
  };
  add(Step::PathStep, paths.size() - 1, bounds, print, large ? side : SideOf(), colors.opaque());
}

void Painter::fill(Rect where, const Paint& paint, float radius) {
  // Turns away what is out of sight before a shape is made, with 2 pixels to spare for soft edges.
  if (!m_drawing->isNear(where, 2)) return;
  m_drawing->addFill(Shape::rounded(m_drawing->placement, where, radius), paint);
}

void Painter::outline(Rect where, const Paint& paint, float radius, float width) {
  if (width > 0) m_drawing->addFill(Shape::rounded(m_drawing->placement, where, radius, width), paint);
}

void Painter::arc(Vector2 center, float radius, float width, float from, float turns, const Paint& paint) {
  if (turns > 0)
    m_drawing->addFill(Shape::arc(m_drawing->placement, center, radius, width, from, turns), paint);
}

// A rounded rectangle in a system whose x axis runs along the line. It reaches half a width beyond
// both ends, which makes them round: a line of length 10 and width 4 goes from -2 to 12. Where
// both points are the same, a dot remains.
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

namespace {

// Shadows that were made, found by width, height, corners and softness. When they take too much, those go
// that nobody has asked for the longest time.
template <class Shadow>
class ShadowsMade {
 public:
  // The reference is good until a later call throws the shadow out. The one just asked for has the
  // highest number on the clock, so it is never the oldest while there are others, and it stays
  // even if it is too large by itself. Sizes are added up only after something new was made.
  template <class F>
  const Shadow& get(const std::tuple<int, int, int, int>& size, F make) {
    Made& wanted = m_all[size];
    wanted.lastAsked = ++m_clock;
    if (wanted.shadow) return wanted.shadow;
    wanted.shadow = make();
    constexpr size_t most = 4 << 20;
    size_t bytes = 0;
    for (const auto& [key, made] : m_all) bytes += made.shadow->bytes();
    while (bytes > most && m_all.size() > 1) {
      const auto oldest =
          std::ranges::min_element(m_all, {}, [](const auto& one) { return one.second.lastAsked; });
      bytes -= oldest->second.shadow->bytes();
      m_all.erase(oldest);
    }
    return wanted.shadow;
  }

 private:
  struct Made {
    Shadow shadow;
    uint64_t lastAsked = 0;
  };
  // References into a map stay valid when other entries come or go, which get() needs for
  // `wanted`.
  std::map<std::tuple<int, int, int, int>, Made> m_all;
  uint64_t m_clock = 0;
};

}  // namespace

// Makes the cover of a blurred rectangle, with a margin as wide as the blur on each side. The
// result is shared, so a step can go on using a mask that has been thrown out meanwhile.
static std::shared_ptr<const ShadowMask> shadowMask(int width, int height, int radius, int blurred) {
  static ShadowsMade<std::shared_ptr<const ShadowMask>> masks;
  return masks.get({width, height, radius, blurred}, [&] {
    const auto made = std::make_shared<ShadowMask>();
    ShadowMask& mask = *made;
    mask.width = width + 2 * blurred;
    mask.height = height + 2 * blurred;
    mask.cover.resize(size_t(mask.width) * size_t(mask.height));
    const Shape shape =
        Shape::rounded({}, {float(blurred), float(blurred), float(width), float(height)}, float(radius));
    // Only the upper half, with the middle row when the number is odd: of 5 rows these are 0, 1
    // and 2.
    for (int y = 0; y < (mask.height + 1) / 2; ++y)
      coverAll(shape, 0, y, mask.width, &mask.cover[size_t(y) * size_t(mask.width)]);
    blur(mask.cover, mask.width, mask.height, float(blurred), true);
    return made;
  });
}

// As a white picture, with an edge that is `soft` on each side.
static const Picture& softShadow(int width, int height, int radius, int soft) {
  // The caller gets a plain reference to what is held here, so it has to be used before the next
  // shadow is asked for.
  static ShadowsMade<Ref<const Picture>> pictures;
  return *pictures.get({width, height, radius, soft}, [&] {
    const int columns = width + 2 * soft, rows = height + 2 * soft;
    std::vector<uint8_t> mask(size_t(columns) * size_t(rows));
    const Shape shape =
        Shape::rounded({}, {float(soft), float(soft), float(width), float(height)}, float(radius));
    for (int y = 0; y < rows; ++y) coverAll(shape, 0, y, columns, &mask[size_t(y) * size_t(columns)]);
    blur(mask, columns, rows, float(soft));
    Ref<Surface> surface = make<Surface>(columns, rows);
    // The factor copies the cover into all four channels: 0x80 becomes 0x80808080, white at that
    // alpha. All rows are written in one go from the first one, which needs a surface whose rows
    // follow each other without gaps.
    std::ranges::transform(mask, surface->row(0), [](uint8_t cover) { return cover * 0x01010101u; });
    return make<Picture>(std::move(surface));
  });
}

// Small shadows become a mask in the pixels of the surface. Those with a blur above 48 pixels
// become a small picture that is stretched. The colour goes to picture() as it came, since the
// alpha of the painter is applied there.
void Painter::shadow(Rect where, float radius, float blur, Color color) {
  Drawing& d = *m_drawing;
  const Pixel pixel = premultiplied(color, d.alpha);
  const float scale = d.placement.scaling();
  if (pixel >> 24 == 0 || !d.isNear(where, blur * scale + 2)) return;
  if (blur * scale > 48) {
    // Mist: nobody sees that it is small and enlarged, and it is the same at every size.
    constexpr int soft = 24;
    // The blur shrinks to 24 pixels and the rest with it. With a blur of 96, a width of 400
    // becomes 100 columns. Each is then 4 wide, and the margin of 24 columns is 96 again.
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
  const Affine& m = d.placement;
  const int width = std::max(int(std::lround(where.width * std::hypot(m.a, m.b))), 1);
  const int height = std::max(int(std::lround(where.height * std::hypot(m.c, m.d))), 1);
  const int reach = std::max(int(std::lround(blur * scale)), 0);
  const int round = std::min(int(std::lround(radius * scale)), std::min(width, height) / 2);
  // A shadow larger than this is the same all along its middle, so the mask needn't grow with it.
  // With corners of 8 and a reach of 10 this is 37, and widths of 300 and 500 share one mask,
  // though their bounds differ.
  const int whole = 2 * (round + reach) + 1;
  auto mask = shadowMask(std::min(width, whole), std::min(height, whole), round, reach);
  const RectInt bounds{int(std::lround(center.x - float(width) / 2)) - reach,
                       int(std::lround(center.y - float(height) / 2)) - reach,
                       width + 2 * reach,
                       height + 2 * reach};
  Fingerprint print;
  mix(print, bounds);
  // The size of the mask follows from the bounds, the corners and the reach, so these are enough
  // for the print. The reach is at most 48 here and stays within its 16 bits.
  print.add(uint64_t(pixel) << 32 | uint64_t(round) << 16 | uint64_t(reach));
  d.shadows.push_back({std::move(mask), bounds, pixel});
  d.add(Step::ShadowStep, d.shadows.size() - 1, bounds, print);
}

// Whether any of a rectangle, with so many pixels around it, lies where something can be seen.
bool Painter::Drawing::isNear(const Rect& where, float around) const {
  // Tests the upright box around the four placed corners. For something turned it may say yes
  // although nothing is seen, which only costs time.
  const Vector2 a = placement.apply({where.x, where.y}), b = placement.apply({where.right(), where.y}),
                c = placement.apply({where.x, where.bottom()}),
                e = placement.apply({where.right(), where.bottom()});
  const RectInt& limits = clips.back().limits;
  return std::max({a.x, b.x, c.x, e.x}) + around >= float(limits.x) &&
         std::min({a.x, b.x, c.x, e.x}) - around <= float(limits.x + limits.width) &&
         std::max({a.y, b.y, c.y, e.y}) + around >= float(limits.y) &&
         std::min({a.y, b.y, c.y, e.y}) - around <= float(limits.y + limits.height);
}

void Painter::Drawing::addMoving(uint64_t id,
                                 Ref<const Surface> from,
                                 const Affine& toPicture,
                                 const Rect& part,
                                 bool hardEdges,
                                 const RectInt& bounds,
                                 Pixel tint) {
  // The pixels themselves are not looked at: `id` stands for them and has to differ for different
  // content. The step holds on to the surface until forgetSteps().
  Fingerprint print;
  mix(print, toPicture);
  for (const float edge : {part.x, part.y, part.width, part.height}) print.add(edge);
  print.add(id);
  print.add(uint64_t(tint));
  movings.push_back(
      {std::move(from), toPicture, part.x, part.y, part.right(), part.bottom(), hardEdges, tint});
  add(Step::MovingStep, movings.size() - 1, bounds, print);
}

// An upright picture is drawn pixel by pixel from a sprite of its exact size, if there is one or
// one can still be made in this frame. Otherwise, and for what is turned or passing, the nearest
// larger level is scaled while drawing. So a picture is never missing while its sprite is being
// awaited.
void Painter::picture(const Picture& picture, Rect where, Color tint, bool isPassing) {
  Drawing& d = *m_drawing;
  const Pixel factor = premultiplied(tint, d.alpha);
  if (factor >> 24 == 0) return;
  const Affine& m = d.placement;
  if (!d.isNear(where, 2)) {
    // Further down in a list: it becomes ready when there is time.
    if (m.upright() && !isPassing) picture.sprite(where.width * m.a, where.height * m.d, d.pixelsToScale);
    return;
  }
  // Too small to be seen: what grows out of nothing begins so.
  const float wide = std::hypot(m.a, m.b) * where.width, high = std::hypot(m.c, m.d) * where.height;
  // Written as a negation, so that sizes which are not numbers end here as well.
  if (!(wide > 0.1f && high > 0.1f)) return;
  if (m.upright() && !isPassing) {
    const float width = where.width * m.a, height = where.height * m.d;
    const int toScale = d.pixelsToScale;
    const Ref<const Sprite> sprite = picture.sprite(width, height, d.pixelsToScale, d.isAhead);
    // When the count has dropped, something was scaled. If that has used up the time, no other
    // picture is scaled in this frame.
    if (d.pixelsToScale < toScale && !d.hasTime()) d.pixelsToScale = 0;
    if (sprite) {
      const Vector2 center = m.apply({where.x + where.width / 2, where.y + where.height / 2});
      const RectInt bounds{int(std::lround(center.x - width / 2)),
                           int(std::lround(center.y - height / 2)),
                           sprite->pixels().width(),
                           sprite->pixels().height()};
      Fingerprint print;
      mix(print, bounds);
      print.add(picture.id());
      print.add(uint64_t(factor));
      // Only a tint that changes nothing leaves an opaque sprite opaque. Without that, the step
      // gets no side and never hides what lies below.
      const bool opaque = factor == ~Pixel(0) && sprite->opaque();
      d.stills.push_back({std::move(sprite), bounds.x, bounds.y, factor});
      const auto inside = [](const RectInt&) { return Path::Side::Inside; };
      d.add(Step::StillStep, d.stills.size() - 1, bounds, print, opaque ? inside : SideOf(), true);
      return;
    }
  }
  // The smallest level that need not be stretched.
  const float shrink = std::min(float(picture.width()) / wide, float(picture.height()) / high);
  // Two levels for each halving. A picture of 400 shown at 100 shrinks by 4, which gives 2 * 2 =
  // 4. Shown at 150 it gives 2.83 and so level 2, which is still large enough. The small addition
  // keeps an exact power of two from falling to the level below by rounding.
  int level = std::clamp(int(2 * std::log2(std::max(shrink, 1.f)) + 0.01f), 0, Picture::Levels - 1);
  if (isPassing) level = picture.nearestLevel(level);
  const Ref<const Surface>& from = picture.level(level);
  const auto margin = float(picture.margin(level));
  const float w = float(from->width()) - 2 * margin, h = float(from->height()) - 2 * margin;
  // To be read from the right: from the surface back to where the picture was placed, then to its
  // corner, to the pixels of the level and past the margin.
  const Affine toPicture = Affine::move(margin, margin) * Affine::scale(w / where.width, h / where.height) *
                           Affine::move(-where.x, -where.y) * m.inverse();
  // Half a pixel around what can be seen belongs to it, so that the edges are soft; filters reach a little
  // further.
  const Rect& content = picture.content();
  // Stays half a pixel within the surface, at the centre of its outermost pixels.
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
  // The level is part of the id, so a change from one level to another has the tiles drawn again.
  d.addMoving(picture.id() << 8 | uint64_t(level), from, toPicture, part, false, bounds, factor);
}

// Cuts the picture into nine parts. The corners keep their proportions, and the edges and the
// middle are stretched. The border counts left, top, right and bottom in pixels of the picture.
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
    // Puts the edges on whole pixels of the surface. Neighbouring parts take the same number for
    // their common edge, so no gap opens between them.
    for (float& x : toX) x = (std::round(x * m.a + m.tx) - m.tx) / m.a;
    for (float& y : toY) y = (std::round(y * m.d + m.ty) - m.ty) / m.d;
  }
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const Rect from{
          fromX[column], fromY[row], fromX[column + 1] - fromX[column], fromY[row + 1] - fromY[row]};
      const Rect to{toX[column], toY[row], toX[column + 1] - toX[column], toY[row + 1] - toY[row]};
      // Parts without size are left out, also because the scale below divides by their size.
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

// Finds a mask for each glyph, made for this size on the surface, and puts all of them into a
// single step. When the placement is turned or stretched unevenly, the masks are laid out upright
// in a system of their own, and `toMask` leads there from the surface.
void Painter::text(std::span<const PlacedGlyph> glyphs, const GlyphLook& look) {
  Drawing& d = *m_drawing;
  const Pixel color = premultiplied(look.color, d.alpha);
  const Affine& m = d.placement;
  const float scale = m.scaling();
  if (color >> 24 == 0 || look.size * scale < 0.5f) return;
  Rect pens{INFINITY, INFINITY, 0, 0};
  Vector2 farthest{-INFINITY, -INFINITY};
  for (const PlacedGlyph& glyph : glyphs) {
    pens.x = std::min(pens.x, glyph.at.x);
    pens.y = std::min(pens.y, glyph.at.y);
    farthest = {std::max(farthest.x, glyph.at.x), std::max(farthest.y, glyph.at.y)};
  }
  pens.width = farthest.x - pens.x;
  pens.height = farthest.y - pens.y;
  // No glyph reaches further from its pen.
  if (glyphs.empty() || !d.isNear(pens, (3 * look.size + look.outline + look.blur) * scale)) return;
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
    // A glyph without a picture, such as a space, needs neither a place nor a part in the print.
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
  // The glyphs of a text lie next to each other in the common array, so its first index and the
  // count describe them.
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
  // A slow one takes a step only now and then.
  constexpr int pause = 4;
  // Each movement starts the count anew, and end() takes one off in each frame. In the third frame
  // without movement it reaches 0, and all tiles become due.
  if (corner != std::exchange(d.lastCorner, corner) || stretch != std::exchange(d.lastStretch, stretch))
    d.moving = pause;
  const auto inside = [](const RectInt&) { return Path::Side::Inside; };
  d.add(Step::PlaneStep, d.scrolled.size() - 1, bounds, print, inside, true);
}

// Answers from what the tiles were at the last end() of this drawing. One that is partly clear or
// partly translucent counts as Across, and where there are no tiles the answer is Outside.
Path::Side Painter::Drawing::sideIn(const RectInt& area) {
  bool isClear = true, isOpaque = true;
  forTiles(area, [&](const Tile& tile) {
    isClear &= tile.isClear;
    isOpaque &= tile.isOpaque;
  });
  return isClear ? Path::Side::Outside : isOpaque ? Path::Side::Inside : Path::Side::Across;
}

// A list's plane, moved by whole pixels.
void Painter::Drawing::addList(Drawing& list) {
  // Only the shift of the placement is used, and it should be in whole pixels, as the bounds below
  // cut off the rest. What the list shows is not in this print: findDue() and end() add it through
  // mixPlane().
  const Vector2 corner{placement.tx, placement.ty};
  scrolled.push_back({&list, corner, 1});
  Fingerprint print;
  for (const float number : {corner.x, corner.y}) print.add(number);
  const auto side = [&list, part = scrolled.back()](const RectInt& area) {
    return list.sideIn(part.seenIn(area));
  };
  const RectInt bounds{
      list.window.x + int(corner.x), list.window.y + int(corner.y), list.window.width, list.window.height};
  add(Step::ListStep, scrolled.size() - 1, bounds, print, side, true);
}

// Shows another painter's surface as one picture, or passes it to addList() when it was not begun
// as a layer. The layer must have ended before this call, since the prints of its tiles are read
// at once.
void Painter::layer(const Painter& other) {
  Drawing& d = *m_drawing;
  Drawing& from = *other.m_drawing;
  if (!from.shownBy) return d.addList(from);
  const auto part = uint32_t(channel(d.alpha) + 0.5f);
  if (part == 0 || !from.plane) return;
  const Affine& m = d.placement;
  const Affine toLayer = Affine::move(-float(from.home.x), -float(from.home.y)) * m.inverse();
  const Rect all{
      float(from.window.x), float(from.window.y), float(from.window.width), float(from.window.height)};
  Fingerprint print;
  mix(print, m);
  print.add(&from);
  print.add(uint64_t(part));
  // Any change in the layer thus changes the whole step, and all tiles under it are looked at
  // again.
  for (const Tile& tile : from.tiles) print.add(tile.lastPrint);
  const auto side = [&from, toLayer](const RectInt& area) {
    // One more pixel on each side is mixed in.
    const Vector2 low = toLayer.apply({float(area.x), float(area.y)}),
                  high = toLayer.apply({float(area.x + area.width), float(area.y + area.height)});
    const int left = std::max(int(low.x) - 1, 0), top = std::max(int(low.y) - 1, 0);
    const int right = std::min(int(high.x) + 1, from.width - 1),
              bottom = std::min(int(high.y) + 1, from.height - 1);
    // At the rim the pixels mix with the nothing around the layer, so a tile there is not covered
    // even if all it shows is opaque.
    const bool isWithin =
        low.x >= 1 && low.y >= 1 && high.x < float(from.width) - 1 && high.y < float(from.height) - 1;
    const Path::Side drawn =
        from.sideIn({from.home.x + left, from.home.y + top, right + 1 - left, bottom + 1 - top});
    return drawn == Path::Side::Inside && !isWithin ? Path::Side::Across : drawn;
  };
  d.movings.push_back(
      {from.plane, toLayer, 0, 0, float(from.width), float(from.height), true, part * 0x01010101});
  d.add(Step::LayerStep, d.movings.size() - 1, Shape::rounded(m, all, 0).bounds(), print, side, part == 255);
}

// The pointer is kept until forgetSteps(), so it has to be given anew in each frame, and the layer
// must live until this painter has ended. Lists are left out.
void Painter::takeFrom(const Painter& layer) {
  if (layer.m_drawing->shownBy) m_drawing->layers.push_back(layer.m_drawing.get());
}

// Joins the tiles that the last end() has drawn into larger rectangles: first neighbours in a row
// into a strip, then strips of the same place and width with the area above. A block of two by two
// tiles becomes one area. This relies on `changed` being in the order of the tiles.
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

// Finishes the frame: finds the tiles that are due, gives them their steps, compares their prints
// and draws those that differ. Returns a rectangle around all that was drawn, which is empty when
// nothing was.
RectInt Painter::end() {
  Drawing& d = *m_drawing;
  d.changed.clear();
  ++d.frame;
  // What lay on a plane in motion gets the real thing.
  if (d.moving > 0 && --d.moving == 0) d.isAllDue = true;
  d.keepsScale = std::exchange(d.lastScale, d.placement.a) == d.placement.a;
  d.findDue();
  d.share();
  for (uint32_t i = 0; i < d.tiles.size(); ++i) {
    if (!d.isDue[i]) continue;
    Tile& tile = d.tiles[i];
    Fingerprint print, below;
    int fade = -1;
    // Steps that fade together are hashed from `below` on, and at their end the print from below
    // and the strength of the fade are added. So a change under a faded group still counts, even
    // when a step in the group covers the tile and begins its print anew.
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
      if (step.kind == Step::PlaneStep || step.kind == Step::ListStep)
        d.mixPlane(print, d.scrolled[step.index], intersection(step.bounds, tile.area));
      tile.prints.push_back(print.value);
    }
    endFade();
    // The same print means the same pixels. The exception is a tile over a plane that has come to
    // rest, which is drawn although its print is the same.
    if (print.value == tile.lastPrint && (!tile.isOverPlane || d.moving > 0)) continue;
    tile.lastPrint = print.value;
    d.changed.push_back(i);
  }
  // Tiles don't know of each other: where many have changed, all cores draw.
  constexpr size_t together = 16;
  // Each tile belongs to one part only, so no two threads write to the same one. With 40 changed
  // tiles there are three parts and the crew draws. With 32 there are two, and they are drawn
  // right here.
  const auto drawSome = [&](size_t part) {
    const size_t end = std::min((part + 1) * together, d.changed.size());
    for (size_t i = part * together; i < end; ++i) {
      if (i + 1 < end) d.fetchAhead(d.tiles[d.changed[i + 1]].area);
      Tile& tile = d.tiles[d.changed[i]];
      if (d.mayWait(tile)) {
        ++tile.waited;
        continue;
      }
      tile.waited = 0;
      tile.drawnAt = d.frame;
      if (!d.take(tile)) d.draw(tile);
    }
  };
  const size_t parts = (d.changed.size() + together - 1) / together;
  if (parts > 2) {
    Crew::shared().each(parts, drawSome);
  } else {
    for (size_t part = 0; part < parts; ++part) drawSome(part);
  }
  // Must come after the drawing, because mayWait() asks whether the tile was clear in the picture
  // that is still on the screen.
  for (size_t i = 0; i < d.tiles.size(); ++i) {
    if (!std::exchange(d.isDue[i], false)) continue;
    Tile& tile = d.tiles[i];
    tile.isClear = tile.steps.empty();
    tile.isOpaque = tile.covered;
    tile.steps.clear();
    tile.covered = false;
  }
  d.dueArea = {};
  RectInt drawn;
  // Tiles that wait leave the list, lose their print and are due again in the next frame, even if
  // no step changes until then. This has to follow the loop above, which clears the marks.
  std::erase_if(d.changed, [&](uint32_t i) {
    Tile& tile = d.tiles[i];
    if (tile.waited == 0) {
      drawn = united(drawn, tile.area);
      return false;
    }
    tile.lastPrint = 0;
    d.makeDue(tile.area);
    return true;
  });
  d.forgetSteps();
  return drawn;
}

// When a popup comes or goes, all tiles begin to change at once, and the first time takes the longest. What
// is in motion never waits, nor does the tile that a single thing moves into, and other painters want the
// whole of what they show. But a town that was covered for a while has changed in most places when it comes
// back, and there nobody sees a wave rest for some more frames. Where frames are long, each would be seen
// half changed, and so would a popup that the dark steps in front of for the next one, and a screen that
// fades. Where nothing has been drawn yet, there is nothing to be seen meanwhile. (A town at rest is drawn in
// every other frame only, and takes that for the length of one.)
bool Painter::Drawing::mayWait(const Tile& tile) const {
  const bool isTown = plane && background >> 24 == 255 && keepsScale;
  const int most = isTown ? 8 : 2;
  // Of 100 tiles, more than 40 must have changed on such a plane, and more than 50 elsewhere.
  const size_t many = isTown ? tiles.size() * 2 / 5 : tiles.size() / 2;
  const bool isFast = frameLength < std::chrono::milliseconds(isTown ? 50 : 25);
  // A tile waits only if it has something to show, was not drawn in the last frame, hasn't waited
  // too often and the 6 ms of the frame are used up. Threads ask this while others draw, so later
  // tiles are the likelier ones to wait.
  return isFast && !changesAtOnce && (isTown || !plane) && changed.size() > many && !tile.isClear &&
         tile.drawnAt > 0 && tile.drawnAt < frame - 1 && tile.waited < most && !budget->lasts();
}

// All arrays go together, because the steps hold indices into the others. The traces stay, as the
// next frame is compared with them.
void Painter::Drawing::forgetSteps() {
  masks.clear();
  fades.clear();
  steps.clear();
  fills.clear();
  paths.clear();
  shadows.clear();
  stills.clear();
  movings.clear();
  texts.clear();
  scrolled.clear();
  glyphs.clear();
  layers.clear();
}

// What the tiles of a plane show that lie there.
void Painter::Drawing::mixPlane(Fingerprint& print, const Scrolled& part, const RectInt& area) const {
  // The plane must have ended its frame before this is asked. A tile that waits there has the
  // print 0, and when it is drawn at last its new print makes the tiles that show it due again.
  part.plane->forTiles(part.seenIn(area), [&](const Tile& tile) { print.add(tile.lastPrint); });
}

}  // namespace engine

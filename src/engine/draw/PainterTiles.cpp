/*
 * Draws the tiles of a picture on the CPU and keeps copies of their pixels aside, so that a tile
 * need not be drawn from its first step in each frame. A tile lists its steps together with prints
 * of them; comparing these with the last frame's decides what is restored, drawn or mixed. The
 * steps to draw go through one loop, which opens and closes masks and hands each step, cut to the
 * tile, to the drawing of its kind. The copies lie in large pages that all threads share under one
 * mutex.
 */
#include <sys/mman.h>

#include <list>
#include <mutex>

#include "engine/LargePages.h"
#include "engine/draw/PainterDrawing.h"

namespace engine {

namespace {

constexpr size_t tileSize = size_t(tileWidth) * tileHeight;

// One large page, for many tiles.
struct Piece {
  static constexpr size_t bytes = 2 << 20, tiles = bytes / (tileSize * sizeof(Pixel));

  Piece() : pixels(static_cast<Pixel*>(allocateLargePages(bytes))) {
    // Pushed from last to first, so that free.back() lends the lowest addresses first.
    for (size_t i = tiles; i > 0; --i) free.push_back(pixels + (i - 1) * tileSize);
  }
  ~Piece() { freeLargePages(pixels, bytes); }
  bool has(const Pixel* tile) const { return tile >= pixels && tile < pixels + tiles * tileSize; }

  // A tile is free, returned or lent to an Aside. Nothing is lent when the first two add up to
  // all.
  bool isUnused() const { return free.size() + returned == tiles; }

  Pixel* const pixels;
  std::vector<Pixel*> free;
  // Tiles whose memory the system has back.
  size_t returned = 0;
  bool wasUnused = false;
};

// The list builds each Piece in place and does not move it. A copied Piece would free the same
// pages twice.
struct Pieces {
  std::mutex mutex;
  std::list<Piece> all;
};
// Tiles may outlast whatever is destroyed at the program's end.
Pieces& pieces() {
  static Pieces* const pieces = new Pieces();
  return *pieces;
}

}  // namespace

// Gives a tile, or the one already held. Its pixels are not cleared, so they must be written
// before they are read. The mutex guards the pieces but not m_pixels, so one Aside belongs to one
// thread at a time.
Pixel* Aside::fresh() {
  if (m_pixels) return m_pixels;
  auto& [mutex, all] = pieces();
  const std::lock_guard lock(mutex);
  auto piece = std::ranges::find_if(all, [](const Piece& piece) { return !piece.free.empty(); });
  if (piece == all.end()) piece = all.emplace(all.end());
  m_pixels = piece->free.back();
  piece->free.pop_back();
  return m_pixels;
}

void Aside::clear() {
  if (!m_pixels) return;
  auto& [mutex, all] = pieces();
  const std::lock_guard lock(mutex);
  // This finds a piece, since one with a lent tile is not unused and so is not erased.
  const auto piece = std::ranges::find_if(all, [this](const Piece& piece) { return piece.has(m_pixels); });
  piece->free.push_back(std::exchange(m_pixels, nullptr));
  // As much as the whole screen takes waits for the next popup that comes or goes: new memory takes time,
  // just when all of it is drawn.
  constexpr std::ptrdiff_t most = 4;
  // Returned tiles are not lent again, so their piece goes as soon as its last lent tile is back.
  // The count includes this piece: with four others unused it is the fifth, and 5 > 4 erases it.
  if (piece->isUnused() && (piece->returned > 0 || std::ranges::count_if(all, &Piece::isUnused) > most))
    all.erase(piece);
}

// Frees the pieces that two calls in a row find unused, then gives back the free tiles of those
// still partly in use.
void painting::returnFreeTiles() {
  auto& [mutex, all] = pieces();
  const std::lock_guard lock(mutex);
  all.remove_if(
      [](Piece& piece) { return std::exchange(piece.wasUnused, piece.isUnused()) && piece.isUnused(); });
  for (Piece& piece : all) {
    if (piece.free.size() < Piece::tiles / 8 || piece.isUnused()) continue;
    madvise(piece.pixels, Piece::bytes, MADV_NOHUGEPAGE);  // else the system may fill the gaps again
    // madvise works on whole pages, so a tile has to begin on a page and fill whole ones, or its
    // neighbour would lose pixels too.
    for (Pixel* tile : piece.free) madvise(tile, tileSize * sizeof(Pixel), MADV_DONTNEED);
    // Off the free list, fresh() cannot lend them. Counted here, they still let isUnused() come
    // out right.
    piece.returned += piece.free.size();
    piece.free.clear();
  }
}

// Rows lie tileWidth apart in the buffer even if the area is narrower. What is right of a narrow
// area stays as it was.
void Painter::Drawing::keep(const RectInt& area, Pixel* pixels) const {
  for (int y = 0; y < area.height; ++y)
    std::copy_n(at(area.x, area.y + y), area.width, pixels + y * tileWidth);
}

// For a tile whose lowest step is a plane that covers it: what lies above is drawn once by itself,
// then blended over the plane in each frame. Where this does not apply it returns false before any
// pixel is touched, and the caller goes on in the usual way.
bool Painter::Drawing::drawOverPlane(Tile& tile) const {
  const size_t count = tile.steps.size();
  const auto stepAt = [&](size_t i) -> const Step& { return steps[tile.steps[i].index]; };
  if (moving == 0 || count < 2 || stepAt(0).kind != Step::PlaneStep || !tile.steps[0].covers) return false;
  // A veil over all of it may change with each step.
  const auto isVeil = [&](const Step& step) {
    return step.kind == Step::FillStep && step.fade < 0 && isInside(tile.area, step.bounds);
  };
  // Veils right above the plane are drawn again with it. With a plane, a veil and three more
  // steps, first becomes 2 and the last three are kept.
  size_t first = 1;
  while (first < count && isVeil(stepAt(first))) ++first;
  if (count - first < 2) return false;
  Fingerprint print;
  for (size_t i = first; i < count; ++i) {
    const Step& step = stepAt(i);
    if (step.fade >= 0) return false;
    print.add(step.print);
    if (tile.steps[i].clipped) print.add(step.clipPrint);
  }
  // The new print is stored even when it differs, so the steps above must be the same twice in a
  // row before they are kept. On a difference the caller clears tile.above, so no copy outlives
  // its print.
  if (print.value != std::exchange(tile.abovePrint, print.value)) return false;

  const RectInt& area = tile.area;
  if (tile.above.empty()) {
    // The surface itself serves as the sheet to draw on. Step 0 covers the tile and overwrites
    // this again below.
    for (int y = 0; y < area.height; ++y) std::fill_n(at(area.x, area.y + y), area.width, 0);
    draw(tile, first, count);
    keep(area, tile.above.fresh());
  }
  draw(tile, 0, first);
  for (int y = 0; y < area.height; ++y)
    pixels::blendRow(at(area.x, area.y + y), tile.above.row(y), area.width);
  return true;
}

// Tries the cheap ways first: a blend over the plane, the whole as it was put aside, what is still
// on the surface, what was kept under. Only then does it begin at step 0. It may go on from the
// surface's old pixels, so nothing else may write into the tile between frames.
void Painter::Drawing::draw(Tile& tile) const {
  tile.isOverPlane = drawOverPlane(tile);
  if (tile.isOverPlane) {
    // Whatever comes next begins anew.
    tile.lastPrints.clear();
    tile.forgetUnder();
    tile.whole.clear();
    tile.isFading = false;
    return;
  }
  tile.above.clear();
  // prints[i] has to stand for all steps from 0 to i, as one equal print is taken to mean that
  // everything up to there is unchanged. How far a fade has come must not be part of it, or a
  // running fade would look like a change.
  const std::vector<uint64_t>&prints = tile.prints, &lastPrints = tile.lastPrints;
  const size_t count = tile.steps.size();
  const RectInt& area = tile.area;
  const bool isFading =
      std::ranges::any_of(tile.steps, [this](TileStep step) { return steps[step.index].fade >= 0; });
  if (tile.covered && !isFading && !tile.whole.empty() && !lastPrints.empty() &&
      prints.back() == lastPrints.back()) {
    // It has come, and looks as it was put aside.
    for (int y = 0; y < area.height; ++y) std::copy_n(tile.whole.row(y), area.width, at(area.x, area.y + y));
    tile.whole.clear();
    tile.forgetUnder();
    tile.isFading = false;
    std::swap(tile.prints, tile.lastPrints);
    return;
  }
  // Beyond the end this gives -1, also for count - 1 when count is 0, as the index then wraps to
  // the largest size_t.
  const auto fadeOf = [&](size_t i) { return i < count ? steps[tile.steps[i].index].fade : -1; };
  const auto maskOf = [&](size_t i) { return i < count ? steps[tile.steps[i].index].mask : -1; };
  const auto clear = [&] {
    if (tile.covered) return;
    for (int y = 0; y < area.height; ++y) std::fill_n(at(area.x, area.y + y), area.width, background);
  };
  const auto mix = [&](const Pixel* other, uint32_t part) {
    for (int y = 0; y < area.height; ++y)
      pixels::mix(at(area.x, area.y + y), other + y * tileWidth, part, area.width);
  };

  // What fades without a change is drawn once, and then only mixed with what lies under it.
  const int last = fadeOf(count - 1);
  const bool wasFading = std::exchange(tile.isFading, last >= 0);
  // From end on lies the last run of steps with one common fade, to be taken from tile.whole. If a
  // step beneath it fades too, this cannot be used. Fades of -1, -1, 2, 2 give end 2; fades of 1,
  // -1, 2, 2 put it back to 4, which means no such run.
  size_t end = count;
  if (last >= 0 && !lastPrints.empty() && prints.back() == lastPrints.back()) {
    while (end > 0 && fadeOf(end - 1) == last) --end;
    for (size_t i = 0; i < end; ++i) {
      if (fadeOf(i) >= 0) end = count;
    }
  }
  if (end == count) {
    tile.whole.clear();
  } else if (tile.whole.empty()) {
    // In the frame before it began it was on the screen.
    if (wasFading) {
      // The surface holds a mix now, so the whole is drawn again at full strength, beginning at
      // the topmost step that hides all beneath it.
      size_t first = count - 1;
      while (first > 0 && !tile.steps[first].covers) --first;
      if (first == 0) clear();
      draw(tile, first, count);
    }
    keep(area, tile.whole.fresh());
  }

  // Counts the unchanged steps from the bottom, then goes back to where drawing may be cut. Each
  // call that draws steps closes its masks at the end, so a cut inside a mask would put its soft
  // edges back twice.
  size_t same = 0;
  while (same < end && same < lastPrints.size() && prints[same] == lastPrints[same]) ++same;
  // Not in the middle of what one mask clips, nor of what fades.
  while (same > 0 && (fadeOf(same - 1) >= 0 || (maskOf(same) != -1 && maskOf(same - 1) != -1))) --same;
  const auto keepUnder = [&] {
    tile.kept = same;
    tile.keptPrint = prints[same - 1];
    keep(area, tile.under.fresh());
  };
  // The copy is of use only if the steps in it are unchanged and none of them belongs to the part
  // taken from tile.whole.
  const bool isKept = tile.kept > 0 && tile.kept <= end && prints[tile.kept - 1] == tile.keptPrint &&
                      fadeOf(tile.kept - 1) < 0;
  size_t from = isKept ? tile.kept : 0;
  // All that the last frame drew is the beginning of this one, so the surface already holds it. If
  // four steps were there and a fifth came, same is 4 and only the fifth is drawn. After a fade
  // the pixels are a mix and no such beginning.
  if (same > 0 && same == lastPrints.size() && !wasFading) {
    // Something came onto what is there.
    if (same > 1 && same < count && from != same) keepUnder();
    from = same;
  } else if (isKept) {
    for (int y = 0; y < area.height; ++y) std::copy_n(tile.under.row(y), area.width, at(area.x, area.y + y));
  } else {
    clear();
  }
  // With from 0 and same 1 a copy would spare a single step, so none is made.
  const bool keeps = same > from + 1 && same < count;
  thread_local Pixel below[tileSize];
  // Each run of equal fade is drawn at full strength, then what was below is mixed back in: for a
  // fade of 64, with 191 of 255. A run also ends at same, so that keepUnder() finds exactly the
  // first same steps on the surface.
  while (from < end) {
    const int fade = fadeOf(from);
    size_t next = from + 1;
    while (next < end && fadeOf(next) == fade && next != same) ++next;
    if (fade >= 0) keep(area, below);
    draw(tile, from, next);
    // In a fade's first frame the whole stands here unmixed. Kept now, it need not be drawn again
    // while the fade goes on.
    if (fade >= 0 && next == count && !wasFading) keep(area, tile.whole.fresh());
    if (fade >= 0) mix(below, 255 - fades[size_t(fade)]);
    if (next == same && keeps) keepUnder();
    from = next;
  }
  if (end < count) mix(tile.whole.row(0), fades[size_t(last)]);
  // Nothing lies on it any more, or something else is there now.
  if (tile.kept >= count || (tile.kept > 0 && prints[tile.kept - 1] != tile.keptPrint)) tile.forgetUnder();
  // The swap also leaves the old vector to be filled again without a new allocation.
  std::swap(tile.prints, tile.lastPrints);
}

// Copies the tile from a layer that already shows the same there. Without such a layer it returns
// false and has changed nothing, so the tile still has to be drawn.
bool Painter::Drawing::take(Tile& tile) const {
  if (!tile.covered) return false;
  for (const Drawing* layer : layers) {
    if (!isInside(tile.area, layer->window)) continue;
    // One index serves for the whole area only if the layer's tiles, counted from its home, have
    // the same borders as this one.
    const size_t column = size_t(tile.area.x - layer->home.x) / tileWidth,
                 row = size_t(tile.area.y - layer->home.y) / tileHeight;
    if (layer->tiles[row * size_t(layer->columns) + column].lastPrint != tile.lastPrint) continue;
    for (int y = tile.area.y; y < tile.area.y + tile.area.height; ++y)
      std::copy_n(layer->at(tile.area.x, y), tile.area.width, at(tile.area.x, y));
    tile.forgetUnder();
    tile.whole.clear();
    tile.above.clear();
    tile.isFading = tile.isOverPlane = false;
    std::swap(tile.prints, tile.lastPrints);
    return true;
  }
  return false;
}

// Draws the steps from `from` up to, but not including, `to`, and ignores their fades, which the
// caller mixes in. The last changeMask() leaves open empty, and the next call on this thread
// relies on that.
void Painter::Drawing::draw(const Tile& tile, size_t from, size_t to) const {
  thread_local std::vector<int> open;
  thread_local Saved saved;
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
      case Step::LayerStep:
        // drawUpright() refuses before it writes anything, so the general way can still draw all
        // of it.
        if (!drawUpright(movings[step.index], area, tile.steps[i].covers)) draw(movings[step.index], area);
        break;
      case Step::TextStep:
        draw(texts[step.index], area);
        break;
      case Step::PlaneStep:
        draw(scrolled[step.index], area);
        break;
      case Step::ListStep:
        drawList(scrolled[step.index], area);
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
    const Stencil& closing = masks[size_t(open.back())];
    open.pop_back();
    // Such a mask is neither saved nor put back, yet it keeps its place in open, so that saved
    // stays numbered by depth.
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
  // The push comes after the body, even after a continue. Here open.size() is therefore the new
  // mask's depth, the number the closing loop reads after its pop_back().
  for (; open.size() < wanted.size(); open.push_back(wanted[open.size()])) {
    if (masks[size_t(wanted[open.size()])].leavesAlone(area)) continue;
    while (saved.size() <= open.size()) saved.emplace_back(tileSize);
    keep(area, saved[open.size()].data());
  }
}

namespace {

// The colours of a tile's rows. All tiles beside it want the same of what is large.
class ShadedRows {
 public:
  // Rows are used again where x differs by a multiple of 4: 64 and 128 both give 0. This needs the
  // shades to depend on x through x & 3 alone. The result holds until the next call on this
  // object.
  const pixels::Four* of(const Shades& shades, const RectInt& area) {
    const Vector2Int place{area.x & 3, area.y};
    if (shades == m_shades && place == m_place && area.height <= m_count) return m_rows;
    m_shades = shades;
    m_place = place;
    m_count = area.height;
    for (int y = 0; y < area.height; ++y) m_rows[y] = shades.at(area.x, area.y + y);
    return m_rows;
  }

 private:
  Shades m_shades{};
  Vector2Int m_place;
  int m_count = 0;
  pixels::Four m_rows[tileHeight];
};

}  // namespace

void Painter::Drawing::draw(const Fill& fill, const RectInt& area) const {
  // Of what is large, most tiles lie wholly inside or in the middle of a border.
  if (fill.shape.misses(area)) return;
  // If the shape covers the area, solid stays at the full width and cover, which is then unset, is
  // not read.
  const bool isWhole = fill.shape.covers(area);
  thread_local ShadedRows shaded;
  const pixels::Four* const colors = shaded.of(fill.shades, area);
  uint8_t cover[tileWidth];
  Shape::Solid solid{0, area.width};
  for (int y = area.y; y < area.y + area.height; ++y) {
    if (!isWhole && (y == area.y || !fill.shape.isLikeRowAbove(y)))
      solid = fill.shape.cover(area.x, y, area.width, cover);
    // Between from and to the shape covers fully. With {3, 60} in a width of 64, only the first 3
    // and the last 4 pixels are blended by their cover.
    const auto [from, to] = solid;
    const pixels::Four color = colors[y - area.y];
    Pixel* row = at(area.x, y);
    if (from > 0) pixels::blendCovered(row, cover, color, from);
    pixels::blendColor(row + from, color, to - from);
    if (to < area.width) pixels::blendCovered(row + to, cover + to, color, area.width - to);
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
    // The ends keep their shape and the middle is stretched. For a mask of 21 and a shadow of 100,
    // middle is 10: place 5 stays 5, place 50 gives max(-29, 10) = 10, and place 95 gives 16.
    const int middle = maskSize / 2;
    return at <= middle ? at : std::max(at - size + maskSize, middle);
  };
  const int x = area.x - shadow.where.x, middle = mask.width / 2;
  // Before left the mask's near part is copied, from right on its far part, and between them the
  // middle repeats. With the same sizes, 36 pixels that begin 64 into the shadow have left 0 and
  // right 89 - 64 = 25; the last 11 are read from mask column 10 on.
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

// How many rows before they are needed a picture's are fetched from memory, and how many pixels come at once.
static constexpr int rowsAhead = 4, fetchedAtOnce = 64 / sizeof(Pixel);

void Painter::Drawing::draw(const Still& still, const RectInt& area) const {
  const Surface& from = still.sprite->pixels();
  for (int y = area.y; y < area.y + area.height; ++y) {
    const Pixel* const next = from.row(y - still.y + rowsAhead) + area.x - still.x;
    // A prefetch is a hint and does not fault, so the last rows need no check.
    for (int x = 0; x < area.width; x += fetchedAtOnce) __builtin_prefetch(next + x);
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
  // For start -1.5, step 0.5 and [0, 10), a is 3 and b is 23, so 0 to 16 becomes 3 to 16. The
  // clamp comes before the conversion, as a tiny step can give numbers no int holds.
  const double a = (low - start) / step, b = (high - start) / step;
  const double first = std::ceil(std::clamp(std::min(a, b), double(from), double(to)));
  const double last = std::ceil(std::clamp(std::max(a, b), double(from), double(to)));
  from = int(first);
  to = std::max(int(last), from);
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
  // Places are in 1/65536 of a pixel, less the half that lies before a pixel's centre. For 0 to 16
  // with hard edges they run from 0 to 15 * 65536 - 1 and mix columns 0 to 15. Without, they begin
  // at -32768, in column -1, and reach column 16, so the picture needs a margin of one pixel.
  const auto lowU = int32_t((moving.left + edge - 0.5) * one),
             lowV = int32_t((moving.top + edge - 0.5) * one);
  // With hard edges and a picture one pixel wide the upper limit would fall below the lower one.
  const int32_t highU = std::max(int32_t((moving.right - edge - 0.5) * one) - 1, lowU);
  const int32_t highV = std::max(int32_t((moving.bottom - edge - 0.5) * one) - 1, lowV);
  const auto stepU = int32_t(std::lround(m.a * one)), stepV = int32_t(std::lround(m.b * one));
  const Pixel* source = from.row(0);
  const int width = from.width();
  Pixel line[tileWidth];
  pixels::MixedRow mixed;
  for (int y = area.y; y < area.y + area.height; ++y) {
    const double u = double(m.a) * (area.x + 0.5) + double(m.c) * (y + 0.5) + m.tx;
    const double v = double(m.b) * (area.x + 0.5) + double(m.d) * (y + 0.5) + m.ty;
    int first = 0, last = area.width;
    limit(u, m.a, moving.left, moving.right, first, last);
    limit(v, m.b, moving.top, moving.bottom, first, last);
    if (first >= last) continue;
    const auto atU = int32_t((u + double(m.a) * first - 0.5) * one),
               atV = int32_t((v + double(m.b) * first - 0.5) * one);
    const int count = last - first;
    const Pixel* const next = source + ((atV + int32_t(float(rowsAhead) * m.d * 65536)) >> 16) * width +
                              ((atU + int32_t(float(rowsAhead) * m.c * 65536)) >> 16);
    for (int x = 0; x < count; x += fetchedAtOnce)
      __builtin_prefetch(next + ((stepV * x) >> 16) * width + ((stepU * x) >> 16));
    const auto keptU = [&](int i) { return within(atU + stepU * i, lowU, highU); };
    const auto keptV = [&](int i) { return within(atV + stepV * i, lowV, highV); };
    // Upright, all of a row lies between the same two.
    const int left = std::min(keptU(0), keptU(count - 1)) >> 16,
              right = (std::max(keptU(0), keptU(count - 1)) >> 16) + 1;
    // If v does not change along the row, its two picture rows are mixed once, and then only
    // neighbouring columns remain to be mixed.
    const bool isMixed = stepV == 0 && right - left < pixels::MixedRow::most;
    if (isMixed) {
      const Pixel* upper = source + (keptV(0) >> 16) * width + left;
      mixed.mix(upper, upper + width, keptV(0) >> 8 & 255, right - left + 1);
    }
    const auto fetch = [&](int from, int to, int32_t alongU, int32_t alongV) {
      if (isMixed) {
        // The mixed row begins at column left, so places in it are counted from there.
        mixed.choose(keptU(from) - (left << 16), alongU, to - from);
        mixed.fetch(line + from);
      } else {
        pixels::fetch(line + from, source, width, {keptU(from), keptV(from)}, {alongU, alongV}, to - from);
      }
    };
    // The way through the picture is straight: between its first and its last place inside, all of it is.
    const auto isInside = [&](int i) { return keptU(i) == atU + stepU * i && keptV(i) == atV + stepV * i; };
    int from = 0, to = count;
    // Places that the limits moved are fetched one by one, without a step. What remains goes in
    // one call with the true steps.
    for (; from < to && !isInside(from); ++from) fetch(from, from + 1, 0, 0);
    for (; to > from && !isInside(to - 1); --to) fetch(to - 1, to, 0, 0);
    fetch(from, to, stepU, stepV);
    Pixel* row = at(area.x + first, y);
    if (moving.tint == ~Pixel(0)) {
      pixels::blendRow(row, line, count);
    } else {
      pixels::blendTinted(row, line, moving.tint, count);
    }
  }
}

// Of most tiles, all rows want the same columns, and none at the picture's edge.
bool Painter::Drawing::drawUpright(const Moving& moving, const RectInt& area, bool covers) const {
  const Affine& m = moving.toPicture;
  // False leaves the work to the general way. True also stands for a picture that does not reach
  // this area.
  if (m.b != 0 || m.c != 0 || m.a <= 0 || m.d <= 0) return false;
  const double one = 65536, edge = moving.hardEdges ? 0.5 : 0;
  const double u = double(m.a) * (area.x + 0.5) + m.tx;
  int first = 0, last = area.width;
  limit(u, m.a, moving.left, moving.right, first, last);
  if (first >= last) return true;
  const int count = last - first;
  const auto stepU = int32_t(std::lround(m.a * one)), atU = int32_t((u + double(m.a) * first - 0.5) * one);
  const auto lowU = int32_t((moving.left + edge - 0.5) * one);
  const int32_t highU = std::max(int32_t((moving.right - edge - 0.5) * one) - 1, lowU);
  const int32_t endU = atU + stepU * (count - 1);
  // The last place needs its right neighbour too. From 2.25, 64 pixels with a step of 0.5 end at
  // 33.75 and need columns 2 to 34: 33 + 2 - 2 = 33.
  const int left = atU >> 16, columns = (endU >> 16) + 2 - left;
  if (atU < lowU || endU > highU || columns > pixels::MixedRow::most) return false;
  const auto lowV = int32_t((moving.top + edge - 0.5) * one);
  const int32_t highV = std::max(int32_t((moving.bottom - edge - 0.5) * one) - 1, lowV);
  const int width = moving.from->width();
  const Pixel* const source = moving.from->row(0) + left;
  Pixel line[tileWidth];
  pixels::MixedRow mixed;
  // Without turning, the columns and their weights are the same for each row, so they are chosen
  // once.
  mixed.choose(atU - (left << 16), stepU, count);
  for (int y = area.y; y < area.y + area.height; ++y) {
    const double v = double(m.d) * (y + 0.5) + m.ty;
    if (v < moving.top || v >= moving.bottom) continue;
    const int32_t atV = within(int32_t((v - 0.5) * one), lowV, highV);
    const Pixel* const upper = source + (atV >> 16) * width;
    const Pixel* const next = upper + rowsAhead * width;
    for (int x = 0; x < columns; x += fetchedAtOnce) __builtin_prefetch(next + x);
    mixed.mix(upper, upper + width, atV >> 8 & 255, columns);
    Pixel* const row = at(area.x + first, y);
    // Neither blending nor the tint is applied here, so covers may be set only for an opaque
    // picture without a tint.
    if (covers) {
      mixed.fetch(row);
      continue;
    }
    mixed.fetch(line);
    if (moving.tint == ~Pixel(0)) {
      pixels::blendRow(row, line, count);
    } else {
      pixels::blendTinted(row, line, moving.tint, count);
    }
  }
  return true;
}

// The part of the plane needed for the area, with the neighbours to mix when stretched. For a
// stretch of 2, corner 0 and 64 pixels from 0, the ends are floor(-0.25) = -1 and floor(31.25) =
// 31, so it is 34 wide.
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
    // A row is cut at the edge because its pixels go on elsewhere in memory: with the edge at 100,
    // 64 pixels from 90 on come as 10 and 54. There is one cut, so a row may pass the edge only
    // once.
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
  // Room for the neighbours that seenIn() adds, enough as long as the stretch is not below 1.
  constexpr int room = tileWidth + 2;
  Pixel pixels[room * (tileHeight + 2)];
  for (int y = 0; y < seen.height; ++y) copyRow(seen.y + y, pixels + y * room);
  const float one = 65536;
  const auto step = int32_t(one / part.stretch);
  const auto start = [&](int place, float zero, int from) {
    return int32_t(((float(place) + 0.5f - zero) / part.stretch - 0.5f - float(from)) * one);
  };
  pixels::MixedRow mixed;
  // Places count from the buffer's first column: in the example at seenIn() the first is 0.75, or
  // 49152. The max keeps rounding from giving a place before the buffer.
  mixed.choose(std::max(start(area.x, part.corner.x, seen.x), 0), step, area.width);
  int32_t v = std::max(start(area.y, part.corner.y, seen.y), 0);
  for (int y = area.y; y < area.y + area.height; ++y, v += step) {
    const Pixel* upper = pixels + (v >> 16) * room;
    mixed.mix(upper, upper + room, v >> 8 & 255, seen.width);
    mixed.fetch(at(area.x, y));
  }
}

// Unlike a plane, a list is blended over what is there. Its pixels are taken one to one, so the
// stretch has to be 1; otherwise seen would not be as wide as the area.
void Painter::Drawing::drawList(const Scrolled& part, const RectInt& area) const {
  const Drawing& plane = *part.plane;
  const RectInt seen = part.seenIn(area);
  const int edge = plane.home.x + plane.width, end = seen.x + seen.width;
  for (int y = 0; y < area.height; ++y) {
    Pixel* to = at(area.x, area.y + y);
    for (int x = seen.x; x < end;) {
      const int count = (x < edge ? std::min(end, edge) : end) - x;
      pixels::blendRow(to, plane.at(x, seen.y + y), count);
      to += count;
      x += count;
    }
  }
}

// Neighbours may overlap, most of all their outlines and shadows: where they do, the fuller one counts.
void Painter::Drawing::draw(const Text& text, const RectInt& area) const {
  // The glyphs are gathered into one cover and coloured once. Where 100 and 180 overlap, 180
  // remains; blending them in turn would come to about 209.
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
  // The pixel's centre is carried into the mask, and the half taken off makes whole numbers fall
  // on the centres of mask pixels.
  const Vector2 start = m.apply({float(row.x) + 0.5f, float(row.y) + 0.5f}) -
                        Vector2{float(glyph.x) + 0.5f, float(glyph.y) + 0.5f};
  int from = 0, to = row.width;
  limit(start.x, m.a, 0, mask.width - 1, from, to);
  limit(start.y, m.b, 0, mask.height - 1, from, to);
  // In 1/65536 of a pixel, and mixed in 1/256.
  const float one = 65536;
  // Each place is mixed with the pixels to its right and below, so it must stop short of the last
  // ones. For a width of 10, last is 589823, which lies in column 8, and upper[1] is column 9.
  const int32_t last = ((mask.width - 1) << 16) - 1, lowest = ((mask.height - 1) << 16) - 1;
  for (int x = from; x < to; ++x) {
    const int32_t u = within(int32_t((start.x + float(x) * m.a) * one), 0, last),
                  v = within(int32_t((start.y + float(x) * m.b) * one), 0, lowest);
    const uint8_t* upper = &mask.cover[size_t(v >> 16) * size_t(mask.width) + size_t(u >> 16)];
    const uint8_t* lower = upper + mask.width;
    const int right = u >> 8 & 255, down = v >> 8 & 255;
    const int above = upper[0] * (256 - right) + upper[1] * right,
              below = lower[0] * (256 - right) + lower[1] * right;
    // The weights add up to 256 each way, so the sum is 65536 times the cover. Adding 32768 rounds
    // it, and four covers of 255 give 255 again.
    cover[x] = std::max(cover[x], uint8_t((above * (256 - down) + below * down + 32768) >> 16));
  }
}

}  // namespace engine

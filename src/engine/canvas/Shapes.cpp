/*
 * Reads a drawing from a JSON list of shapes and paints it. The constructor turns each entry into
 * a `Shape` through `Reader` and measures them all; `draw()` then either paints the shapes one by
 * one or shows pictures of them, kept in `m_views` for a few scales and cut into upright strips.
 * `viewFor()` makes that choice and spreads the cutting over several frames when time is short.
 * The views and the clock that tells their age change even in const methods, and all who share a
 * drawing through `load()` share them too.
 */
#include "engine/canvas/Shapes.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>
#include <numbers>
#include <optional>
#include <stdexcept>
#include <unordered_map>

#include "engine/Files.h"
#include "engine/canvas/Theme.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"

namespace engine {

using Json = nlohmann::json;

// A new kind needs a name in the reader's table and a case in `read()`, and cases in `draw()` and
// `bounds()` unless the common end of those suits it.
enum class Kind : uint8_t { Poly, Curve, Oval, Box, Line, Arc, Soft, Picture, Text, Drawing };

// One type serves all kinds; which fields count depends on `kind`, and the rest keep their
// defaults.
struct Shapes::Shape {
  Kind kind = Kind::Poly;
  // What the box, the ring's middle or the line's ends are.
  Rect where;
  // A corner's radius, a line's width, how far a shadow reaches.
  float radius = 0, width = 0, blur = 0;
  // For arcs alone, and handed to the painter as they were read, without the conversion from
  // degrees that turned pictures and drawings get.
  float from = 0, turns = 0;
  // Shadows and pictures use only its `top`; for a picture that is white with the picture's alpha.
  Paint paint = Color();
  std::vector<Vector2> points;
  // Where pictures, texts and other drawings stand.
  Affine place;
  // At most one of these three is set, and `draw()` goes by which one it is.
  Ref<Picture> picture;
  Ref<Shapes> inner;
  std::unique_ptr<TextBlock> text;

  void draw(Painter& painter) const;
  Rect bounds() const;
};

void Shapes::Shape::draw(Painter& painter) const {
  const Affine outer = painter.placement();
  switch (kind) {
    case Kind::Poly:
      return painter.polygon(points, paint, radius);
    case Kind::Curve:
      return painter.curve(points, paint);
    case Kind::Oval:
      // With a corner radius of half its side a square is a circle.
      if (where.width == where.height) return painter.fill(where, paint, where.width / 2);
      return painter.oval(where, paint);
    case Kind::Box:
      return painter.fill(where, paint, radius);
    case Kind::Line:
      return painter.line(points[0], points[1], width, paint);
    case Kind::Arc:
      return painter.arc({where.x, where.y}, radius, width, from, turns, paint);
    case Kind::Soft:
      return painter.shadow(where, radius, blur, paint.top);
    case Kind::Picture:
    case Kind::Drawing:
    case Kind::Text:
      break;
  }
  // `place` works first and the painter's own placement after it, so the shape moves along with
  // the whole drawing.
  painter.setPlacement(outer * place, painter.alpha());
  if (picture) painter.picture(*picture, where, paint.top);
  if (inner) inner->draw(painter);
  if (text) text->draw(painter, {where.x, where.y}, where.width, TextBlock::Align::Center);
  // The next shape is drawn with the same painter and must not inherit this one's place.
  painter.setPlacement(outer, painter.alpha());
}

namespace {

// Needs at least one point. Points (0, 0) and (10, 4) with a margin of 2 give a rectangle from
// (-2, -2), 14 wide and 8 high.
Rect around(const std::vector<Vector2>& points, float margin) {
  Vector2 low = points.front(), high = low;
  for (const Vector2 p : points) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  }
  return {low.x - margin, low.y - margin, high.x - low.x + 2 * margin, high.y - low.y + 2 * margin};
}

// All four corners are needed, since a turned rectangle reaches further: a square of 10 turned by
// 45 degrees takes up about 14.1 each way.
Rect placed(const Affine& place, const Rect& r) {
  return around({place.apply({r.x, r.y}),
                 place.apply({r.right(), r.y}),
                 place.apply({r.x, r.bottom()}),
                 place.apply({r.right(), r.bottom()})},
                0);
}

}  // namespace

Rect Shapes::Shape::bounds() const {
  switch (kind) {
    case Kind::Poly:
      return around(points, 0);
    case Kind::Curve: {
      // It swings out between its points, by less than a quarter of the way from one to the next.
      float longest = 0;
      // The curve is closed, so the last point is measured to the first as well. For (0, 0), (8,
      // 0), (8, 6) the ways are 8, 6 and 10, and the margin is 2.5.
      for (size_t i = 0; i < points.size(); ++i) {
        const Vector2 way = points[(i + 1) % points.size()] - points[i];
        longest = std::max(longest, std::hypot(way.x, way.y));
      }
      return around(points, longest / 4);
    }
    case Kind::Line:
      return around(points, width / 2);
    case Kind::Arc:
      // The whole ring, even if the arc covers only a part of it.
      return around({{where.x, where.y}}, radius + width / 2);
    case Kind::Soft:
      return around({{where.x, where.y}, {where.right(), where.bottom()}}, blur);
    case Kind::Picture:
    case Kind::Text:
      return placed(place, where);
    case Kind::Drawing:
      return placed(place, inner->bounds());
    case Kind::Oval:
    case Kind::Box:
      break;
  }
  return where;
}

// Takes the entries of one shape from left to right. Each call of `next()` moves on by one, so the
// order of the calls in `read()` is the file format, and swapping two of them breaks existing
// drawings. It keeps references only, and must not outlive what it was given.
class Shapes::Reader {
 public:
  Reader(const Json& shape, const std::string& folder, const Colours& own)
      : m_shape(shape), m_folder(folder), m_own(own) {}

  Shape read() {
    static const std::unordered_map<std::string, Kind> kinds{{"poly", Kind::Poly},
                                                             {"curve", Kind::Curve},
                                                             {"oval", Kind::Oval},
                                                             {"box", Kind::Box},
                                                             {"line", Kind::Line},
                                                             {"arc", Kind::Arc},
                                                             {"soft", Kind::Soft},
                                                             {"picture", Kind::Picture},
                                                             {"text", Kind::Text},
                                                             {"drawing", Kind::Drawing}};
    const auto kind = kinds.find(m_shape.at(0).get<std::string>());
    // Not a JSON exception, so it passes the constructor's catch with its own words.
    if (kind == kinds.end()) throw std::runtime_error("no shape " + m_shape.dump());
    Shape shape;
    shape.kind = kind->second;
    switch (shape.kind) {
      case Kind::Poly:
      case Kind::Curve:
        shape.points = points(3);
        if (shape.kind == Kind::Poly) shape.radius = number();
        shape.paint = paint();
        break;
      case Kind::Oval: {
        const auto [x, y, w, h] = numbers<4>();
        // An oval is given by its middle and half its size: 10, 10, 4, 3 becomes a rectangle from
        // (6, 7), 8 wide and 6 high.
        shape.where = {x - w, y - h, 2 * w, 2 * h};
        shape.paint = paint();
        break;
      }
      case Kind::Box:
      case Kind::Soft: {
        const auto [x, y, w, h] = numbers<4>();
        shape.where = {x, y, w, h};
        shape.radius = number();
        if (shape.kind == Kind::Soft) shape.blur = number();
        shape.paint = paint();
        break;
      }
      case Kind::Line:
        shape.points = points(2);
        shape.width = number();
        shape.paint = paint();
        break;
      case Kind::Arc: {
        const auto [x, y, radius] = numbers<3>();
        shape.where = {x, y, 0, 0};
        shape.radius = radius;
        shape.width = number();
        shape.from = number();
        shape.turns = number();
        shape.paint = paint();
        break;
      }
      case Kind::Picture:
        readPicture(shape);
        break;
      case Kind::Text:
        readText(shape);
        break;
      case Kind::Drawing: {
        // Without colours of its own the inner drawing can be shared; with them it is read anew,
        // and hands them on to the drawings inside it.
        shape.inner = m_own.empty() ? load(text(), m_folder) : Shapes::read(text(), m_folder, m_own);
        const auto [x, y] = numbers<2>();
        const float scale = number(1), turn = number(0);
        // Scaled first, then turned, then moved, so that x and y are not affected by the other
        // two.
        shape.place = Affine::move(x, y) * Affine::turn(radians(turn)) * Affine::scale(scale, scale);
        break;
      }
    }
    return shape;
  }

 private:
  static float radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

  // `m_at` is the entry read last, and starts on the kind's name. Past the end `at()` throws,
  // which the constructor reports as unreadable shapes.
  const Json& next() { return m_shape.at(++m_at); }
  bool more() const { return m_at + 1 < m_shape.size(); }
  std::string text() { return next().get<std::string>(); }
  float number() { return next().get<float>(); }
  float number(float otherwise) { return more() ? number() : otherwise; }

  template <size_t count>
  std::array<float, count> numbers() {
    return next().get<std::array<float, count>>();
  }

  std::vector<Vector2> points(size_t atLeast) {
    const Json& list = next();
    std::vector<Vector2> points;
    // The list is flat, x and y in turn; an odd number at the end is dropped, so five numbers make
    // two points.
    for (size_t i = 0; i + 1 < list.size(); i += 2) {
      points.push_back({list[i].get<float>(), list[i + 1].get<float>()});
    }
    if (points.size() < atLeast) throw std::runtime_error("too few points in " + m_shape.dump());
    return points;
  }

  // Own colours go before those of the theme. The theme is asked while reading, so a drawing keeps
  // the colours of that moment.
  Color colour() {
    const std::string name = text();
    const auto own = m_own.find(name);
    return own == m_own.end() ? Theme::current().color(name) : own->second;
  }

  // A second colour is taken if anything follows the first, so a paint has to be the last entry of
  // its shape.
  Paint paint() {
    const Color top = colour();
    return more() ? Paint(top, colour()) : Paint(top);
  }

  void readPicture(Shape& shape) {
    const std::string name = text();
    shape.picture = Picture::load(m_folder + "/pictures/" + name + ".webp");
    if (!shape.picture) throw std::runtime_error("no picture " + name);
    const auto [x, y, size] = numbers<3>();
    const Json how = more() ? next() : Json::object();
    // Centred on the origin, so that turning and flipping leave the middle at x, y.
    shape.where = {-size / 2, -size / 2, size, size};
    shape.place = Affine::move(x, y) * Affine::turn(radians(how.value("turn", 0.f))) *
                  Affine::scale(how.value("flip", false) ? -1.f : 1.f, 1);
    shape.paint = Color{1, 1, 1, how.value("alpha", 1.f)};
  }

  void readText(Shape& shape) {
    const std::string words = text();
    const auto [x, y] = numbers<2>();
    const TextStyle& style = Theme::current().text(text());
    shape.text = std::make_unique<TextBlock>();
    shape.text->setText(words, style, Theme::current().pictures(), false);
    // The size is optional and becomes a factor on the style's: 30 with a style of 20 lays the
    // text out at 1.5.
    shape.text->layOut(0, number(style.size) / style.size);
    const Vector2 size = shape.text->size();
    shape.where = {-size.x / 2, -size.y / 2, size.x, size.y};
    shape.place = Affine::move(x, y);
  }

  const Json& m_shape;
  const std::string& m_folder;
  const Colours& m_own;
  size_t m_at = 0;
};

// Says whether any two of the rectangles overlap; edges that merely touch don't count. It compares
// all pairs, which is why the constructor asks only for scattered drawings.
static bool areLayered(const std::vector<Rect>& shapes) {
  for (size_t i = 0; i < shapes.size(); ++i) {
    for (size_t j = 0; j < i; ++j) {
      const Rect &a = shapes[i], &b = shapes[j];
      if (a.x < b.right() && b.x < a.right() && a.y < b.bottom() && b.y < a.bottom()) return true;
    }
  }
  return false;
}

Shapes::Shapes(std::string_view json, const std::string& folder, const Colours& own) {
  try {
    // The last two arguments let the parser throw and make it skip comments in the file.
    for (const Json& shape : Json::parse(json, nullptr, true, true)) {
      m_shapes.push_back(Reader(shape, folder, own).read());
    }
  } catch (const Json::exception& error) {
    throw std::runtime_error(std::string("shapes that can't be read: ") + error.what());
  }
  std::vector<Vector2> corners;
  std::vector<Rect> each;
  float covered = 0;
  for (const Shape& shape : m_shapes) {
    const Rect bounds = shape.bounds();
    each.push_back(bounds);
    covered += bounds.width * bounds.height;
    corners.insert(corners.end(), {{bounds.x, bounds.y}, {bounds.right(), bounds.bottom()}});
    // Shapes inside inner drawings count one by one, as they are what drawing without a picture
    // costs.
    m_count += shape.inner ? shape.inner->m_count : 1;
  }
  // `around()` can't take an empty list; an empty drawing keeps the bounds it started with.
  if (corners.empty()) return;
  m_bounds = around(corners, 0);
  // Scattered means that the shapes' rectangles add up to less than a fifth of the whole: two of
  // 10 by 10 in 100 by 100 do, and a picture would be mostly clear pixels.
  m_isScattered = covered * 5 < m_bounds.width * m_bounds.height;
  m_isLayered = m_isScattered && areLayered(each);
}

// Stands here because `Shape` is complete only in this file.
Shapes::~Shapes() = default;

Ref<Shapes> Shapes::load(const std::string& path, const std::string& folder) {
  static std::unordered_map<std::string, Weak<Shapes>> loaded;
  // Reading may load inner drawings and add to the map meanwhile; the reference holds, since an
  // unordered map doesn't move its elements when it grows.
  Weak<Shapes>& known = loaded[folder + "/" + path];
  if (Ref<Shapes> shapes = known.lock()) return shapes;
  Ref<Shapes> shapes = read(path, folder, {});
  // Held weakly: the drawing goes with its last user, and the next call reads it again.
  known = shapes;
  return shapes;
}

Ref<Shapes> Shapes::read(const std::string& path, const std::string& folder, const Colours& own) {
  const auto text = readFile(folder + "/" + path + ".json");
  if (!text) throw std::runtime_error("no drawing " + path);
  Ref<Shapes> shapes = make<Shapes>(*text, folder, own);
  shapes->m_path = path;
  shapes->m_folder = folder;
  return shapes;
}

// Reads the file again at each call and shares nothing. Shapes made straight from JSON have no
// path to read, and give null.
Ref<Shapes> Shapes::inColours(const Colours& own) const {
  return m_path.empty() ? nullptr : read(m_path, m_folder, own);
}

// Pictures that are clear all around can be shown in motion as they are.
static constexpr float clearEdge = 1;

// Who stretches as they breathe keeps their size but for the last digit.
static bool isAlike(float scale, float other) { return std::abs(scale - other) <= other * 0.001f; }

void Shapes::draw(Painter& painter) const {
  const View* view = viewFor(painter);
  if (!view) return drawEach(painter);
  const float scale = view->scale;
  const bool isPassing = !isAlike(scale, painter.placement().scaling());
  for (const Piece& piece : view->pieces) {
    const bool isCut = view->pieces.size() > 1;
    // Neighbouring pieces overlap by their extra pixels. Unclipped, these would be drawn twice,
    // which shows where they are half clear.
    if (isCut) painter.clip({piece.left / scale, m_bounds.y, piece.width / scale, m_bounds.height});
    painter.picture(*piece.picture,
                    {piece.corner.x / scale,
                     piece.corner.y / scale,
                     float(piece.picture->width()) / scale,
                     float(piece.picture->height()) / scale},
                    {1, 1, 1, 1},
                    isPassing);
    if (isCut) painter.unclip();
  }
}

// Includes pieces of views still being cut. A picture used in several places is told several
// times.
void Shapes::eachPicture(const std::function<void(const Picture&)>& tell) const {
  for (const View& view : m_views) {
    for (const Piece& piece : view.pieces) tell(*piece.picture);
  }
  for (const Shape& shape : m_shapes) {
    if (shape.picture) tell(*shape.picture);
    if (shape.inner) shape.inner->eachPicture(tell);
  }
}

// Drawings inside this one keep their pictures.
void Shapes::forgetPictures() const {
  for (View& view : m_views) view = {};
}

void Shapes::forgetUnused() const {
  if (m_forgottenAt == m_clock) return;  // others who share it have called
  for (View& view : m_views) {
    // Not asked for since the last call: if that was at 10, a view asked for at 9 goes and one
    // asked for at 12 stays.
    if (view.lastAsked <= m_forgottenAt) view = {};
    for (const Piece& piece : view.pieces) piece.picture->forgetVersions();
  }
  m_forgottenAt = m_clock;
}

// Goes on after the first that isn't ready, so that each picture is asked.
bool Shapes::isReady() const {
  bool isReady = true;
  for (const Shape& shape : m_shapes) {
    if ((shape.picture && !shape.picture->isReady()) || (shape.inner && !shape.inner->isReady()))
      isReady = false;
  }
  return isReady;
}

void Shapes::drawEach(Painter& painter) const {
  for (const Shape& shape : m_shapes) shape.draw(painter);
}

// Null where the shapes themselves are to be drawn: because they are few, or because nothing is ready yet.
const Shapes::View* Shapes::viewFor(Painter& painter) const {
  // Each shape of something that fades would show what lies under it.
  const bool fades = painter.alpha() < 1;
  // Up to three shapes are drawn directly, but when fading only a single one is. Scattered shapes
  // get a picture only if they fade and overlap.
  if (m_count < (fades ? 2 : 4) || (m_isScattered && !(fades && m_isLayered))) return nullptr;
  ++m_clock;
  float scale = painter.placement().scaling();
  const View* nearest = nullptr;
  // Only whole views can stand in. The logarithm makes half and twice the scale equally far away.
  for (const View& candidate : m_views) {
    if (candidate.isWhole && (!nearest || std::abs(std::log(candidate.scale / scale)) <
                                              std::abs(std::log(nearest->scale / scale)))) {
      nearest = &candidate;
    }
  }
  // What was a dot when it began to grow is no picture of what it has become.
  if (nearest && nearest->scale < scale / 2) nearest = nullptr;
  View* view = nullptr;
  // Takes the view of this scale, or else the one unasked for longest, sparing `nearest`. That
  // needs at least two views in `m_views`, or `view` could stay null.
  for (View& candidate : m_views) {
    if (isAlike(candidate.scale, scale)) {
      view = &candidate;
      break;
    }
    // What is still seen while it grows must not go before the next one is there.
    if (&candidate != nearest && (!view || candidate.lastAsked < view->lastAsked)) view = &candidate;
  }
  if (isAlike(view->scale, scale)) {
    // Pieces already cut have the view's exact scale, and those still to come must match them.
    scale = view->scale;
  } else {
    if (nearest && !painter.hasTimeFor(0)) return nearest;
    *view = {scale, 0, 0, {}, false};
  }
  view->lastAsked = m_clock;
  if (view->isWhole) return view;

  // Rounded outwards to whole pixels: from 1.2 to 8.7 at scale 2 is 2.4 to 17.4, and becomes 2 to
  // 18.
  const float left = std::floor(m_bounds.x * scale), top = std::floor(m_bounds.y * scale);
  const float width = std::ceil(m_bounds.right() * scale) - left,
              height = std::ceil(m_bounds.bottom() * scale) - top;
  // Five shapes may take 50,000 pixels between them; beyond that they are drawn one by one unless
  // they fade. The negated comparison also turns away a size that is not a number.
  const float pixels = width * height;
  // Larger than a screen, or a few large ones.
  if (!(pixels >= 1) || pixels > 3e6f || (pixels > 10'000.f * float(m_count) && !fades)) return nullptr;
  // While its scale changes with every frame, or others take long, the nearest will do.
  if (nearest && (++view->asked < 3 || !isReady() || !painter.hasTimeFor(0))) return nearest;
  constexpr float wide = 400;
  // A width of 1000 makes two strips of 500; anything below 800 stays in one.
  const float count = std::max(std::floor(width / wide), 1.f);
  // Starts after the pieces that earlier frames have cut, so work broken off for lack of time goes
  // on here. Until it is done the nearest view is shown, or the shapes themselves if there is
  // none.
  for (auto i = float(view->pieces.size()); i < count; ++i) {
    if (!painter.hasTimeFor(int(pixels / count)) && !fades) return nearest;
    view->pieces.push_back(
        cut(scale, left + std::floor(width * i / count), left + std::floor(width * (i + 1) / count)));
  }
  view->isWhole = true;
  return view;
}

// With a pixel more on both sides, so that the neighbours meet without a seam.
Shapes::Piece Shapes::cut(float scale, float left, float right) const {
  // Starts the wrong way round, so that the first shape within the strip sets both. The picture is
  // then only as high as what the strip holds.
  float top = m_bounds.bottom(), bottom = m_bounds.y;
  for (const Shape& shape : m_shapes) {
    const Rect bounds = shape.bounds();
    if (bounds.x * scale > right + 1 || bounds.right() * scale < left - 1) continue;
    top = std::min(top, bounds.y);
    bottom = std::max(bottom, bounds.bottom());
  }
  // A strip with nothing in it still gets a picture, a few clear pixels high.
  if (top >= bottom) top = bottom = m_bounds.y;
  // For a strip from 100 to 500 the corner is at 98 and the surface 404 wide: on each side one
  // pixel shared with the neighbour and one that stays clear.
  const Vector2 corner{left - 1 - clearEdge, std::floor(top * scale) - clearEdge};
  const float width = right - left + 2, height = std::ceil(bottom * scale) - corner.y - clearEdge;
  Ref<Surface> surface = make<Surface>(int(width + 2 * clearEdge), int(height + 2 * clearEdge));
  Painter own;
  own.begin(*surface, {});
  // Keeps the outermost pixels clear, whatever the shapes would paint there.
  own.clip({clearEdge, clearEdge, width, height});
  own.setPlacement({scale, 0, 0, scale, -corner.x, -corner.y});
  // Not `draw()`, which would look for a view of this same drawing again.
  drawEach(own);
  own.end();
  // The last two leave out the extra pixels; `draw()` clips to them.
  return {make<Picture>(std::move(surface)), corner, left, right - left};
}

}  // namespace engine

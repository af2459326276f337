#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/Easing.h"
#include "engine/FrameBudget.h"
#include "engine/World.h"
#include "engine/canvas/Shapes.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "meta/map/MapPicture.h"

// How the town is drawn: what stands still on planes that scroll, and between it all that moves.
namespace mirrowen {

static bool contains(const Rect& outer, const Rect& inner) {
  return inner.x >= outer.x && inner.y >= outer.y && inner.right() <= outer.right() &&
         inner.bottom() <= outer.bottom();
}

// In units of the map.
static Rect viewOf(const Painter& painter) {
  const RectInt window = painter.limits();
  const Affine back = painter.placement().inverse();
  const Vector2 corner = back.apply({float(window.x), float(window.y)});
  const Vector2 end = back.apply({float(window.x + window.width), float(window.y + window.height)});
  return {corner.x, corner.y, end.x - corner.x, end.y - corner.y};
}

namespace {

// From 0 to 1 again and again; every place begins elsewhere.
float turnOf(double now, double seconds, Vector2 at) {
  const double turns = now / seconds + double(at.x) * 0.0137 + double(at.y) * 0.0071;
  return float(turns - std::floor(turns));
}

float wave(float turn) { return std::sin(2 * std::numbers::pi_v<float> * turn); }
// To half and back, in steps that nobody sees.
float dimming(float turn) { return 0.75f + 0.25f * std::round(8 * wave(turn)) / 8; }
float radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

// Beyond this, nothing in the map's files reaches from the point where it stands.
constexpr float reach = 800;

}  // namespace

void MapPicture::draw(Painter& painter,
                      const Affine& map,
                      const MapArt::Place& place,
                      const MapWorks::Look& look) const {
  const float front = m_works.frontOf(place);
  if (!MapWorks::isWide(place) ||
      (place.isThere && (place.motion == MapMotion::Veil || front > m_view.right())))
    return drawMoving(painter, map, place, look);
  if (place.isThere) {
    // Piece by piece, each before it is seen.
    constexpr float piece = 200;
    const float east = std::ceil((front + MapWorks::soft) / piece) * piece;
    painter.clip({m_view.x, m_view.y, east - m_view.x, m_view.height});
  } else {
    // A veil's edge would be seen in the sky.
    const float fade = MapWorks::soft * (place.motion == MapMotion::Veil ? 5 : 1);
    painter.clip({front, m_view.y, 2 * m_view.width, m_view.height}, 0, false, fade);
  }
  drawMoving(painter, map, place, look);
  painter.unclip();
}

void MapPicture::drawMoving(Painter& painter,
                            const Affine& map,
                            const MapArt::Place& place,
                            const MapWorks::Look& look) const {
  const double now = world().time.now;
  const Vector2 at = place.at;
  Affine own = Affine::scale(place.scale * look.width, place.scale * look.height);
  float alpha = painter.alpha() * look.alpha;
  switch (place.motion) {
    case MapMotion::None:
      break;
    // These lie all over the sea and the town, and move so slowly that nobody sees steps: so it is not drawn
    // anew in each frame.
    case MapMotion::Drift:
    case MapMotion::Mist: {
      const float halfPixels = 2 * map.scaling();
      const float way = place.motion == MapMotion::Drift ? 12 + 12 * wave(turnOf(now, 18, at))
                                                         : 30 * wave(turnOf(now, 36, at));
      own.tx = std::round(way * halfPixels) / halfPixels;
      break;
    }
    case MapMotion::Twinkle:
      alpha *= 0.65f + 0.35f * std::round(8 * wave(turnOf(now, 3.2, at))) / 8;
      break;
    case MapMotion::Cloud: {
      // From one end of the sky to the other.
      constexpr float sky = 3400;
      own.tx = std::fmod(at.x + 1300 + 12 * float(std::fmod(now, 3600)), sky) - 1300 - at.x;
      break;
    }
    case MapMotion::Ferry:
      own.tx = -400 + 2200 * turnOf(now, 240, {});
      break;
    case MapMotion::Gull:
      own.tx = 60 * wave(turnOf(now, 17, at));
      own.ty = 14 * wave(turnOf(now, 5, at));
      break;
    case MapMotion::Smoke: {
      // Two clouds, of which one grows while the other fades.
      const float turn = turnOf(now, 4, at);
      for (const float way : {turn, turn < 0.5f ? turn + 0.5f : turn - 0.5f}) {
        const float size = place.scale * (0.6f + 0.6f * way);
        painter.setPlacement(map * Affine::move(at.x + 24 * way, at.y - 30 * way) * Affine::scale(size, size),
                             alpha * std::sin(std::numbers::pi_v<float> * way));
        place.thing->shapes->draw(painter);
      }
      painter.setPlacement(map, alpha);
      return;
    }
    case MapMotion::Turn:
      own = own * Affine::turn(2 * std::numbers::pi_v<float> * turnOf(now, 14, {}));
      break;
    case MapMotion::Swing: {
      const Rect& bounds = place.thing->shapes->bounds();
      const float angle = 3 * wave(turnOf(now, 2.8, at)) + look.swing;
      own = own * Affine::move(0, bounds.y) * Affine::turn(radians(angle)) * Affine::move(0, -bounds.y);
      break;
    }
    case MapMotion::Rock:
      own = own * Affine::turn(radians(1.2f * wave(turnOf(now, 3.2, at))));
      own.ty = 2 * wave(turnOf(now, 3.2, at) + 0.2f);
      break;
    case MapMotion::Bob:
      own.ty = 3 * wave(turnOf(now, 2.6, at));
      break;
    case MapMotion::Flutter:
      own.ty = 5 * wave(turnOf(now, 1.4, at));
      break;
    case MapMotion::Sway: {
      const Rect& bounds = place.thing->shapes->bounds();
      own = own * Affine::move(bounds.x, bounds.bottom()) *
            Affine::turn(radians(4 * wave(turnOf(now, 3, at)))) * Affine::move(-bounds.x, -bounds.bottom());
      break;
    }
    case MapMotion::Hang: {
      // Both ends are equally high in the town, and the farther below them, the more it moves.
      const Rect& bounds = place.thing->shapes->bounds();
      constexpr float slope = 13.8f / 55.6f;
      const float wind = 0.05f * wave(turnOf(now, 2.8, at));
      own = own * Affine{1 - wind * slope, 0, wind, 1, wind * (slope * bounds.x - bounds.y), 0};
      break;
    }
    case MapMotion::Flow:
      alpha *= dimming(turnOf(now, 0.9, at));
      break;
    case MapMotion::Glow:
      alpha *= dimming(turnOf(now, 4, at));
      break;
    case MapMotion::Veil: {
      // Whole over the middle of its area as seen from near, gone over the next one and from afar.
      const Vector2 corner{m_view.x, m_view.y}, size{m_view.width, m_view.height};
      constexpr float reachOfVeil = 800, farHeight = 3000, nearHeight = 1800;
      const float close = std::clamp((farHeight - size.y) / (farHeight - nearHeight), 0.f, 1.f);
      const Vector2 away = corner + size * 0.5f - at;
      const float distance = std::hypot(away.x, away.y);
      const float strength = close * std::clamp(1 - distance / (reachOfVeil * place.scale), 0.f, 1.f);
      if (strength <= 0) return;
      painter.setPlacement(map * Affine::move(corner.x, corner.y) * Affine::scale(size.x / 100, size.y / 100),
                           alpha * strength);
      place.thing->shapes->draw(painter);
      painter.setPlacement(map, painter.alpha());
      return;
    }
  }
  painter.setPlacement(map * Affine::move(at.x, at.y) * own, alpha);
  place.thing->shapes->draw(painter);
  painter.setPlacement(map, painter.alpha());
}

static Color colourOf(const MapArt::Look& look) {
  const size_t number = std::hash<const void*>()(&look) / 16 * 2'654'435'761u;
  const auto part = [number](int bit) { return float((number >> bit) & 255) / 255; };
  return {part(8), part(16), part(24), 0.85f};
}

void MapPicture::toggleColours() {
  m_showsColours = !m_showsColours;
  tellNews(1);
}

void MapPicture::tellNews(double seconds) {
  m_newsUntil = std::max(m_newsUntil, world().time.unscaledNow + seconds);
}

// Whether it can be shown as it is. Nobody sees that waves and people take thirty steps a second, and behind
// a popup they take none.
bool MapPicture::isPlaneGood(const Affine& map) {
  if (map != m_lastMap || !m_isComplete || isBuilding()) tellNews(0.5);
  return world().time.unscaledNow >= m_newsUntil && (rests || world().time.isCalm());
}

// Scales that were reckoned on different ways.
static bool isAlike(float scale, float other) { return std::abs(scale - other) <= other * 1e-5f; }

bool MapPicture::isWhole() const { return m_isComplete && isAlike(m_plane->scale, m_lastMap.a); }

// While the camera comes nearer or goes away, the plane keeps its scale for as long as it can, and is shown
// larger: else all of it would be drawn anew in each frame.
float MapPicture::planeScale(float scale) {
  constexpr float most = 1.42f, ahead = 1.15f;
  constexpr int rest = 3;
  const float before = m_lastMap.a, present = m_next->scale > 0 ? m_next->scale : m_plane->scale;
  // What the way leads to is drawn from its beginning on: nobody sees that it is soft while it hurries by.
  const float change = comingScale > 0 ? comingScale / object().place.scale.x : 1,
              coming = scale * std::min(change, 1.f), softest = 2 * coming;
  m_sameScale = scale == before ? m_sameScale + 1 : 0;
  if (isAlike(coming, m_plane->scale)) return m_plane->scale;
  if (isAlike(coming, m_next->scale)) return m_next->scale;
  if (coming < scale && scale < softest) return coming;
  // Whoever waits for the town has a small one sooner.
  if (m_plane->scale == 0) return scale / most;
  if (m_sameScale >= rest) return scale;
  if (scale >= (scale < before ? present * ahead : present) && scale <= present * most) return present;
  if (scale >= before) return scale;
  // What has to be there at once is small at first.
  return scale >= m_plane->scale ? scale / most : scale / 2;
}

// Places to a unit of the map: they are reckoned on different ways.
std::string MapPicture::lookFrom(const Affine& map) const {
  std::string look;
  for (const float number : {map.tx / map.a, map.ty / map.a, 1000 * map.a})
    look += std::to_string(std::lround(number)) + " ";
  for (const auto& [name, object] : m_objects) {
    if (object.isShown) look += name + " ";
  }
  return look;
}

bool MapPicture::remembers(const Affine& map) {
  if (m_memories.empty()) return false;
  const auto same = std::ranges::find(m_memories, lookFrom(map), &Memory::look);
  if (m_plane->scale == 0 && !isBuilding() && same != m_memories.end()) {
    if (!m_memory) m_memory = Picture::load(same->file);
    m_memories = {*same};
    if (m_memory) return true;
  }
  m_memories.clear();
  m_memory.reset();
  hurries |= m_plane->scale == 0;  // there is nothing else to be shown
  return false;
}

bool MapPicture::getReady() {
  const FrameBudget budget(std::chrono::milliseconds(4));
  for (const Entry& entry : m_entries) {
    MapArt::Thing& thing = *entry.place->thing;
    if (!entry.place->isThere || !mayBeSeen(*entry.place, m_view)) continue;
    if (!budget.lasts()) return false;
    if (!thing.isRead) MapArt::read(thing);
    if (thing.shapes) thing.shapes->eachPicture([](const Picture& picture) { (void)picture.pixels(); });
  }
  return true;
}

void MapPicture::drawBehindMemory(const Affine& map, const RectInt& window) {
  if (m_pieces == 0 && !getReady()) return;
  constexpr int all = 20;
  m_next->scale = map.a;
  m_pieces = std::min(m_pieces + 1, all);
  drawOn(*m_next, {m_view.x, m_view.y, m_view.width, m_view.height * float(m_pieces) / all}, map, window);
  m_lastMap = map;
  if (m_pieces < all || !m_isComplete) return;
  std::swap(m_plane, m_next);
  m_next->scale = 0;
  m_memories.clear();
  m_memory.reset();
}

void MapPicture::drawPlane(const Affine& map, const RectInt& window) {
  const float scale = planeScale(map.a);
  const bool isNew = scale != m_plane->scale;
  if (!isNew || scale != m_next->scale) m_pieces = 0;
  m_next->scale = isNew ? scale : 0;
  // Until the next one is whole the present one will do, as long as it need not be shrunk.
  constexpr int all = 14;
  const bool isEnough = isNew && m_plane->scale > 0 && map.a >= m_plane->scale;
  // While it is stretched, people and waves take a step in every other frame. Behind a popup they take fewer,
  // and while the camera goes somewhere by itself, when all is in motion.
  const bool isPassing = comingScale > 0 && world().time.frame % 4 != 0;
  const bool isThere =
      (isNew ? isEnough : map.a > scale && !isAlike(map.a, scale)) && contains(m_plane->drawn, m_view);
  const bool wasLeftAlone =
      std::exchange(m_isLeftAlone, isThere && (isNew || rests || isPassing || !m_isLeftAlone));
  // Not both in one frame, unless the present one has to follow all the time.
  const bool waits = isEnough && wasLeftAlone && !m_isLeftAlone;
  if (!waits) m_pieces = isEnough ? m_pieces + 1 : all;
  if ((isEnough || !isNew) && !m_isLeftAlone) {
    // With room for the next steps, as much as the plane has.
    const float more = std::clamp(map.a / m_plane->scale, 1.f, rests ? 1.4f : 1.05f), margin = (more - 1) / 2;
    drawOn(*m_plane,
           {m_view.x - m_view.width * margin,
            m_view.y - m_view.height * margin,
            m_view.width * more,
            m_view.height * more},
           map,
           window);
  }
  if (isNew && !waits)
    drawOn(*m_next, {m_view.x, m_view.y, m_view.width, m_view.height * float(m_pieces) / all}, map, window);
  m_lastMap = map;
  m_isSeenAnew = true;
  if (m_pieces < all) {
    m_isComplete = false;
  } else if (isNew) {
    std::swap(m_plane, m_next);
    m_next->scale = 0;
  }
  if (world().time.unscaledNow >= m_nextForgetting) forgetUnseen();
}

void MapPicture::drawOn(Plane& plane, const Rect& part, const Affine& map, const RectInt& window) {
  // With a pixel more on each side for who mixes neighbours.
  const auto first = [&plane](float place) { return int(std::floor(place * plane.scale)) - 1; };
  const auto last = [&plane](float place) { return int(std::ceil(place * plane.scale)) + 1; };
  const int left = first(part.x), top = first(part.y);
  plane.painter.beginPlane({left, top, last(part.right()) - left, last(part.bottom()) - top},
                           {window.width + 4, window.height + 4},
                           {0, 0, 0, 1},
                           !isAlike(plane.scale, map.a));
  plane.painter.setPlacement(Affine::scale(plane.scale, plane.scale));
  // Whole tiles, so that the next steps of the camera find some of it there.
  plane.drawn = viewOf(plane.painter);
  drawThings(plane.painter, plane.drawn);
  plane.painter.end();
}

// What stands still is drawn only once, on a plane that scrolls below the screen. Veils depend on where the
// camera looks, and lie over everything but lights.
void MapPicture::draw(Painter& painter, Vector2) {
  if (isWaiting || m_arts.empty()) return;
  if (!m_isSorted) sort();
  m_view = viewOf(painter);
  const Affine map = painter.placement();
  const float alpha = painter.alpha();
  if (map.upright() && alpha >= 1) {
    if (remembers(map)) {
      drawBehindMemory(map, painter.limits());
    } else if (!isPlaneGood(map)) {
      drawPlane(map, painter.limits());
    }
    if (m_memory) {
      // Its edge is soft, and lies outside: it would be a dark frame around the screen.
      const float edge = m_view.width / float(m_memory->width()) / 2;
      const Rect all{m_view.x - edge, m_view.y - edge, m_view.width + 2 * edge, m_view.height + 2 * edge};
      return painter.picture(*m_memory, all);
    }
    showPlane(painter, map);
  } else {
    drawThings(painter, m_view);
  }
  bool isVeiled = false;
  for (const Entry& entry : m_entries) {
    const bool isVeil = entry.place->motion == MapMotion::Veil;
    // What comes after a veil shines through it.
    if (!isVeil && (!isVeiled || !mayBeSeen(*entry.place, m_view))) continue;
    const MapWorks::Look look = lookOf(entry);
    if (look.alpha <= 0) continue;
    isVeiled |= isVeil;
    if (!entry.place->thing->isRead) MapArt::read(*entry.place->thing);
    const Affine ground = map * Affine::move(0, -look.rise);
    painter.setPlacement(ground, alpha);
    if (entry.place->thing->shapes) draw(painter, ground, *entry.place, look);
  }
  painter.setPlacement(map, alpha);
}

void MapPicture::showPlane(Painter& painter, const Affine& map) const {
  const float stretch = isAlike(map.a, m_plane->scale) ? 1 : map.a / m_plane->scale;
  const Vector2 corner =
      stretch == 1 ? Vector2{std::round(map.tx), std::round(map.ty)} : Vector2{map.tx, map.ty};
  painter.plane(m_plane->painter, corner, stretch);
}

bool MapPicture::drawAgain(Painter& painter) {
  if (m_plane->scale == 0 || !m_isSeenAnew) return false;
  painter.setPlacement(m_lastMap);
  // Behind a board nothing is left of it but the plane.
  if (m_arts.empty()) {
    showPlane(painter, m_lastMap);
  } else {
    draw(painter, {});
  }
  m_isSeenAnew = false;
  return true;
}

// Before its shapes are read, nobody knows how far it reaches.
bool MapPicture::mayBeSeen(const MapArt::Place& place, const Rect& view) const {
  const bool isFlat = place.order > 1000;
  return isFlat || meets({place.at.x - reach, place.at.y - reach, 2 * reach, 2 * reach}, view);
}

void MapPicture::drawThings(Painter& painter, const Rect& view) {
  const double now = world().time.unscaledNow;
  const Affine map = painter.placement();
  const float alpha = painter.alpha();

  std::vector<MapFigure*> figures = m_figures;
  std::stable_sort(figures.begin(), figures.end(), [](MapFigure* a, MapFigure* b) {
    return a->mapOrder() > b->mapOrder();
  });
  auto figure = figures.begin();
  const auto drawFigures = [&](float before) {
    for (; figure != figures.end() && (*figure)->mapOrder() > before; ++figure) {
      const Vector2 at = (*figure)->mapPlace();
      if (!meets({at.x - 150, at.y - 250, 300, 300}, view)) continue;
      painter.setPlacement(map * Affine::move(at.x, at.y), alpha);
      (*figure)->drawOnMap(painter);
    }
  };

  Picture::Readings ahead;
  if (hurries) {
    std::vector<const MapArt::Thing*> unread;
    for (const Entry& entry : m_entries) {
      if (entry.place->isThere && !entry.place->thing->isRead && mayBeSeen(*entry.place, view))
        unread.push_back(entry.place->thing);
    }
    ahead = Picture::readAhead(MapArt::picturesOf(unread));
  }

  // What is not ready yet shows a frame or two later.
  const FrameBudget budget(std::chrono::milliseconds(4));
  m_isComplete = true;
  for (Entry& entry : m_entries) {
    MapArt::Place& place = *entry.place;
    const MapWorks::Look look = lookOf(entry);
    if (look.alpha <= 0 || place.motion == MapMotion::Veil) continue;
    const Vector2 at = place.at;
    MapArt::Thing& thing = *place.thing;
    if (!thing.isRead) {
      if (!mayBeSeen(place, view)) continue;
      if (!hurries && !budget.lasts()) {
        m_isComplete = false;
        continue;
      }
      MapArt::read(thing);
    }
    if (!thing.shapes) continue;
    const Rect& own = thing.shapes->bounds();
    constexpr float sway = 130;
    const float margin = place.motion == MapMotion::None ? 0 : sway;
    const bool roams = place.motion == MapMotion::Cloud || place.motion == MapMotion::Ferry;
    const Rect box{at.x + own.x * place.scale - margin,
                   at.y + own.y * place.scale - margin,
                   own.width * place.scale + 2 * margin,
                   own.height * place.scale + 2 * margin};
    if (!roams && !meets(box, view)) continue;
    thing.shapes->lastSeen = now;
    drawFigures(place.order);
    const Affine ground = map * Affine::move(0, place.order > 100 ? 0 : -look.rise);
    painter.setPlacement(ground, alpha);
    if (m_showsColours) {
      painter.fill({box.x + margin, box.y + margin, own.width * place.scale, own.height * place.scale},
                   colourOf(*thing.shapes));
      continue;
    }
    draw(painter, ground, place, look);
    if (m_works.isBusy()) {
      painter.setPlacement(map * Affine::move(at.x, at.y), alpha);
      m_works.drawDust(place, painter);
    }
  }
  drawFigures(-1e9f);
  for (const Entry& entry : m_works.isBusy() ? m_entries : std::vector<Entry>()) {
    painter.setPlacement(map * Affine::move(entry.place->at.x, entry.place->at.y), alpha);
    m_works.drawSparks(*entry.place, painter);
  }
  painter.setPlacement(map, alpha);
}

// Pictures of what nobody has seen for a while, or not from this distance, only take room.
void MapPicture::forgetUnseen() {
  constexpr double remembered = 4;
  const double now = world().time.unscaledNow;
  m_nextForgetting = now + remembered / 2;
  // The other plane is there for when the scale changes.
  constexpr int still = 150;
  if (m_sameScale > still) m_next = std::make_unique<Plane>();
  for (const Entry& entry : m_entries) {
    const Ref<MapArt::Look>& look = entry.place->thing->shapes;
    if (look && now - look->lastSeen > remembered) {
      look->forgetPictures();
    } else if (look) {
      look->forgetUnused();
    }
  }
}

}  // namespace mirrowen

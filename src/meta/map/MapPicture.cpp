/*
 * Keeps which objects of the map are shown, and turns that into which drawn places are there.
 * Scenes add their art, sort() gathers its places in m_entries from back to front, and settle()
 * compares them with the records in m_objects and starts the building of what changes before the
 * player's eyes. Changes just clear m_isSorted or m_isSettled, and lateUpdate catches up and plays
 * the sounds of landing. Entries point into the art and into m_objects, so records are reset but
 * never erased, and new or removed art needs a new sort().
 */
#include "meta/map/MapPicture.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <sstream>

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/audio/Audio.h"
#include "engine/canvas/Shapes.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

COMPONENT_TYPE(MapPicture, Graphic, (m_shown))

static std::vector<std::string> wordsOf(const std::string& text) {
  std::istringstream stream(text);
  return {std::istream_iterator<std::string>(stream), {}};
}

void MapPicture::onCreated() {
  for (const std::string& object : wordsOf(m_shown)) setShown(object, true);
}

void MapPicture::setShown(const std::string& mapObject, bool shown, bool animate) {
  MapObject& object = m_objects[mapObject];
  // The first call for a name goes through even when it hides, since isKnown is still false.
  if (object.isKnown && object.isShown == shown) return;
  // Replaces the whole record, which also ends a gesture under way.
  object = {true, shown, animate};
  m_isSettled = false;
}

void MapPicture::forgetObjects() {
  // Reset in place, as entries hold pointers to these records.
  for (auto& [name, object] : m_objects) object = {};
  m_isSettled = false;
}

bool MapPicture::isShown(const std::string& mapObject) const {
  const auto object = m_objects.find(mapObject);
  return object != m_objects.end() && object->second.isShown;
}

static Rect boxOf(const MapArt::Place& place) {
  if (!place.thing->isRead) MapArt::read(*place.thing);
  if (!place.thing->shapes) return {};
  const Rect& own = place.thing->shapes->bounds();
  return {place.at.x + own.x * place.scale,
          place.at.y + own.y * place.scale,
          own.width * place.scale,
          own.height * place.scale};
}

// Takes auto because Entry is private to MapPicture and can't be named out here.
static constexpr auto sizeOf = [](const auto* entry) {
  const Rect box = boxOf(*entry->place);
  return box.width * box.height;
};

// The largest thing of the object, and all that stands with it. Some have a small one far away as well, for
// those who look twice.
std::vector<const MapPicture::Entry*> MapPicture::mainEntriesOf(const std::string& mapObject) {
  if (!m_isSorted) sort();
  const auto object = m_objects.find(mapObject);
  if (object == m_objects.end()) return {};
  std::vector<const Entry*> entries;
  for (const Entry& entry : m_entries) {
    if (entry.place->order <= 1000 && contains(entry.objects, &object->second)) entries.push_back(&entry);
  }
  // Of what depends on others too, only what goes with them now.
  const auto fits = [&](const Entry* entry) {
    return std::ranges::all_of(
        entry->objects, [&](const MapObject* other) { return other == &object->second || other->isShown; });
  };
  // If nothing fits, the entries stay as they are, so that an object whose partners are hidden
  // still has a picture.
  if (std::ranges::any_of(entries, fits)) std::erase_if(entries, std::not_fn(fits));
  if (entries.empty()) return {};
  const auto largest = std::ranges::max_element(entries, {}, sizeOf);
  std::vector<const Entry*> together{*largest};
  entries.erase(largest);
  // The list grows while it is walked, hence the index. With boxes from 0 to 100, 140 to 200 and
  // 250 to 300 side by side, the third is 150 away from the first but 50 from the second, and so
  // still belongs to them.
  for (size_t i = 0; i < together.size(); ++i) {
    constexpr float near = 60;
    const Rect box = boxOf(*together[i]->place);
    const Rect around{box.x - near, box.y - near, box.width + 2 * near, box.height + 2 * near};
    const auto isFar = [&](const Entry* entry) { return !meets(around, boxOf(*entry->place)); };
    const auto found = std::partition(entries.begin(), entries.end(), isFar);
    together.insert(together.end(), found, entries.end());
    entries.erase(found, entries.end());
  }
  // In the order in which they are drawn.
  std::ranges::sort(together);
  // Sorted by address, which is their order in m_entries; the pointers hold until the next sort().
  return together;
}

Rect MapPicture::areaOf(const std::string& mapObject) {
  float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
  for (const Entry* entry : mainEntriesOf(mapObject)) {
    const Rect box = boxOf(*entry->place);
    left = std::min(left, box.x);
    top = std::min(top, box.y);
    right = std::max(right, box.right());
    bottom = std::max(bottom, box.bottom());
  }
  // Turned around to count upwards: a box from 100 to 160 downwards becomes y -160 with height 60.
  // Without entries left stays above right, and the area is empty.
  return left > right ? Rect() : Rect{left, -bottom, right - left, bottom - top};
}

std::vector<std::string> MapPicture::objectsAt(Vector2 place) {
  if (!m_isSorted) sort();
  // Much is seen through what hangs in the air or turns in the wind, and all through mist: such things are
  // touched where something solid of them is below the finger.
  constexpr int finger = 24;
  Surface below(finger, finger);
  Painter painter;
  const auto isBelowFinger = [&](const Entry& entry) {
    // Brings the place to the middle of the small surface, one pixel to a unit: (100, 50) is drawn
    // at y -50, and a move by -88 and 62 puts it at (12, 12).
    const Affine map = Affine::move(finger / 2.f - place.x, finger / 2.f + place.y);
    painter.begin(below, {});
    painter.setPlacement(map);
    draw(painter, map, *entry.place, lookOf(entry));
    painter.end();
    // The highest byte alone decides the comparison: a pixel counts as solid from 224 of 255 on.
    constexpr Pixel solid = 0xe0000000;
    const Pixel* const pixels = below.row(0);
    return std::any_of(pixels, pixels + finger * finger, [](Pixel pixel) { return pixel >= solid; });
  };
  std::vector<std::string> found;
  // From the front backwards, as what is drawn last covers the others; the first hit ends the
  // search.
  for (auto entry = m_entries.rbegin(); entry != m_entries.rend() && found.empty(); ++entry) {
    const MapArt::Place& drawn = *entry->place;
    // The ground can't be touched.
    if (drawn.order > 100 || entry->objects.empty() || !drawn.thing->shapes || !drawn.isThere) continue;
    const bool isAiry = drawn.order < -100 || drawn.motion == MapMotion::Turn;
    const Rect& own = drawn.thing->shapes->bounds();
    // Undoes what boxOf does: for a thing at (300, 200) with scale 2, the place (320, -180)
    // becomes (10, -10) in its own units.
    const Vector2 inside = (Vector2{place.x, -place.y} - drawn.at) * (1 / drawn.scale);
    if (isAiry ? !isBelowFinger(*entry) : !own.contains(inside)) continue;
    for (const auto& [name, object] : m_objects) {
      if (contains(entry->objects, &object)) found.push_back(name);
    }
  }
  return found;
}

void MapPicture::move(const std::string& mapObject, MapGesture gesture) {
  m_objects[mapObject].movedAt = world().time.now;
  m_objects[mapObject].gesture = gesture;
}

MapWorks::Look MapPicture::lookOf(const Entry& entry) const {
  MapWorks::Look look = m_works.lookOf(*entry.place);
  for (const MapObject* object : entry.objects) {
    const double seconds = object->gesture == MapGesture::Swing ? 1.8 : 0.5;
    // Without a gesture movedAt lies so far back that part is beyond 1.
    const double part = (world().time.now - object->movedAt) / seconds;
    if (part < 0 || part >= 1) continue;
    // Once there and back, and twice with less and less force.
    const auto once = float(std::sin(std::numbers::pi * part));
    const auto twice = float(std::abs(std::sin(2 * std::numbers::pi * part)) * (1 - part));
    switch (object->gesture) {
      case MapGesture::Hop:
        // A quarter through it is 16.5 up, three quarters through 5.5.
        look.rise += 22 * twice;
        break;
      case MapGesture::Stretch:
        look.height *= 1 + 0.16f * once;
        look.width *= 1 - 0.06f * once;
        break;
      case MapGesture::Duck:
        look.height *= 1 - 0.14f * once;
        look.width *= 1 + 0.08f * once;
        break;
      case MapGesture::Swing:
        // Three swings of 0.6 seconds from side to side, in degrees.
        look.swing = float(20 * std::sin(6 * std::numbers::pi * part) * (1 - part));
        break;
    }
    // Leaves the loop: of several objects, the first that moves decides.
    break;
  }
  return look;
}

void MapPicture::drawObject(const std::string& mapObject, Painter& painter, Vector2 size) {
  const Rect area = areaOf(mapObject);
  const auto object = m_objects.find(mapObject);
  if (area.width <= 0 || object == m_objects.end()) return;
  float scale = std::min({size.x / area.width, size.y / area.height, 1.7f});
  Vector2 middle{area.x + area.width / 2, -area.y - area.height / 2};
  const std::vector<const Entry*> entries = mainEntriesOf(mapObject);
  // All of a fence around a hill would be a thread, all lanterns along a path specks: a piece tells more.
  const Entry* const largest = *std::ranges::max_element(entries, {}, sizeOf);
  // In a room of 100 by 100, the largest thing is a speck if it covers less than 600 of the 10000.
  const bool areSpecks = sizeOf(largest) * scale * scale < size.x * size.y * 0.06f;
  const bool isPiece = scale < 0.2f || areSpecks;
  if (isPiece) {
    const Rect piece = boxOf(*(areSpecks ? largest : entries.back())->place);
    middle = {piece.x + piece.width / 2, piece.y + piece.height / 2};
    // The longer side gets 70 percent of the width: a piece 100 long in a room 200 wide is drawn
    // at 1.4.
    scale = std::clamp(0.7f * size.x / std::max(piece.width, piece.height), 0.9f, 1.7f);
    painter.clip({0, 0, size.x, size.y}, 24);
    // White boards want a meadow behind them.
    painter.fill({0, 0, size.x, size.y}, Color{0.73f, 0.87f, 0.56f, 1});
  }
  const Affine place = painter.placement() * Affine::move(size.x / 2, size.y / 2) *
                       Affine::scale(scale, scale) * Affine::move(-middle.x, -middle.y);
  const float alpha = painter.alpha();
  const auto isCutOff = [&](const Entry* entry) {
    const Rect box = boxOf(*entry->place);
    return std::max(box.right() - middle.x, middle.x - box.x) * scale > size.x / 2 ||
           std::max(box.bottom() - middle.y, middle.y - box.y) * scale > size.y / 2;
  };
  for (const Entry* entry : entries) {
    // Among specks, neighbours that the edge would cut are left out; otherwise the clip may cut
    // through them.
    if (areSpecks && entry != largest && isCutOff(entry)) continue;
    painter.setPlacement(place, alpha);
    draw(painter, place, *entry->place, {});
  }
  painter.setPlacement(place, alpha);
  if (isPiece) painter.unclip();
}

void MapPicture::add(MapArt& art) {
  if (contains(m_arts, &art)) return;
  m_arts.push_back(&art);
  // What a scene shows at first is for the game, which goes on from there.
  for (const std::string& object : m_shown.empty() ? wordsOf(art.shown()) : std::vector<std::string>()) {
    // What the game has already said about an object stays.
    if (MapObject& known = m_objects[object]; !known.isKnown) known = {true, true};
  }
  m_isSorted = false;
  tellNews(1);
}

void MapPicture::remove(MapArt& art) {
  if (std::erase(m_arts, &art) == 0) return;
  m_isSorted = false;
  tellNews(1);
}

void MapPicture::sort() {
  m_isSorted = true;
  m_isSettled = false;
  m_entries.clear();
  for (MapArt* art : m_arts) {
    for (MapArt::Place& place : art->places()) {
      Entry entry{&place, {}};
      // Makes the record if needed. A map does not move its elements, so the pointer outlives
      // later additions.
      for (const std::string& object : wordsOf(place.when)) entry.objects.push_back(&m_objects[object]);
      m_entries.push_back(std::move(entry));
    }
  }
  // Larger orders come first and so lie behind; equal ones keep the order in which they were
  // gathered.
  std::stable_sort(m_entries.begin(), m_entries.end(), [](const Entry& a, const Entry& b) {
    return a.place->order > b.place->order;
  });
}

void MapPicture::settle() {
  m_isSettled = true;
  std::vector<MapArt::Place*> seen;
  for (const Entry& entry : m_entries) {
    MapArt::Place& place = *entry.place;
    // A place without objects is there from the start, since all_of holds for an empty list.
    const bool isThere = std::ranges::all_of(entry.objects, &MapObject::isShown),
               isNews = std::ranges::any_of(entry.objects, &MapObject::isNews);
    if (place.isKnown && place.isThere == isThere) continue;
    // A place that has just been loaded takes its state at once, even if its object is news.
    if (place.isKnown && isNews) seen.push_back(&place);
    place.since = -1e9;
    place.isThere = isThere;
    place.isKnown = true;
  }
  // After the loop, as several places may share an object.
  for (auto& [name, object] : m_objects) object.isNews = false;
  if (seen.empty()) return;
  m_works.begin(seen, m_view);
  letWatch(seen, false);
}

void MapPicture::celebrate(const std::vector<std::string>& mapObjects) {
  std::vector<MapArt::Place*> places;
  for (const std::string& name : mapObjects) {
    for (const Entry& entry : m_entries) {
      if (entry.place->isThere && contains(entry.objects, &m_objects[name])) places.push_back(entry.place);
    }
  }
  m_works.hop(places);
  letWatch(places, true);
}

// Those who can see it look at the middle of it.
void MapPicture::letWatch(const std::vector<MapArt::Place*>& places, bool cheers) {
  Vector2 middle{m_view.x + m_view.width / 2, m_view.y + m_view.height / 2};
  if (!places.empty()) middle = {};
  // The mean of the places: (0, 0) and (100, 40) give (50, 20).
  for (const MapArt::Place* place : places) middle = middle + place->at * (1 / float(places.size()));
  for (MapFigure* figure : m_figures) {
    if (m_view.contains(figure->mapPlace())) figure->watch(middle, m_works.timeLeft() + 1, cheers);
  }
}

void MapPicture::lateUpdate() {
  // sort() clears m_isSettled, so it has to go first.
  if (!m_isSorted) sort();
  if (!m_isSettled) settle();
  if (!m_works.isBusy()) {
    m_landed = 0;
    return;
  }
  const double now = world().time.now;
  const auto hasLanded = [this](const Entry& entry) { return m_works.hasLanded(*entry.place); };
  const auto landed = std::ranges::find_if(m_entries, hasLanded);
  if (now < m_nextKnock || rests || landed == m_entries.end()) return;
  if (landed->place->motion == MapMotion::Rock) {
    Audio::current().play("splash", 1, 0.6f);
    m_nextKnock = now + 0.5;
    return;
  }
  // One after the other, they climb the scale in which all sounds are.
  static constexpr float steps[] = {1, 9.f / 8, 4.f / 3, 3.f / 2, 5.f / 3, 2, 9.f / 4, 8.f / 3};
  constexpr double apart = 0.09;
  // Once the steps are used up the last one repeats: the ninth landing has index 8, which becomes
  // 7.
  Audio::current().play("put-down", steps[std::min(m_landed++, std::size(steps) - 1)]);
  m_nextKnock = now + apart;
}

}  // namespace mirrowen

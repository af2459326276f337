/*
 * Animates what comes and goes on the map from one clock and a time stamp in each place. begin and
 * hop write the stamps and work out when all is over, advance moves the clock, and the looks,
 * dust, sparks and sounds are computed from the difference. Nothing is stored per frame except the
 * clock before the last step, so hasLanded has to be asked after each advance. The delays and
 * curves depend on each other and should be changed together.
 */
#include "meta/map/MapWorks.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/AnimationCurve.h"
#include "engine/Files.h"
#include "engine/canvas/Shapes.h"
#include "engine/draw/Painter.h"

namespace mirrowen {

namespace {

// Units of the map a second: from one side of a phone to the other in two.
constexpr float pace = 600;
// Seconds: how long something old takes to go, when the new one comes, and how long that is in the air.
constexpr double going = 0.18, waiting = 0.12, landing = 0.33;
// Landing and settling add up to 0.58, where the curves below end; a shorter sum would cut them
// off before they are back at 1.
constexpr double settling = 0.25, dusting = 0.55, sparkling = 0.9, fading = 0.3, nightfall = 1;
// How long what floats comes in from the sea, and from how far.
constexpr double sailing = 1.6;
constexpr float seaWay = 420;

// Seconds and factor of the height: it overshoots to 1.12 in the air and is squashed to 0.9 at
// 0.38, just after landing, while the width swells to 1.06.
const AnimationCurve heights(
    {{0, 0.25f}, {0.16f, 1.12f}, {0.3f, 1.03f}, {0.38f, 0.9f}, {0.48f, 1.03f}, {0.58f, 1}});
const AnimationCurve widths(
    {{0, 0.7f}, {0.16f, 0.95f}, {0.3f, 1}, {0.38f, 1.06f}, {0.48f, 0.98f}, {0.58f, 1}});
const AnimationCurve rises({{0.04f, 0}, {0.18f, 18}, {float(landing), 0, -240}});

bool isFlat(const MapArt::Place& place) { return place.order > 100; }
// Over all that is seen at once.
bool falls(const MapArt::Place& place) { return place.isThere && place.motion == MapMotion::Veil; }
bool floats(const MapArt::Place& place) { return place.motion == MapMotion::Rock; }
double timeToLand(const MapArt::Place& place) { return floats(place) ? sailing : landing; }
double timeToCome(const MapArt::Place& place) { return timeToLand(place) + settling; }

// From the point where it stands, in units of the map.
Rect extentOf(const MapArt::Place& place) {
  const Shapes* const shapes = place.thing->shapes.get();
  if (!shapes) return {};
  const Rect& own = shapes->bounds();
  return {own.x * place.scale, own.y * place.scale, own.width * place.scale, own.height * place.scale};
}

float eastOf(const MapArt::Place& place) {
  return place.motion == MapMotion::Veil ? 1e9f : place.at.x + extentOf(place).right();
}

// Weeds and cups come without a stir.
bool isLarge(const MapArt::Place& place) {
  const Rect size = extentOf(place);
  return !isFlat(place) && !MapWorks::isWide(place) && size.width * size.height > 3600;
}

}  // namespace

bool MapWorks::isWide(const MapArt::Place& place) {
  // What has an order above 1000 is flat as well, so lookOf has to ask for wide before it asks for
  // flat.
  return place.order > 1000 || place.motion == MapMotion::Veil || place.motion == MapMotion::Mist;
}

MapWorks::MapWorks()
    : m_dust(Shapes::load("drawings/dust", assetPath("").string())),
      m_spark(Shapes::load("drawings/spark", assetPath("").string())) {}
MapWorks::~MapWorks() = default;

void MapWorks::begin(const std::vector<MapArt::Place*>& places, const Rect& view) {
  // What lies outside the view counts as standing at its edge, so that nobody waits for a front
  // crossing land they can't see.
  const auto seenAt = [&view](float x) { return std::clamp(x, view.x, view.right()); };
  float west = view.right();
  for (const MapArt::Place* place : places) {
    // Read now, since the extents that set their timing come from the shapes.
    if ((isWide(*place) || floats(*place)) && !place->thing->isRead) MapArt::read(*place->thing);
    const Rect size = extentOf(*place);
    west = std::min(west, seenAt(isWide(*place) ? place->at.x + size.x : place->at.x));
  }
  // Its shadow and its foam, which are not much larger.
  const auto isBelowBoat = [&places](const MapArt::Place& place) {
    const Rect size = extentOf(place);
    const Rect area{place.at.x + size.x, place.at.y + size.y, size.width, size.height};
    return place.isThere && isWide(place) && std::ranges::any_of(places, [&](const MapArt::Place* boat) {
             return boat->isThere && floats(*boat) && area.contains(boat->at) &&
                    size.width < 2 * extentOf(*boat).width;
           });
  };
  m_isHurried = false;
  m_east = view.right();
  m_end = std::max(m_end, m_now);
  for (MapArt::Place* place : places) {
    // What is wide counts from the map's middle.
    const float x = isWide(*place) ? soft : seenAt(place->at.x);
    // With west at 300, a house at 900 starts one second from now. For a wide thing, soft in place
    // of x lets frontOf begin at west - soft, here 236: the westernmost edge is still unseen then,
    // and solid once the front reaches 300.
    place->since = falls(*place) ? m_now : m_now + double((x - west) / pace);
    if (isBelowBoat(*place)) place->since += 0.6 * sailing;  // it only glides on by then
    // A wide thing is done when the front reaches its eastern edge or that of the view. A large
    // house takes 0.12 + 0.33 + 0.9 = 1.35 seconds from its stamp.
    const double end = falls(*place)    ? m_now + nightfall
                       : isWide(*place) ? place->since + double(std::min(m_east, eastOf(*place)) / pace)
                                        : place->since + waiting + timeToLand(*place) +
                                              (isLarge(*place) ? sparkling : settling);
    if (place->motion != MapMotion::Smoke) m_end = std::max(m_end, end);
  }
  // New smoke starts at the final m_end, hence a loop of its own. It fades in after isBusy() has
  // turned false, so the clock has to go on for it.
  for (MapArt::Place* place : places) {
    if (place->motion == MapMotion::Smoke && place->isThere) place->since = m_end;
  }
}

void MapWorks::hop(const std::vector<MapArt::Place*>& places) {
  for (MapArt::Place* place : places) {
    if (isFlat(*place)) continue;
    // From where it is about as tall as at rest. What floats only dips.
    place->since = m_now - waiting - (floats(*place) ? sailing : 0.115);
  }
  m_end = std::max(m_end, m_now + landing + sparkling);
}

void MapWorks::advance(double seconds) {
  constexpr double hurry = 4;
  m_before = m_now;
  m_now += seconds * (m_isHurried ? hurry : 1);
  // Dropped once all is over, so that later work runs at normal speed.
  if (!isBusy()) m_isHurried = false;
}

float MapWorks::frontOf(const MapArt::Place& place) const { return float(m_now - place.since) * pace; }

MapWorks::Look MapWorks::lookOf(const MapArt::Place& place) const {
  // A coming veil is wide too and has to be caught here, or the front would decide its look.
  if (falls(place)) return {.alpha = float(std::min((m_now - place.since) / nightfall, 1.0))};
  if (isWide(place)) {
    const float front = frontOf(place);
    // The old stays whole until the front reaches its eastern edge or the view's, then goes at a
    // stroke. The new fades in over the last stretch of soft before the front meets its western
    // edge.
    if (!place.isThere) return {.alpha = front < std::min(m_east, eastOf(place)) ? 1.f : 0.f};
    return {.alpha = std::clamp((front - place.at.x - extentOf(place).x) / soft + 1, 0.f, 1.f)};
  }
  const double since = m_now - place.since;
  if (since > waiting + timeToCome(place)) return {.alpha = place.isThere ? 1.f : 0.f};
  // Before its turn since is negative and this gives 0, so the old is still solid.
  const auto part = [since](double whole) { return float(std::clamp(since / whole, 0.0, 1.0)); };
  if (isFlat(place) || place.motion == MapMotion::Smoke)
    return {.alpha = place.isThere ? part(fading) : 1 - part(fading)};
  if (!place.isThere) {
    // Halfway, gone is 0.5: alpha 0.75, width 1.05, height 0.85. The new one starts after 0.12 of
    // these 0.18 seconds, so both are seen for a moment.
    const float gone = part(going);
    return {.alpha = 1 - gone * gone, .width = 1 + 0.1f * gone, .height = 1 - 0.6f * gone * gone};
  }
  const auto time = float(since - waiting);
  if (time <= 0) return {.alpha = 0};
  if (floats(place)) {
    // The cube slows it down on arrival: after 0.8 seconds left is 0.5, and it is 420 * 0.125 =
    // 52.5 below its place.
    const float left = 1 - std::min(time / float(sailing), 1.f);
    // As tall as at rest until it is there; then it dips.
    constexpr float justLanded = 0.32f;
    return {.alpha = std::min(time / 0.3f, 1.f),
            .height = heights.evaluate(std::max(time - float(sailing), 0.f) + justLanded),
            .rise = -seaWay * left * left * left};
  }
  return {.alpha = std::min(time / 0.08f, 1.f),
          .width = widths.evaluate(time),
          .height = heights.evaluate(time),
          .rise = rises.evaluate(time)};
}

float MapWorks::partSinceLanding(const MapArt::Place& place, double seconds) const {
  const double since = m_now - place.since - waiting - timeToLand(place);
  const bool isSeen = place.isThere && since > 0 && since < seconds && isLarge(place);
  // 0 stands for not yet landed, over, leaving or too small alike, and nothing is drawn for it.
  return isSeen ? float(since / seconds) : 0;
}

bool MapWorks::hasLanded(const MapArt::Place& place) const {
  // Boats are heard on their way.
  const double when = place.since + waiting + (floats(place) ? sailing / 4 : landing);
  // True in at most one step for each stamp, however long the step, as the next one begins past
  // that moment. A hopping boat stays silent: its moment then lies 1.2 seconds back.
  return place.isThere && m_before < when && m_now >= when && isLarge(place);
}

void MapWorks::drawDust(const MapArt::Place& place, Painter& painter) const {
  const float part = partSinceLanding(place, dusting);
  if (part <= 0 || floats(place)) return;
  // As drawn, it is for something 160 wide.
  const float size = std::clamp(extentOf(place).width / 160, 0.4f, 1.8f) * (0.8f + 0.5f * std::sqrt(part));
  const Affine at = painter.placement();
  const float alpha = painter.alpha();
  // The cloud grows from 0.8 to 1.3 of its size, while it flattens by a fifth and fades out.
  painter.setPlacement(at * Affine::scale(size, size * (1 - 0.2f * part)), alpha * (1 - part * part));
  m_dust->draw(painter);
  painter.setPlacement(at, alpha);
}

void MapWorks::drawSparks(const MapArt::Place& place, Painter& painter) const {
  const Rect size = extentOf(place);
  const Affine at = painter.placement();
  const float alpha = painter.alpha();
  // From west to east over its top: two for a cart, a whole garland for a house.
  const int count = std::clamp(int(size.width / 45), 2, 8);
  const float largest = std::clamp(size.width / 150, 1.f, 1.7f);
  for (int i = 0; i < count; ++i) {
    // With at least two sparks, count - 1 is never 0. The square of side sets the outer ones
    // lower, 0.34 of the height below the top, so that they form an arch.
    const float along = float(i) / float(count - 1), side = 2 * along - 1;
    // The sparks run from west to east: the first is seen up to 0.625 of the time, the last from
    // 0.375 to the end.
    const float part = std::clamp(partSinceLanding(place, sparkling) * 1.6f - 0.6f * along, 0.f, 1.f);
    if (part <= 0 || part >= 1) continue;
    const float large =
        std::sin(std::numbers::pi_v<float> * std::sqrt(part)) * largest * (i % 2 == 0 ? 1 : 0.7f);
    painter.setPlacement(at *
                             Affine::move(size.x + size.width * (0.06f + 0.88f * along),
                                          size.y + size.height * (0.04f + 0.3f * side * side)) *
                             Affine::turn(part) * Affine::scale(large, large),
                         alpha);
    m_spark->draw(painter);
  }
  painter.setPlacement(at, alpha);
}

}  // namespace mirrowen

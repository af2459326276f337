#pragma once

#include <algorithm>
#include <vector>

#include "meta/map/MapArt.h"

namespace mirrowen {

// Building in town, as the player sees it. What changes at once changes from west to east, as if the sun came
// over the roofs. The old thing ducks and is gone; the new one shoots up a little too far, hops and lands in
// its own dust, with sparks above it and a knock. What floats comes in from the sea. Flat things fade, the
// old ground lies until the new one has come up to it, and smoke rises when all is done.
class MapWorks {
 public:
  // How a thing is drawn while it comes or goes: how solid, how wide and high, how far above its place.
  struct Look {
    float alpha = 1, width = 1, height = 1, rise = 0;
    float swing = 0;  // in degrees, of what hangs there
  };

  MapWorks();
  ~MapWorks();

  // All these come or go now, and `view` is what the player sees of the town.
  void begin(const std::vector<MapArt::Place*>& places, const Rect& view);
  void advance(double seconds);
  // The player has seen enough: what is left goes by in a moment.
  void hurry() { m_isHurried = true; }
  bool isBusy() const { return m_now < m_end; }
  double timeLeft() const { return std::max(m_end - m_now, 0.0); }
  // What stands there jumps and lands once more.
  void hop(const std::vector<MapArt::Place*>& places);

  Look lookOf(const MapArt::Place& place) const;
  // Ground and mist change along a front, and veils go along it: it has come this far, and within `soft` more
  // the new meets the old.
  static bool isWide(const MapArt::Place& place);
  float frontOf(const MapArt::Place& place) const;
  static constexpr float soft = 64;

  // What flies up around a thing as it lands, from the point where it stands; the sparks over all others.
  void drawDust(const MapArt::Place& place, Painter& painter) const;
  void drawSparks(const MapArt::Place& place, Painter& painter) const;
  // Since the last step forward, something large enough to be heard.
  bool hasLanded(const MapArt::Place& place) const;

 private:
  // From 0 to 1 while dust or sparks are seen.
  float partSinceLanding(const MapArt::Place& place, double seconds) const;

  const Ref<Shapes> m_dust, m_spark;
  double m_now = 0, m_before = 0, m_end = 0;
  // How far the player sees.
  float m_east = 0;
  bool m_isHurried = false;
};

}  // namespace mirrowen

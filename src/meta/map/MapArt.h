#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/Math.h"
#include "engine/canvas/Shapes.h"
#include "foundation/Engine.h"

namespace mirrowen {

class MapPicture;

// How something on the map keeps moving. What hangs between two points keeps them; what sways is held at its
// lower left. A veil lies over all that is seen, the closer the more.
enum class MapMotion : int32_t {
  None,
  Drift,
  Twinkle,
  Cloud,
  Ferry,
  Gull,
  Smoke,
  Turn,
  Swing,
  Rock,
  Bob,
  Flutter,
  Sway,
  Hang,
  Flow,
  Glow,
  Mist,
  Veil
};

// What stands in one scene of the map, from a file in assets/map:
//
//   {"shown": "flowerStallSpot …",
//    "places": [["tent", x, y, order, "quayCaredFor proudTent", scale, "swing"], …],
//    "things": {"tent": [shapes], …}}
//
// Places count in units of the map, y downwards, and are drawn from the largest order to the smallest. Each
// is there while all objects of the map that it names are shown; those in "shown" are, until something is
// said about them. Shapes are told in engine/canvas/Shapes.h; they are read once they come into view, for
// most of a scene never does. What bears words may have another look for the players of a language: then
// "banner-ja" stands beside "banner".
class MapArt final : public Component {
 public:
  static const ComponentType Type;

  // What a thing looks like; held once, by all scenes that have such a thing, and gone with the last of them.
  struct Look final : Shapes {
    using Shapes::Shapes;
    double lastSeen = 0;
  };
  struct Thing {
    std::string_view text;
    Ref<Look> shapes;
    bool isRead = false;
  };
  struct Place {
    Thing* thing;
    Vector2 at;
    float order;
    float scale = 1;
    MapMotion motion = MapMotion::None;
    std::string when;
    // Whether it is there now, and since when; for MapPicture and MapWorks.
    bool isKnown = false, isThere = false;
    double since = -1e9;
  };

  // In assets/map, without the ending.
  std::string m_file;

  std::vector<Place>& places() { return m_places; }
  const std::string& shown() const { return m_shown; }
  // Tells of the pictures that its things hold, each with the name of the thing.
  void eachPicture(const std::function<void(std::string_view, const Picture&)>& tell) const;
  static void read(Thing& thing);
  // The files of the pictures that things consist of.
  static std::vector<std::string> picturesOf(const std::vector<const Thing*>& things);

 protected:
  void onEnabled() override;
  void onDisabled() override;
  void onDestroyed() override;

 private:
  void readFile();

  std::string m_text, m_shown;
  std::vector<std::pair<std::string_view, std::unique_ptr<Thing>>> m_things;
  std::vector<Place> m_places;
  Weak<MapPicture> m_picture;
};

}  // namespace mirrowen

#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Random.h"
#include "foundation/Engine.h"
#include "meta/map/MapPicture.h"

namespace mirrowen {

class SkeletonAnimation;

// Somebody without a care who walks up and down a way through town, and looks round at its ends. They stand
// in a scene of the map, on the body of somebody who is dressed by chance, and keep out of the story's
// scenes.
class Stroller final : public Component, public MapFigure {
 public:
  static const ComponentType Type;

  // The corners of the way in units of the map, y downwards, as the files of assets/map have them; and how
  // high the ground is there, in steps.
  std::vector<Vector2> m_way;
  float m_height = 0;
  // They come once this object of the map is shown.
  std::string m_when;
  // Somebody of the story instead, who walks the way once, in a scene.
  bool m_isGuest = false;

  Vector2 mapPlace() const override { return m_place; }
  float mapOrder() const override;
  void drawOnMap(Painter& painter) const override;

 protected:
  void onEnabled() override;
  void onDisabled() override;
  void update() override;

 private:
  Weak<MapPicture> m_picture;
  Weak<SkeletonAnimation> m_figure;
  Vector2 m_place;
  size_t m_next = 0;
  bool m_isGoingBack = false, m_looksLeft = false;
  // How long they still stand, and for how long they have walked, in seconds.
  float m_rest = 0;
  double m_walked = 0;
  Random m_random = Random::unpredictable();
};

}  // namespace mirrowen

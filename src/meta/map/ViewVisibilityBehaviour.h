#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Takes things of the map out of the way while the player looks at a place, or is near enough, or both. They
// come back as they were. Others can do so as well; it goes on deciding by itself until it is switched off.
class ViewVisibilityBehaviour final : public Component {
 public:
  static const ComponentType Type;

  std::vector<Weak<SceneObject>> m_obscures;
  // Objects of the map that the picture draws, each with a blank behind it.
  std::string m_mapObjects;
  bool activeBasedOnCameraPosition = true, activeBasedOnCameraZoom = true;
  // The place: lower left corner and size, in units of the map.
  Vector2 m_corner, m_size;
  // 1 is nearest.
  float minZoom = 0, maxZoom = 1;

  bool isActive() const { return m_isActive; }
  void Activate() { setActive(true); }
  void Deactivate() { setActive(false); }

 protected:
  void update() override;

 private:
  bool isInTheWay() const;
  void setActive(bool active);

  std::vector<Weak<SceneObject>> m_takenAway;
  std::vector<std::string> m_hidden;
  bool m_isActive = true;
};

}  // namespace mirrowen

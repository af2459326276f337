#pragma once

#include <string>

#include "content/data/map/MapAreaDefinitions.h"
#include "foundation/Engine.h"

namespace mirrowen {

class MapScene;

// A region of the town, forlorn until the story or a condition opens it.
class MapArea final : public Object {
 public:
  explicit MapArea(MapAreaDefinition& definition) : m_definition(&definition) {}

  MapAreaDefinition* definition() const { return m_definition.get(); }
  std::string displayName() const { return m_definition ? m_definition->id() : ""; }
  MapScene* unlockedScene() const { return m_unlockedScene.get(); }
  MapScene* markerScene() const { return m_markerScene.get(); }
  void setScenes(MapScene* unlocked, MapScene* marker);
  bool isLocked() const { return m_isLocked; }
  bool isAvailable() const;

  // Its objects follow at once, or when its scene is loaded.
  void SetIsLocked(bool locked, bool animate);
  void UpdateState();
  void UpdateObjectActivity();
  void ResetAnimations();

  // Whether the next change of its objects is to be seen.
  bool animate = false;

 private:
  const Weak<MapAreaDefinition> m_definition;
  Weak<MapScene> m_unlockedScene, m_markerScene;
  bool m_isLocked = true, m_objectsDirty = true;
};

}  // namespace mirrowen

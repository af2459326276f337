#pragma once

#include "content/data/map/MapSceneDefinitions.h"
#include "foundation/Engine.h"

namespace mirrowen {

class LoadQueue;

// A part of the town that is downloaded at once.
class MapSection final : public Object {
 public:
  explicit MapSection(MapSectionDefinition& definition) : m_definition(&definition) {}
  MapSectionDefinition* definition() const { return m_definition.get(); }

  // Makes its areas, or has the scenes loaded that stand in for them while its package is missing.
  void SetupSelfAndAreas(LoadQueue& moduleLoadQueue);

 private:
  bool isOnDevice() const;
  void loadMapAreas();

  const Weak<MapSectionDefinition> m_definition;
};

}  // namespace mirrowen

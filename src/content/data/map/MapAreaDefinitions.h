#pragma once

#include <string>

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CustomerLocation;
class DataCondition;
class IVeskUnion;
class MapObjectDefinition;
class MapSceneDefinition;
class MapSpriteAtlasDefinition;

// A region of the map that the story unlocks.
class MapAreaDefinition : public VeskTableItem {
 public:
  VeskItemReference<MapSceneDefinition> m_unlockedScene;  // loaded once unlocked
  VeskItemReference<MapSceneDefinition> m_markerScene;    // always there, holds the area's markers
  std::vector<VeskItemReference<MapObjectDefinition>> m_lockedOnlyList;
  std::vector<VeskItemReference<MapObjectDefinition>> m_unlockedOnlyList;
  std::vector<VeskItemReference<MapObjectDefinition>> m_hasUnlockedState;  // change their look
  std::vector<Ref<CustomerLocation>> m_customerLocations;
  int32_t m_maxCustomers = 3;
  std::string m_customersAllowedFromProgression;  // the address of a story node, as "goal.task"
  int32_t m_drawOrder = 0;                        // nothing reads it: what stands in front covers the rest
  bool m_animateUnlock = true;
  VeskItemReference<MapSpriteAtlasDefinition> m_spriteAtlasInfo;
  MIRROWEN_RECORD(MapAreaDefinition, VeskTableItem)
};

// A region that conditions unlock, not the story.
class ConditionalMapAreaDefinition : public MapAreaDefinition {
 public:
  std::vector<Ref<DataCondition>> m_loadConditions;  // for its unlocked scene to show at all
  std::vector<Ref<DataCondition>> m_unlockConditions;
  MIRROWEN_RECORD(ConditionalMapAreaDefinition, MapAreaDefinition)
};

extern const IVeskUnion MapAreaDefinitionInheritance;

}  // namespace mirrowen

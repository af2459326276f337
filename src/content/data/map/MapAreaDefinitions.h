#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;


class MapAreaDefinition : public VeskTableItem {
 public:
  Guid m_unlockedScene;
  int32_t m_markerScene = 0;  // DRAFT reference
  int32_t m_customerLocations = 0;  // DRAFT vector of child tables
  int32_t m_lockedOnlyList = 0;  // DRAFT reference array
  int32_t m_unlockedOnlyList = 0;  // DRAFT reference array
  int32_t m_hasUnlockedState = 0;  // DRAFT reference array
  int32_t m_drawOrder = 0;
  int32_t m_spriteAtlasInfo = 0;  // DRAFT reference
  bool m_animateUnlock = true;
  int32_t m_maxCustomers = 3;
  std::string m_customersAllowedFromProgression;
  MIRROWEN_RECORD(MapAreaDefinition, VeskTableItem)
};

class ConditionalMapAreaDefinition : public VeskTableItem {
 public:
  std::vector<Ref<DataCondition>> m_loadConditions;
  std::vector<Ref<DataCondition>> m_unlockConditions;
  MIRROWEN_RECORD(ConditionalMapAreaDefinition, VeskTableItem)
};

extern const IVeskUnion MapAreaDefinitionInheritance;

}  // namespace mirrowen

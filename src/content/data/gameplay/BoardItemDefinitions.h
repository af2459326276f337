#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class GameEntityDefinition;

class GameEntityDefinition : public VeskTableItem {
 public:
  VeskItemReference<GameEntityDefinition> m_baseDefinition;
  int32_t m_components = 0;  // DRAFT vector of component-definition tables
  bool m_isAbstract = false;
  LocString m_name;
  LocString m_description;
  LocString m_namePlural;
  MIRROWEN_RECORD(GameEntityDefinition, VeskTableItem)
};

class GameplayMergePathDefinition : public VeskTableItem {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_items;
  int32_t m_extraCoinSpawnLevel = 0;
  LocString m_name;
  MIRROWEN_RECORD(GameplayMergePathDefinition, VeskTableItem)
};

}  // namespace mirrowen

#pragma once

#include "content/framework/SkinReferences.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class GameEntityDefinition;
class GameplayMergePathDefinition;
class GameplayMergePathId;


class LevelLayoutItem : public VeskItem {
 public:
  Vector2Int m_position;  // DRAFT absent: (0, 0)
  MIRROWEN_RECORD(LevelLayoutItem, VeskItem)
};

class MergePathLevelLayoutItem : public VeskTableItem {
 public:
  int32_t m_level = 0;
  VeskItemReference<GameplayMergePathDefinition> m_mergePath;
  MIRROWEN_RECORD(MergePathLevelLayoutItem, VeskTableItem)
};

class SkinnedMergePathLevelLayoutItem : public VeskTableItem {
 public:
  VeskItemReference<GameplayMergePathId> m_mergePathId;
  int32_t m_level = 0;
  MIRROWEN_RECORD(SkinnedMergePathLevelLayoutItem, VeskTableItem)
};

class GameEntityLevelLayoutItem : public VeskTableItem {
 public:
  VeskItemReference<GameEntityDefinition> m_entity;
  int32_t m_health = 0;
  MIRROWEN_RECORD(GameEntityLevelLayoutItem, VeskTableItem)
};

class SpriteChooserLevelLayoutItem : public VeskTableItem {
 public:
  VeskItemReference<GameEntityDefinition> m_entity;
  int32_t m_spriteIndex = 0;
  MIRROWEN_RECORD(SpriteChooserLevelLayoutItem, VeskTableItem)
};

extern const IVeskUnion LevelLayoutItemInheritance;

}  // namespace mirrowen

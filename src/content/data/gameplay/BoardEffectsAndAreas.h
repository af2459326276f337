/*
 * Holds plain data: what an effect does to items, which cells an area spans and what a spawn
 * effect can draw. Flags, numbers and the line direction get their defaults here, and the values
 * from the content go into the same members by way of the field tables.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class GameEntityDefinition;

// Declared ahead because SpawnOnBoardEffect refers to it before the class itself follows.
class AbstractSpawnOnBoardEffectItem;

enum class LineBlastDirection : int32_t {
  Horizontal = 0,
  Vertical = 1,
};

class HitBoardEffect : public VeskTableItem {
 public:
  bool m_hitBlockers = false;
  // One flag for each level of a merge path, element 0 for its first item. They are bytes because
  // a vector of bool packs its elements into bits and has no plain bool to point at.
  std::vector<uint8_t> m_growLevels;
  std::vector<uint8_t> m_destroyLevels;
  std::vector<uint8_t> m_moveToTopLevels;
  bool m_hitPowerups = false;
  MIRROWEN_RECORD(HitBoardEffect, VeskTableItem)
};

class HammerBoardEffect : public VeskTableItem {
 public:
  bool m_hitBlockers = false;
  std::vector<uint8_t> m_moveToTopLevels;
  MIRROWEN_RECORD(HammerBoardEffect, VeskTableItem)
};

class SpawnOnBoardEffect : public VeskTableItem {
 public:
  std::vector<Ref<AbstractSpawnOnBoardEffectItem>> m_entries;
  MIRROWEN_RECORD(SpawnOnBoardEffect, VeskTableItem)
};

class AbstractSpawnOnBoardEffectItem : public VeskItem {
 public:
  int32_t m_weight = 0;
  MIRROWEN_RECORD(AbstractSpawnOnBoardEffectItem, VeskItem)
};

class SpawnOnBoardEffectEntityItem : public VeskTableItem {
 public:
  VeskItemReference<GameEntityDefinition> m_entity;
  MIRROWEN_RECORD(SpawnOnBoardEffectEntityItem, VeskTableItem)
};

class BoardArea : public VeskItem {
 public:
  bool m_includeTriggerTile = true;
  MIRROWEN_RECORD(BoardArea, VeskItem)
};

class CrossBlastBoardArea : public VeskTableItem {
 public:
  int32_t m_horizontalWidth = 0;
  int32_t m_verticalWidth = 0;
  // A length below 0 reaches to the edge of the board, so the default means no limit and not an
  // empty arm.
  int32_t m_horizontalLength = -1;
  int32_t m_verticalLength = -1;
  MIRROWEN_RECORD(CrossBlastBoardArea, VeskTableItem)
};

class LineBlastBoardArea : public VeskTableItem {
 public:
  // Empty braces give the value 0, which is Horizontal.
  LineBlastDirection m_direction = {};
  int32_t m_length = -1;
  int32_t m_width = 1;
  MIRROWEN_RECORD(LineBlastBoardArea, VeskTableItem)
};

class RadiusBoardArea : public VeskTableItem {
 public:
  int32_t m_radius = 0;
  bool m_square = false;
  MIRROWEN_RECORD(RadiusBoardArea, VeskTableItem)
};

extern const IVeskUnion BoardAreaInheritance;

extern const IVeskUnion AbstractSpawnOnBoardEffectItemInheritance;

}  // namespace mirrowen

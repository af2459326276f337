#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class GameEntityDefinition;
class IVeskUnion;

// What a powerup does to the items of a board when it fires (PowerupComponent).
class AbstractBoardEffect : public VeskItem {
  MIRROWEN_RECORD(AbstractBoardEffect, VeskItem)

 protected:
  AbstractBoardEffect() = default;
};

// A blast. The lists hold a flag for each level of a merge path, the first one for its first item.
class HitBoardEffect : public AbstractBoardEffect {
 public:
  bool m_hitBlockers = false;  // else a blocker stops the hit
  bool m_hitPowerups = false;
  std::vector<uint8_t> m_growLevels;
  std::vector<uint8_t> m_destroyLevels;
  std::vector<uint8_t> m_moveToTopLevels;
  MIRROWEN_RECORD(HitBoardEffect, AbstractBoardEffect)
};

// The powerup itself falls: on what lies below it in its column.
class HammerBoardEffect : public AbstractBoardEffect {
 public:
  bool m_hitBlockers = false;
  std::vector<uint8_t> m_moveToTopLevels;
  MIRROWEN_RECORD(HammerBoardEffect, AbstractBoardEffect)
};

class AbstractSpawnOnBoardEffectItem : public VeskItem {
 public:
  int32_t m_weight = 0;
  MIRROWEN_RECORD(AbstractSpawnOnBoardEffectItem, VeskItem)

 protected:
  AbstractSpawnOnBoardEffectItem() = default;
};

class SpawnOnBoardEffectEntityItem : public AbstractSpawnOnBoardEffectItem {
 public:
  VeskItemReference<GameEntityDefinition> m_entity;
  MIRROWEN_RECORD(SpawnOnBoardEffectEntityItem, AbstractSpawnOnBoardEffectItem)
};

extern const IVeskUnion AbstractSpawnOnBoardEffectItemInheritance;

// Each free cell of the area gets one of the entries, drawn by weight.
class SpawnOnBoardEffect : public AbstractBoardEffect {
 public:
  std::vector<Ref<AbstractSpawnOnBoardEffectItem>> m_entries;
  MIRROWEN_RECORD(SpawnOnBoardEffect, AbstractBoardEffect)
};

extern const IVeskUnion AbstractBoardEffectInheritance;

// The cells that an effect covers. Widths and lengths count cells; a length below 0 reaches to the edge.
class BoardArea : public VeskItem {
 public:
  bool m_includeTriggerTile = true;
  MIRROWEN_RECORD(BoardArea, VeskItem)
};

class CrossBlastBoardArea : public BoardArea {
 public:
  int32_t m_horizontalWidth = 0;
  int32_t m_verticalWidth = 0;
  int32_t m_horizontalLength = -1;
  int32_t m_verticalLength = -1;
  MIRROWEN_RECORD(CrossBlastBoardArea, BoardArea)
};

class FullBoardBlastBoardArea : public BoardArea {
  MIRROWEN_RECORD(FullBoardBlastBoardArea, BoardArea)
};

class RadiusBoardArea : public BoardArea {
 public:
  int32_t m_radius = 0;
  bool m_square = false;
  MIRROWEN_RECORD(RadiusBoardArea, BoardArea)
};

enum class LineBlastDirection : int32_t {
  Horizontal = 0,
  Vertical = 1,
};

class LineBlastBoardArea : public BoardArea {
 public:
  LineBlastDirection m_direction = LineBlastDirection::Horizontal;
  int32_t m_length = -1;
  int32_t m_width = 1;
  MIRROWEN_RECORD(LineBlastBoardArea, BoardArea)
};

class SingleTargetBlastBoardArea : public BoardArea {
  MIRROWEN_RECORD(SingleTargetBlastBoardArea, BoardArea)
};

extern const IVeskUnion BoardAreaInheritance;

}  // namespace mirrowen

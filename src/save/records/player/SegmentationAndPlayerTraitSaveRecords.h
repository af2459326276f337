/*
 * Keeps a player's segments, current traits and trait history side by side in one record. The id
 * of a trait and its value are in separate types.
 */
#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class PlayerTraitDto;
class PlayerTraitHistoryDto;

// DRAFT
class PlayerTraitHistoryDto : public VeskItem {
  MIRROWEN_RECORD(PlayerTraitHistoryDto, VeskItem)
};

class SegmentationModelDto : public VeskItem {
 public:
  std::vector<std::string> m_segments;
  // PlayerTraitDto is defined further down, so this list depends on the forward declaration above.
  std::vector<Ref<PlayerTraitDto>> m_traits;
  std::vector<Ref<PlayerTraitHistoryDto>> m_traitHistory;
  MIRROWEN_RECORD(SegmentationModelDto, VeskItem)
};

class PlayerTraitDto : public VeskItem {
 public:
  std::string m_id;
  MIRROWEN_RECORD(PlayerTraitDto, VeskItem)
};

class PlayerTraitInt : public VeskTableItem {
 public:
  float m_intValue = 0;
  MIRROWEN_RECORD(PlayerTraitInt, VeskTableItem)
};

// Pairs the value with a date, which PlayerTraitInt does not carry.
class PlayerTraitIntHistoryDto : public VeskTableItem {
 public:
  float m_intValue = 0;
  DateTime m_date;
  MIRROWEN_RECORD(PlayerTraitIntHistoryDto, VeskTableItem)
};

// Declared extern so that field lists in source files can name the union without defining it
// again.
extern const IVeskUnion PlayerTraitHistoryDtoInheritance;

extern const IVeskUnion PlayerTraitDtoInheritance;

}  // namespace mirrowen

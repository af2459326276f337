#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

// A trait is a value that segments decide on: what was spent, how often was played.
class PlayerTraitDto : public VeskItem {
 public:
  std::string m_id;
  MIRROWEN_RECORD(PlayerTraitDto, VeskItem)
};

class PlayerTraitInt : public PlayerTraitDto {
 public:
  int32_t m_intValue = 0;
  MIRROWEN_RECORD(PlayerTraitInt, PlayerTraitDto)
};

class PlayerTraitFloat : public PlayerTraitDto {
 public:
  float m_floatValue = 0;
  MIRROWEN_RECORD(PlayerTraitFloat, PlayerTraitDto)
};

extern const IVeskUnion PlayerTraitDtoInheritance;

// A former value of the trait of that id.
class PlayerTraitHistoryDto : public VeskItem {
 public:
  std::string m_id;
  MIRROWEN_RECORD(PlayerTraitHistoryDto, VeskItem)
};

class PlayerTraitIntHistoryDto : public PlayerTraitHistoryDto {
 public:
  int32_t m_intValue = 0;
  DateTime m_date;
  MIRROWEN_RECORD(PlayerTraitIntHistoryDto, PlayerTraitHistoryDto)
};

class PlayerTraitFloatHistoryDto : public PlayerTraitHistoryDto {
 public:
  float m_floatValue = 0;
  DateTime m_date;
  MIRROWEN_RECORD(PlayerTraitFloatHistoryDto, PlayerTraitHistoryDto)
};

extern const IVeskUnion PlayerTraitHistoryDtoInheritance;

class SegmentationModelDto : public VeskItem {
 public:
  std::vector<std::string> m_segments;
  std::vector<Ref<PlayerTraitDto>> m_traits;
  std::vector<Ref<PlayerTraitHistoryDto>> m_traitHistory;
  MIRROWEN_RECORD(SegmentationModelDto, VeskItem)
};

}  // namespace mirrowen

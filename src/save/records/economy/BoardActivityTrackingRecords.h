/*
 * Collects what happened on the boards, split by board and then by kind of action. The top record
 * holds the boards; each board has six lists of objects, one for each action, and a list of energy
 * gains with their origin and type.
 */
#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class CoreStateDiffTrackingBoardDto;
class MergeCoreStateDiffEnergyEarnedDto;
class MergeCoreStateDiffObjectDto;

class CoreStateDiffTrackingDto : public VeskItem {
 public:
  std::vector<Ref<CoreStateDiffTrackingBoardDto>> m_boards;
  MIRROWEN_RECORD(CoreStateDiffTrackingDto, VeskItem)
};

class CoreStateDiffTrackingBoardDto : public VeskItem {
 public:
  std::string m_boardId;
  // The six lists from here to m_objectsSold share one entry type. The list that an entry stands
  // in tells the action, so joining them would lose it.
  std::vector<Ref<MergeCoreStateDiffObjectDto>> m_objectsMerged;
  std::vector<Ref<MergeCoreStateDiffObjectDto>> m_objectsCreated;
  std::vector<Ref<MergeCoreStateDiffObjectDto>> m_objectsSpawned;
  std::vector<Ref<MergeCoreStateDiffObjectDto>> m_generatorsActivated;
  std::vector<Ref<MergeCoreStateDiffObjectDto>> m_objectsPlacedFromRewardQueue;
  std::vector<Ref<MergeCoreStateDiffObjectDto>> m_objectsSold;
  std::vector<Ref<MergeCoreStateDiffEnergyEarnedDto>> m_energyEarned;
  MIRROWEN_RECORD(CoreStateDiffTrackingBoardDto, VeskItem)
};

class MergeCoreStateDiffObjectDto : public VeskItem {
 public:
  std::string m_path;
  int32_t m_level = 0;
  int32_t m_count = 0;
  std::string m_type;
  std::string m_subtype;
  int32_t m_cost = 0;
  MIRROWEN_RECORD(MergeCoreStateDiffObjectDto, VeskItem)
};

class MergeCoreStateDiffEnergyEarnedDto : public VeskItem {
 public:
  int32_t m_amount = 0;
  std::string m_origin;
  std::string m_energyType;
  MIRROWEN_RECORD(MergeCoreStateDiffEnergyEarnedDto, VeskItem)
};

}  // namespace mirrowen

/*
 * Holds what a save keeps of a live event: its occurrence, phases, purchases and board, and what
 * its logic and features remember. The parts hang on Refs to types that are only declared here, so
 * code that looks inside one has to include that record's own header. The unions at the end list
 * the types as which an event or a board can be stored.
 */
#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"

namespace mirrowen {

class AbstractLiveOpFeatureDto;
class AbstractLiveOpLogicDto;
class LiveOpEventBoardDto;
class LiveOpGoalRecordDto;
class LiveOpIterationDto;
class LiveOpOccurenceDto;
class LiveOpPhaseDto;
class LiveOpPurchaseDataDto;
class ScheduleOccurrenceDto;

class LiveOpEventDto : public VeskItem {
 public:
  // Not the same as m_occurrence of LiveOpIterationDto, which is spelled with two r's and refers
  // to a ScheduleOccurrenceDto.
  Ref<LiveOpOccurenceDto> m_occurence;
  int32_t m_dep_phase = 0;
  std::vector<Ref<LiveOpGoalRecordDto>> m_goalRecords;
  std::string m_dep_instanceId;
  std::vector<Ref<LiveOpPhaseDto>> m_phases;
  Ref<AbstractLiveOpLogicDto> m_logic;
  Ref<LiveOpEventBoardDto> m_board;
  Ref<LiveOpPurchaseDataDto> m_purchaseData;
  std::vector<Ref<AbstractLiveOpLogicDto>> m_dep_logicProcessors;
  Ref<LiveOpIterationDto> m_iterationData;
  CmsId m_eventDefinition;
  std::vector<Ref<AbstractLiveOpFeatureDto>> m_featureProcessors;

  // The last phase that has begun and is not over, or null.
  LiveOpPhaseDto* GetCurrentPhase() const;
  MIRROWEN_RECORD(LiveOpEventDto, VeskItem)
};

class LiveOpIterationDto : public VeskItem {
 public:
  std::string m_instanceId;
  Guid m_startSession;
  Ref<ScheduleOccurrenceDto> m_occurrence;
  MIRROWEN_RECORD(LiveOpIterationDto, VeskItem)
};

class LiveOpEventBoardDto : public VeskItem {
 public:
  std::string m_boardId;
  MIRROWEN_RECORD(LiveOpEventBoardDto, VeskItem)
};

extern const IVeskUnion LiveOpEventDtoInheritance;

extern const IVeskUnion LiveOpEventBoardDtoInheritance;

}  // namespace mirrowen

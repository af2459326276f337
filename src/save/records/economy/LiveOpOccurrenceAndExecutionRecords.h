/*
 * Tells one run of a scheduled live event from another, by schedule, start date and, in the
 * derived types, an iteration. Occurrences and executions have the same shape but no common base
 * below VeskItem, so neither can stand in for the other.
 */
#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

class LiveOpOccurenceDto : public VeskItem {
 public:
  std::string m_scheduleId;
  DateTime m_startDate;
  Guid m_startSession;
  MIRROWEN_RECORD(LiveOpOccurenceDto, VeskItem)
};

class LiveOpRepeatedOccurenceDto : public LiveOpOccurenceDto {
 public:
  // Repeated runs are told apart by a number, while those from a calendar have a string id.
  int32_t m_iteration = 0;
  MIRROWEN_RECORD(LiveOpRepeatedOccurenceDto, LiveOpOccurenceDto)
};

class LiveOpCalendarOccurenceDto : public LiveOpOccurenceDto {
 public:
  std::string m_iterationId;
  MIRROWEN_RECORD(LiveOpCalendarOccurenceDto, LiveOpOccurenceDto)
};

class LiveOpExecutionRecord : public VeskItem {
 public:
  std::string m_scheduleId;
  DateTime m_startDate;
  MIRROWEN_RECORD(LiveOpExecutionRecord, VeskItem)
};

class LiveOpRepeatedExecutionRecord : public LiveOpExecutionRecord {
 public:
  int32_t m_iteration = 0;
  MIRROWEN_RECORD(LiveOpRepeatedExecutionRecord, LiveOpExecutionRecord)
};

class LiveOpCalendarExecutionRecord : public LiveOpExecutionRecord {
 public:
  std::string m_iterationId;
  MIRROWEN_RECORD(LiveOpCalendarExecutionRecord, LiveOpExecutionRecord)
};

extern const IVeskUnion LiveOpOccurenceDtoInheritance;

extern const IVeskUnion LiveOpExecutionRecordInheritance;

}  // namespace mirrowen

/*
 * Stores timers as a running flag, a start time and a span, and beside them the ids of completed
 * customer schedules. Timers in the model's list carry guids; a server timer has none, so whoever
 * holds it must know which timer it is.
 */
#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

class TimerStateDto;

class TimersModelDto : public VeskItem {
 public:
  std::vector<Ref<TimerStateDto>> m_timers;
  MIRROWEN_RECORD(TimersModelDto, VeskItem)
};

class TimerStateDto : public VeskItem {
 public:
  Guid m_timerGuid;
  bool m_isRunning = false;
  DateTime m_startTime;
  DateTime m_lastExecutionTime;
  TimeSpan m_time;
  Guid m_instanceId;
  MIRROWEN_RECORD(TimerStateDto, VeskItem)
};

// Not derived from TimerStateDto, so it cannot go into the list of TimersModelDto.
class ServerTimerStateDto : public VeskItem {
 public:
  bool m_isRunning = false;
  DateTime m_startTime;
  TimeSpan m_duration;
  MIRROWEN_RECORD(ServerTimerStateDto, VeskItem)
};

class TimedCustomerSchedulesDto : public VeskItem {
 public:
  std::vector<std::string> m_completedScheduleIds;
  MIRROWEN_RECORD(TimedCustomerSchedulesDto, VeskItem)
};

extern const IVeskUnion TimerStateDtoInheritance;

}  // namespace mirrowen

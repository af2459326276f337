/*
 * Numbers the fields of the timer records and of the completed customer schedules, and registers
 * the one timer state type under tag 0.
 */
#include "save/records/player/TimerSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// ServerTimerStateDto is a record of its own with its own numbers: m_isRunning is 0 there but 1 in
// TimerStateDto.
MIRROWEN_FIELDS(TimersModelDto, FIELD(0, m_timers).of(TimerStateDtoInheritance))

MIRROWEN_FIELDS(TimerStateDto,
                FIELD(0, m_timerGuid),
                FIELD(1, m_isRunning),
                FIELD(2, m_startTime),
                FIELD(3, m_lastExecutionTime),
                FIELD(4, m_time),
                FIELD(5, m_instanceId))

MIRROWEN_FIELDS(ServerTimerStateDto, FIELD(0, m_isRunning), FIELD(1, m_startTime), FIELD(2, m_duration))

MIRROWEN_FIELDS(TimedCustomerSchedulesDto, FIELD(0, m_completedScheduleIds))

MIRROWEN_UNION(TimerStateDtoInheritance, {&TimerStateDto::Record, 0})

}  // namespace mirrowen

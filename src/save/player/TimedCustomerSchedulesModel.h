#pragma once

#include <algorithm>

#include "save/KeptSubModel.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/TimerSaveRecords.h"

namespace mirrowen {

// The schedules of customers who come at certain times that the player has served to the end.
class TimedCustomerSchedulesModel final : public KeptSubModel<&PlayerModelDto::m_timedCustomerSchedulesDto> {
 public:
  bool HasScheduleBeenCompleted(const std::string& scheduleId) const {
    return std::ranges::count(saved().m_completedScheduleIds, scheduleId) > 0;
  }
  void AddCompletedScheduleId(const std::string& scheduleId) {
    if (!HasScheduleBeenCompleted(scheduleId)) edit().m_completedScheduleIds.push_back(scheduleId);
  }
  void ResetCompletedSchedules() { edit().m_completedScheduleIds.clear(); }
};

}  // namespace mirrowen

/*
 * Keeps the ids of completed schedules in a list, in the order of completion, and copies that list
 * to and from the player's save. Adding and resetting report a change; loading does not.
 */
#include "save/player/TimedCustomerSchedulesModel.h"

#include <algorithm>

#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/TimerSaveRecords.h"

namespace mirrowen {

bool TimedCustomerSchedulesModel::HasScheduleBeenCompleted(const std::string& scheduleId) const {
  return std::ranges::find(m_completedSchedules, scheduleId) != m_completedSchedules.end();
}

void TimedCustomerSchedulesModel::AddCompletedScheduleId(const std::string& scheduleId) {
  // A repeated id ends here, so the list gets no second entry and no change is reported.
  if (HasScheduleBeenCompleted(scheduleId)) return;
  m_completedSchedules.push_back(scheduleId);
  RegisterChange();
}

void TimedCustomerSchedulesModel::ResetCompletedSchedules() {
  m_completedSchedules.clear();
  RegisterChange();
}

void TimedCustomerSchedulesModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_timedCustomerSchedulesDto = make<TimedCustomerSchedulesDto>();
  dto.m_timedCustomerSchedulesDto->m_completedScheduleIds = m_completedSchedules;
}

void TimedCustomerSchedulesModel::LoadFromDto(const PlayerModelDto& dto) {
  // Cleared before the test, so that a save without this record gives an empty list and not the
  // one from before.
  m_completedSchedules.clear();
  if (dto.m_timedCustomerSchedulesDto)
    m_completedSchedules = dto.m_timedCustomerSchedulesDto->m_completedScheduleIds;
}

}  // namespace mirrowen

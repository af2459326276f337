#pragma once

#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class PlayerModelDto;

// The schedules of customers who come at certain times that the player has served to the end.
class TimedCustomerSchedulesModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  bool HasScheduleBeenCompleted(const std::string& scheduleId) const;
  void AddCompletedScheduleId(const std::string& scheduleId);
  void ResetCompletedSchedules();

  void Reset() override { m_completedSchedules.clear(); }
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  std::vector<std::string> m_completedSchedules;
};

}  // namespace mirrowen

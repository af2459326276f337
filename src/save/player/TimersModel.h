#pragma once

#include "save/KeptSubModel.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/TimerSaveRecords.h"

namespace mirrowen {

// The timers that run for the player, as the TimersManager last wrote them down.
class TimersModel final : public KeptSubModel<&PlayerModelDto::m_timers> {
 public:
  const std::vector<Ref<TimerStateDto>>& GetAllTimersStates() const { return saved().m_timers; }
  void SetAllTimerStates(std::vector<Ref<TimerStateDto>> states) { edit().m_timers = std::move(states); }
};

}  // namespace mirrowen

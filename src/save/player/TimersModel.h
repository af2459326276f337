#pragma once

#include <vector>

#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class PlayerModelDto;
class TimerStateDto;

// The timers that run for the player, as the TimersManager last wrote them down.
class TimersModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  const std::vector<Ref<TimerStateDto>>& GetAllTimersStates() const { return m_timerStates; }
  void SetAllTimerStates(std::vector<Ref<TimerStateDto>> states);

  void Reset() override;
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  std::vector<Ref<TimerStateDto>> m_timerStates;
};

}  // namespace mirrowen

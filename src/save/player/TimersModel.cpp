/*
 * Holds the timer states as one list that is replaced as a whole, and shares its entries with the
 * save record when saving and loading.
 */
#include "save/player/TimersModel.h"

#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/TimerSaveRecords.h"

namespace mirrowen {

void TimersModel::SetAllTimerStates(std::vector<Ref<TimerStateDto>> states) {
  m_timerStates = std::move(states);
  RegisterChange();
}

void TimersModel::Reset() {
  AbstractPersistentSubModel::Reset();
  m_timerStates.clear();
}

void TimersModel::SaveToDto(PlayerModelDto& dto) {
  if (!dto.m_timers) dto.m_timers = make<TimersModelDto>();
  dto.m_timers->m_timers = m_timerStates;
}

void TimersModel::LoadFromDto(const PlayerModelDto& dto) {
  m_timerStates.clear();
  if (!dto.m_timers) return;
  for (const Ref<TimerStateDto>& state : dto.m_timers->m_timers) {
    // Empty entries in a save are dropped, so a loaded list can be read without testing for null.
    if (state) m_timerStates.push_back(state);
  }
}

}  // namespace mirrowen

/*
 * Works out a timer's progress from a single moment, lastExecutionTime, and a length: its own
 * where one was set, or else the content row's. Nothing counts down, so a timer needs no update of
 * its own and goes on while the game is closed. ToDto writes the resolved length, but the base
 * FromDto doesn't read it back.
 */
#include "economy/TimerState.h"

#include <algorithm>

#include "content/data/settings/TimerDefinitions.h"
#include "economy/TimersManager.h"
#include "foundation/Log.h"
#include "save/records/player/TimerSaveRecords.h"
#include "state/TimeUtil.h"

namespace mirrowen {

TimerState::TimerState(TimerDefinition& definition, TimersManager& manager)
    : m_definition(&definition), m_timersManager(&manager) {}

TimerState::~TimerState() = default;

TimerDefinition& TimerState::definition() const { return *m_definition; }

void TimerState::setDefinition(TimerDefinition& definition) { m_definition = Ref(&definition); }

TimeSpan TimerState::time() const { return m_time ? *m_time : m_definition->GetTime(); }

// The manager is held weakly; once it is gone, the device's clock stands in.
TimeSpan TimerState::GetElapsedTime() const {
  const DateTime now = m_timersManager ? m_timersManager->GetServerPreferredNow() : TimeUtil::deviceTime();
  return now - lastExecutionTime;
}

TimeSpan TimerState::GetRemainingTime() const { return std::max(time() - GetElapsedTime(), TimeSpan()); }

Ref<TimerStateDto> TimerState::ToDto() const {
  const auto dto = make<TimerStateDto>();
  dto->m_timerGuid = m_definition->guid();
  dto->m_isRunning = isRunning;
  dto->m_startTime = startTime;
  dto->m_lastExecutionTime = lastExecutionTime;
  dto->m_time = time();
  dto->m_instanceId = instanceId;
  return dto;
}

// A record of another row changes nothing here and is logged.
void TimerState::FromDto(const TimerStateDto& dto) {
  if (dto.m_timerGuid != m_definition->guid()) {
    return Log::Error("Tried to read state for a timer that doesn't match the definition. The saved timer " +
                      dto.m_timerGuid.toString() + " is none of " + m_definition->m_Id + ".");
  }
  isRunning = dto.m_isRunning;
  startTime = dto.m_startTime;
  lastExecutionTime = dto.m_lastExecutionTime;
  instanceId = dto.m_instanceId;
}

CurrencyId EnergyRechargeableTimerState::currencyId() const {
  return static_cast<const EnergyRechargeTimerDefinition&>(definition()).m_energyCurrency;
}

// An extended timer is longer than its row says, so without the saved length the added time would
// be lost on loading.
void EnergyUnlimitedTimerState::FromDto(const TimerStateDto& dto) {
  TimerState::FromDto(dto);
  setTime(dto.m_time);
}

}  // namespace mirrowen

/*
 * Holds running live events and schedule occurrences in lists of their own, and copies them to and
 * from the player's save. Setters replace whole lists and then register the change; loading
 * registers none.
 */
#include "save/player/LiveOpsModel.h"

#include "save/records/economy/LiveOpEventRecord.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/ScheduleSaveRecords.h"

namespace mirrowen {

void LiveOpsModel::SetLiveOpEvents(std::vector<Ref<LiveOpEventDto>> events) {
  m_runningLiveOpEvents = std::move(events);
  RegisterChange();
}

void LiveOpsModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_liveOps = make<LiveOpsModelDto>();
  // Copies the list but not the events, which model and save then share.
  dto.m_liveOps->m_activeEvents = m_runningLiveOpEvents;
}

void LiveOpsModel::LoadFromDto(const PlayerModelDto& dto) {
  Reset();
  if (dto.m_liveOps) m_runningLiveOpEvents = dto.m_liveOps->m_activeEvents;
  // Null entries of a save are dropped here, once for all later readers.
  std::erase(m_runningLiveOpEvents, nullptr);
}

// Both lists change before the one RegisterChange(), so that no save gets the new half of one and
// the old half of the other.
void ScheduleModel::SetOccurrences(Occurrences used, Occurrences completed) {
  m_usedOccurrences = std::move(used);
  m_completedOccurrences = std::move(completed);
  RegisterChange();
}

void ScheduleModel::Reset() {
  m_usedOccurrences.clear();
  m_completedOccurrences.clear();
}

void ScheduleModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_schedule = make<ScheduleModelDto>();
  dto.m_schedule->m_usedOccurrences = m_usedOccurrences;
  dto.m_schedule->m_completedOccurrences = m_completedOccurrences;
}

void ScheduleModel::LoadFromDto(const PlayerModelDto& dto) {
  // Cleared first, so a save without a schedule leaves both lists empty.
  Reset();
  if (!dto.m_schedule) return;
  m_usedOccurrences = dto.m_schedule->m_usedOccurrences;
  m_completedOccurrences = dto.m_schedule->m_completedOccurrences;
  std::erase(m_usedOccurrences, nullptr);
  std::erase(m_completedOccurrences, nullptr);
}

}  // namespace mirrowen

#pragma once

#include "save/KeptSubModel.h"
#include "save/records/economy/LiveOpEventRecord.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/ScheduleSaveRecords.h"

namespace mirrowen {

// The live events that run, as the LiveOpsManager writes them down.
class LiveOpsModel final : public KeptSubModel<&PlayerModelDto::m_liveOps> {
 public:
  const std::vector<Ref<LiveOpEventDto>>& GetLiveOpEvents() const { return saved().m_activeEvents; }
  // The first one of that run of an event; null for none.
  const LiveOpEventDto* GetLiveOpEventDto(const std::string& instanceId) const {
    for (const Ref<LiveOpEventDto>& event : GetLiveOpEvents()) {
      if (event && event->m_iterationData && event->m_iterationData->m_instanceId == instanceId)
        return event.get();
    }
    return nullptr;
  }
  void SetLiveOpEvents(std::vector<Ref<LiveOpEventDto>> events) { edit().m_activeEvents = std::move(events); }
};

// Which of the delivered dates for events have an event that runs, and which the player is through with.
class ScheduleModel final : public KeptSubModel<&PlayerModelDto::m_schedule> {
 public:
  using Occurrences = std::vector<Ref<ScheduleOccurrenceDto>>;

  const Occurrences& GetUsedOccurrences() const { return saved().m_usedOccurrences; }
  const Occurrences& GetCompletedOccurrences() const { return saved().m_completedOccurrences; }
  void SetOccurrences(Occurrences used, Occurrences completed) {
    edit().m_usedOccurrences = std::move(used);
    edit().m_completedOccurrences = std::move(completed);
  }
};

}  // namespace mirrowen

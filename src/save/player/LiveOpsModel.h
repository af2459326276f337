#pragma once

#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class LiveOpEventDto;
class PlayerModelDto;
class ScheduleOccurrenceDto;

// The live events that run, as the LiveOpsManager writes them down.
class LiveOpsModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  const std::vector<Ref<LiveOpEventDto>>& GetLiveOpEvents() const { return m_runningLiveOpEvents; }
  void SetLiveOpEvents(std::vector<Ref<LiveOpEventDto>> events);

  void Reset() override { m_runningLiveOpEvents.clear(); }
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  std::vector<Ref<LiveOpEventDto>> m_runningLiveOpEvents;
};

// Which of the delivered dates for events have an event that runs, and which the player is through with.
class ScheduleModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  using Occurrences = std::vector<Ref<ScheduleOccurrenceDto>>;

  const Occurrences& GetUsedOccurrences() const { return m_usedOccurrences; }
  const Occurrences& GetCompletedOccurrences() const { return m_completedOccurrences; }
  void SetOccurrences(Occurrences used, Occurrences completed);

  void Reset() override;
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  Occurrences m_usedOccurrences, m_completedOccurrences;
};

}  // namespace mirrowen

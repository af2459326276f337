#pragma once

#include <optional>

#include "content/data/liveops/IContentGateProvider.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractLiveOpScheduleDefinition;
class DataCondition;
class LiveOpEventDefinition;

struct LiveOpsCalendarEventOverwrite {
  std::string iterationId;
  DateTime startDate;
  DateTime endDate;
  int32_t storyContentGate = 0;
};

// What the backend can change about a schedule of the content.
struct LiveOpsRemoteOverwrite {
  bool enabled = false;
  std::vector<LiveOpsCalendarEventOverwrite> events;

  // That which changes nothing.
  static LiveOpsRemoteOverwrite Create(const AbstractLiveOpScheduleDefinition& schedule);
  // With short names, as the backend sends it. An error for anything else.
  static LiveOpsRemoteOverwrite Read(std::string_view json);
  std::string Write() const;
};

// The schedules that content held before the backend delivered them. They start nothing any more: saves from
// that time name them, and find their event definition here.
class AbstractLiveOpScheduleDefinition : public VeskTableItem {
 public:
  VeskItemReference<LiveOpEventDefinition> m_eventDefinition;
  bool m_enabled = false;
  bool m_requireServerSchedule = false;
  bool m_ignoreServerEnable = false;
  std::vector<Ref<DataCondition>> m_startConditions;

  bool IsEnabled() const;
  void SetServerOverwrite(std::optional<LiveOpsRemoteOverwrite> overwrite);
  const std::optional<LiveOpsRemoteOverwrite>& overwrite() const { return m_overwrite; }

  virtual DateTime GetStartDate() const = 0;
  virtual DateTime GetEndDate() const = 0;
  virtual TimeSpan GetEventDurationTime() const = 0;
  TimeSpan GetForeshadowingTime() const;
  MIRROWEN_RECORD(AbstractLiveOpScheduleDefinition, VeskTableItem)

 protected:
  virtual void OnServerOverwriteSet(const std::optional<LiveOpsRemoteOverwrite>&) {}

 private:
  std::optional<LiveOpsRemoteOverwrite> m_overwrite;
};

class AbstractLiveOpTimeSchedule : public AbstractLiveOpScheduleDefinition {
  MIRROWEN_RECORD(AbstractLiveOpTimeSchedule, AbstractLiveOpScheduleDefinition)
};

// Runs at a fixed interval, for the last time at the end date.
class LiveOpRepeatingSchedule : public AbstractLiveOpTimeSchedule {
 public:
  DateTime m_startDate;
  TimeSpan m_repeatInterval;
  DateTime m_endDate;

  DateTime GetStartDate() const override { return m_startDate; }
  DateTime GetEndDate() const override { return m_endDate; }
  TimeSpan GetEventDurationTime() const override;
  MIRROWEN_RECORD(LiveOpRepeatingSchedule, AbstractLiveOpTimeSchedule)
};

class LiveOpCalendarEvent : public VeskItem {
 public:
  std::string m_iterationId;
  DateTime m_startDate;
  DateTime m_endDate;
  MIRROWEN_RECORD(LiveOpCalendarEvent, VeskItem)
};

// Runs only for players who have reached the end of the story at the gate's game day.
class EndOfContentLiveOpCalendarEvent : public LiveOpCalendarEvent, public IContentGateProvider {
 public:
  int32_t m_storyGate = 0;

  bool HasStoryContentGateDefined() const override { return m_storyGate > 0; }
  int StoryContentGate() const override { return m_storyGate > 0 ? m_storyGate : -1; }
  MIRROWEN_RECORD(EndOfContentLiveOpCalendarEvent, LiveOpCalendarEvent)
};

extern const IVeskUnion LiveOpCalendarEventInheritance;

// Runs at the dates of a calendar. Its own dates are those of the current event; without one it never runs.
class AbstractLiveOpCalendarSchedule : public AbstractLiveOpTimeSchedule {
 public:
  Ref<LiveOpCalendarEvent> m_currentCalendarEvent;

  // Those of the server's overwrite when it has any, else those of the content.
  std::vector<LiveOpCalendarEvent*> GetAllCalendarEvents() const;
  // In either case of its letters.
  LiveOpCalendarEvent* GetEventByIterationId(std::string_view iterationId) const;

  DateTime GetStartDate() const override;
  DateTime GetEndDate() const override;
  TimeSpan GetEventDurationTime() const override { return GetEndDate() - GetStartDate(); }
  MIRROWEN_RECORD(AbstractLiveOpCalendarSchedule, AbstractLiveOpTimeSchedule)

 protected:
  virtual std::vector<LiveOpCalendarEvent*> DefinedEvents() const = 0;
  virtual Ref<LiveOpCalendarEvent> CreateEventInstance(
      const LiveOpsCalendarEventOverwrite& overwrite) const = 0;
  void OnServerOverwriteSet(const std::optional<LiveOpsRemoteOverwrite>& overwrite) override;

 private:
  std::vector<Ref<LiveOpCalendarEvent>> m_overwriteCalendarEvents;
};

class LiveOpCalendarSchedule : public AbstractLiveOpCalendarSchedule {
 public:
  std::vector<Ref<LiveOpCalendarEvent>> m_events;
  MIRROWEN_RECORD(LiveOpCalendarSchedule, AbstractLiveOpCalendarSchedule)

 protected:
  std::vector<LiveOpCalendarEvent*> DefinedEvents() const override;
  Ref<LiveOpCalendarEvent> CreateEventInstance(const LiveOpsCalendarEventOverwrite& overwrite) const override;
};

class LiveOpEndOfContentSchedule : public AbstractLiveOpCalendarSchedule, public IContentGateProvider {
 public:
  std::vector<Ref<EndOfContentLiveOpCalendarEvent>> m_events;

  bool HasStoryContentGateDefined() const override;
  int StoryContentGate() const override;
  MIRROWEN_RECORD(LiveOpEndOfContentSchedule, AbstractLiveOpCalendarSchedule)

 protected:
  std::vector<LiveOpCalendarEvent*> DefinedEvents() const override;
  Ref<LiveOpCalendarEvent> CreateEventInstance(const LiveOpsCalendarEventOverwrite& overwrite) const override;
};

extern const IVeskUnion AbstractLiveOpScheduleDefinitionInheritance;

}  // namespace mirrowen

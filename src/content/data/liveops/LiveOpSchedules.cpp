/*
 * Lists the fields of the old schedules and lays server overwrites over them. An overwrite is
 * built from a schedule or read from JSON, then handed to SetServerOverwrite, which stores it and
 * lets the schedule rebuild its calendar through a virtual hook. From then on the lookups prefer
 * the rebuilt events to those of the content. Start, end and story gate come from
 * m_currentCalendarEvent instead, which has to be set separately.
 */
#include "content/data/liveops/LiveOpSchedules.h"

#include <algorithm>
#include <stdexcept>

#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/framework/Fields.h"
#include "engine/Json.h"
#include "engine/TimeText.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractLiveOpScheduleDefinition,
                FIELD(2, m_eventDefinition),
                FIELD(1, m_enabled),
                FIELD(5, m_requireServerSchedule),
                FIELD(6, m_ignoreServerEnable),
                FIELD(3, m_startConditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(AbstractLiveOpTimeSchedule)

MIRROWEN_FIELDS(LiveOpRepeatingSchedule,
                FIELD(1, m_startDate),
                FIELD(2, m_repeatInterval),
                FIELD(3, m_endDate))

MIRROWEN_FIELDS(LiveOpCalendarEvent, FIELD(0, m_iterationId), FIELD(1, m_startDate), FIELD(2, m_endDate))

MIRROWEN_FIELDS(EndOfContentLiveOpCalendarEvent, FIELD(1, m_storyGate))

MIRROWEN_UNION(LiveOpCalendarEventInheritance,
               {&LiveOpCalendarEvent::Record, 0},
               {&EndOfContentLiveOpCalendarEvent::Record, 1})

MIRROWEN_FIELDS(AbstractLiveOpCalendarSchedule)

MIRROWEN_FIELDS(LiveOpCalendarSchedule, FIELD(1, m_events))

MIRROWEN_FIELDS(LiveOpEndOfContentSchedule, FIELD(1, m_events))

MIRROWEN_UNION(AbstractLiveOpScheduleDefinitionInheritance,
               {&AbstractLiveOpScheduleDefinition::Record, 0},
               {&AbstractLiveOpTimeSchedule::Record, 1},
               {&LiveOpRepeatingSchedule::Record, 2},
               {&AbstractLiveOpCalendarSchedule::Record, 3},
               {&LiveOpCalendarSchedule::Record, 4},
               {&LiveOpEndOfContentSchedule::Record, 5})

LiveOpsRemoteOverwrite LiveOpsRemoteOverwrite::Create(const AbstractLiveOpScheduleDefinition& schedule) {
  // Takes the content's own m_enabled and not IsEnabled(), which may answer with the server's
  // flag.
  LiveOpsRemoteOverwrite overwrite{schedule.m_enabled, {}};
  // Null for a schedule without a calendar, such as a repeating one; the overwrite then has no
  // events.
  const auto* calendar = dynamic_cast<const AbstractLiveOpCalendarSchedule*>(&schedule);
  for (const LiveOpCalendarEvent* event :
       calendar ? calendar->GetAllCalendarEvents() : std::vector<LiveOpCalendarEvent*>()) {
    // A plain event has no gate and gets 0, which the gate getters treat as none, since they
    // accept only values above 0.
    const auto* gated = dynamic_cast<const EndOfContentLiveOpCalendarEvent*>(event);
    overwrite.events.push_back(
        {event->m_iterationId, event->m_startDate, event->m_endDate, gated ? gated->m_storyGate : 0});
  }
  return overwrite;
}

// Looks up the same short keys that Write sets: "e" and "evt" for the schedule; "iid", "ds", "de"
// and "scd" for each event.
LiveOpsRemoteOverwrite LiveOpsRemoteOverwrite::Read(std::string_view json) {
  const Json source = Json::parse(json);
  LiveOpsRemoteOverwrite overwrite{source["e"].boolean(), {}};
  for (const Json& entry : source["evt"].elements()) {
    // The dates start out empty because parseIsoText fills them in place below.
    LiveOpsCalendarEventOverwrite event{entry["iid"].text(), {}, {}, int32_t(entry["scd"].integer())};
    // One unreadable date rejects the whole overwrite, so a caller never receives a calendar with
    // some of its events left out.
    if (!parseIsoText(entry["ds"].text(), event.startDate) ||
        !parseIsoText(entry["de"].text(), event.endDate))
      throw std::runtime_error("An event of a schedule needs its dates: " + entry.write());
    overwrite.events.push_back(std::move(event));
  }
  return overwrite;
}

// Keeps the order of the events and writes the gate even when it is 0, so each entry has all four
// keys that Read looks up.
std::string LiveOpsRemoteOverwrite::Write() const {
  Json list = Json::list();
  for (const LiveOpsCalendarEventOverwrite& event : events) {
    Json entry;
    entry.set("iid", event.iterationId);
    entry.set("ds", toIsoText(event.startDate));
    entry.set("de", toIsoText(event.endDate));
    entry.set("scd", event.storyContentGate);
    list.add(std::move(entry));
  }
  Json overwrite;
  overwrite.set("e", enabled);
  overwrite.set("evt", std::move(list));
  return overwrite.write();
}

// The server's flag counts only while an overwrite is set and m_ignoreServerEnable is false. With
// m_enabled true and an overwrite that says false, the result is false; setting
// m_ignoreServerEnable turns it back to true.
bool AbstractLiveOpScheduleDefinition::IsEnabled() const {
  return m_overwrite && !m_ignoreServerEnable ? m_overwrite->enabled : m_enabled;
}

// Stores before it calls the hook, and passes the member because the parameter has been moved from
// by then. Passing nullopt removes the overwrite.
void AbstractLiveOpScheduleDefinition::SetServerOverwrite(std::optional<LiveOpsRemoteOverwrite> overwrite) {
  m_overwrite = std::move(overwrite);
  OnServerOverwriteSet(m_overwrite);
}

TimeSpan AbstractLiveOpScheduleDefinition::GetForeshadowingTime() const {
  const LiveOpEventDefinition* event = m_eventDefinition.value();
  return event ? event->GetForeshadowingTime() : TimeSpan();
}

// Taken from the event definition, since the start and end dates here span the whole series of
// runs and not a single one.
TimeSpan LiveOpRepeatingSchedule::GetEventDurationTime() const {
  const LiveOpEventDefinition* event = m_eventDefinition.value();
  return event ? event->m_eventDuration : TimeSpan();
}

// A template because a vector of Refs to a derived event does not convert to a vector of Refs to
// the base. Empty Refs are dropped, so callers may dereference each result. The pointers own
// nothing and rely on the list to keep the events.
template <class Event>
static std::vector<LiveOpCalendarEvent*> eventsOf(const std::vector<Ref<Event>>& list) {
  std::vector<LiveOpCalendarEvent*> events;
  for (const Ref<Event>& event : list) {
    if (event) events.push_back(event.get());
  }
  return events;
}

// An overwrite without events leaves the content's calendar in force, so the server cannot empty a
// calendar this way. Setting another overwrite drops the Refs behind the pointers returned for the
// previous one.
std::vector<LiveOpCalendarEvent*> AbstractLiveOpCalendarSchedule::GetAllCalendarEvents() const {
  return m_overwriteCalendarEvents.empty() ? DefinedEvents() : eventsOf(m_overwriteCalendarEvents);
}

// If several events share an id, the first in calendar order is returned.
LiveOpCalendarEvent* AbstractLiveOpCalendarSchedule::GetEventByIterationId(
    std::string_view iterationId) const {
  // Folds ASCII letters only: 'A' is 65 and becomes 97, 'a'. Applied to both sides, it makes
  // "Week1" match "wEEK1", while ids of different length never match.
  const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
  for (LiveOpCalendarEvent* event : GetAllCalendarEvents()) {
    if (std::ranges::equal(event->m_iterationId, iterationId, {}, lower, lower)) return event;
  }
  return nullptr;
}

// Without a current event the start is the latest possible date, so comparisons with the present
// time find it still ahead.
DateTime AbstractLiveOpCalendarSchedule::GetStartDate() const {
  return m_currentCalendarEvent ? m_currentCalendarEvent->m_startDate : DateTime::max();
}

// The same fallback as the start, so that without a current event the duration, end minus start,
// comes out as zero.
DateTime AbstractLiveOpCalendarSchedule::GetEndDate() const {
  return m_currentCalendarEvent ? m_currentCalendarEvent->m_endDate : DateTime::max();
}

void AbstractLiveOpCalendarSchedule::OnServerOverwriteSet(
    const std::optional<LiveOpsRemoteOverwrite>& overwrite) {
  // Cleared before the check, so that removing the overwrite brings back the content's events and
  // a new one does not add to the last.
  m_overwriteCalendarEvents.clear();
  if (!overwrite) return;
  // The subclass chooses the event type here, which decides whether the gate survives.
  for (const auto& event : overwrite->events) m_overwriteCalendarEvents.push_back(CreateEventInstance(event));
}

// Copies what all calendar events share. The gate is left to the caller, as a plain event has no
// field for it.
template <class Event>
static Ref<Event> eventFrom(const LiveOpsCalendarEventOverwrite& overwrite) {
  auto event = make<Event>();
  event->m_iterationId = overwrite.iterationId;
  event->m_startDate = overwrite.startDate;
  event->m_endDate = overwrite.endDate;
  return event;
}

std::vector<LiveOpCalendarEvent*> LiveOpCalendarSchedule::DefinedEvents() const { return eventsOf(m_events); }

Ref<LiveOpCalendarEvent> LiveOpCalendarSchedule::CreateEventInstance(
    const LiveOpsCalendarEventOverwrite& overwrite) const {
  return eventFrom<LiveOpCalendarEvent>(overwrite);
}

std::vector<LiveOpCalendarEvent*> LiveOpEndOfContentSchedule::DefinedEvents() const {
  return eventsOf(m_events);
}

Ref<LiveOpCalendarEvent> LiveOpEndOfContentSchedule::CreateEventInstance(
    const LiveOpsCalendarEventOverwrite& overwrite) const {
  // Kept as the derived type until the gate is set; the return then converts it to the base.
  auto event = eventFrom<EndOfContentLiveOpCalendarEvent>(overwrite);
  event->m_storyGate = overwrite.storyContentGate;
  return event;
}

bool LiveOpEndOfContentSchedule::HasStoryContentGateDefined() const { return StoryContentGate() > 0; }

// Gives -1 when there is no current event, when that event has no gate, or when its gate is 0 or
// less. A gate of 12 comes back as 12.
int LiveOpEndOfContentSchedule::StoryContentGate() const {
  // A cast across the hierarchy: the calendar event base is no gate provider, but the
  // end-of-content event derived from it is. A null event stays null through the cast.
  const auto* gate = dynamic_cast<const IContentGateProvider*>(m_currentCalendarEvent.get());
  return gate ? gate->StoryContentGate() : -1;
}

}  // namespace mirrowen

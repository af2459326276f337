#pragma once

#include <string>

#include "content/data/liveops/INotificationSource.h"
#include "content/data/liveops/ScheduleDeliveryData.h"

namespace mirrowen {

class LiveOpEventDefinition;
class LiveOpEventId;
class ScheduleOccurrenceDto;

// For whom a delivered schedule is. A player belongs to the first of its segments whose conditions hold, and
// that names the event to run.
class LiveOpScheduleTemplate final : public Object {
 public:
  explicit LiveOpScheduleTemplate(Ref<LiveOpScheduleTemplateDefinition> definition);
  ~LiveOpScheduleTemplate() override;

  const LiveOpScheduleTemplateDefinition& definition() const { return *m_definition; }
  const std::string& id() const { return m_definition->m_id; }
  // Null while the schedule isn't for this player.
  LiveOpScheduleSegmentationData* CurrentSegment() const { return m_currentSegment.get(); }
  // An event runs by it: it keeps its segment, whatever becomes of the conditions.
  bool IsUsed() const { return m_isUsed && m_currentSegment; }

  // True when something has changed. A segment stays until another one holds, or the schedule isn't for this
  // player any more.
  bool Evaluate();
  // Its segment is still the player's: one that he has left brings him no new event.
  bool IsOpen() const;
  // False for a segment that there isn't any more.
  bool UseSegment(const std::string& segmentId);
  void SetUsed(bool isUsed) { m_isUsed = isUsed; }

 private:
  const Ref<LiveOpScheduleTemplateDefinition> m_definition;
  Ref<LiveOpScheduleSegmentationData> m_currentSegment;
  bool m_isUsed = false, m_isForPlayer = false;
};

// One date for which an event is delivered: from when to when, and by its template, which event.
class LiveOpScheduleOccurrence final : public Object, public INotificationSource, public IScheduledObject {
 public:
  LiveOpScheduleOccurrence(Ref<AbstractScheduleOccurrenceDefinition> definition,
                           Ref<LiveOpScheduleTemplate> scheduleTemplate);
  ~LiveOpScheduleOccurrence() override;

  LiveOpScheduleTemplate& Template() const { return *m_template; }
  const std::string& TemplateId() const { return m_template->id(); }
  const std::string& OccurrenceId() const { return m_definition->m_id; }
  // The day on which it starts, as 20261224.
  int32_t TrackingId() const;

  DateTime StartTime() const override { return m_definition->m_startTime; }
  DateTime EndTime() const override { return m_endTime; }
  // From then on it is announced; its start for an event that isn't.
  DateTime ForeshadowDate() const;

  // Null while the schedule isn't for this player.
  LiveOpEventDefinition* EventDefinition() const;
  const LiveOpEventId* LiveOpId() const;
  // The end of the story to which it is bound, or -1.
  int32_t ContentGate() const;

  std::string NotificationSourceId() const override { return "liveOp:" + TemplateId(); }
  Ref<ScheduleOccurrenceDto> ToDto() const;

 private:
  const Ref<AbstractScheduleOccurrenceDefinition> m_definition;
  const Ref<LiveOpScheduleTemplate> m_template;
  DateTime m_endTime;
};

}  // namespace mirrowen

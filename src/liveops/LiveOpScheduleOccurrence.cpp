/*
 * Ties a date in the schedule to the event that this player gets. The template chooses a segment,
 * by conditions in Evaluate or by a saved id in UseSegment, and the occurrence reads its event
 * through that segment on every call. So the event, its id and the foreshadowing date can change
 * with the segment, and without one there is no event.
 */
#include "liveops/LiveOpScheduleOccurrence.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "foundation/Log.h"
#include "save/records/player/ScheduleSaveRecords.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

static bool hold(const std::vector<Ref<DataCondition>>& conditions) {
  return DataConditionalResolver::Instance().Resolve(conditions, ResolveLogic::All);
}

LiveOpScheduleTemplate::LiveOpScheduleTemplate(Ref<LiveOpScheduleTemplateDefinition> definition)
    : m_definition(std::move(definition)) {}

LiveOpScheduleTemplate::~LiveOpScheduleTemplate() = default;

bool LiveOpScheduleTemplate::Evaluate() {
  // Stores the new answer and keeps the old one, to report a change at the end.
  const bool wasForPlayer = std::exchange(m_isForPlayer, hold(m_definition->m_conditions));
  const Ref<LiveOpScheduleSegmentationData> before = m_currentSegment;
  if (!m_isForPlayer) {
    m_currentSegment.reset();
  } else {
    // The first segment whose conditions hold wins. If none does, the current one stays: with A
    // chosen and neither A nor B holding now, A is kept and no change is reported, but IsOpen
    // turns false.
    for (const Ref<LiveOpScheduleSegmentationData>& segment : m_definition->m_eventSegmentation) {
      if (!segment || !hold(segment->m_conditions)) continue;
      m_currentSegment = segment;
      break;
    }
  }
  return wasForPlayer != m_isForPlayer || before != m_currentSegment;
}

bool LiveOpScheduleTemplate::IsOpen() const {
  // Asks the conditions anew, as the segment may have outlasted them.
  return m_currentSegment && hold(m_currentSegment->m_conditions);
}

// Takes the segment without asking its conditions. An unknown id leaves everything as it was.
bool LiveOpScheduleTemplate::UseSegment(const std::string& segmentId) {
  for (const Ref<LiveOpScheduleSegmentationData>& segment : m_definition->m_eventSegmentation) {
    if (!segment || segment->m_id != segmentId) continue;
    m_currentSegment = segment;
    m_isUsed = m_isForPlayer = true;
    return true;
  }
  Log::MessageRelease("Unable to set used segment=" + segmentId + " for template=" + id() +
                      ". Segment not found");
  return false;
}

LiveOpScheduleOccurrence::LiveOpScheduleOccurrence(Ref<AbstractScheduleOccurrenceDefinition> definition,
                                                   Ref<LiveOpScheduleTemplate> scheduleTemplate)
    : m_definition(std::move(definition)),
      m_template(std::move(scheduleTemplate)),
      m_endTime(m_definition->m_endTime) {
  // Of several overrides the last one counts, whether it is later or earlier than the defined end.
  for (const Ref<AbstractScheduleOccurrenceStateOverwrite>& overwrite : m_definition->m_stateOverwrites) {
    const auto* later = dynamic_cast<const RuntimeScheduleOccurrenceStateOverride*>(overwrite.get());
    if (later) m_endTime = later->m_EndTime;
  }
}

LiveOpScheduleOccurrence::~LiveOpScheduleOccurrence() = default;

int32_t LiveOpScheduleOccurrence::TrackingId() const {
  const auto [year, month, day] = StartTime().civil();
  // The start date as one number: 7 March 2024 gives 20240000 + 300 + 7 = 20240307.
  return year * 10000 + month * 100 + day;
}

DateTime LiveOpScheduleOccurrence::ForeshadowDate() const {
  const LiveOpEventDefinition* event = EventDefinition();
  if (!event || !event->HasForeshadowingPhase()) return StartTime();
  // The template's own time goes before the event's if it is above zero: with 1 day here and 2 at
  // the event, it is 1 day before the start; with 0 here, it is 2.
  const TimeSpan own = m_template->definition().m_foreshadowingTime;
  return StartTime() - (own > TimeSpan() ? own : event->GetForeshadowingTime());
}

LiveOpEventDefinition* LiveOpScheduleOccurrence::EventDefinition() const {
  const LiveOpScheduleSegmentationData* segment = m_template->CurrentSegment();
  return segment ? segment->m_eventDefinition.value() : nullptr;
}

const LiveOpEventId* LiveOpScheduleOccurrence::LiveOpId() const {
  const LiveOpEventDefinition* event = EventDefinition();
  return event ? event->m_LiveOpId.value() : nullptr;
}

int32_t LiveOpScheduleOccurrence::ContentGate() const {
  const auto* gate = dynamic_cast<const EndOfContentScheduleOccurrenceDefinition*>(m_definition.get());
  // -1 marks an occurrence that isn't bound to a content gate.
  return gate ? gate->m_contentGate : -1;
}

Ref<ScheduleOccurrenceDto> LiveOpScheduleOccurrence::ToDto() const {
  const auto record = make<ScheduleOccurrenceDto>();
  // Shares the definition with the record instead of copying it. Without a segment, the segment's
  // id keeps its default.
  record->m_localBackup = m_definition;
  record->m_occurenceId = OccurrenceId();
  record->m_templateId = TemplateId();
  if (const auto* segment = m_template->CurrentSegment()) record->m_segmentId = segment->m_id;
  return record;
}

}  // namespace mirrowen

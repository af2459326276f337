/*
 * Lets saved events go on after their content or dates have changed. ConvertLegacyOccurrence turns
 * a record of the old calendar into iteration data with a date and a backup of it, which is the
 * form that RemakeOccurrence reads to build an occurrence that isn't delivered. Definitions are
 * looked up in the present content and then in the legacy one. Apart from that, missing packages
 * of events that left something behind are requested, and clashes of dates are logged.
 */
#include "liveops/OldEvents.h"

#include <set>

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "engine/Preferences.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/LiveOpScheduleOccurrence.h"
#include "save/records/economy/LiveOpEventRecord.h"
#include "save/records/economy/LiveOpOccurrenceAndExecutionRecords.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/player/ScheduleSaveRecords.h"
#include "save/registry/RegistryModel.h"
#include "services/AnalyticsEvents.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

LiveOpEventDefinition* FindEventDefinition(const CmsId& id) {
  const LiveOpsDatabase& content = *CMS::liveOps();
  // The present content wins when both tables know the id.
  LiveOpEventDefinition* definition = content.m_eventDefinitions->GetById(id);
  return definition ? definition : content.m_legacyEventDefinitions->GetById(id);
}

bool IsLegacyEvent(const LiveOpEventDefinition& event) {
  return CMS::liveOps()->m_legacyEventDefinitions->Contains(event);
}

static Ref<AbstractScheduleOccurrenceDefinition> makeDate(const AbstractLiveOpScheduleDefinition& schedule) {
  // The kind of schedule decides the kind of date, so an event at the end of content remains one
  // after the conversion.
  if (schedule.recordType().isA(LiveOpEndOfContentSchedule::Record))
    return make<EndOfContentScheduleOccurrenceDefinition>();
  return make<LiveOpScheduleOccurrenceDefinition>();
}

bool ConvertLegacyOccurrence(LiveOpEventDto& record) {
  // The record is written to only after the last check has passed, so false leaves it as it was.
  if (!record.m_occurence) return false;
  Log::MessageRelease("LiveOpsManagerRunner: Found a legacy event occurrence, resolving");
  const auto* saved = dynamic_cast<const LiveOpCalendarOccurenceDto*>(record.m_occurence.get());
  if (!saved) {
    Log::MessageRelease("LiveOpsManagerRunner: Event is not a CalendarOccurenceDto, ignoring.");
    return false;
  }
  const auto* schedule = CMS::liveOps()->m_legacyEventSchedule->GetById(saved->m_scheduleId);
  if (!schedule) {
    Log::MessageRelease("LiveOpsManagerRunner: Could not find a legacy schedule for " + saved->m_scheduleId +
                        ", ignoring.");
    return false;
  }
  const Ref<AbstractScheduleOccurrenceDefinition> date = makeDate(*schedule);
  date->m_id = "Dummy_" + saved->m_scheduleId;
  date->m_startTime = saved->m_startDate;
  // The old calendar's length isn't used: a start at 10:00 gives an end at 10:01.
  date->m_endTime = saved->m_startDate + TimeSpan::fromMinutes(1);

  const auto occurrence = make<ScheduleOccurrenceDto>();
  // RemakeOccurrence returns null without this backup.
  occurrence->m_localBackup = date;
  occurrence->m_occurenceId = saved->m_iterationId;
  occurrence->m_segmentId = "Default";
  occurrence->m_startSession = saved->m_startSession;
  // The prefix goes into the template id as well: schedule "spring" is saved as template
  // "Dummy_spring".
  occurrence->m_templateId = date->m_id;
  // A schedule that names no event leaves the record with the definition it had.
  if (schedule->m_eventDefinition.hasReference())
    record.m_eventDefinition = CmsId(schedule->m_eventDefinition.rowId(), schedule->m_eventDefinition.guid());
  record.m_iterationData = make<LiveOpIterationDto>();
  // The instance id is carried over, so that the event remains the same instance in its new form.
  record.m_iterationData->m_instanceId = record.m_dep_instanceId;
  record.m_iterationData->m_startSession = saved->m_startSession;
  record.m_iterationData->m_occurrence = occurrence;
  track(SchedulerLiveOpOccurrenceUpgradeEvent{saved->m_scheduleId,
                                              saved->m_iterationId,
                                              occurrence->m_templateId,
                                              occurrence->m_occurenceId,
                                              occurrence->m_segmentId});
  return true;
}

// It keeps the names that it had: should it be delivered again, the player is through with it.
Ref<LiveOpScheduleOccurrence> RemakeOccurrence(const LiveOpEventDto& record) {
  const ScheduleOccurrenceDto* saved =
      record.m_iterationData ? record.m_iterationData->m_occurrence.get() : nullptr;
  if (!saved || !saved->m_localBackup) return nullptr;
  LiveOpEventDefinition* definition = FindEventDefinition(record.m_eventDefinition);
  if (!definition) {
    Log::MessageRelease(
        "LiveOpsManagerRunner: Unable to create a dummy occurrence template for "
        "eventDefinition=" +
        record.m_eventDefinition.m_Id + " occurrence=" + saved->m_occurenceId);
    return nullptr;
  }
  Log::MessageRelease("LiveOpsManagerRunner: Recovering Live op occurrence state.");
  // The schedule gets one segment, under the id that was saved and with the event that was found.
  // UseSegment then takes it by name, and no conditions have to be evaluated for a date that was
  // already begun.
  const auto segment = make<LiveOpScheduleSegmentationData>();
  segment->m_id = saved->m_segmentId;
  segment->m_eventDefinition.setValue(definition);
  const auto schedule = make<LiveOpScheduleTemplateDefinition>();
  schedule->m_id = saved->m_templateId;
  schedule->m_eventSegmentation = {segment};
  const auto forWhom = make<LiveOpScheduleTemplate>(schedule);
  forWhom->UseSegment(segment->m_id);
  track(SchedulerDummyOccurrenceEvent{saved->m_templateId, saved->m_occurenceId, saved->m_segmentId});
  return make<LiveOpScheduleOccurrence>(saved->m_localBackup, forWhom);
}

void RequirePackagesForPersistentLiveOpAssets() {
  const auto* registry = Injection::Get<RegistryModel>();
  if (!registry) return;
  std::set<std::string> seen;
  for (const Ref<AbstractLiveOpResultDto>& result : registry->liveOps.GetLiveOpResults()) {
    const CmsId& id = result->m_eventDefinitionId;
    // One event can have several results. Three of them lead to one lookup, and to one error at
    // most when the definition is gone.
    if (!seen.insert(id.m_Id).second) continue;
    const LiveOpEventDefinition* event = FindEventDefinition(id);
    if (!event) {
      Log::Error("RequirePackagesForPersistentLiveOpAssets: EventDefinition with id " + id.m_Id +
                 " not found in cms");
      continue;
    }
    // Left alone are events without packages, those that leave nothing persistent, and those whose
    // download is already pending.
    const auto* packages = event->GetComponent<AssetPackageLiveOpComponent>();
    if (!packages || packages->m_hasPersistentAssets == PersistentAssetType::None ||
        IsPendingAssetDownload(*event))
      continue;
    if (!RequireAssets(*event))
      Log::MessageRelease("Executed event " + event->m_Id +
                          " has persistent assets and requires package download.");
  }
}

static std::string nameOf(const LiveOpEventDefinition& event) {
  // An event without a family gives an empty first part, as in "|race".
  const LiveOpEventId* family = event.m_LiveOpId.value();
  return (family ? family->m_Id : std::string()) + "|" + event.m_Id;
}

void ReportLiveOpClash(const LiveOpScheduleOccurrence& occurrence, const ILiveOpEvent& running) {
  auto* preferences = Injection::Get<Preferences>();
  // The key joins the occurrence with the running event, so the same occurrence is told of again
  // when it clashes with a different event.
  const std::string key =
      "liveOpClashReport|" + occurrence.OccurrenceId() + "|" + running.eventDefinition().m_Id;
  // Without preferences nothing is logged, as there would be no way to remember that it was told.
  if (!preferences || !preferences->getText(key).empty()) return;
  preferences->setText(key, "reported");
  // The occurrence must have an event definition here, since it is dereferenced for the message.
  Log::Error("Attempting to start event with schedule " + nameOf(*occurrence.EventDefinition()) + "|" +
             occurrence.OccurrenceId() + " but an event with the same liveOpId " +
             nameOf(running.eventDefinition()) + " is already running.");
}

}  // namespace mirrowen

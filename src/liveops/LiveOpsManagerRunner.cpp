// The two ends of an event's life, and what is saved in between.

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/LiveOpGameEvents.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/OldEvents.h"
#include "liveops/ScheduleManager.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "meta/story/EndOfContentManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/LiveOpEventRecord.h"
#include "save/records/player/ScheduleSaveRecords.h"
#include "services/AnalyticsEvents.h"
#include "services/MomentScope.h"
#include "state/environment/EnvironmentModel.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

static std::string breadcrumb(const LiveOpEvent& event) {
  return (event.LiveOpId() ? event.LiveOpId()->m_Id : std::string()) + "." +
         event.eventDefinition().m_ThemeId.rowId();
}

// Catches whatever start throws, also from listeners that it calls, so one broken event doesn't
// stop the others in EvaluateEvents.
bool LiveOpsManager::tryStart(const Ref<LiveOpEvent>& event) {
  try {
    start(event);
    return true;
  } catch (const std::exception& e) {
    Log::Exception(event->eventDefinition().m_Id + " could not be started and is left out", e);
  }
  // Noted by its date, which createScheduledEvents checks; without this the same event would be
  // created and fail again in every pass.
  m_brokenOccurrences.emplace_back(&event->schedule());
  // The start may have failed halfway, with the event already listed and listened to. This takes
  // back the list entry, the listeners and the hold on the date.
  release(*event);
  return false;
}

// Lessons that belong to each run of the event come again.
static void forgetLessons(const LiveOpEventDefinition& event) {
  const FeatureTutorial* lessons = GetEventTutorials(&event);
  if (!lessons) return;
  for (const TutorialIdentifier* lesson : ExtractValues(lessons->m_idsToReset)) {
    // Takes away the mark that the lesson is completed, which would otherwise remain from an
    // earlier run.
    if (lesson) Injection::Need<PlayerModel>().tutorial.RemoveTutorialCompleted(CmsId(*lesson));
  }
}

void LiveOpsManager::start(const Ref<LiveOpEvent>& event) {
  const MomentScope moment("LiveOpEventStart", breadcrumb(*event));
  // The counterpart of Release in release(): the date is in use from here until the event goes.
  Injection::Get<ScheduleManager>()->Use(event->schedule());
  // Listed and listened to before it is activated, so changes made by Activate are noted, and
  // listeners that look for the event find it.
  m_runningEvents.push_back(event);
  listenTo(*event);
  forgetLessons(event->eventDefinition());
  event->Activate();
  onChanged(*event);
  onEventStarted.raise(*event);
  trackMilestone(*event, LiveOpsMilestoneCompleteEventContext::EventStart);
  ScheduleEventNotifications(&event->eventDefinition(), *event);
  // Now that the event is in the list, its own date and others of its family drop out of the
  // available ones.
  m_schedule->EvaluateAvailableItems();
}

void LiveOpsManager::listenTo(LiveOpEvent& event) {
  // The callbacks hold a plain reference. A Ref kept inside the event's own signal would make the
  // event keep itself alive.
  event.onChange.add(*this, [this, &event](ILiveOpEvent&) { onChanged(event); });
  event.onPhaseChange.add(*this, [this, &event](ILiveOpPhase&) { onEventPhaseChange.raise(event); });
  if (auto* story = Injection::Get<EndOfContentManager>()) story->RegisterContentGateProvider(event);
}

// Undoes listenTo and gives the date back, both after a failed start and at the end. The caller
// must hold a Ref of its own, since erasing may drop the last other one while the event is still
// used below.
void LiveOpsManager::release(LiveOpEvent& event) {
  event.onChange.remove(*this);
  event.onPhaseChange.remove(*this);
  std::erase(m_runningEvents, &event);
  if (auto* story = Injection::Get<EndOfContentManager>()) story->RemoveContentGateProvider(event);
  Injection::Need<ScheduleManager>().Release(event.schedule());
}

void LiveOpsManager::remove(LiveOpEvent& event, bool hasEnded) {
  const MomentScope moment("LiveOpEventEnd", breadcrumb(event));
  const Ref<LiveOpEvent> held(&event);
  // The phase and then the event are switched off while still listed and listened to; only then
  // are they released.
  event.GetCurrentPhase()->Deactivate();
  event.Deactivate();
  release(event);
  // Called directly, because release has just removed the listener that would have done it. This
  // marks the save as outdated, so the next write leaves the event out.
  onChanged(event);
  if (hasEnded) onEventEnded.raise(event);
  // The player may be through with it long before its last day.
  if (auto* notifications = Injection::Get<LocalNotificationManager>())
    notifications->ClearNotifications(event);
}

void LiveOpsManager::PushPendingChanges() {
  // The order of the tests matters: before loading, the function returns without touching the
  // flag, so a pending change isn't forgotten.
  if (!m_isLoaded || !std::exchange(m_hasPendingChanges, false)) return;
  // The new list is built from scratch, so records that this content doesn't know have to be put
  // in again each time, or they would be lost.
  std::vector<Ref<LiveOpEventDto>> records = m_unknownEvents;
  for (const Ref<LiveOpEvent>& event : m_runningEvents) records.push_back(event->ToDto());
  Injection::Get<PlayerModel>()->liveOps.SetLiveOpEvents(std::move(records));
}

// When the meta game starts: their buttons and boards are set up with it. While events are switched off the
// save is left as it is, and whoever gets them in the middle of the game sees them with its next start.
void LiveOpsManager::load() {
  // When the feature is off m_isLoaded stays false, and that is what keeps PushPendingChanges from
  // writing an empty list over the save.
  if (m_isLoaded || !FeatureModel::IsFeatureActive(GameFeature::LiveOps_Feature)) return;
  m_isLoaded = true;
  RequirePackagesForPersistentLiveOpAssets();
  for (const Ref<LiveOpEventDto>& record : Injection::Get<PlayerModel>()->liveOps.GetLiveOpEvents()) {
    try {
      const Ref<LiveOpEvent> event = load(*record);
      // Only a record whose definition isn't found is kept for later. One that fails although its
      // definition is known is in neither list, and so disappears with the next write.
      if (!event && !FindEventDefinition(record->m_eventDefinition)) m_unknownEvents.push_back(record);
      if (!event) continue;
      m_runningEvents.push_back(event);
      listenTo(*event);
      ScheduleEventNotifications(&event->eventDefinition(), *event);
      // Before Activate has been called nothing is switched on here; Activate does that for the
      // whole list.
      if (!m_isActive) continue;
      event->GetCurrentPhase()->Activate();
      event->Activate();
    } catch (const std::exception& e) {
      Log::Exception(
          "LiveOpManagerRunner: An event failed to resolve after all checks with exception. Skipping.", e);
    }
  }
}

Ref<LiveOpEvent> LiveOpsManager::load(LiveOpEventDto& record) const {
  // Everything below reads m_iterationData, so a record without it goes on only if the conversion
  // succeeds.
  if (!record.m_iterationData && !ConvertLegacyOccurrence(record)) {
    Log::Error("LiveOpsManagerRunner: Loaded event has no occurence data. Skipping.");
    return nullptr;
  }
  const ScheduleOccurrenceDto* date = record.m_iterationData->m_occurrence.get();
  Ref<LiveOpScheduleOccurrence> occurrence(Injection::Need<ScheduleManager>().FindOccurrence(date));
  const auto* environments = Injection::Get<EnvironmentModel>();
  // With this setting a date that the schedule no longer has ends the event; otherwise the date is
  // made again from the record, so the player keeps it.
  if (!occurrence && environments && environments->IgnoreDataLossPrevention()) {
    Log::MessageRelease(
        "LiveOpsManagerRunner: Occurrence for a past event not found, player has "
        "IgnoreDataLossPrevention=ON so we will remove the occurrence.");
    return nullptr;
  }
  if (!occurrence) occurrence = RemakeOccurrence(record);
  if (!occurrence) {
    Log::Error("LiveOpsManagerRunner: Unable to resolve occurrence for saved live op event. " +
               record.m_eventDefinition.ToString());
    return nullptr;
  }
  Ref<LiveOpEventDefinition> definition(
      CMS::liveOps()->m_eventDefinitions->GetById(record.m_eventDefinition));
  // The definition that was saved comes first, so a running event stays what it was even if its
  // date now names another one. The date's own is only the fallback.
  if (!definition) definition = Ref(occurrence->EventDefinition());
  if (!definition) {
    Log::Error("LiveOpsManagerRunner: Failed to find the live op definition with cmsid " +
               record.m_eventDefinition.ToString() + " and the occurrence doesn't provide one.");
    return nullptr;
  }
  if (IsLegacyEvent(*definition)) {
    Log::MessageRelease("LiveOpsManagerRunner: event " + definition->m_Id +
                        " is a legacy event. Event will silently end");
    track(SchedulerNoLongerSupportedEvent{
        definition->m_Id, date->m_templateId, date->m_occurenceId, date->m_segmentId});
    return nullptr;
  }
  const auto event = make<LiveOpEvent>(occurrence, definition);
  event->FromDto(record);
  // Other code uses GetCurrentPhase without a check, so an event without a phase must not get into
  // the list.
  if (!event->GetCurrentPhase()) {
    Log::Error("LiveOpModelRunner: Loaded event " + occurrence->TemplateId() + " is invalid. Skipping.");
    return nullptr;
  }
  // Missing assets don't drop a saved event, whereas CreateEvent makes no new one without them.
  if (!RequireAssets(*definition)) Log::Message("Event " + definition->m_Id + " requires package download.");
  return event;
}

}  // namespace mirrowen

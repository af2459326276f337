/*
 * Narrows the delivered dates down in two steps. EvaluateAvailableItems keeps those that are for
 * this player, not yet played and free of a running event of their family; EvaluateCurrentItems
 * picks from these the ones whose time has come. The first step always ends with the second, while
 * ticks and new server times repeat just the second, at most once per cooldown. LiveOpsManager
 * takes the current dates and has CreateEvent turn them into events, which start in a phase that
 * still has time left.
 */
#include "liveops/LiveOpsSchedule.h"

#include <algorithm>
#include <map>

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/LiveOpUtil.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/OldEvents.h"
#include "liveops/ScheduleManager.h"
#include "meta/story/EndOfContentManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/registry/RegistryModel.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

static constexpr TimeSpan cooldown(30 * TimeSpan::TicksPerSecond);

void LiveOpsSchedule::Enable() {
  if (GameFeature* feature = FeatureModel::GetFeature(GameFeature::LiveOps_Schedule)) {
    feature->onActiveChanged.add(*this, [this](GameFeature&) { EvaluateAvailableItems(); });
  }
  if (auto* time = IServiceManager::Find<IServerTimeService>()) {
    time->onServerTimeReceived.add(*this, [this](DateTime) { EvaluateCurrentItems(false); });
  }
  // Doesn't wait for the first signal: the feature may already be on and the time known.
  EvaluateAvailableItems();
}

void LiveOpsSchedule::Disable() { stopListening(); }

// Dereferences the family, so callers check that it isn't null first. A result counts for one date
// only; another date of the same family can still be played.
static bool wasPlayed(const LiveOpScheduleOccurrence& occurrence) {
  const auto* registry = Injection::Get<RegistryModel>();
  return registry &&
         registry->liveOps.GetLiveOpEventResult(CmsId(*occurrence.LiveOpId()), occurrence.OccurrenceId());
}

// Two dates at once. One that is over may still wait for the player to see how it ended; that is no clash.
static bool isClash(const LiveOpScheduleOccurrence& occurrence, const ILiveOpEvent& running) {
  const auto& other = static_cast<const LiveOpEvent&>(running).schedule();
  DateTime now;
  const auto isOn = [&now](const auto& date) { return date.StartTime() <= now && now < date.EndTime(); };
  // GetCurrentTime has to come first, as it fills the now that isOn reads. The end doesn't belong
  // to a date: if one ends at 10:00 and the other starts at 10:00, there is no clash.
  return LiveOpUtil::GetCurrentTime(now) && isOn(occurrence) && isOn(other);
}

// The content of this version may not have it.
bool LiveOpsSchedule::hasEvent(const LiveOpScheduleOccurrence& occurrence) {
  if (occurrence.EventDefinition()) return true;
  const std::string& id = occurrence.TemplateId();
  // insert reports whether the id is new, so each template is warned about once and not at every
  // evaluation.
  if (m_withoutEvent.insert(id).second)
    Log::Warning("Trying to start occurrence for " + id + " but event definition is null");
  return false;
}

void LiveOpsSchedule::EvaluateAvailableItems() {
  // Emptied before the return below, so that no dates are left over when the schedule is switched
  // off.
  m_availableScheduleItems.clear();
  m_currentScheduleItems.clear();
  const auto* schedules = Injection::Get<ScheduleManager>();
  if (!schedules || !FeatureModel::IsFeatureActive(GameFeature::LiveOps_Schedule)) return;
  std::map<const LiveOpScheduleTemplate*, bool> isOpen;
  for (LiveOpScheduleOccurrence* occurrence : schedules->GetScheduleOccurrences()) {
    // Many dates can share a template. Whether it is open is worked out at the first of them and
    // reused for the rest.
    const auto [forWhom, isNew] = isOpen.try_emplace(&occurrence->Template());
    if (isNew) forWhom->second = forWhom->first->IsOpen() && hasEvent(*occurrence);
    const LiveOpEventId* family = occurrence->LiveOpId();
    // It may have been delivered with another event since.
    const auto isPlayed = [&](const Ref<LiveOpEvent>& event) { return &event->schedule() == occurrence; };
    // The test for a missing family has to stand before wasPlayed, which dereferences it.
    if (!forWhom->second || !family || wasPlayed(*occurrence) ||
        std::ranges::any_of(m_manager.runningEvents(), isPlayed))
      continue;
    if (const ILiveOpEvent* running = m_manager.GetLiveOpEvent(family)) {
      if (isClash(*occurrence, *running)) ReportLiveOpClash(*occurrence, *running);
      continue;
    }
    m_availableScheduleItems.emplace_back(occurrence);
  }
  // Skips the cooldown, because the current list has just been emptied and would otherwise stay so
  // for up to 30 seconds.
  EvaluateCurrentItems(true);
}

// An event at the end of the story is only for those who have come there.
static bool isInReach(const LiveOpScheduleOccurrence& occurrence) {
  // A negative gate means no tie to the story. Otherwise being at the end isn't enough; it has to
  // be the same gate.
  return occurrence.ContentGate() < 0 ||
         (EndOfContentManager::IsAtEndOfContent() &&
          EndOfContentManager::StoryContentGate() == occurrence.ContentGate());
}

void LiveOpsSchedule::EvaluateCurrentItems(bool ignoreCooldown) {
  DateTime now;
  // Without a fresh server time the list stays as it was, so a wrong clock on the device neither
  // opens nor closes a date.
  if (!LiveOpUtil::GetCurrentTime(now)) return;
  // After an evaluation at 12:00:00 a tick at 12:00:20 returns here, and one at 12:00:30 goes on.
  if (!ignoreCooldown && now - m_lastTimeEvaluation < cooldown) return;
  m_lastTimeEvaluation = now;
  m_currentScheduleItems.clear();
  for (const Ref<LiveOpScheduleOccurrence>& occurrence : m_availableScheduleItems) {
    // The earlier of the two, so an announcement dated after the start can't hold the event back.
    const DateTime begin = std::min(occurrence->ForeshadowDate(), occurrence->StartTime());
    if (begin <= now && now < occurrence->EndTime() && isInReach(*occurrence)) {
      m_currentScheduleItems.push_back(occurrence);
    }
  }
  evaluateContentGate(now);
  for (const Ref<LiveOpScheduleOccurrence>& occurrence : m_currentScheduleItems) {
    ScheduleEventNotifications(occurrence->EventDefinition(), *occurrence);
  }
}

// Of those that have begun the first one counts, until a later gate comes with an event that ends later.
void LiveOpsSchedule::evaluateContentGate(DateTime now) {
  const LiveOpScheduleOccurrence* gate = nullptr;
  // Goes through the available dates, not the current ones: those have already been filtered by
  // isInReach and lack events whose gate the player hasn't reached.
  for (const Ref<LiveOpScheduleOccurrence>& occurrence : m_availableScheduleItems) {
    if (occurrence->ContentGate() < 0 || occurrence->StartTime() > now) continue;
    // If gate 5 ends on the 10th, gate 7 ending on the 20th replaces it, but gate 7 ending on the
    // 8th doesn't.
    const bool isLater = gate && occurrence->EndTime() >= now && occurrence->EndTime() > gate->EndTime() &&
                         occurrence->ContentGate() > gate->ContentGate();
    if (!gate || isLater) gate = occurrence.get();
  }
  // Stored before the story is evaluated, since this schedule is registered there as a provider
  // and may be asked for the new value. An unchanged gate causes no evaluation.
  const int32_t before = std::exchange(m_storyContentGate, gate ? gate->ContentGate() : -1);
  auto* story = Injection::Get<EndOfContentManager>();
  if (story && m_storyContentGate != before) story->Evaluate();
}

Ref<LiveOpEvent> LiveOpsSchedule::CreateEvent(const Ref<LiveOpScheduleOccurrence>& occurrence) {
  DateTime now;
  const Ref<LiveOpEventDefinition> definition(occurrence->EventDefinition());
  if (!definition || !LiveOpUtil::GetCurrentTime(now)) return nullptr;
  if (IsMissingAssets(*definition))
    Log::MessageRelease("Event " + definition->m_Id + " requires package download.");
  if (!RequireAssets(*definition)) return nullptr;
  const auto event = make<LiveOpEvent>(occurrence, definition);
  const auto* session = Injection::Get<PlayerModel>()->behaviour.currentSession();
  event->SetNewRun(session ? session->m_sessionId : Guid());
  // Who was away while it was announced begins at nothing, too.
  AbstractLiveOpPhase* reset = nullptr;
  for (const Ref<AbstractLiveOpPhase>& phase : event->phases()) {
    // Takes the first phase that may begin an event and whose time isn't up, so a player who comes
    // late skips what has passed.
    if (phase->CanStartEvent() && phase->GetTimeUntilEnd() >= TimeSpan()) {
      event->SetPhase(reset ? *reset : *phase);
      Log::Message("LiveOpsManagerRunner: starting event " + definition->m_Id);
      return event;
    }
    // Remembered for the very next phase only. If the announcement is over and a reset stands
    // right before the phase found, the event begins with the reset; with another phase in between
    // it doesn't.
    reset = phase->phaseId() == LiveOpPhaseId::ResetCurrency ? phase.get() : nullptr;
  }
  Log::Error(
      "Something went wrong starting a live op event, the created live op object is invalid. Schedule "
      "definition: " +
      occurrence->OccurrenceId() + ". Event " + definition->m_Id + " has no phase to begin with");
  return nullptr;
}

}  // namespace mirrowen

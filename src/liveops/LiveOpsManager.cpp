/*
 * Keeps the list of running events and drives it in two steps. Timer ticks, condition updates and
 * changes in an event only refresh the schedule's lists or set m_hasPendingEvaluation; the work is
 * done when EvaluateEvents is called, which creates events from the schedule's current dates,
 * starts them and takes each one further. Whatever changes an event goes through onChanged, which
 * also marks the save as outdated until PushPendingChanges writes it. Initialize has to come
 * first, as nothing is evaluated or written before the saved events are loaded.
 */
#include "liveops/LiveOpsManager.h"

#include <algorithm>

#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/TrackerFeatureDefinitions.h"
#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "economy/TimersManager.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpEventEvaluator.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/LiveOpGameEvents.h"
#include "liveops/ScheduleManager.h"
#include "meta/story/EndOfContentManager.h"
#include "save/ModelManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/LiveOpEventRecord.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/registry/RegistryModel.h"
#include "services/AnalyticsEvents.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

static ConditionUpdater* conditions() { return Injection::Get<ConditionUpdater>(); }

LiveOpsManager::LiveOpsManager() : farewells(m_runningEvents), m_schedule(make<LiveOpsSchedule>(*this)) {}
LiveOpsManager::~LiveOpsManager() = default;

void LiveOpsManager::Initialize() {
  // The saved events are loaded before the providers are registered, so whoever asks from here on
  // finds them in the list.
  load();
  if (auto* people = Injection::Get<MetaDynamicCharacterManager>()) people->RegisterProvider(*this);
  if (auto* story = Injection::Get<EndOfContentManager>()) story->RegisterContentGateProvider(*m_schedule);
  if (auto* models = Injection::Get<ModelManager>())
    models->onSaving.add(*this, [this] { PushPendingChanges(); });
  if (!conditions()) return;
  conditions()->AddConditionUpdater(
      *this,
      ConditionUpdater::Progression | ConditionUpdater::EndOfContent | ConditionUpdater::FeatureFlag,
      [this] { EvaluateConditions(); });
}

void LiveOpsManager::UnsubscribeFromEvents() {
  if (auto* people = Injection::Get<MetaDynamicCharacterManager>()) people->UnregisterProvider(*this);
  // Comes before the signals are cleared, so that listeners still hear what the events do as they
  // are switched off.
  Deactivate();
  onEventStarted.clear();
  onEventEnded.clear();
  onEventChange.clear();
  onEventPhaseChange.clear();
  onModifiersChanged.clear();
}

// The events stay in the save, and come back with the next start.
void LiveOpsManager::Destroy() {
  // PushPendingChanges does nothing once this is false. Otherwise a later save could write the
  // lists emptied below over the player's events.
  m_isLoaded = false;
  if (conditions()) conditions()->RemoveConditionUpdater(*this);
  m_createdEvents.clear();
  m_unknownEvents.clear();
  m_runningEvents.clear();
}

// Only rebuilds the list of dates and leaves a note. Events start or end later, in EvaluateEvents.
void LiveOpsManager::EvaluateConditions() {
  m_schedule->EvaluateAvailableItems();
  m_hasPendingEvaluation = true;
}

void LiveOpsManager::Activate() {
  if (std::exchange(m_isActive, true)) return;
  // Goes through a copy, because listeners called by onChanged may cause events to be added or
  // removed meanwhile.
  for (const Ref<LiveOpEvent>& event : std::vector(m_runningEvents)) {
    event->GetCurrentPhase()->Activate();
    event->Activate();
    onChanged(*event);
  }
  m_schedule->Enable();
  if (auto* timers = Injection::Get<TimersManager>()) timers->onTick.add(*this, [this] { onTimerTick(); });
}

void LiveOpsManager::Deactivate() {
  if (!std::exchange(m_isActive, false)) return;
  m_schedule->Disable();
  if (auto* timers = Injection::Get<TimersManager>()) timers->onTick.remove(*this);
  for (const Ref<LiveOpEvent>& event : m_runningEvents) {
    // An action that is still under way is cancelled before its phase is switched off.
    event->GetCurrentPhase()->actionControl.Cancel();
    event->GetCurrentPhase()->Deactivate();
    event->Deactivate();
  }
}

void LiveOpsManager::onTimerTick() {
  // With false the schedule keeps to its cooldown, so most ticks cost little there. The flag is
  // set on every tick all the same, since phases also end merely because time goes by.
  m_schedule->EvaluateCurrentItems(false);
  m_hasPendingEvaluation = true;
}

void LiveOpsManager::onChanged(LiveOpEvent& event) {
  // Both flags are set before anyone is told, so a listener that looks at them or saves at once
  // already finds the change noted.
  m_hasPendingEvaluation = m_hasPendingChanges = true;
  onEventChange.raise(event);
  onModifiersChanged.raise();
  onConfigsChanged.raise(*this);
  if (conditions()) conditions()->EvaluateLiveOpUpdaters();
}

std::vector<ILiveOpEvent*> LiveOpsManager::GetLiveOpEvents() const {
  std::vector<ILiveOpEvent*> events;
  for (const Ref<LiveOpEvent>& event : m_runningEvents) events.push_back(event.get());
  return events;
}

ILiveOpEvent* LiveOpsManager::GetLiveOpEvent(const LiveOpEventId* eventId) const {
  if (!eventId) return nullptr;
  for (const Ref<LiveOpEvent>& event : m_runningEvents) {
    // Compares the ids by value, so an id object from elsewhere finds the event too. Events
    // without an id are passed over.
    if (event->LiveOpId() && CmsId(*event->LiveOpId()).Equals(*eventId)) return event.get();
  }
  return nullptr;
}

std::vector<Ref<AbstractLiveOpResultDto>> LiveOpsManager::GetResults(const LiveOpEventId& eventId) const {
  const auto* registry = Injection::Get<RegistryModel>();
  return registry ? registry->GetLiveOpEventResults(eventId) : std::vector<Ref<AbstractLiveOpResultDto>>();
}

std::optional<DateTime> LiveOpsManager::GetNextEndOfContentStart() const {
  const auto* schedule = Injection::Get<ScheduleManager>();
  const DateTime now = Injection::Need<TimersManager>().GetServerPreferredNow();
  const LiveOpScheduleOccurrence* next = schedule ? schedule->FindNextEndOfContentEvent(now) : nullptr;
  return next ? std::optional(next->StartTime()) : std::nullopt;
}

// Events that are announced come first, then those that end, then those that begin.
static int32_t priorityOf(const LiveOpEvent& event) {
  const AbstractLiveOpPhase& phase = *event.GetCurrentPhase();
  switch (phase.phaseId()) {
    case LiveOpPhaseId::Foreshadowing:
      return 0;
    case LiveOpPhaseId::Complete:
    case LiveOpPhaseId::CollectRewards:
      return 1;
    case LiveOpPhaseId::Starting:
      return 2;
    case LiveOpPhaseId::Running:
      // A running phase whose time is up counts as ending: 10 seconds past its end gives 1, 10
      // minutes before it gives 3.
      return phase.GetTimeUntilEnd() < TimeSpan() ? 1 : 3;
    default:
      return 3;
  }
}

// For events in which all that the player has of a currency counts, such as rankings.
static CurrencyId countedBalance(const LiveOpEventDefinition& event) {
  const auto* points = event.TryGetLogicFeatureDefinition<TrackerLiveOpFeatureDefinition>();
  if (!points) return CurrencyId::None;
  for (const Ref<AbstractTrackerDefinition>& tracker : points->m_trackers) {
    // The first tracker of this kind decides; further ones are not looked at.
    const auto* balance = dynamic_cast<const CurrentCurrencyTrackerDefinition*>(tracker.get());
    if (balance) return balance->m_id;
  }
  return CurrencyId::None;
}

// A family has one event at a time, and so has a balance: what was earned in the last event would count,
// until that sets it back for both.
static bool isInTheWay(const LiveOpEvent& event, const LiveOpEventDefinition& next) {
  const CurrencyId balance = countedBalance(next);
  return event.LiveOpId() == next.m_LiveOpId.value() ||
         (balance != CurrencyId::None && balance == countedBalance(event.eventDefinition()));
}

void LiveOpsManager::createScheduledEvents() {
  for (const Ref<LiveOpScheduleOccurrence>& occurrence : m_schedule->GetCurrentScheduledItems()) {
    // The player may have left those for whom it is.
    const LiveOpEventDefinition* next = occurrence->EventDefinition();
    const auto mustWait = [next](const Ref<LiveOpEvent>& event) { return isInTheWay(*event, *next); };
    // The test for null has to stay first, because mustWait dereferences next. Created events are
    // checked as well as running ones, so two dates of one family in the same pass give one event,
    // and one that still waits to start isn't made twice.
    if (!next || contains(m_brokenOccurrences, occurrence) ||
        std::ranges::any_of(m_runningEvents, mustWait) || std::ranges::any_of(m_createdEvents, mustWait))
      continue;
    // No event comes back while its assets are missing, for example. The date isn't marked in any
    // way, so it is tried again in the next pass.
    if (Ref<LiveOpEvent> event = LiveOpsSchedule::CreateEvent(occurrence)) m_createdEvents.push_back(event);
  }
}

void LiveOpsManager::EvaluateEvents() {
  if (!m_isLoaded) return;
  // Cleared before the work and not after it: an event that starts, changes or ends below sets it
  // again through onChanged, and so asks for another pass.
  m_hasPendingEvaluation = false;
  createScheduledEvents();
  std::vector<Ref<LiveOpEvent>> events = m_runningEvents;
  events.insert(events.end(), m_createdEvents.begin(), m_createdEvents.end());
  // Stable, so events of equal priority keep their order, with running ones before those just
  // created.
  std::ranges::stable_sort(events, {}, [](const Ref<LiveOpEvent>& event) { return priorityOf(*event); });
  for (const Ref<LiveOpEvent>& event : events) {
    try {
      // Being found in m_createdEvents is what marks an event as new. It leaves that list before
      // it starts, so a failed start isn't repeated from there.
      if (std::erase(m_createdEvents, event) > 0 && !tryStart(event)) continue;
      // The pass stops at the first event that ends or has something to show. Created events it
      // didn't reach stay in m_createdEvents and get their turn next time.
      if (!evaluate(*event) || event->HasPendingAction()) return;
    } catch (const std::exception& e) {
      Log::Exception(event->eventDefinition().m_Id + " failed to evaluate progress with exception. Skipping",
                     e);
    }
  }
}

void LiveOpsManager::EvaluateEvents(LiveOpEvent& event) {
  // Keeps the event alive through evaluate, which may drop the list's reference. One that has
  // already left the list isn't evaluated again.
  const Ref<LiveOpEvent> held(&event);
  if (contains(m_runningEvents, held)) evaluate(event);
}

void LiveOpsManager::ReinitialiseEvents() {
  for (const Ref<LiveOpEvent>& event : std::vector(m_runningEvents)) event->Reinitialise();
}

bool LiveOpsManager::evaluate(LiveOpEvent& event) {
  if (EvaluateLiveOpEvent(event, m_isActive)) return true;
  // The event is still in the list and listened to here, so what it changes as it ends is noted
  // like any other change.
  event.OnEventEnd();
  trackMilestone(event, LiveOpsMilestoneCompleteEventContext::EventEnd);
  remove(event, true);
  // Has to follow remove: the schedule passes over dates whose family has a running event, and
  // only now is this family free for its next date.
  m_schedule->EvaluateAvailableItems();
  return false;
}

void LiveOpsManager::SetCurrentlyProcessedEvent(LiveOpEvent& event) { m_currentlyProcessedEvent = &event; }

void LiveOpsManager::ClearCurrentlyProcessedEvent() {
  // Both are weak, so having the player's attention doesn't keep an ended event alive.
  m_lastProcessedEvent = m_currentlyProcessedEvent;
  m_currentlyProcessedEvent = nullptr;
}

std::vector<RewardModifierDefinition*> LiveOpsManager::GetRewardModifiers() const {
  std::vector<RewardModifierDefinition*> modifiers;
  for (const Ref<LiveOpEvent>& event : m_runningEvents) {
    if (!event->IsRunningEventLogic()) continue;
    const auto* component = event->eventDefinition().GetComponent<RewardModifiersLiveOpComponent>();
    // A component replaces the definition's own modifiers, it doesn't add to them; an empty
    // component therefore means none.
    const auto& own = component ? component->m_rewardModifiers : event->eventDefinition().m_rewardModifiers;
    for (RewardModifierDefinition* modifier : ExtractValues(own)) {
      if (!modifier) continue;
      // Written into the content definition itself, not into a copy, so each call sets the owner
      // anew.
      modifier->RewardModifierOwner = event.get();
      modifiers.push_back(modifier);
    }
  }
  return modifiers;
}

std::vector<TutorialDefinition*> LiveOpsManager::GetTutorials() const {
  std::vector<TutorialDefinition*> tutorials;
  for (const Ref<LiveOpEvent>& event : m_runningEvents) {
    const LiveOpPhaseId phase = event->GetCurrentPhase()->phaseId();
    const bool isPlayed = phase != LiveOpPhaseId::Foreshadowing && phase != LiveOpPhaseId::Complete &&
                          phase != LiveOpPhaseId::CollectRewards;
    const FeatureTutorial* lessons = isPlayed ? GetEventTutorials(&event->eventDefinition()) : nullptr;
    if (!lessons) continue;
    const auto own = ExtractValues(lessons->m_tutorials);
    tutorials.insert(tutorials.end(), own.begin(), own.end());
  }
  return tutorials;
}

std::vector<DynamicMapCharacterConfig*> LiveOpsManager::GetDynamicCharacterConfigs() const {
  std::vector<DynamicMapCharacterConfig*> people;
  for (const Ref<LiveOpEvent>& event : m_runningEvents) {
    const auto* component = event->eventDefinition().GetComponent<DynamicCharacterLiveOpComponent>();
    // Unlike tutorials, people are already there while the event is announced, and stay while
    // rewards are collected.
    if (!component || event->GetCurrentPhase()->phaseId() == LiveOpPhaseId::Complete) continue;
    const auto own = ExtractValues(component->m_characterConfigs);
    std::ranges::copy_if(own, std::back_inserter(people), [](const auto* config) { return config; });
  }
  return people;
}

}  // namespace mirrowen

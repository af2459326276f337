/*
 * Carries a phase of an event from its start to pending completion, and saves and restores it.
 * Start sets the state and activates; Update first sees to the start popup and, if nothing is
 * queued, lets the derived class act; completing deactivates and leaves the later states to
 * SetState. What the player sees goes through actionControl, which also tells whether the phase is
 * idle. The checks compare states by their order, so the order of the enum's values matters.
 */
#include "liveops/AbstractLiveOpPhase.h"

#include <algorithm>

#include "board/BoardEvents.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/IBoardOwner.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/settings/InjectedInterfaceDefinition.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/TypeName.h"
#include "foundation/CallFunctionQueueItem.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpUtil.h"
#include "liveops/screens/LiveOpPhasePopups.h"
#include "meta/MetaPriorityManager.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "save/records/economy/LiveOpPhaseRecords.h"
#include "ui/injection/InterfaceInjectionManager.h"

namespace mirrowen {

AbstractLiveOpPhase::AbstractLiveOpPhase(LiveOpEvent& event, Ref<AbstractLiveOpPhaseDefinition> definition)
    : m_event(event), m_definition(std::move(definition)) {}

// Queued steps hold a bare pointer to this phase, so they are cancelled before it goes.
AbstractLiveOpPhase::~AbstractLiveOpPhase() { actionControl.Cancel(); }

ILiveOpEvent& AbstractLiveOpPhase::liveOpEvent() const { return m_event; }
const AbstractLiveOpPhaseDefinition& AbstractLiveOpPhase::definition() const { return *m_definition; }

void AbstractLiveOpPhase::SetState(LiveOpPhaseState state) {
  m_state = state;
  onChange.raise(*this);
}

DateTime AbstractLiveOpPhase::startDate() const { return m_startDate.value_or(m_event.GetStartDate()); }

DateTime AbstractLiveOpPhase::CalculateEndDate() const { return m_event.GetEndDate(); }

TimeSpan AbstractLiveOpPhase::GetTimeUntilEnd() const { return endDate() - LiveOpUtil::now(); }

void AbstractLiveOpPhase::Start(DateTime time) {
  if (m_state > LiveOpPhaseState::WaitingToStart) return;
  m_startDate = time;
  // Must come before Activate, which refuses any state but Running.
  SetState(LiveOpPhaseState::Running);
  m_isStarting = true;
  Activate();
  m_isStarting = false;
  onStarted.raise(*this);
  onTimeChange.raise(*this);
}

void AbstractLiveOpPhase::Activate() {
  if (m_isActive || m_state != LiveOpPhaseState::Running) return;
  m_isActive = true;
  auto* injection = Injection::Get<InterfaceInjectionManager>();
  if (injection) injection->AddMapping(m_definition->m_interfaceInjection, m_event);
  OnActivate(m_isStarting);
}

void AbstractLiveOpPhase::Deactivate() {
  if (!m_isActive) return;
  m_isActive = false;
  auto* injection = Injection::Get<InterfaceInjectionManager>();
  if (injection) injection->RemoveMapping(m_definition->m_interfaceInjection);
  OnDeactivate();
  // Comes after OnDeactivate, so the listeners are still in place while the derived class winds
  // up.
  m_whileActive.stopListening();
}

void AbstractLiveOpPhase::Update() {
  if (m_state != LiveOpPhaseState::Running) return;
  if (isIdle()) DefaultUpdateActions();
  // Asked anew, because the default actions may have queued a popup or changed the state.
  if (isIdle() && m_state == LiveOpPhaseState::Running) OnUpdate();
}

void AbstractLiveOpPhase::TryComplete() {
  // A phase that needs its end date stays active here even when all logic is done, and merely
  // drops its notifications; a later call completes it once the time is up.
  if (!m_isActive || !m_event.features().IsAllLogicComplete()) return;
  const bool mustGoOn = RequireEndDateForCompletion() && GetTimeUntilEnd() > TimeSpan();
  if (!mustGoOn) return Complete();
  // But there is nothing left to hurry for.
  if (auto* notifications = Injection::Get<LocalNotificationManager>())
    notifications->ClearNotifications(m_event);
}

void AbstractLiveOpPhase::complete(bool isForced, bool awaitActionCompletion) {
  // Both flags are set before the state is checked, so a further call on a phase that is already
  // completing still changes whether it counts as forced and waits for actions.
  m_forceComplete = isForced;
  m_waitForActions = awaitActionCompletion;
  if (m_state > LiveOpPhaseState::Running) return;
  Log::MessageRelease("AbstractLiveOpPhase._Complete(): Attempting to complete an event phase. " +
                      m_event.eventDefinition().m_Id + ", " + toldName());
  // The hook runs while the phase is still active and its state unchanged; listeners of onChange
  // hear of the new state after the deactivation.
  OnComplete();
  Deactivate();
  SetState(LiveOpPhaseState::PendingCompletion);
}

void AbstractLiveOpPhase::TryImmediateProcessAction(const Ref<AbstractQueueItem>& action) {
  actionControl.Cancel();
  actionControl.SetPendingAction(action);
  actionControl.ProcessAction();
}

bool AbstractLiveOpPhase::isInvitation() const {
  return (m_definition->m_showPhasePopupOnStart || m_queueStartPopup) && phaseId() <= LiveOpPhaseId::Running;
}

bool AbstractLiveOpPhase::isStartPopupQueued() const {
  return m_queueStartPopup && !m_seenStartPopup && m_state <= LiveOpPhaseState::Running;
}

Guid AbstractLiveOpPhase::phasePopup() const {
  return assetGuid(Ref(m_definition->m_skinPhasePopup.AssetWrapper()));
}

void AbstractLiveOpPhase::SetStartPopupSeen() {
  // Listeners are told the first time alone; later calls change nothing.
  if (std::exchange(m_seenStartPopup, true)) return;
  onChange.raise(*this);
}

static void reportMissingPopup(const AbstractLiveOpPhase& phase,
                               const char* attempt,
                               const char* outcome = "") {
  Log::Error(typeName(typeid(phase)) + ": Tried to " + attempt + " popup, but it was null." + outcome + " (" +
             phase.liveOpEvent().eventDefinition().m_Id + ")");
}

void AbstractLiveOpPhase::ShowPhasePopup() {
  if (phasePopup().empty()) return reportMissingPopup(*this, "show phase");
  TryImmediateProcessAction(makePhasePopupItem<AbstractLiveOpPhasePopup>(*this, {}, popupUnloadRule()));
}

AutoUnloadRule AbstractLiveOpPhase::popupUnloadRule() const { return AutoUnloadRule::UnloadOnClose; }

void AbstractLiveOpPhase::UnloadPhasePopup() const {
  if (phasePopup().empty()) return reportMissingPopup(*this, "force unload phase");
  if (auto* popups = Injection::Get<MoravelUIPopupController>()) popups->ForceUnloadPopup(phasePopup());
}

void AbstractLiveOpPhase::DefaultUpdateActions() {
  if (m_seenStartPopup || !(m_definition->m_showPhasePopupOnStart || m_queueStartPopup)) return;
  // A popup asked for by QueueStartPopup, or one of a phase past Running, is queued at once. The
  // others need the priority manager's consent.
  m_queueStartPopup || phaseId() > LiveOpPhaseId::Running ? queueStartPopupNow() : introduceEvent();
}

bool AbstractLiveOpPhase::isOnOwnBoard() const {
  const auto* board = Injection::Get<IGridHandler>();
  return board && board->boardManager() && m_event.board() &&
         m_event.board()->boardManagerReference() == board->boardManager();
}

bool AbstractLiveOpPhase::mayTell(int32_t screens) const {
  const auto* priorities = Injection::Get<MetaPriorityManager>();
  // Without a priority manager nothing holds the screens back.
  return !priorities || isOnOwnBoard() || priorities->MayTell(screens);
}

// Most have a popup, people who talk, and a page.
void AbstractLiveOpPhase::introduceEvent() {
  auto* priorities = Injection::Get<MetaPriorityManager>();
  const bool isLong = phaseId() == LiveOpPhaseId::Starting;
  // On a refusal nothing is queued and the popup stays unseen, so the next Update asks again.
  if (!priorities || (isLong ? priorities->TryTellAlone() : priorities->MayTell())) queueStartPopupNow();
}

void AbstractLiveOpPhase::queueStartPopupNow() {
  if (phasePopup().empty()) {
    reportMissingPopup(
        *this, "show phase start", " Marking the seen state as true to prevent further issues.");
    // Left unseen, the missing popup would be reported again at each Update.
    return SetStartPopupSeen();
  }
  actionControl.SetPendingAction(makeStart());
}

Ref<AbstractQueueItem> AbstractLiveOpPhase::makeStart() {
  const auto queue = make<CancellableExecutionQueue>();
  queue->Add(make<CallFunctionQueueItem>(
      [this] {
        tellMeta(GameEvents::RequestCloseCore{{}, this});
      },
      "Leaving the board for an event:"));
  // The popup is left out when it was seen and more is still to show: a sequence broken off
  // earlier goes on with the next step.
  if (!m_seenStartPopup || !m_hasMoreToShow) {
    const Ref<AbstractQueueItem> popup = makePhasePopupItem<AbstractLiveOpPhasePopup>(*this);
    // A popup that can't be shown must not hold up the event.
    popup->onComplete.add(*this, [this](AbstractQueueItem& shown) {
      if (shown.result() == ExecutionQueueResult::Fail) SetStartPopupSeen();
    });
    queue->Add(popup);
  }
  const Ref<AbstractQueueItem> next = MakeNextStep();
  // With a popup alone there is nothing to take up again, so m_hasMoreToShow stays as it is.
  if (!next) return queue;
  queue->Add(next);
  return toItsEnd(queue);
}

void AbstractLiveOpPhase::setHasMoreToShow(bool hasMoreToShow) {
  m_hasMoreToShow = hasMoreToShow;
  onChange.raise(*this);
}

const Ref<AbstractQueueItem>& AbstractLiveOpPhase::toItsEnd(const Ref<AbstractQueueItem>& steps) {
  steps->onComplete.add(*this, [this](AbstractQueueItem&) { setHasMoreToShow(false); });
  // Set when the steps are put together, not when they run, so a save made in between already
  // records that something is left to show.
  setHasMoreToShow(true);
  return steps;
}

Ref<LiveOpPhaseDto> AbstractLiveOpPhase::ToDto() const {
  const Ref<VeskItem> made = dtoType().create();
  const Ref<LiveOpPhaseDto> record(static_cast<LiveOpPhaseDto*>(made.get()));
  // Time that ran out is asked anew after a restart: it may have been the device's clock.
  const bool hasRunOut = phaseId() == LiveOpPhaseId::Running && !m_forceComplete &&
                         m_state > LiveOpPhaseState::Running && m_state < LiveOpPhaseState::Complete;
  // A phase that CompleteByTime brought to PendingCompletion is saved as Running if its id is
  // Running, and is judged by the clock again after loading. A forced one keeps its state.
  record->m_state = int32_t(hasRunOut ? LiveOpPhaseState::Running : m_state);
  record->m_startPopupSeen = m_seenStartPopup;
  record->m_hasMoreToShow = m_hasMoreToShow;
  if (m_state > LiveOpPhaseState::WaitingToStart && m_startDate) record->m_startTime = *m_startDate;
  return record;
}

bool AbstractLiveOpPhase::IsSavedAs(const LiveOpPhaseDto& record) const {
  // Compares addresses, so each record type must exist as a single object.
  return &record.recordType() == &dtoType();
}

void AbstractLiveOpPhase::FromDto(const LiveOpPhaseDto& record) {
  // A number outside the known states falls back to None instead of becoming an invalid enum
  // value.
  const bool isKnown = record.m_state >= 0 && record.m_state <= int32_t(LiveOpPhaseState::Complete);
  m_state = isKnown ? LiveOpPhaseState(record.m_state) : LiveOpPhaseState::None;
  // A saved state past Running counts as forced, so that ToDto won't turn it back into Running at
  // the next save.
  m_forceComplete = m_state > LiveOpPhaseState::Running;
  m_seenStartPopup = record.m_startPopupSeen;
  m_hasMoreToShow = record.m_hasMoreToShow;
  // Before the start m_startDate stays empty, and startDate falls back on the event's own date.
  if (m_state > LiveOpPhaseState::WaitingToStart) m_startDate = record.m_startTime;
}

}  // namespace mirrowen

/*
 * Holds one run of an event together: it builds the features, the phases and, where content asks
 * for it, a board, passes their changes on as its own, and converts the whole to and from its save
 * record. The constructor only builds; the current phase comes from FromDto or SetPhase, and
 * several methods behave differently while there is none. Features can be replaced during the run
 * by Reinitialise, whereas phases and board stay the same objects. Activate and Deactivate handle
 * what other screens show, and OnEventEnd clears up and then announces the end.
 */
#include "liveops/LiveOpEvent.h"

#include <algorithm>

#include "board/managers/MultipleBoardsManager.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEventBoard.h"
#include "liveops/phases/LiveOpPhases.h"
#include "save/records/economy/LiveOpEventRecord.h"
#include "save/records/economy/LiveOpFeatureSaveRecords.h"
#include "save/records/economy/LiveOpOccurrenceAndExecutionRecords.h"
#include "save/records/economy/LiveOpPhaseRecords.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/player/ScheduleSaveRecords.h"
#include "ui/injection/InterfaceInjectionManager.h"

namespace mirrowen {

// The arguments are moved into the members, so the body must read the members. Board and features
// are made before the phases, which receive this event and may already ask for either.
LiveOpEvent::LiveOpEvent(Ref<LiveOpScheduleOccurrence> occurrence, Ref<LiveOpEventDefinition> definition)
    : m_schedule(std::move(occurrence)), m_eventDefinition(std::move(definition)) {
  const auto* board = m_eventDefinition->GetComponent<SecondBoardLiveOpComponent>();
  if (board && board->m_board.value()) m_board = make<LiveOpEventBoard>(*this, *board->m_board.value());

  makeFeatures();
  m_phases = CreateEventPhases(*this);
  for (const Ref<AbstractLiveOpPhase>& phase : m_phases) {
    phase->onChange.add(*this, [this](ILiveOpPhase&) { onChange.raise(*this); });
    // The order goes from the particular to the general: the phase, then the timer, whose date
    // depends on the phase, then the event as a whole.
    phase->onStarted.add(*this, [this](ILiveOpPhase& started) {
      onPhaseStarted.raise(started);
      onTimeChange.raise(*this);
      onChange.raise(*this);
    });
  }
}

LiveOpEvent::~LiveOpEvent() = default;

// Used for the first set and for each later one. The subscriptions belong to the wrapper, so they
// have to be made again with it. They come after Initialize, so nothing that the wrapper raises
// during it is passed on.
void LiveOpEvent::makeFeatures() {
  m_featureProcessors = make<FeatureProcessorWrapper>(*this, *m_eventDefinition);
  for (const Ref<AbstractLiveOpFeature>& feature : m_featureProcessors->all()) feature->Initialize();
  m_featureProcessors->onChange.add(*this, [this] { onChange.raise(*this); });
  m_featureProcessors->onAllFeatureLogicFinished.add(*this, [this] { onAllLogicFinished.raise(); });
}

// The progress must be taken out first, since makeFeatures drops the old wrapper. The phase is
// switched off during the exchange and comes back only after the new features have their records.
// Listeners hear of it last, when everything is in place.
void LiveOpEvent::Reinitialise() {
  const auto records = m_featureProcessors->ToDto();
  if (m_currentPhase) m_currentPhase->Deactivate();
  // It would go on showing the old ones.
  if (m_currentPhase && !m_currentPhase->phasePopup().empty()) m_currentPhase->UnloadPhasePopup();
  makeFeatures();
  m_featureProcessors->FromDto(records);
  if (m_currentPhase) m_currentPhase->Activate();
  onChange.raise(*this);
}

// The instance id is also the id of the event's board. It must be set before CreateBoard, or
// OnEventEnd would look for the board under another id.
void LiveOpEvent::SetNewRun(const Guid& session) {
  m_instanceId = Guid::unique().toString();
  m_startSession = session;
}

// Counts down to the end of the current phase, and to the end of the event only while there is no
// phase.
DateTime LiveOpEvent::GetTimerDate() const {
  return m_currentPhase ? m_currentPhase->endDate() : GetEndDate();
}

std::vector<ILiveOpPhase*> LiveOpEvent::GetAllPhases() const {
  std::vector<ILiveOpPhase*> phases;
  for (const Ref<AbstractLiveOpPhase>& phase : m_phases) phases.push_back(phase.get());
  return phases;
}

// Null also when there is no current phase, because the search then finds nothing. The first check
// has to stay ahead of current + 1, which may not step past the end.
AbstractLiveOpPhase* LiveOpEvent::GetNextPhase() const {
  const auto current = std::ranges::find_if(
      m_phases, [this](const Ref<AbstractLiveOpPhase>& phase) { return phase == m_currentPhase; });
  return current == m_phases.end() || current + 1 == m_phases.end() ? nullptr : (current + 1)->get();
}

// Keeps a bare pointer, so the phase must be one of m_phases, which own it. The pointer is changed
// before anyone is told, so listeners already find the new phase. Neither phase is activated or
// deactivated here.
void LiveOpEvent::SetPhase(AbstractLiveOpPhase& phase) {
  if (m_currentPhase == &phase) return;
  m_currentPhase = &phase;
  onPhaseChange.raise(phase);
  onChange.raise(*this);
  onTimeChange.raise(*this);
}

std::vector<Object*> LiveOpEvent::featureObjects() const {
  std::vector<Object*> features;
  // There is no wrapper yet while the constructor is building the first one; a lookup at that time
  // finds no features.
  if (!m_featureProcessors) return features;
  for (const Ref<AbstractLiveOpFeature>& feature : m_featureProcessors->all())
    features.push_back(feature.get());
  return features;
}

int32_t LiveOpEvent::GetBreadcrumbNotifications() const {
  if (!IsRunningEventLogic()) return 0;
  int32_t sum = 0;
  for (const Ref<AbstractLiveOpFeature>& feature : m_featureProcessors->all())
    sum += feature->GetBreadcrumbNotifications();
  return sum;
}

IBoardOwner* LiveOpEvent::board() const { return m_board.get(); }

void LiveOpEvent::CreateBoard() {
  auto* boards = Injection::Get<MultipleBoardsManager>();
  if (m_board && boards) boards->CreateBoard(*m_board);
}

// The pointer leads into the definition, which the event holds for its whole life, so Activate and
// Deactivate pass the same list.
static const std::vector<Ref<InjectedInterfaceDefinition>>* injected(const LiveOpEventDefinition& event) {
  const auto* component = event.GetComponent<LiveOpInjectionInterfaceComponent>();
  return component ? &component->m_interfaceInjection : nullptr;
}

void LiveOpEvent::Activate() {
  auto* screens = Injection::Get<InterfaceInjectionManager>();
  const auto* content = injected(*m_eventDefinition);
  if (screens && content) screens->AddMapping(*content, *this);
}

void LiveOpEvent::Deactivate() {
  auto* screens = Injection::Get<InterfaceInjectionManager>();
  const auto* content = injected(*m_eventDefinition);
  if (screens && content) screens->RemoveMapping(*content);
}

void LiveOpEvent::OnEventEnd() {
  auto* boards = Injection::Get<MultipleBoardsManager>();
  if (m_board && boards) {
    boards->RemoveBoard(m_board->boardId());
  } else if (m_board) {
    Log::Error("[LiveOpEvent] Cannot find boards manager. Board won't be cleaned up properly");
  }
  // Reached even when the board could not be removed, so the features and the listeners of onEnd
  // still learn of the end.
  m_featureProcessors->EndEvent();
  onEnd.raise(*this);
}

// The features say how it went; the event adds which event, theme and dates it was. Null as well
// when the features have no result to give.
Ref<AbstractLiveOpResultDto> LiveOpEvent::GetResult() const {
  Ref<AbstractLiveOpResultDto> result;
  if (WasEventStartedByPlayer()) result = m_featureProcessors->GetResult();
  if (!result) return nullptr;
  if (LiveOpId()) result->m_liveOpId = CmsId(*LiveOpId());
  if (const auto* theme = m_eventDefinition->m_ThemeId.value()) result->m_themeId = CmsId(*theme);
  result->m_eventDefinitionId = CmsId(*m_eventDefinition);
  result->m_trackingId = m_schedule->TrackingId();
  result->m_occurrenceId = m_schedule->OccurrenceId();
  result->m_startTime = GetStartDate();
  result->m_endTime = GetEndDate();
  return result;
}

// The counterpart of FromDto, which takes the instance id and the session from the iteration data
// alone. Whatever must survive loading there belongs in that part.
Ref<LiveOpEventDto> LiveOpEvent::ToDto() const {
  const auto record = make<LiveOpEventDto>();
  record->m_eventDefinition = CmsId(*m_eventDefinition);
  record->m_iterationData = make<LiveOpIterationDto>();
  record->m_iterationData->m_instanceId = m_instanceId;
  record->m_iterationData->m_startSession = m_startSession;
  record->m_iterationData->m_occurrence = m_schedule->ToDto();
  // Older versions of the game know the date from here.
  const auto date = make<LiveOpCalendarOccurenceDto>();
  date->m_scheduleId = m_schedule->TemplateId();
  date->m_iterationId = m_schedule->OccurrenceId();
  date->m_startDate = GetStartDate();
  date->m_startSession = m_startSession;
  record->m_occurence = date;
  record->m_featureProcessors = m_featureProcessors->ToDto();
  if (m_board) {
    record->m_board = make<LiveOpEventBoardDto>();
    record->m_board->m_boardId = m_board->boardId().id;
  }
  for (const Ref<AbstractLiveOpPhase>& phase : m_phases) record->m_phases.push_back(phase->ToDto());
  return record;
}

// Fills the phases and features that the constructor has already built from content; it creates
// none. Without iteration data the instance id and session stay as they are.
void LiveOpEvent::FromDto(const LiveOpEventDto& record) {
  if (record.m_iterationData) {
    m_instanceId = record.m_iterationData->m_instanceId;
    m_startSession = record.m_iterationData->m_startSession;
  }
  // Newer content may have given it other phases: each goes on from the record of its kind.
  auto left = record.m_phases;
  // Each record is struck off once used, so two phases of the same kind take the first and the
  // second record instead of sharing one. A phase without a record stays as built, and records
  // that no phase claims are dropped.
  for (const Ref<AbstractLiveOpPhase>& phase : m_phases) {
    const auto own =
        std::ranges::find_if(left, [&phase](const auto& saved) { return saved && phase->IsSavedAs(*saved); });
    if (own == left.end()) continue;
    phase->FromDto(**own);
    left.erase(own);
  }
  // The last that has begun and isn't over; without one, the first that hasn't begun.
  for (const Ref<AbstractLiveOpPhase>& phase : m_phases) {
    // No break, so a later phase wins: with Complete, Running, WaitingToStart the third becomes
    // current.
    const LiveOpPhaseState state = phase->state();
    if (state != LiveOpPhaseState::None && state != LiveOpPhaseState::Complete) m_currentPhase = phase.get();
  }
  // With Complete, None, None the second becomes current, and the check for m_currentPhase keeps
  // the third from replacing it. If all are complete, none is chosen. The pointer is set directly,
  // so loading raises no phase change.
  for (const Ref<AbstractLiveOpPhase>& phase : m_phases) {
    if (!m_currentPhase && phase->state() == LiveOpPhaseState::None) m_currentPhase = phase.get();
  }
  m_featureProcessors->FromDto(record.m_featureProcessors);
}

}  // namespace mirrowen

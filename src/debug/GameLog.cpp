// What the log report tells about the game around the boards.

#include "analytics/PlayerSegmentsManager.h"
#include "content/CMSService.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/VeskJson.h"
#include "debug/DebugLogReport.h"
#include "debug/LogLines.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "engine/EnumNames.h"
#include "engine/TypeName.h"
#include "engine/draw/Picture.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/ScheduleManager.h"
#include "meta/MetaPriorityManager.h"
#include "meta/map/MapArt.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapScene.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/MetaEndOfContent.h"
#include "meta/story/ProgressionManager.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/player/TutorialAndABTestRecords.h"
#include "store/framework/StoreManager.h"

namespace mirrowen {
namespace {

void writeProgress(LogLines& out) {
  const auto* progression = Injection::Get<ProgressionManager>();
  const auto* story = progression ? progression->storyProgressionPath()->path().currentNode() : nullptr;
  const auto* level = progression ? progression->playerLevel()->path().currentNode() : nullptr;
  const auto* player = Injection::Get<PlayerModel>();
  out.add("Progression:");
  out.add("Story Progression");
  if (story) {
    out.add("-- Current Node: ",
            story->address().ToString(),
            " step: ",
            int32_t(story->completedStep()),
            " ",
            typeName(typeid(*story)),
            ", coin cost: ",
            story->coinCost());
  } else if (player) {
    out.add("-- Story index: ", player->CurrentStoryAddress());
  }
  out.add("Experience Progression");
  if (level) {
    out.add("-- Current Node: ",
            level->playerLevel(),
            ", step: ",
            int32_t(level->completedStep()),
            " (index: ",
            level->index,
            ") (",
            typeName(typeid(*level)),
            "), experience: ",
            level->experience());
  } else if (player) {
    out.add("-- Player Level index: ", player->CurrentPlayerLevel() - 1);
  }
  out.add();
}

void writeBehaviour(LogLines& out, const PlayerBehaviourModel& behaviour) {
  const auto tell = [&out](const PlayerBehaviourSession& session) {
    out.add("-- ", session.m_sessionId.toString(), " (", session.m_version, ") ", session.m_startTime);
  };
  out.add("Behaviour:");
  out.add("Install Session:");
  if (behaviour.installSession()) tell(*behaviour.installSession());
  out.add("Current Session:");
  if (behaviour.currentSession()) tell(*behaviour.currentSession());
  out.add("Previous Sessions:");
  for (const auto& session : behaviour.GetAllPreviousSessions()) tell(*session);
  out.add();
  out.add("Properties:");
  out.add(VeskJson::Write(behaviour.properties()));
  out.add();
}

void writeTutorials(LogLines& out, const TutorialManager& tutorials) {
  out.add("Tutorials:");
  for (const AbstractTutorialDefinition& tutorial : *CMS::content()->m_tutorials) {
    const auto* lesson = dynamic_cast<const TutorialDefinition*>(&tutorial);
    const TutorialIdentifier* taught = lesson ? lesson->m_identifier.value() : nullptr;
    if (taught)
      out.add("-- Id: ", lesson->id(), ", Is Complete: ", tutorials.IsTutorialCompleted(CmsId(*taught)));
  }
  if (const TutorialState* active = tutorials.activeTutorial()) {
    out.add();
    out.add("Active Tutorial:");
    out.add("-- Id: ", active->id());
  }
  if (!tutorials.lastActiveTutorial().empty()) {
    out.add();
    out.add("Last Active Tutorial:");
    out.add("-- Id: ", tutorials.lastActiveTutorial());
  }
  out.add();
  out.add("Pending Tutorials:");
  for (const Weak<TutorialDefinition>& tutorial : tutorials.waitingTutorials())
    if (tutorial) out.add("-- Id: ", tutorial->id());
}

void writePromise(LogLines& out, const MetaPriorityManager::Promise& promise) {
  if (promise.owner) out.add("-- owner: ", typeName(typeid(*promise.owner)));
  out.add("-- idle flags: ", FlagsToString(promise.metaIdleFlags));
  out.add("-- not flags: ", FlagsToString(promise.notFlags));
  out.add("-- priority: ", promise.priority);
  out.add("-- IsReady: ", promise.IsReady());
  out.add("-- IsDisposed: ", promise.IsDisposed());
  out.add("-- ReadyTimeStamp: ", promise.ReadyTimeStamp());
  out.add("-- keepWaiting: ", !promise.IsReady() && !promise.IsDisposed());
  out.add();
}

void writePhase(LogLines& out, const AbstractLiveOpPhase& phase) {
  const LiveOpPhaseActionControl& actions = phase.actionControl;
  out.add("\t - phase: ", typeName(typeid(phase)));
  out.add("\t - phase id: ", enumName<LiveOpPhaseId>(int32_t(phase.phaseId())));
  out.add("\t - state: ", enumName<LiveOpPhaseState>(int32_t(phase.state())));
  out.add("\t - has any action: ", actions.HasAnyAction());
  out.add("\t - has pending action: ", actions.HasPendingAction());
  out.add("\t - has current action: ", actions.HasCurrentAction());
  out.add("\t - start date: ", phase.startDate());
  out.add("\t - end date: ", phase.endDate());
  out.add("\t - settings:");
  out.add("\t\t- CanStartEvent: ", phase.CanStartEvent());
  out.add("\t\t- CanCompleteAutomatically: ", phase.CanCompleteAutomatically());
  out.add("\t\t- RequireEndDateForCompletion: ", phase.RequireEndDateForCompletion());
  out.add("\t\t- WaitForActionsToComplete: ", phase.WaitForActionsToComplete());
  out.add("\t\t- CanShowEntrypoint: ", phase.CanShowEntrypoint());
  out.add("\t - parameters:");
  out.add("\t\t- seenStartPopup: ", phase.seenStartPopup());
}

std::string segmentOf(const LiveOpScheduleOccurrence& occurrence) {
  const auto* segment = occurrence.Template().CurrentSegment();
  return segment ? segment->m_id : "";
}

}  // namespace

std::string FlagsToString(MetaIdleFlags flags) {
  std::string names;
  for (int32_t bit = 0; !bitName<MetaIdleFlags>(bit).empty(); ++bit)
    if (hasAny(flags, MetaIdleFlags(1 << bit))) names += std::string(bitName<MetaIdleFlags>(bit)) + "|";
  return flags == MetaIdleFlags::All ? names + "All|" : names;
}

void writePlayerLog(LogLines& out) {
  out.add("Currencies:");
  if (const auto* currencies = Injection::Get<CurrencyManager>()) {
    for (const auto& stat : currencies->GetCurrencies())
      out.add("-- ",
              CurrencyName::InCode(stat->id),
              ": ",
              stat->GetValue(),
              " (offset: ",
              stat->GetOffsetValue(),
              ")");
  }
  out.add();
  writeProgress(out);
  const auto* player = Injection::Get<PlayerModel>();
  if (!player) return;
  writeBehaviour(out, player->behaviour);
  writeTutorials(out, Injection::Need<TutorialManager>());
  out.add();
}

void writeSchedulerLog(LogLines& out) {
  const auto* schedules = Injection::Get<ScheduleManager>();
  if (!schedules) return;
  for (const ScheduleManager::Schedule& schedule : schedules->GetAllScheduleWrapperData()) {
    out.add(schedule.forWhom.id());
    for (const LiveOpScheduleOccurrence* occurrence : schedule.occurrences) {
      const int32_t gate = occurrence->ContentGate();
      out.add("\t id: ",
              occurrence->OccurrenceId(),
              ", start: ",
              occurrence->StartTime(),
              " end: ",
              occurrence->EndTime(),
              ",",
              gate < 0 ? "" : ", contentGate: " + std::to_string(gate));
    }
  }
  out.add();
  out.add("Used Occurrences:");
  for (const auto& used : schedules->usedOccurrences())
    out.add("\t", used->TemplateId(), " id: ", used->OccurrenceId(), ", segment: ", segmentOf(*used));
}

void writeSegmentsLog(LogLines& out) {
  const auto* manager = Injection::Get<PlayerSegmentsManager>();
  if (!manager) return;
  out.add("Assigned segments: ");
  for (const auto& segment : manager->segments())
    if (segment.isIn) out.add("    - ", segment.definition->id());
}

void writeMonetisationLog(LogLines& out) {
  const auto* store = Injection::Get<StoreManager>();
  if (!store) return;
  out.add("Broken products: ");
  for (const Ref<AbstractStoreProduct>& product : store->Products.GetAllProducts()) {
    if (const auto& why = product->breakingException())
      out.add("    - ", product->Definition().id(), ": ", *why);
  }
  const StoreRegistryReport& paid = store->GetDailyReport();
  out.add("Paid in all: ",
          paid.totals.purchaseTimes,
          " purchase(s) - total ",
          paid.totals.valueInUsdCents,
          " cents");
  out.add("Daily Records: ");
  for (const StoreRegistryReportRecord& day : paid.recordsDaily)
    out.add("    - ",
            day.recordDate,
            ": ",
            day.totalPurchaseCount,
            " purchase(s) - total ",
            day.realMoneyValueInCents,
            " cents");
}

void writeLiveOpsLog(LogLines& out) {
  for (const Ref<LiveOpEvent>& event : Injection::Need<LiveOpsManager>().runningEvents()) {
    const LiveOpEventDefinition& definition = event->eventDefinition();
    const LiveOpScheduleOccurrence& schedule = event->schedule();
    out.add(" ", schedule.LiveOpId() ? schedule.LiveOpId()->id() : "");
    if (const auto* theme = definition.m_ThemeId.value()) out.add(" - theme: ", theme->id());
    out.add(" - instance id: ", event->instanceId());
    out.add(" - definition id: ", definition.m_Id);
    out.add(" - schedule:");
    out.add("\t - occurrence id: ", schedule.OccurrenceId());
    out.add("\t - template id: ", schedule.TemplateId());
    out.add("\t - segment id: ", segmentOf(schedule));
    out.add("\t - start time: ", schedule.StartTime());
    out.add("\t - end time: ", schedule.EndTime());
    out.add(" - phase:");
    if (const AbstractLiveOpPhase* phase = event->GetCurrentPhase()) writePhase(out, *phase);
  }
}

void writePriorityLog(LogLines& out) {
  const auto& priorities = Injection::Need<MetaPriorityManager>();
  out.add("Idle Flags: ", FlagsToString(priorities.GetMetaIdleFlags()));
  out.add("Active Promise:");
  if (priorities.ActivePromise()) writePromise(out, *priorities.ActivePromise());
  for (const auto& promise : priorities.QueuedObjects()) writePromise(out, *promise);
}

void writeEndOfContentLog(LogLines& out) {
  out.add("End Of Content Manager:");
  out.add("--Story Gate: ",
          EndOfContentManager::StoryContentGate(),
          ", IsAtEndOfContent: ",
          EndOfContentManager::IsAtEndOfContent());
  if (const auto* manager = Injection::Get<EndOfContentManager>())
    out.add("----liveOps: ", manager->liveOpContentGate());
  out.add("--Donation: ", MetaEndOfContent::Debug_GetDonationInfo());
}

void writeABTestsLog(LogLines& out) {
  out.add("ABTest Model:");
  if (const auto* player = Injection::Get<PlayerModel>()) {
    for (const Ref<TestStateDto>& state : player->abTest.GetAllTestStates())
      out.add(" - ", state->m_testId, " (", state->m_revision, "):", state->m_variantId);
  }
  out.add();
}

void writeAtlasesLog(LogLines& out) {
  std::set<std::string, std::less<>> names;
  for (const Ref<MapScene>& scene : Injection::Need<MapManager>().sceneIndex().GetAllObjects()) {
    if (scene->loadState() != LoadState::Loaded || !scene->art()) continue;
    scene->art()->eachPicture([&](std::string_view name, const Picture&) { names.emplace(name); });
  }
  for (const std::string& name : names) out.add(name);
}

}  // namespace mirrowen

/*
 * Gives live events their turns on the screen. A timer tick that finds something to do asks the
 * priority manager for an idle moment; once this promise is ready, Update evaluates what is
 * pending, picks an event and shows its actions, and ends the turn when none is being processed.
 * The manager holds the event in process, so it outlasts a single frame and is carried on even
 * when the turn isn't ready. Enter and the events' own signals also keep the map areas up to date.
 */
#include "liveops/MetaLiveOpsTask.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/settings/PlayerAvatars.h"
#include "content/data/settings/SettingsDatabase.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/screens/LiveOpMapAreas.h"
#include "meta/ITutorialManager.h"
#include "meta/map/CMSObjectMapper.h"
#include "meta/map/MapArea.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapScene.h"
#include "save/player/PlayerModel.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

static LiveOpsManager* liveOps() { return Injection::Get<LiveOpsManager>(); }
static const ITutorialManager* lessons() { return Injection::Get<ITutorialManager>(); }

MetaLiveOpsTask::~MetaLiveOpsTask() = default;

void MetaLiveOpsTask::Enter() {
  if (!liveOps()) return;
  // Events that exist by now don't reach the handlers added below; the loop over GetLiveOpEvents
  // catches up on them.
  liveOps()->Activate();
  liveOps()->onEventStarted.add(*this, [this](ILiveOpEvent& event) {
    updateMapArea(event);
    Injection::Need<RewardsManager>().GiveWaitingRewards();
  });
  liveOps()->onEventPhaseChange.add(*this, [this](ILiveOpEvent& event) { updateMapArea(event); });
  for (ILiveOpEvent* event : liveOps()->GetLiveOpEvents()) {
    updateMapArea(*event);
    if (event->TryGetFeatureProcessor<ILeaderboardLiveOpFeature>()) loadAvatars();
  }
  // After the manager's own, which has then seen that there is something to evaluate.
  if (auto* timers = Injection::Get<TimersManager>()) timers->onTick.add(*this, [this] { onTimerTick(); });
}

// Rankings show many of them at once.
void MetaLiveOpsTask::loadAvatars() {
  // Several rankings share one queue. Exit resets it, so the next Enter that finds a ranking loads
  // anew.
  if (m_avatars) return;
  m_avatars = make<LoadQueue>();
  const auto& settings = *CMS::settings();
  m_avatars->AddAsset(assetGuid(settings.m_playerProfileSettings->m_playerAvatarCellPrefab));
  for (const PlayerAvatarIconDefinition& avatar : *settings.m_playerAvatars)
    m_avatars->AddAsset(assetGuid(avatar.m_icon));
  m_avatars->Start();
}

void MetaLiveOpsTask::Exit() {
  // Avatars and turn are given up before the manager is looked for, so they go even when there is
  // none.
  if (m_avatars) m_avatars->Unload();
  m_avatars.reset();
  endTurn();
  if (!liveOps()) return;
  liveOps()->Deactivate();
  liveOps()->PushPendingChanges();
}

// Asks for a moment in which nothing else is on the screen but the town or a board.
void MetaLiveOpsTask::onTimerTick() {
  if (!FeatureModel::IsFeatureActive(GameFeature::LiveOps_Feature)) return;
  auto* priorities = Injection::Get<MetaPriorityManager>();
  // A promise that still waits or runs counts as a turn, so a tick never asks for a second one.
  if (!priorities || !isTurnOver() || liveOps()->IsProcessingEvent()) return;
  if (liveOps()->runningEvents().empty() && !liveOps()->HasPendingEvaluation() &&
      !liveOps()->farewells.HaveBegun())
    return;
  const auto isAllowed = [](const Ref<LiveOpEvent>& event) {
    return lessons()->IsLiveOpAllowed(event->LiveOpId());
  };
  // While a lesson blocks, a pending evaluation or a farewell is not reason enough: one running
  // event must be allowed. With two running and one of them allowed, the turn is asked for.
  const bool isBlocked = lessons() && lessons()->IsBlockingLiveOps();
  if (isBlocked && std::ranges::none_of(liveOps()->runningEvents(), isAllowed)) return;
  m_metaIdlePromise = priorities->CreatePromise(
      *this, 1, MetaIdleFlags::Idle | MetaIdleFlags::Core, MetaIdleFlags::PendingChainedTutorial);
}

void MetaLiveOpsTask::endTurn() {
  // Update comes here in each frame without an event in process, so having no promise, or a
  // disposed one, must do no harm.
  if (!isTurnOver()) m_metaIdlePromise->Dispose();
  m_metaIdlePromise.reset();
}

void MetaLiveOpsTask::Update() {
  if (!liveOps()) return;
  // Each step looks again whether an event is in process, as the one before may have changed that.
  // Farewells come last, when no event wanted the turn.
  if (isMyTurn()) {
    if (liveOps()->HasPendingEvaluation()) evaluate();
    if (!liveOps()->IsProcessingEvent()) chooseEvent();
    if (!liveOps()->IsProcessingEvent()) liveOps()->farewells.Show();
  }
  processEvent();
  liveOps()->PushPendingChanges();
  if (!liveOps()->IsProcessingEvent()) endTurn();
}

void MetaLiveOpsTask::evaluate() {
  if (LiveOpEvent* event = liveOps()->currentlyProcessedEvent()) return liveOps()->EvaluateEvents(*event);
  if (!lessons() || !lessons()->IsBlockingLiveOps()) return liveOps()->EvaluateEvents();
  // Goes over a copy, since an evaluation can change the list of running events.
  for (const Ref<LiveOpEvent>& event : std::vector(liveOps()->runningEvents())) {
    if (lessons()->IsLiveOpAllowed(event->LiveOpId())) liveOps()->EvaluateEvents(*event);
  }
}

void MetaLiveOpsTask::chooseEvent() {
  // Invitations wait until no core process runs; other phases may show during a board too.
  const bool isInTown = !Injection::Need<MetaPriorityManager>().AreProcessesRunning(MetaIdleFlags::Core);
  const auto mayShow = [isInTown](const LiveOpEvent& event) {
    return event.HasPendingAction() && (isInTown || !event.GetCurrentPhase()->isInvitation()) &&
           (!lessons() || lessons()->MayShowLiveOp(event.LiveOpId()));
  };
  // The last event goes first, so that it finishes what it has to show. With A and B both pending
  // and B last, B is chosen again, and A follows once B has nothing left.
  LiveOpEvent* last = liveOps()->lastProcessedEvent();
  if (last && mayShow(*last)) return liveOps()->SetCurrentlyProcessedEvent(*last);
  for (const Ref<LiveOpEvent>& event : liveOps()->runningEvents()) {
    if (mayShow(*event)) return liveOps()->SetCurrentlyProcessedEvent(*event);
  }
}

// One thing after the other, until the event has nothing more to show.
void MetaLiveOpsTask::processEvent() {
  // Holds the event, as the evaluation below may take it off the manager's list.
  const Ref<LiveOpEvent> event(liveOps()->currentlyProcessedEvent());
  const auto isRunning = [&event] {
    const auto& running = liveOps()->runningEvents();
    return contains(running, event);
  };
  if (event && isRunning()) {
    if (event->IsProcessingAction()) return;
    // With nothing left to show, an evaluation may bring the next action or end the event, so both
    // are asked again afterwards.
    if (!event->HasPendingAction()) liveOps()->EvaluateEvents(*event);
    if (isRunning() && event->HasPendingAction()) {
      AbstractLiveOpPhase& phase = *event->GetCurrentPhase();
      if (phase.state() == LiveOpPhaseState::Running) return phase.actionControl.ProcessAction();
      return phase.actionControl.Cancel();
    }
  }
  // Reached when there is no event, when it no longer runs, or when even the evaluation gave it
  // nothing to show. Update then ends the turn.
  if (liveOps()->IsProcessingEvent()) liveOps()->ClearCurrentlyProcessedEvent();
}

// Areas that open by conditions of their own are left to these. What stands in a scene hears of the event
// again whenever the scene was loaded anew.
void MetaLiveOpsTask::updateMapArea(ILiveOpEvent& event) {
  MapAreaDefinition* definition = event.eventDefinition().m_mapArea.value();
  if (!definition) return;
  auto* map = Injection::Get<MapManager>();
  MapArea* area = map ? map->areaIndex().GetObject(*definition) : nullptr;
  // The record is added even when the area isn't on the map at the moment. Conditional areas skip
  // this, but what stands in them is still told below.
  if (!definition->recordType().isA(ConditionalMapAreaDefinition::Record)) {
    Injection::Get<PlayerModel>()->mapUpgrades.AddMapAreaRecord(*definition);
    if (area) area->SetIsLocked(false, false);
  }
  MapScene* scene = area ? area->unlockedScene() : nullptr;
  if (!scene) return;
  // The handler stays with the scene and may be called after the event is gone, hence the weak
  // reference.
  const auto tell = [event = Weak(&event)](const MapScene& loaded) {
    if (!event || !loaded.objectMapper()) return;
    for (ILiveOpMapArea* thing : loaded.objectMapper()->object().findAllBelow<ILiveOpMapArea>())
      thing->UpdateLiveOpState(*event);
  };
  if (scene->isAvailable()) tell(*scene);
  scene->onLoadedAndSetupComplete.set(*this, tell);
}

}  // namespace mirrowen

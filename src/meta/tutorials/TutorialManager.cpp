/*
 * Decides which tutorial runs and when, with at most one lesson or hint active. TutorialTask
 * drives Update, which advances the active tutorial or, after a quarter of a second of calm, looks
 * for a due lesson, first among the requested ones and then among those waiting. A due lesson
 * needs its turn from MetaPriorityManager before start makes it active and hooks it into touches,
 * the back button and the board. ClearActiveTutorial takes those hooks back and tells the
 * listeners. A lesson left for another place is remembered and requested again once its board is
 * open.
 */
#include "meta/tutorials/TutorialManager.h"

#include <algorithm>
#include <limits>

#include "board/grid/IGridHandler.h"
#include "board/hints/HintSystem.h"
#include "board/managers/IBoardManager.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialGameCommands.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "content/data/tutorials/TutorialTriggers.h"
#include "economy/AdEvents.h"
#include "engine/EnumNames.h"
#include "engine/World.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Stage.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/ManagerController.h"
#include "foundation/MetaBus.h"
#include "foundation/MoravelSettings.h"
#include "liveops/ILiveOpsManager.h"
#include "meta/MetaPriorityManager.h"
#include "meta/story/StoryEvents.h"
#include "meta/tutorials/TutorialBoardRestrictions.h"
#include "meta/tutorials/TutorialObjectHandler.h"
#include "meta/tutorials/TutorialProcessors.h"
#include "meta/tutorials/TutorialState.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "save/CoreEvents.h"
#include "save/player/PlayerModel.h"
#include "services/MomentScope.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/input/InputGuards.h"
#include "ui/input/MoravelUIInputInterceptorController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// One restriction object serves all lessons, because ClearActiveTutorial must remove the very one
// that start added.
TutorialManager::TutorialManager() : m_defaultHintRestriction(make<DefaultHintObjectRestriction>()) {}
TutorialManager::~TutorialManager() = default;

bool TutorialManager::isEnabled() const {
  const auto* settings = Injection::Get<MoravelSettings>();
  // Tutorials count as enabled when there are no settings or the key isn't set.
  return !settings || settings->GetBool("tutorials.enabled", true);
}

void TutorialManager::Initialize() {
  // When switched off, nothing is listened to and no default lesson becomes pending.
  // waitingTutorials checks the same setting before it asks the providers.
  if (!isEnabled()) return;
  hearMeta<GameEvents::CloseCore>(*this, [this](const auto&) { m_allowedLiveOps.reset(); });
  hearMeta<HintEvent>(*this, [this](const HintEvent& hint) {
    // Stays true until a hint with a real move arrives or Update finds that the game isn't calm.
    m_isBoardOutOfMoves = hint.move.type == PotentialMoveType::Empty;
  });
  // Doing the thing itself, here watching an ad and below completing a task, counts as having
  // learnt it, so its lesson no longer waits.
  hearMeta<GameEvents::AdWatched>(
      *this, [this](const auto&) { SetTutorialCompleted(CmsId::parse("Game-AdsIntroduction")); });
  hearMeta<TaskCompleteEvent>(*this,
                              [this](const auto&) { SetTutorialCompleted(CmsId::parse("Game-TaskReady")); });
  // A lesson that led there has nothing to go on with.
  hearMeta<GameEvents::AdGaveNothing>(*this, [this](const auto&) { ClearActiveTutorial(); });
  const TutorialConfiguration* configuration =
      CMS::content() ? CMS::content()->m_tutorialConfiguration.get() : nullptr;
  // Without content there are no default lessons, but the listeners above are already in place.
  if (!configuration) return;
  for (const auto& reference : configuration->m_defaultTutorials) {
    if (TutorialDefinition* tutorial = reference.value()) PrepareTutorial(*tutorial);
  }
}

void TutorialManager::Destroy() {
  // Ended through the usual path rather than just dropped, so that the hooks and the board
  // restriction are taken back.
  ClearActiveTutorial();
  m_pendingTutorials.clear();
  m_requestedTutorials.clear();
}

static CmsId idOf(const TutorialDefinition& tutorial) {
  const TutorialIdentifier* identifier = tutorial.m_identifier.value();
  return identifier ? CmsId(*identifier) : CmsId();
}

void TutorialManager::PrepareTutorial(TutorialDefinition& tutorial) {
  // Duplicates are told by address, not by identifier.
  if (std::ranges::count(m_pendingTutorials, &tutorial, &Weak<TutorialDefinition>::get) > 0) return;
  if (!IsTutorialCompleted(idOf(tutorial))) m_pendingTutorials.emplace_back(&tutorial);
}

void TutorialManager::RequestTutorial(TutorialDefinition& tutorial) {
  const bool isRequested =
      std::ranges::count(m_requestedTutorials, &tutorial, &Weak<TutorialDefinition>::get) > 0;
  // Completion isn't checked here, on purpose of the callers' needs: a lesson marked as learnt at
  // its start and then left can still be requested again by Update. One that was given up is
  // refused.
  if (!isRequested && !isGivenUp(tutorial)) m_requestedTutorials.emplace_back(&tutorial);
}

void TutorialManager::RequestTutorial(std::string_view identifier) {
  for (const Weak<TutorialDefinition>& tutorial : waitingTutorials()) {
    // Only lessons still waiting are searched, so the identifier of a completed or unknown one
    // does nothing.
    if (tutorial && idOf(*tutorial).Equals(identifier)) return RequestTutorial(*tutorial);
  }
}

bool TutorialManager::IsTutorialCompleted(const CmsId& tutorial) const {
  return Injection::Need<PlayerModel>().tutorial.IsTutorialCompleted(tutorial);
}

void TutorialManager::SetTutorialCompleted(const CmsId& tutorial) {
  // Takes the lesson out of both lists, along with entries whose definition is gone, so that it
  // can't be found due again. A lesson that was left is forgotten too and won't be resumed.
  for (auto* waiting : {&m_pendingTutorials, &m_requestedTutorials})
    std::erase_if(*waiting, [&](const auto& lesson) { return !lesson || idOf(*lesson) == tutorial; });
  if (m_leftTutorial && idOf(*m_leftTutorial) == tutorial) m_leftTutorial.reset();
  Injection::Need<PlayerModel>().tutorial.SetTutorialCompleted(tutorial);
}

bool TutorialManager::isGivenUp(const TutorialDefinition& tutorial) const {
  return contains(m_givenUp, idOf(tutorial));
}

bool TutorialManager::mayStart(const TutorialDefinition& tutorial) const {
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  const auto* priorities = Injection::Get<MetaPriorityManager>();
  const bool isEventOn = liveOps && liveOps->IsProcessingEvent();
  MetaIdleFlags obstacles = MetaIdleFlags::MetaReload | MetaIdleFlags::PendingImmediateDownload;
  // A scene hides what the lesson would point at, and would wait for touches that the lesson takes. Those
  // with triggers know their moment.
  if (tutorial.m_triggers.empty()) obstacles = obstacles | MetaIdleFlags::Cutscenes;
  // A manager that isn't there is no obstacle. Triggers play no part in the result; isDue checks
  // them on top of this.
  return !areTutorialsDisabled && !(tutorial.m_requireNoPopups && popups && popups->HasAnyActivePopups()) &&
         !(!tutorial.m_canRunOverLiveOps && isEventOn) &&
         !(priorities && hasAny(priorities->GetMetaIdleFlags(), obstacles)) && !isGivenUp(tutorial);
}

static MoravelUIInputInterceptorController* interceptor() {
  // Null without a screen, so callers test the result before they register or unregister.
  const auto* screen = Injection::Get<OstrelUIController>();
  return screen ? screen->inputInterceptor() : nullptr;
}

// Others are learnt as soon as they start.
static bool saysWhenItIsLearnt(const TutorialDefinition& tutorial) {
  const auto isSaid = [&](const Ref<TutorialCommand>& command) {
    const auto* said = dynamic_cast<const TutorialCommandSetTutorialCompleted*>(command.get());
    return said && said->m_tutorialToComplete.value() == tutorial.m_identifier.value();
  };
  // The commands of all steps are searched, and null steps or commands are passed over. A command
  // that completes some other lesson doesn't count, and start then marks this one itself.
  return std::ranges::any_of(tutorial.m_steps, [&](const Ref<TutorialStep>& step) {
    return step && std::ranges::any_of(step->m_commands, isSaid);
  });
}

// A hint takes nothing from the player, and others needn't wait for it.
static bool isHint(const TutorialState& tutorial) {
  // The difference matters in three places: hasActiveTutorial ignores a hint, Update goes on
  // looking for lessons beside it, and start replaces it.
  return dynamic_cast<const HintDefinition*>(&tutorial.definition());
}

void TutorialManager::start(TutorialDefinition& tutorial) {
  const MomentScope moment("TutorialStart", tutorial.id());
  // A running hint still occupies m_activeTutorial and has to be ended, with its own finish event,
  // before the lesson takes the place.
  HideHint();
  m_activeTutorial = make<TutorialState>(tutorial);
  m_lastActiveTutorial = tutorial.id();
  // Marking it now also removes it from the waiting lists. A pending lesson with a completing
  // command of its own stays there until that command runs.
  if (!saysWhenItIsLearnt(tutorial)) SetTutorialCompleted(idOf(tutorial));
  // Whatever is hooked up from here on must be undone in ClearActiveTutorial, so change the two
  // together.
  Injection::Need<IBoardRestrictions>().AddBoardRestriction(m_defaultHintRestriction);
  if (interceptor()) interceptor()->AddInterceptEvaluator(*this);
  if (auto* back = MoravelBackButtonController::Current()) back->RegisterHook(*this);
}

std::vector<Weak<TutorialDefinition>> TutorialManager::waitingTutorials() const {
  // Works on a copy, so the providers' lessons are never added to m_pendingTutorials but asked for
  // afresh at each call.
  auto waiting = m_pendingTutorials;
  const auto* managers = Injection::Get<ManagerController>();
  if (!managers || !isEnabled()) return waiting;
  for (const ITutorialProvider* provider : managers->GetAllOfType<ITutorialProvider>()) {
    for (TutorialDefinition* tutorial : provider->GetTutorials()) {
      const bool canBeLearnt = tutorial && idOf(*tutorial).IsValid();
      // SetTutorialCompleted can't take lessons out of a provider, so completed ones are filtered
      // here.
      if (canBeLearnt && !IsTutorialCompleted(idOf(*tutorial))) waiting.emplace_back(tutorial);
    }
  }
  return waiting;
}

static bool hasOtherPopup(const TutorialState& tutorial) {
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  // A popup that the tutorial points into belongs to it and doesn't count as another, nor does one
  // that has no instance yet.
  return popups && std::ranges::any_of(popups->GetActivePopups(), [&](const Ref<PopupInstance>& popup) {
           return popup->instance() && !tutorial.PointsInto(popup->instance()->object());
         });
}

void TutorialManager::Update(float seconds) {
  // This reference keeps the state alive even if one of the calls below ends the tutorial. That is
  // also why m_activeTutorial is compared with running again before it is cleared.
  if (const Ref<TutorialState> running = m_activeTutorial) {
    // Noted while the board is open, because by the time the lesson is found to be left there may
    // be no open board to ask.
    if (const IGridHandler* board = TutorialTriggers::OpenBoard(); board && !isHint(*running))
      m_taughtOn = board->boardManager()->definition();
    // Nobody learns about the board at the shop, say, which may have opened just before the lesson.
    const bool isElsewhere = hasOtherPopup(*running) || !TutorialTriggers::OpenBoard();
    // Being elsewhere isn't enough: the lesson must also have let go or be able to. It is then
    // kept together with its board, so that Update can request it when that board is open again.
    if (isElsewhere && (running->hasLetGo() || running->canLetGo())) {
      m_leftTutorial = dynamic_cast<TutorialDefinition*>(&running->definition());
      m_leftBoard = m_taughtOn;
      return ClearActiveTutorial();
    }
    running->Update(seconds);
    running->StepBack();
    // The touch was made before there was a step to receive it, so it is repeated as soon as one
    // is there.
    if (m_earlyTouch && running->step()) repeatEarlyTouch();
    const auto* lesson = dynamic_cast<const TutorialDefinition*>(&running->definition());
    // From now on RequestTutorial and mayStart refuse this lesson.
    if (running->isGivenUp() && lesson) m_givenUp.push_back(idOf(*lesson));
    if (running->IsCovered() && m_activeTutorial == running) {
      // What a popup teaches by itself it teaches again when it is in front.
      if (lesson && lesson->m_requireNoPopups) {
        // Being covered ends the tutorial in either case, but only a lesson that demands a screen
        // without popups is marked as learnt for it.
        running->KeepGifts();
        SetTutorialCompleted(idOf(*lesson));
      }
      return ClearActiveTutorial();
    }
    if (running->IsDone() && m_activeTutorial == running) {
      // Before anything else comes up, or changes places.
      const auto lastTouch = m_earlyTouch;
      // Clearing resets m_earlyTouch, so the touch is saved before and put back after. It is
      // repeated only now, when the manager no longer intercepts touches.
      ClearActiveTutorial();
      m_earlyTouch = lastTouch;
      if (m_earlyTouch) repeatEarlyTouch();
    }
    if (!isHint(*running)) return;
  }
  // Moments for tutorials stay for a while, and nobody is interrupted in the middle of something.
  const bool isCalm = TutorialTriggers::IsCalm();
  if (!isCalm) m_isBoardOutOfMoves = false;
  // Counts unbroken calm, and any disturbance starts it from zero. With frames of 0.1 seconds the
  // sums 0.1 and 0.2 are too short, and the third, about 0.3, leads to a look and a reset.
  m_sinceLook = isCalm ? m_sinceLook + seconds : 0;
  if (m_sinceLook < 0.25f) return;
  m_sinceLook = 0;
  // Elsewhere it would point at what isn't there, and take all other touches.
  if (m_leftTutorial && TutorialTriggers::OpenBoard(m_leftBoard.get()))
    RequestTutorial(*std::exchange(m_leftTutorial, {}));
  const Weak<TutorialDefinition> due = findDue();
  // While the turn isn't ready the promise and the requests stay as they are, and the next look
  // asks again.
  if (due && !takeTurn()) return;
  // Reached when the turn has come or nothing is due any more. The promise is given back in both
  // cases, so that it doesn't hold up others.
  if (m_turn) std::exchange(m_turn, nullptr)->Dispose();
  // When nothing else keeps them back, those that were asked for go on waiting for their triggers.
  std::erase_if(m_requestedTutorials, [&](const Weak<TutorialDefinition>& requested) {
    // Three kinds go: those whose definition is gone, the lesson about to start and, if nothing is
    // due, those that mayStart lets through and that lack only their triggers. A request held back
    // by an event in progress, say, stays.
    return !requested || requested == due || (!due && mayStart(*requested));
  });
  if (due) start(*due);
}

// False while somebody else has the screen.
bool TutorialManager::takeTurn() {
  auto* priorities = Injection::Get<MetaPriorityManager>();
  if (!priorities) return true;
  // The promise is made once and then asked again at later looks. A new one is needed only if
  // there is none or it has been disposed of.
  if (!m_turn || m_turn->IsDisposed()) {
    m_turn = priorities->CreatePromise(*this,
                                       std::numeric_limits<int32_t>::max(),
                                       MetaIdleFlags::All,
                                       MetaIdleFlags::Tutorial | MetaIdleFlags::PendingImmediateDownload);
  }
  return m_turn->IsReady();
}

// True means that a lesson is due and has asked for its turn, not that the turn has come. The
// lesson itself is started by Update.
bool TutorialManager::ComesFirst() {
  if (hasActiveTutorial() || !findDue()) return false;
  takeTurn();
  return true;
}

bool TutorialManager::isDue(const Weak<TutorialDefinition>& tutorial) const {
  // The order matters for the null check, and triggers are tested only for a lesson that may start
  // at all.
  return tutorial && mayStart(*tutorial) && TutorialTriggers::CanTutorialTrigger(*tutorial);
}

TutorialDefinition* TutorialManager::findDue() const {
  for (const Weak<TutorialDefinition>& tutorial : m_requestedTutorials) {
    // Requests come before waiting lessons, in the order in which they were made. A requested
    // lesson without triggers needs only mayStart, while a waiting one has to pass
    // CanTutorialTrigger as well.
    if (isDue(tutorial) || (tutorial && tutorial->m_triggers.empty() && mayStart(*tutorial)))
      return tutorial.get();
  }
  const auto waiting = waitingTutorials();
  const auto due = std::ranges::find_if(waiting, [this](const auto& tutorial) { return isDue(tutorial); });
  return due == waiting.end() ? nullptr : due->get();
}

void TutorialManager::ClearActiveTutorial() {
  if (!m_activeTutorial) return;
  // Copied because the state is gone by the time the event at the end needs the id.
  const std::string id = m_activeTutorial->id();
  const MomentScope moment("TutorialEnd", id);
  m_earlyTouch.reset();
  // Reset before anyone is told, so listeners find no active tutorial, and a nested call returns
  // at the check above.
  m_activeTutorial.reset();
  // While a board is open the limit on live events outlives its lesson. CloseCore lifts it then.
  if (!TutorialTriggers::OpenBoard()) m_allowedLiveOps.reset();
  // The lookups here are optional, unlike in start, so ending a tutorial doesn't depend on these
  // services being there. Hints end here as well, though ShowHint hooks up none of this.
  if (auto* restrictions = Injection::Get<IBoardRestrictions>()) {
    restrictions->RemoveBoardRestriction(*m_defaultHintRestriction);
  }
  if (interceptor()) interceptor()->RemoveInterceptEvaluator(*this);
  if (auto* back = MoravelBackButtonController::Current()) back->UnregisterHook(*this);
  onActiveTutorialCompleted.raise();
  if (auto* bus = Injection::Get<EventDispatcher>()) bus->Dispatch(TutorialFinishedEvent{{}, id});
}

bool TutorialManager::hasActiveTutorial() const { return m_activeTutorial && !isHint(*m_activeTutorial); }

bool TutorialManager::hasActiveTutorialChain() const {
  const auto* lesson =
      m_activeTutorial ? dynamic_cast<const TutorialDefinition*>(&m_activeTutorial->definition()) : nullptr;
  const TutorialDefinition* next = lesson ? lesson->m_nextTutorial.value() : nullptr;
  // True while the running lesson names a follower that hasn't been completed. A definition that
  // is no TutorialDefinition has no chain.
  return next && !IsTutorialCompleted(idOf(*next));
}

bool TutorialManager::IsLiveOpAllowed(const LiveOpEventId* event) const {
  // No list allows every event, whereas an empty list allows none.
  return !m_allowedLiveOps || contains(*m_allowedLiveOps, event);
}

// The first event that a trigger of the lesson names, or that it lets come up; null for none.
static const LiveOpEventId* eventOf(IVeskCmsItem& content, bool counts = false) {
  const LiveOpEventId* event = nullptr;
  content.CmsChildrenCallback([&](IVeskCmsItem& child) {
    if (event) return;
    const auto* reference = dynamic_cast<const VeskItemReference<LiveOpEventId>*>(&child);
    if (reference && counts) event = reference->value();
    const bool isOfEvent = dynamic_cast<const TutorialTriggerDefinition*>(&child) ||
                           dynamic_cast<const TutorialCommandRestrictLiveOpPopups*>(&child);
    // Searches the children depth first. counts turns true below a trigger or a live event
    // restriction and is handed down from there, so an event mentioned elsewhere in the lesson is
    // ignored. Once one is found, the remaining callbacks return at once.
    if (!reference) event = eventOf(child, counts || isOfEvent);
  });
  return event;
}

bool TutorialManager::MayShowLiveOp(const LiveOpEventId* event) const {
  const LiveOpEventId* taught = hasActiveTutorial() ? eventOf(m_activeTutorial->definition()) : nullptr;
  // Both conditions must hold. If the list allows events A and B and the running lesson names A,
  // only A may show; if the lesson names none, both may.
  return IsLiveOpAllowed(event) && (!taught || taught == event);
}

// Among the lessons that the player has been through.
static CmsId giftId(TutorialFreePurchaseId purchase) {
  // A gift is saved as a completed id made of the prefix and the enum value's name, so renaming a
  // value would cut it off from gifts already saved.
  return CmsId::parse("Gift-" + std::string(enumName<TutorialFreePurchaseId>(int32_t(purchase))));
}

bool TutorialManager::IsFreePurchase(TutorialFreePurchaseId purchase) const {
  // Free while the active tutorial offers it, and also later if KeepFreePurchase has recorded it.
  return (m_activeTutorial && m_activeTutorial->IsFreePurchase(purchase)) ||
         IsTutorialCompleted(giftId(purchase));
}

void TutorialManager::KeepFreePurchase(TutorialFreePurchaseId purchase) {
  SetTutorialCompleted(giftId(purchase));
}

void TutorialManager::TakeFreePurchase(TutorialFreePurchaseId purchase) {
  Injection::Need<PlayerModel>().tutorial.RemoveTutorialCompleted(giftId(purchase));
}

bool TutorialManager::ShowHint(HintDefinition& hint) {
  // Any active tutorial is in the way, even another hint, so a caller who wants to replace one has
  // to call HideHint first.
  if (m_activeTutorial) {
    Log::Error("There is already an active tutorial running.");
    return false;
  }
  const MomentScope moment("TutorialStart", hint.id());
  m_activeTutorial = make<TutorialState>(hint);
  m_lastActiveTutorial = hint.id();
  return true;
}

void TutorialManager::HideHint() {
  if (m_activeTutorial && isHint(*m_activeTutorial)) ClearActiveTutorial();
}

bool TutorialManager::isInterrupted() const {
  return m_activeTutorial && (m_activeTutorial->hasLetGo() || hasOtherPopup(*m_activeTutorial));
}

InputInterceptResult TutorialManager::ShouldIntercept(Vector2) {
  // An interrupted tutorial lets the touch through before anything else is considered. Otherwise
  // the touch is ignored here if no tutorial is active or the tutorial takes input, and blocked if
  // not.
  if (isInterrupted()) return InputInterceptResult::Allow;
  return !m_activeTutorial || m_activeTutorial->TakesInput() ? InputInterceptResult::Ignore
                                                             : InputInterceptResult::Block;
}

static bool showsButtonAt(const TutorialState& lesson, Vector2 place) {
  const TutorialStep* const step = lesson.step();
  // False before the first step. An object counts only if it is found, has a button and covers the
  // place on screen.
  return step && std::ranges::any_of(step->m_objects, [&](const Ref<TutorialObject>& shown) {
           const ITutorialObjectHandler* const object =
               shown ? lesson.FindTutorialObject(shown->m_key) : nullptr;
           return object && object->GetButton() && object->GetScreenArea().contains(place);
         });
}

void TutorialManager::pointerClick(const Pointer& pointer) {
  if (!m_activeTutorial) return;
  // Has to be asked before TapAway, which may move on from the step whose objects are compared. If
  // the tap finishes the tutorial, it is kept as a complete touch, and Update repeats it after
  // clearing.
  const bool isWanted = showsButtonAt(*m_activeTutorial, pointer.position);
  m_activeTutorial->TapAway();
  // Whoever taps the very thing that he was told about gets there, if that was all there was to say.
  if (isWanted && m_activeTutorial->IsDone())
    m_earlyTouch = {pointer.stage, pointer.id, pointer.position, pointer.position, true};
}

void TutorialManager::pointerDown(const Pointer& pointer) {
  // With no step yet, nothing could react to the touch, so it is kept for Update to repeat.
  if (m_activeTutorial && !m_activeTutorial->step()) KeepTouch(pointer);
}

void TutorialManager::KeepTouch(const Pointer& pointer) {
  // Start and end are the same place until pointerUp fills in the real end.
  m_earlyTouch = {pointer.stage, pointer.id, pointer.position, pointer.position};
}

void TutorialManager::pointerUp(const Pointer& pointer) {
  // Lifting another finger must not finish the kept touch.
  if (!m_earlyTouch || m_earlyTouch->finger != pointer.id) return;
  m_earlyTouch->to = pointer.position;
  m_earlyTouch->isOver = true;
}

void TutorialManager::repeatEarlyTouch() {
  // Needs a kept touch, which both callers check. It is taken out first, so that the events sent
  // below can't repeat it again.
  const EarlyTouch touch = *std::exchange(m_earlyTouch, {});
  if (!touch.stage) return;
  // The same touch is no double tap.
  const auto* screen = Injection::Get<OstrelUIController>();
  auto* buttons = screen ? screen->object().findBelow<UISingleButtonInterceptor>() : nullptr;
  if (buttons) buttons->ForgetLastTouch();
  touch.stage->pointerDown(touch.finger, touch.from);
  // If the finger is still down, only the press is repeated, and the player's own release is still
  // to come.
  if (!touch.isOver) return;
  touch.stage->pointerMove(touch.finger, touch.to);
  touch.stage->pointerUp(touch.finger, touch.to);
}

// ---- The task

void TutorialTask::Update() {
  auto& tutorials = Injection::Need<TutorialManager>();
  tutorials.Update(float(Injection::Need<World>().time.delta));
}

// Ends the active tutorial with the task, so that its hooks don't stay behind when nothing updates
// it.
void TutorialTask::Exit() { Injection::Need<TutorialManager>().ClearActiveTutorial(); }

}  // namespace mirrowen

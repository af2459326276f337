/*
 * Runs one tutorial from loading to its end. Update drives it: once the assets are there, steps
 * alternate with pauses until none is left. startStep makes the objects of a step, then its
 * commands and conditions, which find those objects by key; endStep drops commands and conditions,
 * while objects stay for later steps unless their key is used again. Taps beside the target come
 * in through TapAway, TouchBeside and LoseListener, which can end a step or loosen its hold. The
 * rest answers questions about what the tutorial shows, and makes its widgets and pointers.
 */
#include "meta/tutorials/TutorialState.h"

#include <algorithm>
#include <set>

#include "board/grid/BoardRestrictions.h"
#include "content/CMSService.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialCommands.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "content/data/tutorials/TutorialScreenCommands.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/ITutorialManager.h"
#include "meta/hud/HudVisibilityInterceptor.h"
#include "meta/tutorials/TutorialConfigurable.h"
#include "meta/tutorials/TutorialObjectHandler.h"
#include "meta/tutorials/TutorialObjectReferenceUtil.h"
#include "meta/tutorials/TutorialProcessors.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "services/AnalyticsEvents.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/UIContext.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

using Layers = OstrelUIController::Layers;

TutorialState::TutorialState(AbstractTutorialDefinition& definition)
    : m_definition(&definition), m_standstill(make<AbstractBoardRestriction>()) {
  load();
}

// Commands undo their effects in their destructors, so they go while the objects that they act on
// still exist. The displays close last, after the pointers on them have been destroyed.
TutorialState::~TutorialState() {
  confineBoard(false);
  m_commands.clear();
  m_conditions.clear();
  m_objects.clear();
  SetHudVisible(true);
  for (const Weak<BaseLayerElement>& display : {m_display, m_settingsDisplay}) {
    if (display) display->Close();
  }
}

const std::string& TutorialState::id() const { return m_definition->id(); }

// Null while loading, in a pause and at the end: whoever uses it has to be sure that a step is
// running, or test it.
const TutorialStep* TutorialState::step() const {
  return m_state == State::Active ? m_definition->m_steps[stepIndex()].get() : nullptr;
}

// What a lesson's pointers stand on; null where a plain object will do.
static Ref<VeskAssetReferenceWrapper> displayLook() {
  const SettingsDatabase* settings = CMS::settings();
  return settings && settings->m_metaModule ? settings->m_metaModule->m_tutorialDisplay : nullptr;
}

void TutorialState::load() {
  // A set, because steps often share templates, and each is to be loaded once.
  std::set<Guid> assets{assetGuid(displayLook())};
  const auto add = [&](const auto& record) {
    if (!record) return;
    for (VeskAssetReferenceWrapper* asset : record->assets()) {
      if (asset) assets.insert(assetGuid(Ref(asset)));
    }
  };
  const TutorialConfiguration* configuration =
      CMS::content() ? CMS::content()->m_tutorialConfiguration.get() : nullptr;
  if (configuration && configuration->m_defaultAnimateAcrossTiles) {
    assets.insert(assetGuid(configuration->m_defaultAnimateAcrossTiles->m_template));
  }
  for (const Ref<TutorialStep>& step : m_definition->m_steps) {
    if (!step) continue;
    std::ranges::for_each(step->m_objects, add);
    std::ranges::for_each(step->m_commands, add);
  }
  auto* source = Injection::Get<Assets>();
  for (const Guid& guid : assets) {
    // Keeping the loads lets Update wait for them. templateOf takes the finished templates later
    // without waiting, so whatever a step instantiates has to be collected here.
    if (source && guid != Guid()) m_loads.push_back(source->load(guid));
  }
}

void TutorialState::Update(float seconds) {
  if (m_state == State::Loading) {
    // Without an asset service the list is empty, which counts as done, and the tutorial starts
    // all the same.
    if (!std::ranges::all_of(m_loads, &AssetLoad::done)) return;
    // Nothing has run yet: this call serves to find the first step that isn't null.
    endStep();
    // The first step starts without the pause that comes between others. endStep may also have
    // started it already, or found none; then the state isn't Pause, and a second start would skip
    // a step.
    if (m_state == State::Pause) startStep();
  } else if (m_state == State::Active) {
    m_stepTime += seconds;
    // UpdateCommand must not add or remove commands of this tutorial, since that would invalidate
    // the loop. That is why a step ends after it.
    for (const Ref<TutorialCommandProcessor>& command : m_commands) command->UpdateCommand();
    if (isStepOver(seconds)) endStep();
  } else if (m_state == State::Pause && isPauseOver(seconds)) {
    startStep();
  }
}

// But for those that last as long as the tutorial.
void TutorialState::endCommands() {
  std::erase_if(m_commands, [](const auto& command) { return !command->persists(); });
}

// Ends the running step and decides how the next one begins: at once, after a pause, or not at
// all. After GiveUp it does nothing, so no further step starts and no completion is sent.
void TutorialState::endStep() {
  if (m_isGivenUp) return;
  const auto* board = Injection::Get<IBoardRestrictions>();
  // Asked before endCommands: a command takes back what it did when it goes, and its hold on the
  // board would no longer show.
  const bool isConfined = board && board->HasInputRestrictions();
  endCommands();
  m_conditions.clear();
  const auto& steps = m_definition->m_steps;
  while (m_nextStep < steps.size() && !steps[m_nextStep]) ++m_nextStep;
  m_state = m_nextStep < steps.size() ? State::Pause : State::Done;
  m_pauseTime = m_calmTime = 0;
  // The event for the whole tutorial carries no step, unlike those that a command sends for a
  // single one.
  if (m_state == State::Done) return track(TutorialStepCompleteEvent{id(), {}});
  // What the player sees nothing of has no reason to wait: that he has learnt something, say.
  if (steps[m_nextStep]->m_objects.empty() && steps[m_nextStep]->m_condition.empty()) return startStep();
  // Or what the lesson keeps from the player would flash up in between.
  if (isConfined && !hasLetGo()) confineBoard(true);
}

// Holds the board still between two steps. startStep lifts it before the new commands are made, so
// that it doesn't add to their own restrictions.
void TutorialState::confineBoard(bool confined) {
  auto* board = Injection::Get<IBoardRestrictions>();
  if (!board) return;
  confined ? board->AddBoardRestriction(m_standstill) : board->RemoveBoardRestriction(*m_standstill);
}

// Commands and objects stay as they are until the tutorial is destroyed; only the way to further
// steps is closed.
void TutorialState::GiveUp(const std::string& reason) {
  Log::Error("Tutorial Error: " + id() + " ends in step " + std::to_string(stepIndex()) + ", " + reason);
  m_isGivenUp = true;
  m_state = State::Done;
}

// A board that never rests doesn't hold up a lesson for good.
bool TutorialState::isPauseOver(float seconds) {
  m_pauseTime += seconds;
  // Calm has to last without a break: with frames of 0.1 seconds, two calm ones and a restless one
  // set the count back to 0, and it then takes three calm ones in a row to pass 0.25. The pause as
  // a whole ends after 4 seconds in any case.
  m_calmTime = TutorialTriggers::IsCalm() ? m_calmTime + seconds : 0;
  return m_calmTime > 0.25f || m_pauseTime > 4;
}

void TutorialState::startStep() {
  // Counted up before anything below can call endStep. A chain of steps that are over at once
  // therefore moves on each time, and comes to an end.
  const TutorialStep& step = *m_definition->m_steps[m_nextStep++];
  m_state = State::Active;
  m_stepTime = 0;
  confineBoard(false);
  // Objects come first, because commands and conditions look them up while they are being made.
  for (const Ref<TutorialObject>& object : step.m_objects) {
    if (!object) continue;
    if (object->m_key.empty()) {
      Log::Error("TutorialError: Tutorial Object of type " + std::string(object->recordType().name) +
                 " has no key specified. (" + id() + ")");
      continue;
    }
    // The old object goes before the new one is made, so the two never act at the same time. If
    // the new one can't be made, the key stays free and doesn't lead to the old one.
    m_objects.erase(object->m_key);
    if (const Ref<ITutorialObjectHandler> handler = MakeTutorialObject(*this, *object))
      m_objects[object->m_key] = handler;
  }
  // Collected apart, so that m_commands holds just the lasting commands of earlier steps while
  // these are being made.
  std::vector<Ref<TutorialCommandProcessor>> commands;
  for (const Ref<TutorialCommand>& command : step.m_commands) {
    const auto processor = command ? MakeTutorialCommand(*this, *command) : nullptr;
    if (processor) commands.push_back(processor);
  }
  m_commands.insert(m_commands.end(), commands.begin(), commands.end());
  for (const Ref<TutorialCondition>& condition : step.m_condition) {
    const auto processor = condition ? MakeTutorialCondition(*this, *condition) : nullptr;
    if (processor) m_conditions.push_back(processor);
  }
  m_conditionIndex = 0;
  // A player who stopped following in an earlier step is let go as soon as a step allows it.
  if (m_hasLostListener && canLetGo()) m_hasLetGo = true;
  // Whoever comes back to a lesson has done some of it already: he sees and hears nothing of that.
  if (isStepOver(0)) {
    endCommands();
    m_conditions.clear();
    for (const Ref<TutorialObject>& object : step.m_objects) {
      if (!dynamic_cast<const TutorialObjectTemplate*>(object.get())) continue;
      // Closed, it would come all the way in before it goes.
      const ITutorialObjectHandler* words = FindTutorialObject(object->m_key);
      if (SceneObject* shown = words ? words->GetSceneObject() : nullptr) shown->destroy();
      // Taken out as well, so that later steps don't find an object whose widget is destroyed.
      m_objects.erase(object->m_key);
    }
    return endStep();
  }
  for (const Ref<TutorialObject>& object : step.m_objects) {
    // Comes after the early return, so a step that was over from the start doesn't report what it
    // lacks.
    if (object && !m_objects.contains(object->m_key))
      ReportMissing("Tutorial Error: there is no " + object->m_key + " in " + id());
  }
  showAll(step);
  // Comes last, since it has to know whether one of the step's own commands restricts input
  // already.
  lockInput();
}

// A lesson that may start among popups can well miss something, so that is just a message. For a
// stricter lesson, and for a definition of another kind, it is an error.
void TutorialState::ReportMissing(const std::string& problem) const {
  const auto* lesson = dynamic_cast<const TutorialDefinition*>(m_definition.get());
  const bool isExpected = lesson && !lesson->m_requireNoPopups;
  isExpected ? Log::Message(problem) : Log::Error(problem);
}

// Who has to tap something can touch nothing else.
void TutorialState::lockInput() {
  if (std::ranges::any_of(m_commands, &TutorialCommandProcessor::restrictsInput)) return;
  const auto needing = std::ranges::count_if(m_conditions, &TutorialConditionProcessor::needsInput);
  const auto tap = std::ranges::find_if(m_conditions, &TutorialConditionProcessor::clickedObject);
  if (needing > 1) {
    Log::Error(
        "Was unable to create a Lock Input automatically - this tutorial step requires a specific input to "
        "complete but does not restrict the input. Tell a designer that made this tutorial! (" +
        id() + ")");
  }
  if (needing != 1 || tap == m_conditions.end()) return;
  // Lives until the end of this function. The processor made from it must copy what it needs, as
  // LockInput does with key and path.
  TutorialCommandLockInput lock;
  lock.m_objectKey = *(*tap)->clickedObject();
  lock.m_buttonPath = (*tap)->buttonPath();
  m_commands.push_back(MakeTutorialCommand(*this, lock));
}

template <class T>
static bool hasCommand(const TutorialStep& step) {
  return std::ranges::any_of(step.m_commands, [](const Ref<TutorialCommand>& command) {
    return dynamic_cast<const T*>(command.get()) != nullptr;
  });
}

// Lists move to what a step is about, unless it says itself where to. Words never lie over where it will be,
// nor over the finger that points at it: they go higher or lower until they don't.
void TutorialState::showAll(const TutorialStep& step) const {
  const bool scrollsItself = hasCommand<TutorialCommandSetScrollPosition>(step);
  std::vector<Ref<Tween>> ways;
  for (const Ref<TutorialObject>& object : step.m_objects) {
    const ITutorialObjectHandler* known = object ? FindTutorialObject(object->m_key) : nullptr;
    SceneObject* shown = known ? known->GetSceneObject() : nullptr;
    if (const Ref<Tween> way = shown && !scrollsItself ? leadListTo(*shown) : nullptr) ways.push_back(way);
  }
  // The lists jump to where they will end up, so that the words are measured against the final
  // places. Afterwards they go back to the beginning and move there visibly.
  for (const Ref<Tween>& way : ways) way->seek(AutoScrollTarget::Time);
  keepWordsAside(step);
  for (const Ref<Tween>& way : ways) way->seek(0);
}

// Tries heights for each of the step's texts until nothing else that the step shows lies at the
// same height. What stands beside the words counts as in the way too, since only the vertical
// extent is compared.
void TutorialState::keepWordsAside(const TutorialStep& step) const {
  const bool hasFinger = hasCommand<TutorialCommandShowArrow>(step);
  for (const Ref<TutorialObject>& said : step.m_objects) {
    const auto* words = dynamic_cast<const TutorialObjectTemplate*>(said.get());
    const ITutorialObjectHandler* widget = words ? FindTutorialObject(words->m_key) : nullptr;
    if (!widget) continue;
    const auto isInTheWay = [&] {
      const Rect own = widget->GetScreenArea();
      // Space for the finger, above and below: for words 200 high it is 70. An object from 300 to
      // 400 then takes up 230 to 470, and words that begin at 450 are still in its way.
      const float room = hasFinger ? own.height * 0.35f : 0;
      return std::ranges::any_of(step.m_objects, [&](const Ref<TutorialObject>& other) {
        const ITutorialObjectHandler* object = other ? FindTutorialObject(other->m_key) : nullptr;
        // An object that is unknown, or the words themselves, gives an empty area, and the test of
        // the height below leaves it out.
        const Rect area = object && object != widget ? object->GetScreenArea() : Rect();
        return area.height > 0 && area.y - room < own.bottom() && own.y < area.bottom() + room;
      });
    };
    RectTransform& place = needRect(*widget->GetSceneObject());
    // Moves the words first and measures afterwards, so a failed attempt leaves them at the height
    // tried last.
    const auto put = [&](float height) {
      const float stretch = place.m_anchorMax.y - place.m_anchorMin.y;
      // Keeps the height of the words and spreads their place over the parent: with a stretch of
      // 0.2, a height of 0.5 gives anchors at 0.4 and 0.6, and 1 gives 0.8 and 1, never beyond the
      // edge.
      place.m_anchorMin.y = (1 - stretch) * height;
      place.m_anchorMax.y = place.m_anchorMin.y + stretch;
      place.m_pivot.y = height;
      return height > 0.02f && height < 0.98f && !isInTheWay();
    };
    const float wanted = words->m_anchor.y;
    // Searches outwards from the wanted height, the greater one first: 0.5, then 0.52, 0.48, 0.54
    // and so on, so the nearest free place wins. A wanted height of 0 is too close to the edge to
    // be accepted, and the search goes inwards from there.
    float away = 0;
    while (away < 1 && !put(wanted + away) && !put(wanted - away)) away += 0.02f;
    // Nowhere is there room, so the words go back to where the content wants them, even if they
    // cover something.
    if (away >= 1) put(wanted);
  }
}

// Needs a running step, as step() is null otherwise. Except in a hint, a step without conditions
// is over at once, whichever logic it has.
bool TutorialState::isStepOver(float seconds) {
  const auto holds = [&](const Ref<TutorialConditionProcessor>& condition) {
    return condition->IsMet(seconds);
  };
  const TutorialLogicType logic = step()->m_conditionLogic;
  // A hint stays until somebody ends it, unless there is a choice of other ends.
  if (dynamic_cast<const HintDefinition*>(m_definition.get()))
    return logic == TutorialLogicType::Or && std::ranges::any_of(m_conditions, holds);
  switch (logic) {
    case TutorialLogicType::Or:
      // Conditions are asked until one holds. If none does, a player who has stopped following
      // still ends the step, by refusing a gift or where a condition merely measures patience, but
      // not if a command lets him go anyway.
      return m_conditions.empty() || std::ranges::any_of(m_conditions, holds) ||
             (m_hasLostListener && !canLetGo() &&
              (m_isRefused || std::ranges::any_of(m_conditions, &TutorialConditionProcessor::isPatience)));
    case TutorialLogicType::Sequence:
      // Moves on by at most one condition per call. Two that hold from the start therefore don't
      // end the step in startStep: the first is passed there, the second in the next Update.
      if (m_conditionIndex < m_conditions.size() && holds(m_conditions[m_conditionIndex])) ++m_conditionIndex;
      return m_conditionIndex == m_conditions.size();
    default:
      return std::ranges::all_of(m_conditions, holds);
  }
}

// Once the player has been let go, that stays so for later steps; otherwise it depends on the
// commands that are running now.
bool TutorialState::hasLetGo() const {
  return m_hasLetGo ||
         (canLetGo() && std::ranges::none_of(m_commands, &TutorialCommandProcessor::wantsOneThing));
}

bool TutorialState::canLetGo() const {
  return std::ranges::any_of(m_commands, &TutorialCommandProcessor::canLetGo);
}

bool TutorialState::TakesInput() const {
  return m_state == State::Active &&
         (std::ranges::any_of(m_commands, &TutorialCommandProcessor::restrictsInput) ||
          std::ranges::any_of(m_conditions, &TutorialConditionProcessor::needsInput));
}

void TutorialState::TapAway() {
  // A tap that comes sooner was meant for what was there before.
  constexpr float glance = 0.6f;
  // step() is null outside a running step, so a tap in a pause or while loading has no effect.
  const bool hasWords =
      step() && std::ranges::any_of(step()->m_objects, [](const Ref<TutorialObject>& shown) {
        return dynamic_cast<const TutorialObjectTemplate*>(shown.get()) != nullptr;
      });
  // Ends the step even though its conditions may not hold: words that ask nothing of the player
  // can be tapped away.
  if (hasWords && !TakesInput() && m_stepTime > glance) endStep();
}

void TutorialState::TouchBeside() {
  m_hasLetGo = true;
  for (const Ref<TutorialCommandProcessor>& command : m_commands) command->ShowAgain();
}

// Comes from LockInput with the third tap beside the target and with each one after it. The result
// is worked out anew every time: in a step with a gift, taps in the first seconds change nothing,
// but one after 11 seconds with no popup open refuses it. The flags take effect in isStepOver, so
// the step isn't destroyed during the call.
void TutorialState::LoseListener() {
  // A gift waits as long as it takes, but nobody has to accept it. The first taps were meant for what was
  // there before, and a popup may have no cross while it gives something.
  constexpr float insistence = 10;
  const bool isGift = std::ranges::any_of(m_objects, [](const auto& object) {
    return object.second->freePurchase() != TutorialFreePurchaseId::None;
  });
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  m_isRefused = isGift && m_stepTime > insistence && !(popups && popups->HasAnyActivePopups());
  m_hasLostListener =
      m_isRefused || std::ranges::any_of(m_conditions, &TutorialConditionProcessor::isPatience);
  // With neither patience nor a gift in the step there is no other way out, so the player is let
  // go instead.
  if (!m_hasLostListener && !isGift) m_hasLetGo = true;
  if (m_isRefused) KeepGifts();
}

// Hands refused gifts to the manager, so that they don't end with the objects of this tutorial.
void TutorialState::KeepGifts() const {
  for (const auto& [key, object] : m_objects) {
    const TutorialFreePurchaseId gift = object->freePurchase();
    // A bubble doesn't wait, and nor does what it costs.
    const bool canWait = gift != TutorialFreePurchaseId::None && gift != TutorialFreePurchaseId::TimerSkip;
    if (canWait) Injection::Need<ITutorialManager>().KeepFreePurchase(gift);
  }
}

// The tutorial keeps ownership. The pointer is good until a step uses the key again or the object
// is taken out, so whoever keeps it for longer needs a weak one, as ShowArrow has.
ITutorialObjectHandler* TutorialState::FindTutorialObject(const std::string& key) const {
  const auto found = m_objects.find(key);
  return found == m_objects.end() ? nullptr : found->second.get();
}

bool TutorialState::IsObject(const GameEntity& item) const {
  return std::ranges::any_of(m_objects,
                             [&](const auto& object) { return object.second->GetGameEntity() == &item; });
}

bool TutorialState::PointsInto(const SceneObject& popup) const {
  return std::ranges::any_of(m_objects, [&](const auto& object) {
    const SceneObject* shown = object.second->GetSceneObject();
    while (shown && shown != &popup) shown = shown->parent();
    return shown != nullptr;
  });
}

// True if the popup that the tutorial is about lies under another one. With that popup alone, or
// with a strange one over a target in town, it is false, because then no open popup belongs to the
// tutorial beneath the top one.
bool TutorialState::IsCovered() const {
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  if (m_state != State::Active || m_commands.empty() || !popups) return false;
  const auto isAbout = [this](const Ref<PopupInstance>& popup) {
    return popup->instance() && PointsInto(popup->instance()->object());
  };
  const Ref<PopupInstance> top = popups->GetTopActivePopup();
  return top && !isAbout(top) && std::ranges::any_of(popups->GetActivePopups(), isAbout);
}

bool TutorialState::IsFreePurchase(TutorialFreePurchaseId purchase) const {
  return std::ranges::any_of(m_objects,
                             [&](const auto& object) { return object.second->freePurchase() == purchase; });
}

// ---- What it shows itself

static const Template* templateOf(const Ref<VeskAssetReferenceWrapper>& asset) {
  auto& assets = Injection::Need<Assets>();
  const Ref<AssetLoad> load = asset ? assets.load(assetGuid(asset)) : nullptr;
  return load ? load->source() : nullptr;
}

// Made when a pointer first needs it, one for each layer, and made again if it has been destroyed
// in between.
BaseLayerElement& TutorialState::display(bool settingsLayer) {
  Weak<BaseLayerElement>& display = settingsLayer ? m_settingsDisplay : m_display;
  if (display) return *display;
  SceneObject& root = Injection::Need<World>().root();
  const Template* look = templateOf(displayLook());
  SceneObject& object = look ? look->instantiate(root) : root.createChild("tutorial");
  if (!look) needRect(object).fillParent();
  // The display can cover the whole screen, so one without a group gets one that lets touches
  // through. StepBack relies on the group being there.
  if (!object.find<CanvasGroup>()) object.add<CanvasGroup>().m_blocksTouches = false;
  display = object.find<BaseLayerElement>();
  if (!display) display = &object.add<BaseLayerElement>();
  display->m_destroyOnClose = true;
  Injection::Need<OstrelUIController>().AddElement(
      settingsLayer ? Layers::SettingsTutorials : Layers::Tutorials, *display);
  display->Show();
  return *display;
}

// Makes the displays invisible while the top popup is none that the tutorial points into, and
// visible again afterwards. The pointers stay alive and go on moving. Widgets from MakeWidget
// aren't on these displays and aren't affected.
void TutorialState::StepBack() {
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  const Ref<PopupInstance> top = popups ? popups->GetTopActivePopup() : nullptr;
  const bool isBehind = top && !PointsInto(top->instance()->object());
  for (const Weak<BaseLayerElement>& display : {m_display, m_settingsDisplay}) {
    if (display) display->object().find<CanvasGroup>()->m_alpha = isBehind ? 0.f : 1.f;
  }
}

TutorialConfigurable* TutorialState::MakeWidget(const TutorialObjectTemplate& definition) {
  const Template* source = templateOf(definition.m_template);
  auto* screen = Injection::Get<OstrelUIController>();
  if (!source || !screen) return nullptr;
  auto* widget = source->instantiate(screen->object(), false).find<TutorialConfigurable>();
  if (!widget) return nullptr;
  widget->m_destroyOnClose = true;
  screen->AddElement(definition.m_settingsLayer ? Layers::SettingsTutorials : Layers::Tutorials, *widget);
  RectTransform& rect = needRect(widget->object());
  const Vector2 size = rect.m_anchorMax - rect.m_anchorMin;
  // Keeps the size that the template has and moves it by the anchor: 0.4 by 0.2 at an anchor of
  // (0.5, 1) spans 0.3 to 0.7 across and 0.8 to 1 upwards. The pivot follows, so the offset counts
  // from the same point of the widget.
  rect.m_anchorMin = {(1 - size.x) * definition.m_anchor.x, (1 - size.y) * definition.m_anchor.y};
  rect.m_anchorMax = rect.m_anchorMin + size;
  rect.m_pivot = definition.m_anchor;
  rect.m_anchoredPosition = rect.m_anchoredPosition + definition.m_offset;
  // Beside something else that the lesson shows, if it says so.
  const ITutorialObjectHandler* other = FindTutorialObject(definition.m_objectKey);
  if (SceneObject* shown = other ? other->GetSceneObject() : nullptr)
    rect.m_anchoredPosition = rect.m_anchoredPosition + needRect(*shown).m_anchoredPosition;
  return widget;
}

// The caller has to destroy the pointer, as ShowArrow and AnimateAcrossGridTiles do in their
// destructors. Null without a template or a screen to put it on.
SceneObject* TutorialState::MakePointer(const Ref<VeskAssetReferenceWrapper>& asset, bool settingsLayer) {
  const Template* source = templateOf(asset);
  return source && Injection::Get<OstrelUIController>()
             ? &source->instantiate(display(settingsLayer).object())
             : nullptr;
}

SceneObject* TutorialState::FindElement(const TutorialObjectUI& definition) const {
  const VeskTableItem* row = definition.m_referenceTarget.value();
  // The content row comes first; layer, root name and path are for an object without a row, or
  // with one that isn't on the screen now.
  if (SceneObject* shown = row ? TutorialObjectReferenceUtil::FindElement(*row) : nullptr) return shown;
  const auto* screen = Injection::Get<OstrelUIController>();  // boards are played without one, too
  return screen ? screen->FindElement(TutorialTriggers::LayerOf(definition.m_uiLayer),
                                      definition.m_rootName,
                                      definition.m_elementPath)
                : nullptr;
}

// The hider is made when the HUD is first hidden and used again after that. Showing a HUD that was
// never hidden does nothing, so the destructor can call this in any case.
void TutorialState::SetHudVisible(bool visible) {
  if (visible) {
    if (m_hudHider) m_hudHider->Disable();
    return;
  }
  if (!m_hudHider) m_hudHider = make<HudVisibilityInterceptor>("Tutorial: " + id());
  m_hudHider->Enable();
}

}  // namespace mirrowen

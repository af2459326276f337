/*
 * Plays a cutscene as a state machine that goes from Loading by way of Ready and Active to
 * Finalizing and Completed. The constructor turns the content into steps and starts the load, and
 * Activate() marks the cutscene as wanted; begin() runs once both allow it. From then on Update()
 * drives the active step and starts the next one. Skip() and Abort() jump ahead through
 * SkipToStep(). Every ending passes through Shutdown(), which waits for the awaited elements to
 * close before clean() gives the town back and tells the listeners.
 */
#include "meta/cutscenes/CutsceneRunner.h"

#include <algorithm>

#include "board/BoardEvents.h"
#include "content/CMSService.h"
#include "content/data/cutscenes/CutsceneStageCommands.h"
#include "content/data/settings/CutsceneSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/cutscenes/CutsceneCamera.h"
#include "meta/cutscenes/CutsceneCommandRunner.h"
#include "meta/cutscenes/CutsceneObjects.h"
#include "meta/cutscenes/CutsceneScreens.h"
#include "meta/hud/HudVisibilityInterceptor.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapUpgradeSelectionRunner.h"
#include "meta/story/ProgressionTaskState.h"
#include "meta/story/StoryProgressionNodes.h"
#include "services/MomentScope.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/popups/PopupInstance.h"

namespace mirrowen {

static const CutsceneSettings& settings() { return *CMS::settings()->m_cutsceneSettings; }

CutsceneRunner::CutsceneRunner(CutsceneDefinition& definition, ProgressionTaskState* task)
    : m_definition(&definition), m_task(task), m_loadQueue(make<LoadQueue>()) {
  // The steps come first, because their commands add their own assets to the queue. Start() comes
  // last, so that the listener is there however soon the load is done.
  makeSteps();
  m_loadQueue->AddAsset(assetGuid(settings().m_cutsceneOverlayPrefab));
  m_loadQueue->AddAsset(assetGuid(settings().m_cutsceneFadePrefab));
  for (const Step& step : m_steps) {
    for (const auto& command : step.commands) command->AddToLoadQueue();
  }
  // A cutscene without one of its pictures is better than none.
  m_loadQueue->ignoreFailedItems = true;
  m_loadQueue->onComplete.add(*this, [this](AbstractQueueItem&) { onLoaded(); });
  m_loadQueue->Start();
}

CutsceneRunner::~CutsceneRunner() = default;

CutsceneDefinition& CutsceneRunner::definition() const { return *m_definition; }
ProgressionTaskState* CutsceneRunner::task() const { return m_task.get(); }
LoadQueue& CutsceneRunner::loadQueue() const { return *m_loadQueue; }

void CutsceneRunner::makeSteps() {
  // Newer content may have kinds that this game doesn't know.
  for (const Ref<CutsceneCommandConfig>& config : m_definition->m_configs) {
    if (!config) Log::Error("Command config is null " + m_definition->id());
  }
  const CutsceneTemplateDefinition* const choreography = m_definition->m_template.value();
  // Without a template m_steps stays empty, and begin() then goes straight to Shutdown().
  if (!choreography) return LogError("no template");
  for (const Ref<CutsceneTemplateStep>& content : choreography->m_steps) {
    Step step;
    step.time = content->m_time;
    step.interruptsSkip = content->m_interuptSkip;
    for (const Ref<CutsceneTemplateCommand>& command : content->m_commands) {
      if (!command) continue;
      if (dynamic_cast<CutsceneTemplateCommandWaitForLoad*>(command.get())) step.waitsForLoad = true;
      // A command for which create() gives null is left out, while its step keeps its time and
      // still counts as waiting for the load.
      if (auto runner = CutsceneCommandRunner::create(*this, *content, *command))
        step.commands.push_back(std::move(runner));
    }
    m_steps.push_back(std::move(step));
  }
  // A day that begins says so, right after the first step.
  if (m_task && dynamic_cast<GoalIntroProgressionNode*>(&m_task->storyNode()) && !m_steps.empty()) {
    Step day;
    day.interruptsSkip = true;
    day.commands = {CutsceneCommandRunner::createEndOfDay(*this)};
    m_steps.insert(m_steps.begin() + 1, std::move(day));
  }
  // Marks the commands of a step that comes right before talk. It starts at 1, since step 0 has
  // none before it, and runs after the insertion above so that the day's step counts as a
  // neighbour.
  for (size_t i = 1; i < m_steps.size(); ++i) {
    if (!std::ranges::any_of(m_steps[i].commands, [](const auto& command) { return command->isTalk(); }))
      continue;
    for (const auto& command : m_steps[i - 1].commands) command->isBeforeTalk = true;
  }
}

void CutsceneRunner::SetupDefaultHides() {
  m_hudVisibilityInterceptor = make<HudVisibilityInterceptor>("Cutscene: " + m_definition->id());
  m_hudVisibilityInterceptor->Enable();
}

// There are three cases. If nobody has called Activate() yet, the runner stays Ready. If it is
// wanted, it begins now. If it is already Active, because a step waits for the load, only the
// overlay was still to come.
void CutsceneRunner::onLoaded() {
  m_isLoaded = true;
  if (m_state == State::Loading) m_state = State::Ready;
  if (m_state == State::Active) showOverlay();
  if (m_isWanted && m_state == State::Ready) begin();
}

void CutsceneRunner::Activate() {
  m_isWanted = true;
  Injection::Need<MetaUpdateExecutor>().RegisterExecutor(*this);
  // The player may be on the way to a board.
  tellMeta(GameEvents::RequestCloseCore());
  // With a step that waits for the load, the cutscene begins while still Loading. Otherwise
  // m_isWanted makes onLoaded() begin it later.
  const bool waits = std::ranges::any_of(m_steps, &Step::waitsForLoad);
  if (m_state == State::Ready || (m_state == State::Loading && waits)) begin();
}

void CutsceneRunner::begin() {
  const MomentScope moment("CutsceneStart", m_definition->id());
  m_state = State::Active;
  for (const Ref<PopupInstance>& popup : Injection::Need<MoravelUIPopupController>().GetActivePopups()) {
    if (popup->instance()) popup->instance()->Close();
  }
  if (m_isLoaded) showOverlay();
  Injection::Need<MapCamera>().tapped.add(*this, [](Vector2) { Injection::Need<MapPicture>().hurry(); });
  // With no steps StartStep() would index an empty vector, so the cutscene ends here, and no
  // CutsceneStartedEvent is sent.
  if (m_steps.empty()) return Shutdown();
  StartStep(goOn());
  tellMeta(CutsceneStartedEvent{{}, this});
}

// Whoever left in the middle of it finds done what they have seen.
size_t CutsceneRunner::goOn() {
  // With a saved place of 3 in five steps, steps 0 to 2 are restored and 3 is returned. A place of
  // 5 or more, as after the content got shorter, starts again at 0; so does a negative one, which
  // turns into a huge size_t.
  const auto first = size_t(m_task ? m_task->place().step : 0);
  if (first >= m_steps.size()) return 0;
  for (size_t i = 0; i < first; ++i) {
    for (const auto& command : m_steps[i].commands) command->Restore();
  }
  clearScreen();
  Injection::Need<MapPicture>().hurry();
  return first;
}

// Both begin() and onLoaded() may come here, so a second call finds the overlay and leaves it.
void CutsceneRunner::showOverlay() {
  if (m_overlay) return;
  m_overlay = createElement<CutsceneOverlay>(assetGuid(settings().m_cutsceneOverlayPrefab));
  auto& screen = Injection::Need<OstrelUIController>();
  if (!m_overlay) return;
  screen.AddElement(OstrelUIController::Layers::CutsceneOverlay, *m_overlay);
  m_overlay->SetRunner(*this);
  m_overlay->Show();
}

// Loads at once and puts the copy under the UI controller's object. Null for an empty id, or when
// the asset isn't a Template.
SceneObject* CutsceneRunner::instantiate(const Guid& source) {
  auto& screen = Injection::Need<OstrelUIController>();
  if (source.empty()) return nullptr;
  const Ref<Object> asset = Injection::Need<Assets>().loadNow(source);
  const auto* const look = dynamic_cast<const Template*>(asset.get());
  return look ? &look->instantiate(screen.object()) : nullptr;
}

void CutsceneRunner::StartStep(size_t index) {
  // m_activeStep is still the step being left here. If step 2 waits for the load, the source
  // dialog goes on the move from 2 to 3; if no step waits, it goes when step 0 starts.
  const bool hasWaited = m_steps[m_activeStep].waitsForLoad;
  const bool waits = std::ranges::any_of(m_steps, &Step::waitsForLoad);
  if (waits ? hasWaited && index > m_activeStep : index == 0) onCloseSourceDialog.raise();
  m_activeStep = index;
  // Saved before the commands start, so that goOn() can return to this step if the player leaves
  // during it.
  if (m_task && m_task->place().step != int32_t(index)) m_task->SetPlace(int32_t(index));
  for (const auto& command : m_steps[index].commands) command->StartCommand();
}

// Commands that outlast the step move to m_pastCommands, where Update() goes on updating them
// until IsComplete(true). Shutdown() finalizes those still left.
void CutsceneRunner::finalizeStep() {
  for (const auto& command : m_steps[m_activeStep].commands) {
    command->ShouldRunPastStep() ? m_pastCommands.push_back(command) : command->FinalizeCommand();
  }
}

void CutsceneRunner::Update() {
  if (m_state != State::Active) return;
  const auto seconds = float(Injection::Need<World>().time.delta);
  Step& step = m_steps[m_activeStep];
  step.timer += seconds;
  bool isComplete = true;
  // Goes over a copy, which keeps the commands alive and the loop valid whatever an update does to
  // the list. The &= doesn't short-circuit, so every command is asked.
  for (const auto& command : std::vector(step.commands)) {
    command->UpdateCommand(seconds);
    isComplete &= command->IsComplete(false);
  }
  std::erase_if(m_pastCommands, [seconds](const auto& command) {
    command->UpdateCommand(seconds);
    return command->IsComplete(true);
  });
  // The state is checked again because a command may have ended the cutscene in its update. A step
  // of 2 seconds whose commands are done after 1.5 lasts 2; if they need 3, it lasts 3.
  if (m_state != State::Active || !isComplete || step.timer < step.time) return;
  finalizeStep();
  m_activeStep + 1 < m_steps.size() ? StartStep(m_activeStep + 1) : Shutdown();
}

void CutsceneRunner::JumpToStepEnd() { m_steps[m_activeStep].timer = m_steps[m_activeStep].time; }

// From step 1 of six, with step 4 interrupting skips, the result is 4. If nothing further on stops
// it, the result is 6, the number of steps, which SkipToStep() takes as the end.
size_t CutsceneRunner::skipTarget() const {
  for (size_t i = m_activeStep + 1; i < m_steps.size(); ++i) {
    const auto needsPlayer = [](const auto& command) { return command->needsPlayer(); };
    if (m_steps[i].interruptsSkip || std::ranges::any_of(m_steps[i].commands, needsPlayer)) return i;
  }
  return m_steps.size();
}

void CutsceneRunner::Skip() {
  if (m_state != State::Active) return;
  // Raised here because the jump may pass over the step at which StartStep() would have done it.
  onCloseSourceDialog.raise();
  SkipToStep(skipTarget());
  tellMeta(CutsceneSkippedEvent());
}

void CutsceneRunner::Abort() {
  // The listeners go first, since the path below leads to clean(), which raises both events. Only
  // an Active cutscene has steps to skip; before that it just shuts down.
  onComplete.clear();
  onCutsceneFinalised.clear();
  for (const auto& element : m_shown) {
    if (element) element->object().destroy();
  }
  m_state == State::Active ? SkipToStep(m_steps.size()) : Shutdown();
}

// An element with a CutsceneObject decides in OnSkip() what becomes of it; the others are
// destroyed. The references are weak, so those already gone are passed over.
void CutsceneRunner::clearScreen() {
  for (const auto& element : m_shown) {
    auto* const shown = element ? element->object().find<CutsceneObject>() : nullptr;
    if (shown) {
      shown->OnSkip();
    } else if (element) {
      element->object().destroy();
    }
  }
}

void CutsceneRunner::SkipToStep(size_t target) {
  if (m_state == State::Completed || m_state == State::Finalizing) return;
  // Ending raises onComplete, and a listener may drop the last reference to the runner. This one
  // keeps it alive until the method returns.
  const Ref<CutsceneRunner> alive(this);
  const bool isEnd = target >= m_steps.size();
  clearScreen();
  if (m_state == State::Active) {
    // Going from step 1 to 4 aborts the commands of 1, skips those of 2 and 3, and then starts 4
    // as usual.
    for (const auto& command : m_steps[m_activeStep].commands) command->Abort();
  }
  constexpr float quick = 0.25f;
  // If the cutscene goes on, the next step must not stay hidden behind a dark screen. At the end,
  // Shutdown() sees to the fade.
  if (!isEnd && m_fade && m_fade->alpha() > 0) m_fade->FadeIn(quick);
  for (size_t i = m_activeStep + 1; i < std::min(target, m_steps.size()); ++i) {
    for (const auto& command : m_steps[i].commands) command->Skip(isEnd);
  }
  isEnd ? Shutdown() : StartStep(target);
}

void CutsceneRunner::Shutdown() {
  if (m_state == State::Completed || m_state == State::Finalizing) return;
  const MomentScope moment("CutsceneEnd", m_definition->id());
  const Ref<CutsceneRunner> alive(this);
  // Set before anything else is closed, so that a call coming back in from there returns at the
  // top.
  m_state = State::Finalizing;
  if (upgradeRunner) upgradeRunner->Cleanup();
  for (const auto& command : std::exchange(m_pastCommands, {})) command->FinalizeCommand();
  if (m_fade && !keepsFade) m_fade->Close();
  if (m_overlay) m_overlay->BaseLayerElement::Close();
  // Elements already gone or Closed are dropped first, as waiting for them would keep the cutscene
  // from ending. The last of the others to close calls clean().
  std::erase_if(m_awaited,
                [](const auto& element) { return !element || element->state() == UiShowHideState::Closed; });
  if (m_awaited.empty()) return clean();
  for (const auto& element : m_awaited) {
    element->onClosed.add(*this, [this](BaseLayerElement& closed) {
      std::erase_if(m_awaited, [&](const auto& each) { return !each || each == &closed; });
      if (m_awaited.empty()) clean();
    });
  }
}

// No board may come for now: an event can have something to say first, which nobody would see in the dark.
static void closeWithCurtain(CutsceneFade& fade) {
  auto* const loading = Injection::Get<MoravelLoadingScreenController>();
  if (!loading || !loading->isVisible()) return fade.Close();
  loading->onHide.add(fade, [&fade](IUiShowHide&) { fade.Close(); });
}

void CutsceneRunner::clean() {
  const Ref<CutsceneRunner> alive(this);
  // A load may still be running if the cutscene ends early, and it must not call onLoaded() any
  // more. The queue is replaced rather than reset because loadQueue() dereferences it.
  m_loadQueue->onComplete.remove(*this);
  m_loadQueue = make<LoadQueue>();
  m_state = State::Completed;
  m_camera = nullptr;
  auto* mapCamera = Injection::Get<MapCamera>();
  if (!mapCamera) return;  // the game ends in the middle of it
  mapCamera->tapped.remove(*this);
  auto& map = Injection::Need<MapManager>();
  map.sceneIndex().ClearAllReservedScenes();
  map.characterIndex().ClearAllReservedCharacters();
  map.dynamicCharacterIndex().ClearAllReservedCharacters();
  onCutsceneFinalised.raise(*this);
  // Only a runner that was given SetupDefaultHides() puts the characters back and releases the HUD
  // itself.
  if (m_hudVisibilityInterceptor) map.characterIndex().SetupUnlockedCharacters();
  if (m_hudVisibilityInterceptor) std::exchange(m_hudVisibilityInterceptor, nullptr)->Disable();
  Injection::Need<MetaUpdateExecutor>().UnregisterExecutor(*this);
  onComplete.raise(*this);
  // Comes after onComplete, because a listener may ask for the board there, as CutsceneQueueItem
  // does. Whether the loading screen is up is looked at only then.
  if (m_fade && keepsFade) closeWithCurtain(*m_fade);
  tellMeta(CutsceneEndedEvent{{}, this});
}

CutsceneCamera& CutsceneRunner::camera() {
  if (!m_camera) m_camera = make<CutsceneCamera>();
  return *m_camera;
}

CutsceneFade* CutsceneRunner::fade() {
  auto& screen = Injection::Need<OstrelUIController>();
  if (m_fade) return m_fade.get();
  m_fade = createElement<CutsceneFade>(assetGuid(settings().m_cutsceneFadePrefab));
  if (!m_fade) return nullptr;
  screen.AddElement(OstrelUIController::Layers::Tutorials, *m_fade);
  m_fade->Show();
  // A new fade starts clear, so that asking for it doesn't darken the screen.
  m_fade->SetAlpha(0);
  return m_fade.get();
}

void CutsceneRunner::SetSkipEnabled(bool enabled) {
  if (m_overlay) m_overlay->SetSkipEnabled(enabled);
}

void CutsceneRunner::ShowElement(BaseLayerElement& element) {
  Injection::Need<OstrelUIController>().AddElement(OstrelUIController::Layers::Tutorials, element);
  element.Show();
  m_shown.emplace_back(&element);
}

void CutsceneRunner::AwaitClosing(BaseLayerElement& element) { m_awaited.emplace_back(&element); }

void CutsceneRunner::LogError(const std::string& text) const {
  Log::Error("Cutscene: " + m_definition->id() + " error: on step " + std::to_string(m_activeStep) + ": " +
             text);
}

}  // namespace mirrowen

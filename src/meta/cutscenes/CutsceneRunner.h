#pragma once

#include <vector>

#include "engine/Event.h"
#include "engine/Guid.h"
#include "engine/SceneObject.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/cutscenes/CutsceneEvents.h"

namespace mirrowen {

class BaseLayerElement;
class CutsceneCamera;
class CutsceneCommandRunner;
class CutsceneDefinition;
class CutsceneFade;
class CutsceneOverlay;
class HudVisibilityInterceptor;
class LoadQueue;
class MapCharacter;
class MapUpgradeSelectionRunner;
class ProgressionTaskState;

// Plays a cutscene on the map, once: its steps one after the other, and in each all commands together. A step
// lasts its time, and until its commands are complete.
//
//   const auto runner = make<CutsceneRunner>(cutscene, nullptr);
//   runner->SetupDefaultHides();
//   runner->Activate();
class CutsceneRunner final : public Object,
                             public IMetaUpdatable,
                             public IMetaCompletable,
                             public IMetaShutdown {
 public:
  // Begins to load. What the player chooses belongs to the task, where there is one.
  CutsceneRunner(CutsceneDefinition& definition, ProgressionTaskState* task);
  ~CutsceneRunner() override;

  // What the cutscene was started from should go.
  Event<> onCloseSourceDialog;
  Event<CutsceneRunner&> onComplete;
  // Before that: the town has its camera back, but the people of the story aren't in their places yet.
  Event<CutsceneRunner&> onCutsceneFinalised;
  // The screen stays black at the end, until the loading screen on the way to the board goes.
  bool keepsFade = false;

  // Clears the screen while it plays, where its caller doesn't.
  void SetupDefaultHides();
  // Begins once all is loaded, or at once when it has a step that waits for that. It has the player's
  // attention from now on.
  void Activate();

  void Update() override;
  bool IsCompleted() const override { return m_state == State::Completed; }
  // On to where the player has something to decide, or to the end.
  void Skip();
  // Nobody is told that it is complete: what was to follow is done once it was seen.
  void Abort() override;
  void Shutdown() override;

  // For its commands.
  CutsceneDefinition& definition() const;
  ProgressionTaskState* task() const;
  LoadQueue& loadQueue() const;
  bool isLoaded() const { return m_isLoaded; }
  CutsceneCamera& camera();
  // Null without its template.
  CutsceneFade* fade();
  void SetSkipEnabled(bool enabled);
  // Ends the step's time; its commands still count.
  void JumpToStepEnd();
  // The cutscene is over only once it has closed.
  void AwaitClosing(BaseLayerElement& element);
  // In front of the town. What says nothing else goes when the player skips.
  void ShowElement(BaseLayerElement& element);
  // Makes an element of the screen from its template, which goes for good when it closes. Null when there is
  // none.
  template <class T>
  static T* createElement(const Guid& source) {
    SceneObject* const object = instantiate(source);
    T* const element = object ? object->find<T>() : nullptr;
    if (element) element->m_destroyOnClose = true;
    return element;
  }
  void LogError(const std::string& text) const;

  std::vector<Ref<MapCharacter>> activeCharacters;
  Ref<MapUpgradeSelectionRunner> upgradeRunner;

 private:
  enum class State { Loading, Ready, Active, Finalizing, Completed };
  struct Step {
    float time = 0;
    bool interruptsSkip = false, waitsForLoad = false;
    std::vector<Ref<CutsceneCommandRunner>> commands;
    float timer = 0;
  };

  void makeSteps();
  void onLoaded();
  void begin();
  void showOverlay();
  // The step to begin with.
  size_t goOn();
  void StartStep(size_t index);
  void finalizeStep();
  // Of all that doesn't stay to the end.
  void clearScreen();
  void SkipToStep(size_t target);
  size_t skipTarget() const;
  void clean();
  static SceneObject* instantiate(const Guid& source);

  const Ref<CutsceneDefinition> m_definition;
  const Ref<ProgressionTaskState> m_task;
  State m_state = State::Loading;
  bool m_isWanted = false, m_isLoaded = false;
  Ref<LoadQueue> m_loadQueue;
  std::vector<Step> m_steps;
  size_t m_activeStep = 0;
  // Those that go on after their step.
  std::vector<Ref<CutsceneCommandRunner>> m_pastCommands;
  std::vector<Weak<BaseLayerElement>> m_awaited, m_shown;
  Ref<HudVisibilityInterceptor> m_hudVisibilityInterceptor;
  Weak<CutsceneOverlay> m_overlay;
  Weak<CutsceneFade> m_fade;
  Ref<CutsceneCamera> m_camera;
};

}  // namespace mirrowen

#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AbstractBoardRestriction;
class AbstractTutorialDefinition;
class BaseLayerElement;
class GameEntity;
class HudVisibilityInterceptor;
class ITutorialObjectHandler;
class TutorialCommandProcessor;
class TutorialConditionProcessor;
class TutorialConfigurable;
class TutorialObjectTemplate;
class TutorialObjectUI;
class TutorialStep;
class VeskAssetReferenceWrapper;
enum class TutorialFreePurchaseId : int32_t;

// A tutorial that runs. Once its pictures are loaded, it goes from step to step: it finds the step's objects,
// lets the step's commands act, and waits until its conditions hold. What the player has done for a step is
// seen to its end before the next one begins. All that it has done to the screen and to the board is undone
// when it is destroyed.
class TutorialState final : public Object {
 public:
  explicit TutorialState(AbstractTutorialDefinition& definition);
  ~TutorialState() override;

  AbstractTutorialDefinition& definition() const { return *m_definition; }
  const std::string& id() const;
  // Of the step that runs, from 0.
  size_t stepIndex() const { return m_nextStep - 1; }
  // Null between two steps.
  const TutorialStep* step() const;

  void Update(float seconds);
  bool IsDone() const { return m_state == State::Done; }
  // Since its step began, in seconds.
  float stepTime() const { return m_stepTime; }
  // Something that it can't do without is gone: it ends, and nobody has learnt anything.
  void GiveUp(const std::string& reason);
  bool isGivenUp() const { return m_isGivenUp; }
  // False while all touches are to be kept from the game.
  bool TakesInput() const;
  // Whoever has read what a step only shows needn't wait for its end.
  void TapAway();
  // He touches something else on the board: he is shown again what to do, and does as he likes from then on,
  // while it is still shown. Where anything will do, he does so from the start.
  void TouchBeside();
  bool hasLetGo() const;
  // Its step is done on the board, and may have to wait for the player.
  bool canLetGo() const;
  // The player wants something else: from a step on that would wait for him only so long, all such are over,
  // but for those that needn't hold him. He needn't accept a gift, either. One that waits for good lets him
  // go.
  void LoseListener();
  // What it gives waits for the player, whatever becomes of the lesson.
  void KeepGifts() const;

  // Null for an empty key, and for one that nobody knows.
  ITutorialObjectHandler* FindTutorialObject(const std::string& key) const;
  bool IsObject(const GameEntity& item) const;
  // It is about something on that popup.
  bool PointsInto(const SceneObject& popup) const;
  // What it shows itself isn't seen behind a popup that it isn't about.
  void StepBack();
  // Something has opened over the popup that its step is about.
  bool IsCovered() const;
  // One of its objects makes this cost nothing.
  bool IsFreePurchase(TutorialFreePurchaseId purchase) const;

  // For its objects and commands: what it puts on the screen itself.
  TutorialConfigurable* MakeWidget(const TutorialObjectTemplate& definition);
  // A copy of a template or picture, in front of the game and not to be touched.
  SceneObject* MakePointer(const Ref<VeskAssetReferenceWrapper>& asset, bool settingsLayer);
  SceneObject* FindElement(const TutorialObjectUI& definition) const;
  // Of what authors should look at: an error, unless the player may have closed the popup that it is about.
  void ReportMissing(const std::string& problem) const;
  void SetHudVisible(bool visible);

 private:
  enum class State { Loading, Active, Pause, Done };

  void load();
  void endStep();
  void endCommands();
  void confineBoard(bool confined);
  bool isPauseOver(float seconds);
  void startStep();
  void showAll(const TutorialStep& step) const;
  void keepWordsAside(const TutorialStep& step) const;
  bool isStepOver(float seconds);
  void lockInput();
  BaseLayerElement& display(bool settingsLayer);

  const Weak<AbstractTutorialDefinition> m_definition;
  State m_state = State::Loading;
  bool m_isGivenUp = false, m_hasLostListener = false, m_isRefused = false;
  bool m_hasLetGo = false;
  size_t m_nextStep = 0;
  std::vector<Ref<AssetLoad>> m_loads;
  std::map<std::string, Ref<ITutorialObjectHandler>> m_objects;
  std::vector<Ref<TutorialCommandProcessor>> m_commands;
  std::vector<Ref<TutorialConditionProcessor>> m_conditions;
  size_t m_conditionIndex = 0;                            // of a sequence
  float m_pauseTime = 0, m_calmTime = 0, m_stepTime = 0;  // in seconds
  Weak<BaseLayerElement> m_display, m_settingsDisplay;
  Ref<HudVisibilityInterceptor> m_hudHider;
  const Ref<AbstractBoardRestriction> m_standstill;  // allows nothing
};

}  // namespace mirrowen

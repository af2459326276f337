#pragma once

#include <optional>
#include <string>
#include <vector>

#include "foundation/EventDispatcher.h"
#include "foundation/IManager.h"
#include "foundation/ModuleTask.h"
#include "meta/ITutorialManager.h"
#include "meta/MetaPriorityManager.h"
#include "meta/tutorials/TutorialState.h"
#include "ui/framework/MoravelBackButtonController.h"
#include "ui/input/UIInputInterceptor.h"

namespace mirrowen {

class AbstractBoardRestriction;
class BoardDefinition;
class HintDefinition;
class LiveOpEventId;
class TutorialDefinition;

// On the shell's bus: a lesson or hint is over.
struct TutorialFinishedEvent : IEvent {
  std::string id;
};

// Has the tutorials that the player hasn't been through yet, and starts each when its moment has come, one at
// a time. While one runs, the board gives no hints, and nothing can be touched but what the tutorial allows.
class TutorialManager final : public IManager,
                              public ITutorialManager,
                              public IInputInterceptEvaluator,
                              public ClickListener,
                              public PressListener,
                              public IBackButtonHook {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  TutorialManager();
  ~TutorialManager() override;

  void Initialize() override;
  void Destroy() override;

  // The active tutorial has ended.
  Event<> onActiveTutorialCompleted;
  // For testers: none begins, until they want them again.
  static inline bool areTutorialsDisabled = false;

  // Waits for its triggers from now on, unless the player has been through it.
  void PrepareTutorial(TutorialDefinition& tutorial);
  // Starts it as soon as nothing else runs. One with triggers goes on waiting when they don't hold then.
  void RequestTutorial(TutorialDefinition& tutorial);
  // The one that teaches this, unless the player knows it.
  void RequestTutorial(std::string_view identifier) override;
  // True when one could begin now. It has asked for its turn then, and comes before everybody else.
  bool ComesFirst();
  // One runs, or comes as soon as it can.
  bool isTeaching() const { return hasActiveTutorial() || !m_requestedTutorials.empty(); }

  void Update(float seconds);
  // Undoes what it has done to the screen and to the board.
  void ClearActiveTutorial();
  TutorialState* activeTutorial() const { return m_activeTutorial.get(); }
  // The id of the lesson or hint that was started last, also when it is over; empty before the first.
  const std::string& lastActiveTutorial() const { return m_lastActiveTutorial; }
  // Those that wait for their triggers, and what managers bring.
  std::vector<Weak<TutorialDefinition>> waitingTutorials() const;

  bool IsTutorialCompleted(const CmsId& tutorial) const override;
  void SetTutorialCompleted(const CmsId& tutorial) override;
  bool isEnabled() const override;
  bool hasActiveTutorial() const override;
  bool hasActiveTutorialChain() const override;
  // Only these events may show anything until the lesson is over, or the board below it.
  void SetBlockingLiveOps(const std::vector<LiveOpEventId*>& allowed) { m_allowedLiveOps = allowed; }
  bool IsBlockingLiveOps() const override { return m_allowedLiveOps.has_value(); }
  bool IsLiveOpAllowed(const LiveOpEventId* event) const override;
  bool MayShowLiveOp(const LiveOpEventId* event) const override;
  // It was looked for a hint, and there was none.
  bool isBoardOutOfMoves() const { return m_isBoardOutOfMoves; }
  bool IsFreePurchase(TutorialFreePurchaseId purchase) const override;
  void KeepFreePurchase(TutorialFreePurchaseId purchase) override;
  void TakeFreePurchase(TutorialFreePurchaseId purchase) override;
  bool ShowHint(HintDefinition& hint) override;
  void HideHint() override;

  InputInterceptResult ShouldIntercept(Vector2 screenPoint) override;
  void pointerClick(const Pointer&) override;
  void pointerDown(const Pointer& pointer) override;
  void pointerUp(const Pointer& pointer) override;
  // The lesson has taken it, and lets go: it counts all the same.
  void KeepTouch(const Pointer& pointer);
  // The way back is closed too, or a lesson about the board would go on over the town.
  Action DesiredAction() const override { return isInterrupted() ? Action::None : Action::Block; }
  void InvokeHook() override {}

 private:
  // What a finger did while it was kept from the game. It is repeated as soon as a step runs.
  struct EarlyTouch {
    Weak<Stage> stage;
    int finger;
    Vector2 from, to;
    bool isOver = false;
  };

  void repeatEarlyTouch();
  bool isGivenUp(const TutorialDefinition& tutorial) const;
  bool mayStart(const TutorialDefinition& tutorial) const;
  // The one that could begin now, or null.
  TutorialDefinition* findDue() const;
  bool isDue(const Weak<TutorialDefinition>& tutorial) const;
  bool takeTurn();
  void start(TutorialDefinition& tutorial);
  // A popup came up that has nothing to do with it: the player must be able to close it.
  bool isInterrupted() const;

  std::vector<Weak<TutorialDefinition>> m_pendingTutorials, m_requestedTutorials;
  Ref<TutorialState> m_activeTutorial;
  std::string m_lastActiveTutorial;
  // The player went elsewhere in the middle of it, from that board.
  Weak<TutorialDefinition> m_leftTutorial;
  Weak<const BoardDefinition> m_leftBoard;
  Weak<const BoardDefinition> m_taughtOn;    // the board that the last lesson has met
  Ref<MetaPriorityManager::Promise> m_turn;  // of the next one
  const Ref<AbstractBoardRestriction> m_defaultHintRestriction;
  // They can't be taught now, and are not tried again before the next start.
  std::vector<CmsId> m_givenUp;
  std::optional<std::vector<LiveOpEventId*>> m_allowedLiveOps;
  bool m_isBoardOutOfMoves = false;
  float m_sinceLook = 0;
  std::optional<EarlyTouch> m_earlyTouch;
};

// Lets tutorials run while the game is there.
class TutorialTask final : public IModuleTask, public IUpdateTask, public IExitTask {
 public:
  void Update() override;
  void Exit() override;
};

}  // namespace mirrowen

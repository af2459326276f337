#pragma once

#include "engine/Async.h"
#include "foundation/ModuleTask.h"
#include "save/gameplay/BoardId.h"
#include "ui/framework/IUiShowHide.h"

namespace mirrowen {

class BoardManager;
class ILiveOpEvent;
class ILiveOpPhase;

// Opens and closes the screens of boards when somebody asks for it, behind a curtain. One board is open at a
// time, and what lies over the town is hidden meanwhile, whoever wants to show it.
class MetaGameplayTask final : public IModuleTask,
                               public IEnterTask,
                               public IExitTask,
                               public IUiShowHideInterceptor {
 public:
  void Enter() override;
  void Exit() override;
  bool CanShow(IUiShowHide&) override { return false; }

 private:
  void showTownsHud(bool isShown);
  void OnPlayCoreEvent(const BoardId& id);
  void OnCloseCoreEvent(const Weak<ILiveOpPhase>& told);
  Async<> openAfter(Weak<ILiveOpEvent> event, BoardId id);
  void openBoard(const BoardId& id);
  Async<> openWanted();
  Async<bool> open(Ref<BoardManager> board);

  bool m_isEntered = false, m_isOpening = false;
  bool m_wasGivenUp = false;    // since it began to open: who wants the same board again gets it
  Weak<BoardManager> m_wanted;  // the last one that was asked for, unless it was to be closed since
};

}  // namespace mirrowen

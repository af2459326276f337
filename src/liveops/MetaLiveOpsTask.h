#pragma once

#include "foundation/ModuleTask.h"
#include "meta/MetaPriorityManager.h"

namespace mirrowen {

class ILiveOpEvent;
class LoadQueue;

// Lets live events go on while the game has nothing else to do, one at a time: what an event has to show, it
// shows to the end before the next one may. A lesson can keep events waiting. The task also opens the parts
// of the town that belong to an event, and tells what stands there of it.
class MetaLiveOpsTask final : public IModuleTask, public IEnterTask, public IUpdateTask, public IExitTask {
 public:
  ~MetaLiveOpsTask() override;
  void Enter() override;
  void Update() override;
  void Exit() override;

 private:
  void onTimerTick();
  bool isMyTurn() const { return m_metaIdlePromise && m_metaIdlePromise->IsReady() && !isTurnOver(); }
  bool isTurnOver() const { return !m_metaIdlePromise || m_metaIdlePromise->IsDisposed(); }
  void endTurn();
  void evaluate();
  void chooseEvent();
  void processEvent();
  void updateMapArea(ILiveOpEvent& event);
  void loadAvatars();

  Ref<MetaPriorityManager::Promise> m_metaIdlePromise;
  Ref<LoadQueue> m_avatars;  // null before there was a ranking
};

}  // namespace mirrowen

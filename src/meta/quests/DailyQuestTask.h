#pragma once

#include "foundation/ModuleTask.h"

namespace mirrowen {

// Brings the quests of the day in the first quiet moment, once the player is far enough for them.
class DailyQuestTask final : public IModuleTask, public IEnterTask, public IExitTask {
 public:
  void Enter() override;
  void Exit() override;

 private:
  void EvaluateConditions();

  bool m_isDone = false;
};

}  // namespace mirrowen

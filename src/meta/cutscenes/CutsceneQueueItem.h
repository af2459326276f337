#pragma once

#include "foundation/ExecutionQueue.h"

namespace mirrowen {

class CutsceneDefinition;
class CutsceneRunner;
class ProgressionTaskState;

// Plays a cutscene as a step of any queue, with nothing else on the screen.
class CutsceneQueueItem final : public AbstractQueueItem {
 public:
  // What the player chooses in it belongs to the task. `startsLevel` leads to the market at its end.
  explicit CutsceneQueueItem(CutsceneDefinition& definition,
                             ProgressionTaskState* task = nullptr,
                             bool startsLevel = false);
  ~CutsceneQueueItem() override;

 private:
  void Execute() override;
  void OnCancel() override;

  const Ref<CutsceneDefinition> m_definition;
  const Ref<ProgressionTaskState> m_task;
  const bool m_startsLevel;
  Ref<CutsceneRunner> m_runner;
};

// Puts the people of the story back to where they belong now.
class CharacterRefreshQueueItem final : public AbstractQueueItem {
  void Execute() override;
};

}  // namespace mirrowen

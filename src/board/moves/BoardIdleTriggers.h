#pragma once

#include <vector>

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// Something that happens by itself while the board rests: from so many seconds on until the player does
// something.
class AbstractBoardIdleTrigger : public Object {
 public:
  explicit AbstractBoardIdleTrigger(float timeInSeconds) : m_timeInSeconds(timeInSeconds) {}
  float GetTime() const { return m_timeInSeconds; }

  virtual void OnIdleStarted() {}
  // In every frame, also in the one in which it starts.
  virtual void OnIdleExecute() {}
  virtual void OnIdleEnded() {}

 private:
  const float m_timeInSeconds;
};

// Starts these triggers, each at its time, and ends them. The board rests while there is no move, not even
// one that is still being shown.
class BoardIdleTriggerSystem final : public System {
 public:
  explicit BoardIdleTriggerSystem(Contexts& contexts) : m_playerMoves(contexts.playerMove()) {}

  // Throws for one that it has already.
  void RegisterTrigger(Ref<AbstractBoardIdleTrigger> trigger);

  void Deactivate() override { end(); }
  void Execute() override;

 private:
  void end();

  const PlayerMoveContext& m_playerMoves;
  bool m_isIdle = false;
  double m_idleSince = 0;
  std::vector<Ref<AbstractBoardIdleTrigger>> m_triggers, m_startedTriggers;
};

}  // namespace mirrowen

#pragma once

#include "board/entities/GameEntity.h"
#include "board/moves/BoardIdleTriggers.h"

namespace mirrowen {

// While the board rests, generators that have something to give hop now and then.
class GeneratorHopTrigger final : public AbstractBoardIdleTrigger {
 public:
  explicit GeneratorHopTrigger(Contexts& contexts);

  void OnIdleStarted() override { m_nextHop = 0; }
  void OnIdleExecute() override;

 private:
  const Group<GameEntity>& m_generators;
  double m_nextHop = 0;
};

}  // namespace mirrowen

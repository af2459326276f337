#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class HintDefinition;

// When the board shows an idle player what to do next.
class MoveHintSettings : public VeskItem {
 public:
  // How many seconds the player must be idle. Beginners are shown at once.
  float GetIdleTime(int32_t levelIndex) const {
    return levelIndex < m_playerLevelToStopForcingHintsAt ? 0.3f : m_timeIdleTilDisplaySeconds;
  }

  float m_timeIdleTilDisplaySeconds = 0;
  // Levels count from 0 here.
  int32_t m_playerLevelToStopHintingGenerators = 0;
  int32_t m_playerLevelToStopHintingGoButton = 0;
  int32_t m_playerLevelToStopForcingHintsAt = 0;
  VeskItemReference<HintDefinition> m_orderReadyHint;
  VeskItemReference<HintDefinition> m_taskReadyHint;
  MIRROWEN_RECORD(MoveHintSettings, VeskItem)
};

}  // namespace mirrowen

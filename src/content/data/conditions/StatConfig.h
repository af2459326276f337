#pragma once

#include "content/framework/VeskIdentifiedVariable.h"

namespace mirrowen {

enum class StatRounding : int32_t {
  None = 0,
  Floor = 1,
  Ceil = 2,
  Round = 3,
};

// Where a stat of the game, such as the player's energy, starts and how far it may go. Running features can
// modify the bounds: read them with GetInContext, each time anew.
class StatConfig : public VeskItem {
 public:
  float m_defaultValue = 0;
  VeskIdentifiedVariable<float> m_minValue;
  VeskIdentifiedVariable<float> m_maxValue;
  VeskIdentifiedVariable<bool> m_hasMin;
  VeskIdentifiedVariable<bool> m_hasMax;
  VeskIdentifiedVariable<bool> m_canUnderflow;  // for those who ask for it, as m_canOverflow
  VeskIdentifiedVariable<bool> m_canOverflow;
  StatRounding m_rounding = StatRounding::None;
  MIRROWEN_RECORD(StatConfig, VeskItem)
};

}  // namespace mirrowen

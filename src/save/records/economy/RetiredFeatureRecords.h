/*
 * Holds the saved state of a retired feature: a timer, a cycle count and a state.
 */
#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class ServerTimerStateDto;

enum class FeedTheDogState : int32_t {
  WaitingForStart = 0,
  Running = 1,
  WaitingForCollect = 2,
  Inactive = 3,
};

// Of a feature that is gone.
class FeedTheDogModelDto : public VeskItem {
 public:
  Ref<ServerTimerStateDto> m_timerState;
  int32_t m_cyclesSinceOrigin = 0;
  // Starts at zero, which is WaitingForStart and not Inactive.
  FeedTheDogState m_state = {};
  MIRROWEN_RECORD(FeedTheDogModelDto, VeskItem)
};

}  // namespace mirrowen

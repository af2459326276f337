#pragma once

#include "content/framework/LocString.h"

namespace mirrowen {

class LocStringRef : public VeskItem {
 public:
  LocString m_loc;
  MIRROWEN_RECORD(LocStringRef, VeskItem)
};

// What an event's character says to the player's progress: one line of the matching list, by chance.
class LiveOpCharacterTextOptions : public VeskItem {
 public:
  std::vector<Ref<LocStringRef>> m_lowProgressOptions;
  int32_t m_lowProgressThresholdPercent = 0;  // progress is low below it
  std::vector<Ref<LocStringRef>> m_medProgressOptions;
  int32_t m_medProgressThresholdPercent = 0;
  std::vector<Ref<LocStringRef>> m_highProgressOptions;
  int32_t m_highProgressThresholdPercent = 0;  // compared with nothing
  std::vector<Ref<LocStringRef>> m_justCompletedGoalOptions;
  LocString m_allGoalsComplete;
  LocString m_eventEnded;
  MIRROWEN_RECORD(LiveOpCharacterTextOptions, VeskItem)
};

}  // namespace mirrowen

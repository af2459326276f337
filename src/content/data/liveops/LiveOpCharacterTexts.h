#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class LocStringRef;

class LiveOpCharacterTextOptions : public VeskItem {
 public:
  std::vector<Ref<LocStringRef>> m_lowProgressOptions;
  int32_t m_lowProgressThresholdPercent = 0;
  std::vector<Ref<LocStringRef>> m_medProgressOptions;
  int32_t m_medProgressThresholdPercent = 0;
  std::vector<Ref<LocStringRef>> m_highProgressOptions;
  int32_t m_highProgressThresholdPercent = 0;
  std::vector<Ref<LocStringRef>> m_justCompletedGoalOptions;
  LocString m_allGoalsComplete;
  LocString m_eventEnded;
  MIRROWEN_RECORD(LiveOpCharacterTextOptions, VeskItem)
};

class LocStringRef : public VeskItem {
 public:
  LocString m_loc;
  MIRROWEN_RECORD(LocStringRef, VeskItem)
};

}  // namespace mirrowen

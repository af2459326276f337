/*
 * Declares a phase of a live event as plain data, with a numeric state that starts at 0.
 */
#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {


class LiveOpPhaseDto : public VeskItem {
 public:
  int32_t m_dep_phaseType = 0;
  int32_t m_state = 0;
  bool m_startPopupSeen = false;
  DateTime m_startTime;
  MIRROWEN_RECORD(LiveOpPhaseDto, VeskItem)
};

extern const IVeskUnion LiveOpPhaseDtoInheritance;

}  // namespace mirrowen

#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class DebugPopups : public VeskItem {
 public:
  int32_t m_coreDebug = 0;  // DRAFT 
  int32_t m_adDebug = 0;  // DRAFT 
  int32_t m_questsDebug = 0;  // DRAFT 
  int32_t m_liveOpsDebug = 0;  // DRAFT 
  MIRROWEN_RECORD(DebugPopups, VeskItem)
};

}  // namespace mirrowen

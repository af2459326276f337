/*
 * A record with one asset reference for each debug popup: core, ads, quests and live ops.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class DebugPopups : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_coreDebug;
  Ref<VeskAssetReferenceWrapper> m_adDebug;
  Ref<VeskAssetReferenceWrapper> m_questsDebug;
  Ref<VeskAssetReferenceWrapper> m_liveOpsDebug;
  MIRROWEN_RECORD(DebugPopups, VeskItem)
};

}  // namespace mirrowen

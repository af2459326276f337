#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class SaveSystemSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_failedSaveVerificationPopup;
  LocString m_requiredSizeLabel;
  // Changes are saved once it was quiet for the first time, or after the second while they keep coming.
  int32_t m_saveBufferTimeInMS = 0;
  int32_t m_maxSaveBufferTimeInMS = 0;
  int32_t m_cloudSaveSizeThresholdInKB = 0;
  MIRROWEN_RECORD(SaveSystemSettings, VeskItem)
};

}  // namespace mirrowen

#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DataCondition;


class SaveSystemSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_failedSaveVerificationPopup;
  LocString m_requiredSizeLabel;
  int32_t m_saveBufferTimeInMS = 0;
  int32_t m_maxSaveBufferTimeInMS = 0;
  int32_t m_cloudSaveSizeThresholdInKB = 0;
  MIRROWEN_RECORD(SaveSystemSettings, VeskItem)
};

class ForceUpdateSettings : public VeskItem {
 public:
  std::string m_playStoreLink;
  std::string m_appStoreLink;
  TimeSpan m_promotedUpdateReminderInterval;
  std::string m_thoubleshootLink;
  std::vector<Ref<DataCondition>> m_thoubleshootLinkConditions;
  MIRROWEN_RECORD(ForceUpdateSettings, VeskItem)
};

}  // namespace mirrowen

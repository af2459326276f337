#pragma once

#include "content/framework/VeskDataVersion.h"
#include "engine/Time.h"

namespace mirrowen {

// What every save lies in, on the device and in the cloud. Beside the version it has room for what tells a
// copy's age; the models keep that themselves, so it is only ever read.
class OstrelDefaultVersionWrapper final : public VeskVersionWrapper {
 public:
  std::string m_modelName;
  int64_t m_cloudSaveSequenceNumber = 0;
  bool m_forceRemoteLoad = false;
  DateTime m_lastSavedDateTime;
  std::string m_lastSavedDeviceId;
  MIRROWEN_RECORD(OstrelDefaultVersionWrapper, VeskVersionWrapper)
};

}  // namespace mirrowen

#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class CloudSaveMetadataDto;

// The root record of a save that is also kept in the cloud, with what tells its copies apart.
class ICloudModelDtoWithMetadata {
 public:
  virtual Ref<CloudSaveMetadataDto>& cloudSaveMetadata() = 0;

 protected:
  ~ICloudModelDtoWithMetadata() = default;
};

}  // namespace mirrowen

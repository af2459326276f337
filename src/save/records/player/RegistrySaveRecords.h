/*
 * Groups cloud save metadata, live event data and monetisation data under one registry record.
 * Code that knows just the metadata interface can reach the metadata through it, whatever else the
 * record holds.
 */
#pragma once

#include "content/framework/VeskItem.h"
#include "save/records/ICloudModelDtoWithMetadata.h"

namespace mirrowen {

class AbstractLiveOpResultDto;
class CloudSaveMetadataDto;
class LiveOpsPersistentDataDto;
class LiveOpsRegistryModelDto;
class MonetisationRegistryDto;

class RegistryModelDto : public VeskItem, public ICloudModelDtoWithMetadata {
 public:
  Ref<CloudSaveMetadataDto> m_cloudSaveMetadataDto;
  Ref<LiveOpsRegistryModelDto> m_liveOps;
  Ref<MonetisationRegistryDto> m_monetisation;

  // Returns the member by reference, so a caller can put another metadata record in its place and
  // not just change the present one.
  Ref<CloudSaveMetadataDto>& cloudSaveMetadata() override { return m_cloudSaveMetadataDto; }
  MIRROWEN_RECORD(RegistryModelDto, VeskItem)
};

class LiveOpsRegistryModelDto : public VeskItem {
 public:
  std::vector<Ref<AbstractLiveOpResultDto>> m_eventResults;
  std::vector<Ref<LiveOpsPersistentDataDto>> m_persistentEventData;
  MIRROWEN_RECORD(LiveOpsRegistryModelDto, VeskItem)
};

}  // namespace mirrowen

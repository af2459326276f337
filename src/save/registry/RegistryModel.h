/*
 * Declares the root model of the registry save, which has hardly any logic of its own. Its three
 * public parts each handle one piece of the record; the constructor registers them, and callers
 * can reach them directly.
 */
#pragma once

#include "save/CloudSaveMetadataModel.h"
#include "save/IRegistryModel.h"
#include "save/records/player/RegistrySaveRecords.h"
#include "save/registry/LiveOpsRegistryModel.h"
#include "save/registry/MonetisationRegistryModel.h"

namespace mirrowen {

// What outlasts single events and offers, in the save file "Registry".
class RegistryModel final : public AbstractPersistentModel<RegistryModelDto>,
                            public ICloudPersistentModel,
                            public IRegistryModel {
 public:
  RegistryModel();
  std::string_view name() const override { return "Registry"; }
  PersistenceType persistenceType() const override { return PersistenceType::Binary; }
  int64_t RequiredSaveByteSize() const override { return 10000; }
  bool UseBackupFiles() const override { return true; }
  // Refers to the member below, so the reference is valid for as long as the model lives.
  CloudSaveMetadata& cloudMetadata() override { return cloudSaveMetadata; }

  std::vector<Ref<AbstractLiveOpResultDto>> GetLiveOpEventResults(
      const LiveOpEventId& eventId) const override;

  CloudSaveMetadataModel<RegistryModelDto> cloudSaveMetadata;
  LiveOpsRegistryModel liveOps;
  MonetisationRegistryModel monetisation;
};

}  // namespace mirrowen

#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "services/ServiceRequest.h"

namespace mirrowen {

class IPersistentModel;

// How one file of a model was written or checked.
struct StorageServiceFileSaveResponse {
  std::string modelName;
  int64_t requiredSize = 0;  // in bytes
  std::filesystem::path file;
};

// For the test environments, which keep saves of their own beside the player's.
struct LocalStorageServiceHooks {
  // Another name than the model's for its file, without an ending.
  using SaveNameHookDelegate = std::function<std::optional<std::string>(const IPersistentModel& model)>;
  SaveNameHookDelegate SaveFileName;
  SaveNameHookDelegate LoadFileName;
  // Whether the model has backups, in place of its own answer.
  std::function<bool(const IPersistentModel& model)> CreateBackupOverride;
  // As if the disk were full: at the next start of the meta game, and whenever something is saved.
  bool failsToVerify = false, failsToSave = false;
  // Files take so many times their size.
  int32_t sizeMultiplier = 1;
};

// Keeps each persistent model in a file on this device. What is saved is taken from the models before the
// call returns; the disk is written meanwhile, in the order of the calls.
class ILocalStorageService {
 public:
  using Models = std::vector<Ref<IPersistentModel>>;
  // One answer for each model.
  using SaveRequests = std::vector<Request<StorageServiceFileSaveResponse>>;

  // Makes sure that the models have files with room for what they need. Comes before all loading. Fails with
  // LocalSerialization_SerializationFailed where it is not for room, but files can't be read.
  virtual SaveRequests VerifySave(const Models& models) = 0;
  // All of them or, when that is broken off, none.
  virtual SaveRequests SaveModelLocal(const Models& models) = 0;
  // From its file or, where that is damaged, the newest sound backup; a model that has no file starts anew.
  virtual Request<bool> LoadModelLocal(IPersistentModel& model) = 0;
  virtual LocalStorageServiceHooks& Hooks() = 0;

 protected:
  ~ILocalStorageService() = default;
};

}  // namespace mirrowen

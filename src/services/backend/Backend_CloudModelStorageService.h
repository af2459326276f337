#pragma once

#include "services/ICloudModelStorageService.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

// Keeps a file for each model with the player's account, as "Player.dat". A save puts all of its files in
// place at once, when the last one has arrived, unless another device has saved since they were last seen.
// Files that can't be read are set aside, together with those that belong to them: else nothing could ever be
// saved there again.
class Backend_CloudModelStorageService final : public Backend_Service, public ICloudModelStorageService {
 public:
  using Backend_Service::Backend_Service;

  CloudModelStorageHooks& Hooks() override { return m_hooks; }
  void SetCloudUploadFileSizeThreshold(int64_t sizeInBytes) override { m_uploadSizeThreshold = sizeInBytes; }
  Request<bool> SaveModelCloud(const Ref<IPersistentModel>& model) override {
    return SaveModelsCloud({model});
  }
  Request<bool> SaveModelsCloud(const CloudModels& models) override;
  Request<CloudModels> LoadModelsCloud(const CloudModels& models) override;

 private:
  Async<> save(CloudModels models, Request<bool> request);
  // None when all is well.
  Async<std::optional<ServiceError>> upload(CloudModels models);
  Async<BackendResult> initiateUploads(Json names);
  Async<> load(CloudModels models, Request<CloudModels> request);
  struct Copies;
  Async<Copies> download(CloudModels models);
  // None when it can't be saved; `error` says why.
  std::string serialise(IPersistentModel& model, FrameworkError& error) const;

  CloudModelStorageHooks m_hooks;
  Request<bool> m_runningSave;
  std::string m_unreadable;             // what the last file was that could not be read
  std::optional<int64_t> m_knownSaves;  // of the account's files, when they were last seen
  int64_t m_uploadSizeThreshold = 5 * 1024 * 1024;
};

}  // namespace mirrowen

#pragma once

#include <functional>
#include <vector>

#include "services/ServiceRequest.h"

namespace mirrowen {

class IPersistentModel;

// For the test environments: a model for which the answer is false is left out.
struct CloudModelStorageHooks {
  std::function<bool(const IPersistentModel& model)> ShouldSaveOverwrite;
  std::function<bool(const IPersistentModel& model)> ShouldLoadOverwrite;
};

using CloudModels = std::vector<Ref<IPersistentModel>>;

// Keeps copies of the persistent models with the player's account.
class ICloudModelStorageService {
 public:
  virtual CloudModelStorageHooks& Hooks() = 0;
  // Larger models are logged, and stored all the same.
  virtual void SetCloudUploadFileSizeThreshold(int64_t sizeInBytes) = 0;
  virtual Request<bool> SaveModelCloud(const Ref<IPersistentModel>& model) = 0;
  virtual Request<bool> SaveModelsCloud(const CloudModels& models) = 0;
  // Fills the models, all or none, and answers with those that the cloud has.
  virtual Request<CloudModels> LoadModelsCloud(const CloudModels& models) = 0;

 protected:
  ~ICloudModelStorageService() = default;
};

}  // namespace mirrowen

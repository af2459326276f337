#pragma once

#include <string>

namespace mirrowen {

// Which of the game's backends this build talks to. In the shell's context.
class IEnvironmentConfig {
 public:
  virtual std::string environmentId() const = 0;
  virtual std::string backendTitleId() const = 0;
  virtual std::string engineProjectId() const = 0;
  virtual std::string assetBucketId() const = 0;
  virtual std::string cmsBucketId() const = 0;
  virtual std::string crashLogToken() const = 0;
  virtual std::string skerrin_remoteDataBucket() const = 0;
  virtual std::string skerrin_remoteDataCdn() const = 0;

 protected:
  ~IEnvironmentConfig() = default;
};

}  // namespace mirrowen

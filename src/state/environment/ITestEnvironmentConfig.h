#pragma once

#include <string>

namespace mirrowen {

// Another world for testers: with content and saves of its own, beside the player's.
class ITestEnvironmentConfig {
 public:
  virtual bool IsActive() const = 0;
  virtual std::string environmentId() const = 0;
  virtual std::string GetEnvironmentDataUrl(const std::string& path) const = 0;
  // Whether progress goes when what it belongs to is gone, rather than being kept alive for the player.
  virtual bool IgnoreDataLossPrevention() const = 0;

 protected:
  virtual ~ITestEnvironmentConfig() = default;
};

}  // namespace mirrowen

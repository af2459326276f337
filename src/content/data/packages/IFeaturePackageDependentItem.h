#pragma once

#include <vector>

namespace mirrowen {

class FeaturePackageDefinition;

// Content that can only be used once its feature packages are on the device.
class IFeaturePackageDependentItem {
 public:
  // Null for a package that the content does not hold.
  virtual std::vector<FeaturePackageDefinition*> GetRequiredFeaturePackages() const = 0;

 protected:
  ~IFeaturePackageDependentItem() = default;
};

}  // namespace mirrowen

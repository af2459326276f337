#pragma once

namespace mirrowen {

class FeatureDefinition;

// Knows which features of the game are on. In the shell's context.
class IFeatureModel {
 public:
  virtual bool IsFeatureActive(const FeatureDefinition& feature) const = 0;

 protected:
  ~IFeatureModel() = default;
};

}  // namespace mirrowen

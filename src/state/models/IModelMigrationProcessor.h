#pragma once

#include <span>
#include <string_view>

namespace mirrowen {

class IPersistentModel;

// Moves progress from one model to another after both were loaded, when an update of the game gave it a new
// home.
class IModelMigrationProcessor {
 public:
  virtual ~IModelMigrationProcessor() = default;

  virtual std::string_view Version() const = 0;
  virtual bool AppliesForData(std::span<IPersistentModel* const> allModels) const = 0;
  // True when it changed anything.
  virtual bool Migrate(std::span<IPersistentModel* const> allModels) = 0;
};

}  // namespace mirrowen

#pragma once

#include <optional>
#include <string>

#include "foundation/InjectionContext.h"

namespace mirrowen {

class AbstractPlayerSegmentDefinition;

// In the meta game's context.
class IPlayerSegmentsManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // None for a segment that the manager does not know.
  virtual std::optional<bool> IsInSegment(const AbstractPlayerSegmentDefinition& segment) const = 0;
  // The rows' ids of those that the player is in, with commas between them.
  virtual std::string AssignedSegmentIds() const = 0;

 protected:
  ~IPlayerSegmentsManager() = default;
};

}  // namespace mirrowen

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "services/ServiceRequest.h"

namespace mirrowen {

class PlayerTraits;

struct SegmentData {
  std::string id;
  std::string name;
};

// The groups of players that the backend counts this one to, by the traits that the game tells.
class ISegmentationService {
 public:
  virtual Request<std::vector<SegmentData>> RefreshSegments() = 0;
  // Those received last, if any answer came.
  virtual const std::optional<std::vector<SegmentData>>& GetSegments() const = 0;
  virtual Request<bool> UpdateTraits(const PlayerTraits& traits) = 0;

 protected:
  ~ISegmentationService() = default;
};

}  // namespace mirrowen

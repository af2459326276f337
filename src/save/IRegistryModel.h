#pragma once

#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

class AbstractLiveOpResultDto;
class LiveOpEventId;

// What the player's saves keep of past events. In the shell's context.
class IRegistryModel {
 public:
  // The oldest first.
  virtual std::vector<Ref<AbstractLiveOpResultDto>> GetLiveOpEventResults(
      const LiveOpEventId& eventId) const = 0;

 protected:
  ~IRegistryModel() = default;
};

}  // namespace mirrowen

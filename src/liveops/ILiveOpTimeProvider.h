#pragma once

#include "engine/Event.h"
#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Something that ends at a time which may still change: an event, or a phase of it.
class ILiveOpTimeProvider {
 public:
  Event<ILiveOpTimeProvider&> onTimeChange;

  virtual DateTime GetTimerDate() const = 0;

 protected:
  ~ILiveOpTimeProvider() = default;
};

}  // namespace mirrowen

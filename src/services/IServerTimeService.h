#pragma once

#include <optional>

#include "engine/Time.h"
#include "services/ServiceRequest.h"

namespace mirrowen {

// The time as the game's backend tells it, which no player can change.
class IServerTimeService {
 public:
  // With the time that was just learned.
  Event<DateTime> onServerTimeReceived;

  virtual std::optional<DateTime> GetServerTime() const = 0;
  virtual bool HasTimeSyncedThisSession() const = 0;
  // The longest span there is when the time was never learned.
  virtual TimeSpan GetTimeSinceRefresh() const = 0;
  // All who ask while a request runs share it. Fails at once when the last one is only seconds ago.
  virtual Request<std::optional<DateTime>> RefreshServerTime() = 0;

 protected:
  ~IServerTimeService() = default;
};

}  // namespace mirrowen

#pragma once

#include <optional>

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The time as the game's backend tells it, which no player can change.
class IServerTimeService {
 public:
  virtual std::optional<DateTime> GetServerTime() const = 0;
  virtual bool HasTimeSyncedThisSession() const = 0;
  // The longest span there is when the time was never learned.
  virtual TimeSpan GetTimeSinceRefresh() const = 0;
  virtual void RefreshServerTime() = 0;

 protected:
  ~IServerTimeService() = default;
};

}  // namespace mirrowen

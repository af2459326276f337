#pragma once

#include <string>

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

class DailyScheduleDefinition;

// Whoever has local notifications booked: a live event, a run of it that is scheduled, the daily quests.
class INotificationSource {
 public:
  virtual std::string NotificationSourceId() const = 0;

 protected:
  virtual ~INotificationSource() = default;
};

// What runs from one moment to another.
class IScheduledObject {
 public:
  virtual DateTime StartTime() const = 0;
  virtual DateTime EndTime() const = 0;

 protected:
  virtual ~IScheduledObject() = default;
};

// The clock that notifications are booked by.
class INotificationClock {
 public:
  virtual DateTime Now() const = 0;  // in UTC
  virtual TimeSpan GetTimeUntilNextCycle(const DailyScheduleDefinition& schedule) const = 0;

 protected:
  ~INotificationClock() = default;
};

}  // namespace mirrowen

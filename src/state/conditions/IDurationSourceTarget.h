#pragma once

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Has a date that durations are measured from, as a live event has its start.
class IDurationSourceTarget {
 public:
  virtual bool HasDurationSinceDate() const = 0;
  virtual DateTime GetDurationSinceDate() const = 0;

 protected:
  ~IDurationSourceTarget() = default;
};

// Comes up again and again, as a survey is offered until it is taken.
class IRepeatingTimeSpanSourceTarget {
 public:
  virtual int32_t GetOccurrenceCount() const = 0;
  virtual DateTime GetLastOccurrenceDate() const = 0;

 protected:
  ~IRepeatingTimeSpanSourceTarget() = default;
};

}  // namespace mirrowen

#pragma once

#include "engine/Object.h"
#include "engine/Time.h"

namespace engine {

// Tells the time. Whatever depends on it is handed a clock, so that tests and the debug screens can set one.
class Clock : public Object {
 public:
  virtual DateTime utcNow() const = 0;
  // The time since some fixed moment; it never jumps, whatever is done to the device's date.
  virtual TimeSpan steadyNow() const = 0;
  // How far the local time of that moment is ahead of UTC, summer time included.
  virtual TimeSpan localOffset(DateTime utc) const = 0;

  DateTime localNow() const { return toLocal(utcNow()); }
  DateTime toLocal(DateTime utc) const { return (utc + localOffset(utc)).withKind(DateTimeKind::Local); }
};

class DeviceClock final : public Clock {
 public:
  DateTime utcNow() const override;
  TimeSpan steadyNow() const override;
  TimeSpan localOffset(DateTime utc) const override;
};

// Stands still until it is set.
class SettableClock final : public Clock {
 public:
  DateTime utc{2026, 1, 1};
  TimeSpan steady;
  TimeSpan offset;

  void advance(TimeSpan span) {
    utc = utc + span;
    steady = steady + span;
  }

  DateTime utcNow() const override { return utc; }
  TimeSpan steadyNow() const override { return steady; }
  TimeSpan localOffset(DateTime) const override { return offset; }
};

}  // namespace engine

#pragma once

#include <functional>

#include "engine/Event.h"
#include "foundation/Engine.h"
#include "foundation/LockRefCounter.h"

namespace mirrowen {

class StatConfig;

// A number of the player's progress, such as energy or coins, kept within the bounds that content gives it.
// The bounds are read anew with every change, since running features may move them.
class StatValue : public Object {
 public:
  using ConfigGetter = std::function<const StatConfig&()>;
  explicit StatValue(ConfigGetter config) : m_config(std::move(config)) {}

  // With the value before and the value now.
  Event<StatValue&, float, float> changeCallback;

  const StatConfig& config() const { return m_config(); }
  float GetValue() const { return m_value; }
  // `overflow` asks to go beyond the bounds, which content may allow: a reward fills energy above its
  // maximum, time does not.
  void SetValue(float value, bool overflow);
  void AddToValue(float delta, bool overflow) { SetValue(m_value + delta, overflow); }
  // Takes a saved value, without a word to the listeners.
  virtual void LoadValue(float value);
  // Back to the default of its configuration.
  void Reset();

 protected:
  virtual void onValueSet(float /*previousValue*/) {}

 private:
  void store(float value, bool overflow);

  float m_value = 0;
  ConfigGetter m_config;
};

// A stat that can show less than it has: while the coins of a reward still fly to their counter, the flight
// holds the stat and lets the shown value follow coin by coin. Displays show GetValue() + GetOffsetValue().
class StatValueWithOffset : public StatValue {
 public:
  explicit StatValueWithOffset(ConfigGetter config);

  // What is not shown yet, as a negative number.
  float GetOffsetValue() const { return IsLocked() ? m_lockOffset : 0; }
  bool IsLocked() const { return m_lockRefCounter.retainCount() > 0; }
  // True for listeners that hear of a changed offset, not of a changed value.
  bool WasOffsetSet() const { return m_offsetApplied; }

  void Lock(Object& owner);
  // Shows another part of the value. An offset of zero lets go for everybody.
  void SetOffset(float offset, Object& owner);
  // Lets go; the last owner to do so shows the whole value.
  void Unlock(Object& owner);
  // Lets go and shows the amount, for an owner that holds the stat.
  void Unlock(float amount, Object& owner);
  void UnlockAll();
  void LoadValue(float value) override;

 protected:
  void onValueSet(float previousValue) override;

 private:
  void showAll();

  LockRefCounter m_lockRefCounter;
  float m_lockOffset = 0;
  bool m_offsetApplied = false;
};

}  // namespace mirrowen

#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/Guid.h"
#include "engine/Time.h"
#include "foundation/Engine.h"
#include "state/TimeUtil.h"

namespace mirrowen {

class AbstractStoreActivationControl;
class AbstractStoreProduct;

using StoreProducts = std::vector<Ref<AbstractStoreProduct>>;

// A clock may have been set back since: what ends must be over nevertheless.
inline DateTime deactivationTime(DateTime activated, DateTime now) {
  return std::max(now, activated + TimeSpan(1));
}

// Only a device's clock that ran ahead can have dated something so late: the server says so.
inline bool isOfFastClock(DateTime date) {
  DateTime now;
  return TimeUtil::GetCurrentTime(now) && now + TimeSpan::fromHours(6) < date;
}

// What the store switches on and off: placements, presentation rules and products. Rules hold products, and
// products may hold others.
class IStoreActiveItem : public Object {
 public:
  virtual const std::string& id() const = 0;
  virtual const Guid& guid() const = 0;
  virtual bool IsActive() const = 0;
  virtual DateTime DateActivated() const = 0;
  virtual DateTime DateDeactivated() const = 0;
  virtual StoreProducts GetProducts() const = 0;
  // Null at the top.
  virtual IStoreActiveItem* Parent() const { return nullptr; }
  // A product below has changed.
  virtual void OnProductChange(AbstractStoreProduct&) {}
};

// A placement or a rule. Both stand in content, and a control decides when they are active.
class AbstractStoreActiveItem : public IStoreActiveItem {
 public:
  virtual void Activate(DateTime now) = 0;
  virtual void Deactivate(DateTime now) = 0;
  virtual AbstractStoreActivationControl& ActivationControl() const = 0;
  // False for a rule that waits until its owner starts it.
  virtual bool RegisterAutomatic() const { return true; }
};

// An item is active as long as its record was activated later than it was deactivated. Each activation makes
// a record of its own.
template <class TState>
class StoreActiveItemWithState : public AbstractStoreActiveItem {
 public:
  bool IsActive() const override { return m_state && m_state->m_dateActivated > m_state->m_dateDeactivated; }
  DateTime DateActivated() const override { return m_state ? m_state->m_dateActivated : DateTime(); }
  DateTime DateDeactivated() const override { return m_state ? m_state->m_dateDeactivated : DateTime(); }

  void Activate(DateTime now) override {
    m_state = CreateNewState();
    m_state->m_InstanceId = Guid::unique();
    m_state->m_dateActivated = now;
    OnActivate();
  }
  void Deactivate(DateTime now) override {
    if (!m_state) return;
    m_state->m_dateDeactivated = deactivationTime(m_state->m_dateActivated, now);
    OnDeactivate();
  }

 protected:
  virtual Ref<TState> CreateNewState() const { return make<TState>(); }
  virtual void OnActivate() {}
  virtual void OnDeactivate() {}

  Ref<TState> m_state;
};

}  // namespace mirrowen

#pragma once

#include "board/hud/AbstractCoreDeeplinkItem.h"

namespace mirrowen {

class CallACustomerManager;

// The bell at the end of the counter. It brings one more customer, for a price, and is away while that one
// waits.
class CallACustomerDeeplink final : public AbstractCoreDeeplinkItem {
 public:
  static const ComponentType Type;

  // Its states "bell_idle1" while the counter is busy, and "bell_idle2" while the bell would like to be rung.
  Weak<Animator> m_bell;

  void ActivateListeners() override;
  bool ShouldBeShown() const override;
  void OnDeeplinkButtonClicked() override;

  // Keeps it there while the player sees the bell ring.
  void Lock() { m_retain = true; }
  void Unlock();

 protected:
  void DoShow() override;

 private:
  static CallACustomerManager* manager();

  bool m_retain = false;
};

}  // namespace mirrowen

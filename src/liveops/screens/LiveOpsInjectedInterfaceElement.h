#pragma once

#include <vector>

#include "liveops/screens/LiveOpView.h"

namespace mirrowen {

class LiveOpsTimer;

// What an event puts on another screen: how long it still goes on, and the way to its pass.
class LiveOpsInjectedInterfaceElement final : public LiveOpView {
 public:
  static const ComponentType Type;

  std::vector<Weak<LiveOpsTimer>> m_timers;

  void AttemptSeasonPassPurchase();

 protected:
  void Refresh() override;
};

}  // namespace mirrowen

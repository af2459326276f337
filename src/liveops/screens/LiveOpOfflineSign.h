#pragma once

#include "liveops/screens/LiveOpView.h"

namespace mirrowen {

// Stands in for the time while that has run out by this device's clock: only the server can say so, and there
// is no connection.
class LiveOpOfflineSign final : public LiveOpView {
 public:
  static const ComponentType Type;

  // Gone meanwhile, where the sign doesn't lie over it.
  Weak<SceneObject> m_time;

 protected:
  void Refresh() override;

 private:
  bool m_isOffline = false;
};

}  // namespace mirrowen

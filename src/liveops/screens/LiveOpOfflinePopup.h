#pragma once

#include <functional>

#include "engine/Async.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AbstractLiveOpPhase;

// The ranking of an event needs a connection. The player tries again or lets it be.
class LiveOpOfflinePopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // Whether he tries again. An event without a popup for it asks nobody, and it is no.
  static Async<bool> Ask(const AbstractLiveOpPhase* phase);

  void OnRetry();

 protected:
  void DoCompleteClose() override;

 private:
  std::function<void(bool)> m_answer;
  bool m_wantsRetry = false;
};

}  // namespace mirrowen

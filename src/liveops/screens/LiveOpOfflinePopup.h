#pragma once

#include <functional>

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class VeskAssetReferenceWrapper;

// Something of an event needs a connection. The player tries again or lets it be.
class LiveOpOfflinePopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // One of the two is called once the popup has gone, if `owner` is still there. False without a popup: then
  // nobody is asked.
  static bool Ask(VeskAssetReferenceWrapper* popup,
                  const Object& owner,
                  std::function<void()> retry,
                  std::function<void()> close);

  void OnRetry();

 protected:
  void DoCompleteClose() override;

 private:
  Weak<const Object> m_owner;
  std::function<void()> m_retry, m_close;
  bool m_wantsRetry = false;
};

}  // namespace mirrowen

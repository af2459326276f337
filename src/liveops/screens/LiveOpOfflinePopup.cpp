#include "liveops/screens/LiveOpOfflinePopup.h"

#include <utility>

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpOfflinePopup, DefaultSoundsPopupBase, (), (OnRetry))

bool LiveOpOfflinePopup::Ask(VeskAssetReferenceWrapper* popup,
                             const Object& owner,
                             std::function<void()> retry,
                             std::function<void()> close) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  if (!popups || !popup) return false;
  popups->ShowPopup<LiveOpOfflinePopup>(
      assetGuid(Ref(popup)),
      [owner = Weak(&owner), retry = std::move(retry), close = std::move(close)](LiveOpOfflinePopup& asking) {
        asking.m_owner = owner;
        asking.m_retry = retry;
        asking.m_close = close;
        asking.m_wantsRetry = false;
      });
  return true;
}

void LiveOpOfflinePopup::OnRetry() {
  m_wantsRetry = true;
  Close();
}

void LiveOpOfflinePopup::DoCompleteClose() {
  DefaultSoundsPopupBase::DoCompleteClose();
  const auto answer = std::exchange(m_wantsRetry ? m_retry : m_close, nullptr);
  if (m_owner && answer) answer();
}

}  // namespace mirrowen

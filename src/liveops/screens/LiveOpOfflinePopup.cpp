/*
 * Turns a popup into a yes or no that a coroutine can wait for. Ask leaves its answer callback in
 * the popup, OnRetry notes the wish, and DoCompleteClose gives the reply.
 */
#include "liveops/screens/LiveOpOfflinePopup.h"

#include <utility>

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "liveops/AbstractLiveOpPhase.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "ui/popups/BootstrapPopupBase.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpOfflinePopup, DefaultSoundsPopupBase, (), (OnRetry))

Async<bool> LiveOpOfflinePopup::Ask(const AbstractLiveOpPhase* phase) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  const auto* ranking =
      phase ? phase->liveOpEvent().TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>() : nullptr;
  VeskAssetReferenceWrapper* popup = ranking ? ranking->definition().m_offlinePopup.AssetWrapper() : nullptr;
  if (!popups || !popup) co_return false;
  co_return co_await reply<bool>([&](auto answer) {
    popups->ShowPopup<LiveOpOfflinePopup>(assetGuid(Ref(popup)), [answer](LiveOpOfflinePopup& asking) {
      asking.m_answer = answer;
      // No is the default, so closing in any way but through OnRetry means no.
      asking.m_wantsRetry = false;
    });
  });
}

void LiveOpOfflinePopup::OnRetry() {
  m_wantsRetry = true;
  Close();
}

void LiveOpOfflinePopup::DoCompleteClose() {
  DefaultSoundsPopupBase::DoCompleteClose();
  // Taken out before it is called, so the waiting coroutine gets one answer even if the popup
  // closes again.
  if (const auto answer = std::exchange(m_answer, nullptr)) answer(m_wantsRetry);
}

}  // namespace mirrowen

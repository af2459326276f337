#include "meta/rewards/GodRayRewardPopup.h"

#include "content/data/liveops/LiveOpIdentifiers.h"
#include "engine/ComponentType.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/RewardSettingsController.h"

namespace mirrowen {

COMPONENT_TYPE(GodRayRewardPopup, DefaultSoundsPopupBase, (m_rewardPanel))

void GodRayRewardPopup::Setup(const Rewards& rewards,
                              Ref<MergerRewardUISequenceQueue> flights,
                              const LiveOpEventId* event) {
  if (m_rewardPanel) {
    m_rewardPanel->specialCell = [event = Weak(event)](const RewardItem& reward) {
      return event ? RewardSettingsController::GetSpecialtyRewardOverrideForLiveOpId(*event, reward) : Guid();
    };
    m_rewardPanel->object().setActive(!rewards.empty());
    m_rewardPanel->SetRewards(rewards);
  }
  m_flights = std::move(flights);
}

void GodRayRewardPopup::DoCompleteClose() {
  if (const auto flights = std::exchange(m_flights, nullptr)) {
    if (m_rewardPanel) flights->ResetPosition(m_rewardPanel->cells(), false);
    flights->Start();
  }
  DefaultSoundsPopupBase::DoCompleteClose();
}

}  // namespace mirrowen

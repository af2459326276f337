/*
 * Fills a popup with rewards and starts their flights once it closes. Setup prepares the panel and
 * takes over the flights; DoCompleteClose first moves them to the cells' places and then starts
 * them. MakeStep wraps the same Setup in a queue step, which holds back the flights until it is
 * done.
 */
#include "meta/rewards/GodRayRewardPopup.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/RewardSettingsController.h"
#include "ui/popups/ShowPopupQueueItem.h"

namespace mirrowen {

SCREEN_TYPE(GodRayRewardPopup, DefaultSoundsPopupBase, (m_rewardPanel))

// Something for the town has the light to itself.
static Rewards inTheLight(const Rewards& rewards) {
  // Only the first match counts: coins, a shop item and gems show the shop item alone. This
  // narrows what the panel shows, not the flights.
  const auto decoration = std::ranges::find_if(
      rewards, [](const auto& reward) { return dynamic_cast<const RewardItemShopItem*>(reward.get()); });
  return decoration == rewards.end() ? rewards : Rewards{*decoration};
}

void GodRayRewardPopup::Setup(const Rewards& rewards,
                              Ref<MergerRewardUISequenceQueue> flights,
                              const LiveOpEventId* event,
                              int32_t goalIndex) {
  if (m_rewardPanel) {
    // Set before SetRewards, so that it is in place when the panel is filled. The event is held
    // weakly, and once it is gone no override is looked up.
    m_rewardPanel->specialCell = [event = Weak(event)](const RewardItem& reward) {
      return event ? RewardSettingsController::GetSpecialtyRewardOverrideForLiveOpId(*event, reward) : Guid();
    };
    m_rewardPanel->object().setActive(!rewards.empty());
    m_rewardPanel->SetRewards(inTheLight(rewards));
    for (const SceneObject* cell : m_rewardPanel->cells()) {
      const SceneObject* number = cell->child("goalNumber");
      // Goals count from 0 in the code and from 1 on the screen, so index 0 reads "1". Cells
      // without such a label are passed over.
      if (Label* text = number ? number->findBelow<Label>() : nullptr)
        text->m_text = std::to_string(goalIndex + 1);
    }
  }
  m_flights = std::move(flights);
}

Ref<AbstractQueueItem> GodRayRewardPopup::MakeStep(const Rewards& rewards,
                                                   const Ref<MergerRewardUISequenceQueue>& flights,
                                                   const LiveOpEventId* event,
                                                   int32_t goalIndex) {
  // Setup runs only when the popup is there, so the step keeps its own copy of the rewards and its
  // own reference to the flights.
  const auto step = make<ShowPopupQueueItem<GodRayRewardPopup>>(
      assetGuid(CMS::settings()->m_uiSettings->m_godRayRewardPopup),
      [rewards, flights, event = Weak(event), goalIndex](GodRayRewardPopup& popup) {
        popup.Setup(rewards, flights, event.get(), goalIndex);
      });
  if (flights) flights->WaitFor(*step);
  return step;
}

void GodRayRewardPopup::DoCompleteClose() {
  // Taken out of the member first, so that a second call cannot start the same flights again.
  if (const auto flights = std::exchange(m_flights, nullptr)) {
    if (m_rewardPanel) flights->ResetPosition(m_rewardPanel->cells(), false);
    flights->Start();
  }
  DefaultSoundsPopupBase::DoCompleteClose();
}

}  // namespace mirrowen

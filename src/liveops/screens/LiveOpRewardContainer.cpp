/*
 * Shows a reward definition as a single icon or as a box with a tooltip list, depending on how
 * many items it holds. SetReward rebuilds the state and closes the tooltip; only a tap raises
 * onTooltipToggled.
 */
#include "liveops/screens/LiveOpRewardContainer.h"

#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "meta/hud/RewardImageDisplay.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpRewardContainer,
            Component,
            (m_singleRewardIcon, m_multipleRewardContainer, m_containerIcon, m_tooltip, m_rewardsHolder),
            (OnTooltipButton))

void LiveOpRewardContainer::SetReward(const RewardDefinition* reward,
                                      VeskAssetReferenceWrapper* containerIcon) {
  Rewards items = reward ? reward->m_rewardItems : Rewards();
  // Null items go first, since the count decides everything below: two entries with one null are
  // shown as a single reward.
  std::erase(items, nullptr);
  object().setActive(!items.empty());
  if (m_singleRewardIcon) m_singleRewardIcon->object().setActive(items.size() == 1);
  setActive(m_multipleRewardContainer, items.size() > 1);
  ToggleTooltip(false);
  if (items.size() == 1 && m_singleRewardIcon) m_singleRewardIcon->SetReward(*items[0]);
  // None or one item needs no box, so its picture and list stay as they were, hidden.
  if (items.size() < 2) return;
  if (m_containerIcon && containerIcon) m_containerIcon->Show(assetGuid(Ref(containerIcon)));
  if (!m_rewardsHolder) return;
  m_rewardsHolder->Clear();
  m_rewardsHolder->SetRewards(items);
}

bool LiveOpRewardContainer::isTooltipShown() const { return m_tooltip && m_tooltip->activeSelf(); }

void LiveOpRewardContainer::ToggleTooltip(bool isShown) { setActive(m_tooltip, isShown); }

void LiveOpRewardContainer::OnTooltipButton() {
  ToggleTooltip(!isTooltipShown());
  onTooltipToggled.raise(*this);
}

}  // namespace mirrowen

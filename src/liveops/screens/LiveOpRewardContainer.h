#pragma once

#include "engine/ComponentType.h"
#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AssetImage;
class RewardDefinition;
class RewardImageDisplay;
class RewardsPanel;
class VeskAssetReferenceWrapper;

// What a place or a goal brings. A single reward is shown as it is; more of them lie in a box, and a tap on
// it lists them.
class LiveOpRewardContainer final : public Component {
 public:
  static const ComponentType Type;

  // The player has opened or closed the list.
  Event<LiveOpRewardContainer&> onTooltipToggled;

  // Nothing is seen without a reward. The box keeps its picture where there is no other.
  void SetReward(const RewardDefinition* reward, VeskAssetReferenceWrapper* containerIcon = nullptr);
  void ToggleTooltip(bool isShown);
  bool isTooltipShown() const;
  void OnTooltipButton();

  Weak<RewardImageDisplay> m_singleRewardIcon;
  Weak<SceneObject> m_multipleRewardContainer;
  Weak<AssetImage> m_containerIcon;
  Weak<SceneObject> m_tooltip;
  Weak<RewardsPanel> m_rewardsHolder;
};

}  // namespace mirrowen

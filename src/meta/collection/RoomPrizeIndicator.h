#pragma once

#include "engine/Component.h"
#include "engine/Forward.h"
#include "meta/collection/CollectionManager.h"

namespace mirrowen {

class AssetImage;
class RewardImageDisplay;
class RewardsPanel;

// What the player collects a room's cards for next, and how far it is. Once it can be had, it can be taken.
class RoomPrizeIndicator final : public Component {
 public:
  static const ComponentType Type;

  // Gone when there is nothing left. `ahead` cards are on the screen already, and not yet the player's: the
  // last of them joins the others before the player's eyes.
  void Show(const RoomDefinition& room, RoomPrize::Kind kind, int32_t ahead = 0);
  // With its picture, where prizes of several rooms meet.
  void ShowRoom();
  // The buttons.
  void Claim();
  void OnInfoButton();

  // The player wants to know more. The tooltip, where there is one, tells it already.
  Event<> onInfo;
  Event<const Rewards&> onClaimed;

  Weak<ProgressBar> m_bar, m_barNew;
  Weak<Label> m_count, m_tooltipText;
  Weak<RewardImageDisplay> m_reward;
  Weak<RewardsPanel> m_tooltipRewards;
  Weak<AssetImage> m_roomPicture;
  Weak<Animator> m_animator, m_tooltip;

 private:
  void showCount(int32_t count, int32_t total);

  Weak<const RoomDefinition> m_room;
  RoomPrize::Kind m_kind = RoomPrize::Kind::Album;
  Weak<Tween> m_growing;
};

}  // namespace mirrowen

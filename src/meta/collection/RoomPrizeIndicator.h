#pragma once

#include "engine/Component.h"
#include "engine/Forward.h"
#include "meta/collection/CollectionManager.h"

namespace mirrowen {

class RewardImageDisplay;

// What the player collects a room's cards for next, and how far it is. Once it can be had, it can be taken.
class RoomPrizeIndicator final : public Component {
 public:
  static const ComponentType Type;

  // `ahead` cards are on the screen already, and not yet the player's. Gone when there is nothing left.
  void Show(const RoomDefinition& room, RoomPrize::Kind kind, int32_t ahead = 0);
  // The button.
  void Claim();

  Weak<ProgressBar> m_bar;
  Weak<Label> m_count;
  Weak<RewardImageDisplay> m_reward;
  Weak<Animator> m_animator;

 private:
  Weak<const RoomDefinition> m_room;
  RoomPrize::Kind m_kind = RoomPrize::Kind::Album;
};

}  // namespace mirrowen

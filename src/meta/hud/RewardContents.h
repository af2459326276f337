#pragma once

#include "content/data/rewards/RewardItem.h"
#include "engine/Component.h"
#include "engine/Event.h"

namespace mirrowen {

class GameEntityDefinition;
class PackDefinition;

// Some rewards may turn out to be one thing or another. Wherever they are shown, the player can see what, and
// how likely it is.
struct RewardContents {
  // Of a pack of cards, in all its forms; null for other rewards.
  static const PackDefinition* PackOf(const RewardItem& reward);

  static bool CanShow(const RewardItem& reward);
  static void Show(const RewardItem& reward);
};

// Below a RewardImageDisplay: lies over the reward while there is more to know about it.
class RewardContentsButton final : public Component {
 public:
  static const ComponentType Type;

  // Leads elsewhere from now on, until another reward comes.
  Event<> onPreview;

  void SetReward(const RewardItem& reward);
  void SetItem(const GameEntityDefinition& item);
  // The button.
  void Show();

 private:
  Weak<const RewardItem> m_reward;
};

}  // namespace mirrowen

#pragma once

#include <vector>

#include "liveops/screens/LiveOpView.h"

namespace mirrowen {

enum class LiveOpPopupCharacterAnimation {
  Idle,
  EventEndedComplete,
  EventEndedIncomplete,
  MilestoneReached,
  ProgressBelow50,
  ProgressOver50,
};

// Stands below whoever hosts an event in its popups, and lets him move as it goes for the player.
class LiveOpPopupCharacterController final : public LiveOpView {
 public:
  static const ComponentType Type;

  void SetAnimation(LiveOpPopupCharacterAnimation animation);

  // One for each animation, in their order. What they move is this object, which stands for its parent.
  std::vector<Weak<PlayableDirector>> m_animations;

 protected:
  void Refresh() override;

 private:
  Weak<PlayableDirector> m_playing;
};

}  // namespace mirrowen

#pragma once

#include "engine/timeline/PlayableDirector.h"
#include "foundation/Engine.h"

namespace mirrowen {

// A till: how many coins are in it.
class CoreCounterTillController final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_coinAmountLabel;
  Weak<Animator> m_tillAnimator;

  void ShowCoins(int32_t value);

 private:
  int32_t m_shownCoins = -1;
};

// Lets the till on its target ring, when the move has made coins of what could still have fired.
class TillClip final : public TimelineClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override;
};

}  // namespace mirrowen

#pragma once

// What the sequences of served orders show beside the board: how the customer takes it, and their pay.

#include "board/view/SequenceClips.h"

namespace mirrowen {

// Lets the rewards of the items' move fly.
class GameplayRewardClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

  // From where the items are now, and not from where they were when the rewards were granted.
  bool m_resetPositionOnStart = true;

 protected:
  void clipStarted() override;
};

class CoreCustomerAnimatorClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override;
};

class TimedCustomerAnimatorClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override;
};

}  // namespace mirrowen

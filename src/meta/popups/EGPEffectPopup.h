#pragma once

#include "ui/framework/PopupBase.h"

namespace mirrowen {

// Announces that the player may make some more moves, and goes by itself.
class EGPEffectPopup final : public PopupBase {
 public:
  static const ComponentType Type;

  Weak<PlayableDirector> m_effectTimeline;
  Weak<Label> m_movesCountText, m_movesCountText2;  // with a plus, and without

  // Before it is shown.
  void SetMoveCount(int32_t movesToAward) { m_movesToAward = movesToAward; }
  int32_t movesToAward() const { return m_movesToAward; }

 protected:
  void DoCompleteShow() override;

 private:
  Async<> playEffect();

  int32_t m_movesToAward = 0;
};

}  // namespace mirrowen

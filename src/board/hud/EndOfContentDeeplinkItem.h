#pragma once

#include "board/hud/LiveOpTimerCoreDeeplinkItem.h"

namespace mirrowen {

// For players who have seen all of the story: leads to the event that goes on meanwhile, and tells how they
// stand in it.
class EndOfContentDeeplinkItem final : public LiveOpTimerCoreDeeplinkItem {
 public:
  static const ComponentType Type;

  // There once the player has a rank.
  Weak<SceneObject> m_rank, m_stars;
  Weak<Label> m_rankDisplay, m_prevRankDisplay;
  // Its trigger "RankUp" lets the rank before give way to the new one.
  Weak<Animator> m_animator;

  void ActivateListeners() override;
  bool ShouldBeShown() const override;
  void OnDeeplinkButtonClicked() override;

 protected:
  void DoShow() override;

 private:
  void followEvent();
  void UpdateRank();

  int32_t m_previousRank = -1;
};

}  // namespace mirrowen

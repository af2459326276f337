/*
 * Shows on a till how many coins a move has made. When a TillClip starts, it takes the move that
 * owns the director above it, counts the coin actions among its children, and has the target's
 * till show the number and ring.
 */
#include "board/hud/CoreCounterTillController.h"

#include "board/entities/MoveActions.h"
#include "board/moves/PlayerMoveUtil.h"
#include "board/view/SimpleSequenceDirector.h"
#include "engine/ComponentType.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"

namespace mirrowen {

COMPONENT_TYPE(CoreCounterTillController, Component, (m_coinAmountLabel, m_tillAnimator))
COMPONENT_TYPE(TillClip, TimelineClip, ())

void CoreCounterTillController::ShowCoins(int32_t value) {
  // The start value of -1 lets a first 0 through.
  if (value == m_shownCoins) return;
  m_shownCoins = value;
  if (m_coinAmountLabel) m_coinAmountLabel->m_text = std::to_string(value);
}

void TillClip::clipStarted() {
  const auto* director = object().findAbove<SimpleSequenceDirector>();
  const PlayerMoveEntity* move = director ? director->ownerEntity() : nullptr;
  auto* till = target() ? target()->find<CoreCounterTillController>() : nullptr;
  if (!move || !till) return;
  const auto coins =
      PlayerMoveUtil::FindInChildren(*move, PlayerMoveMatcher().AllOf<SpawnRewardCoinsAction>());
  // Without coins the till keeps its last number and stays silent.
  if (coins.empty()) return;
  till->ShowCoins(int32_t(coins.size()));
  if (till->m_tillAnimator) till->m_tillAnimator->setTrigger("Ring");
}

}  // namespace mirrowen

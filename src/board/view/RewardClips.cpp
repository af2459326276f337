/*
 * Starts what is seen beside the board when a clip of a move's sequence begins. The clips take the
 * move from ownerEntity, look for the actions that they know, and play the reward queues or let
 * the customer on the order's card react. Where the move, the action or the card is missing,
 * nothing happens.
 */
#include "board/view/RewardClips.h"

#include "board/entities/GameEntity.h"
#include "board/entities/MoveActions.h"
#include "board/entities/PlayerMoveEntity.h"
#include "board/hud/CoreCustomerController.h"
#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"

namespace mirrowen {

COMPONENT_TYPE(GameplayRewardClip, AbstractSelectorClip, (m_resetPositionOnStart))
COMPONENT_TYPE(CoreCustomerAnimatorClip, AbstractSelectorClip, ())
COMPONENT_TYPE(TimedCustomerAnimatorClip, AbstractSelectorClip, ())

template <class Action>
static const Action* actionOf(const PlayerMoveEntity* move) {
  // Accepts null, so the clips can pass on ownerEntity unchecked.
  return move ? move->find<Action>() : nullptr;
}

void GameplayRewardClip::clipStarted() {
  auto* presenter = Injection::Get<IRewardPresenter>();
  const PlayerMoveEntity* const move = ownerEntity();
  if (!presenter || !move) return;
  for (const IRewardAction* action : move->all<IRewardAction>()) {
    const Ref<MergerRewardUISequenceQueue> rewards = action->rewardSequence;
    // A queue that is already under way is neither moved nor played again; the move's other
    // actions still get their turn.
    if (!rewards || rewards->state() != ExecutionQueueState::Stopped) continue;
    if (m_resetPositionOnStart) rewards->ResetPosition({}, false);
    presenter->Play(rewards);
  }
}

void CoreCustomerAnimatorClip::clipStarted() {
  const PlayerMoveEntity* const move = ownerEntity();
  const auto* order = actionOf<CollectionAction>(move);
  const auto* story = actionOf<StoryCustomerCollectionSequenceAction>(move);
  // An order action goes before a story action. If a move has both, the story's card is not looked
  // at, even when the order has no card.
  const MergerUIGoalsCustomerItem* card = order   ? order->targetOrderController.get()
                                          : story ? story->targetOrderController.get()
                                                  : nullptr;
  if (card && card->coreCustomerController()) card->coreCustomerController()->AnimateOrderComplete();
}

void TimedCustomerAnimatorClip::clipStarted() {
  const auto* action = actionOf<OrderTimedOutAction>(ownerEntity());
  const MergerUIGoalsCustomerItem* card = action ? action->targetOrderController.get() : nullptr;
  if (card && card->timedCustomerController()) card->timedCustomerController()->AnimateOrderNotComplete();
}

}  // namespace mirrowen

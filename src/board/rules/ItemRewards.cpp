/*
 * Pays out rewards that lie on the board once they are triggered. The rule first asks mayClaim,
 * then claim gives the reward through GiveItemReward, marks the item dead and plays sound and
 * haptics. GiveItemReward stands by itself, so that other moves with a BoardRewardAction can use
 * it.
 */
#include "board/rules/ItemRewards.h"

#include <algorithm>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/managers/IBoardManager.h"
#include "board/rules/ItemBanner.h"
#include "board/rules/LiveOpItemSystems.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/rewards/RewardDefinition.h"
#include "economy/RewardsManager.h"
#include "engine/SceneObject.h"
#include "engine/audio/Audio.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "meta/IRewardPresenter.h"
#include "ui/sound/HapticsController.h"

namespace mirrowen {

namespace {

GameMatcher triggeredRewards() {
  return GameMatcher().AllOf<RewardComponent, TriggerComponent>().NoneOf<LockedComponent, DeadComponent>();
}

}  // namespace

void GiveItemReward(GameEntity& item, PlayerMoveEntity& node, const ApplyRewardData& data) {
  auto& rewards = Injection::Need<RewardsManager>();
  std::vector<SceneObject*> sources;
  // An item without a view still gives its reward, only with no source for it to fly from.
  if (SceneObject* object = ObjectOf(item)) sources.push_back(object);
  auto& action = node.get<BoardRewardAction>();
  action.entity = &item;
  // The flight is kept in the action and also handed to the presenter, if there is one.
  action.rewardSequence = rewards.ApplyRewardWithRewardUIQueue(data, sources, FlySourceType::Core).flight;
  auto* presenter = Injection::Get<IRewardPresenter>();
  if (presenter && action.rewardSequence) presenter->Play(action.rewardSequence);
}

// Points of a live event are only good while it takes them. Once it is over they are only in the way.
static bool mayClaim(const GameEntity& item) {
  const EventPoints found = EventPoints::Of(item);
  if (!found.points) return true;
  if (found.event) return found.feature && found.feature->MayClaim(*found.points);
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  return !liveOps || liveOps->areEventsLoaded();
}

static void claim(Contexts& contexts, GameEntity& item) {
  const RewardDefinition* definition = item.get<RewardComponent>().rewardDefinition();
  if (!definition) return;
  GiveItemReward(
      item,
      contexts.playerMove().entityFactory().CreateAction<BoardRewardAction>(nullptr),
      ApplyRewardData(
          *definition, RewardContext::BoardItem(), RewardReasonBoardItem::ItemClaimed(), definition->id()));
  // Comes after the reward, which needs the item's view as its source. Being dead takes the item
  // out of triggeredRewards, so it isn't paid twice.
  item.set<DeadComponent>();
  // Whoever has brought gems as well, like a friend's cat, is not food.
  const bool isEaten = std::ranges::all_of(definition->m_rewardItems, [](const auto& gift) {
    const auto* currency = dynamic_cast<const IRewardItemCurrency*>(gift.get());
    return currency && currency->Currency() == CurrencyId::Energy;
  });
  Audio::current().play(isEaten ? "snack" : "bubble-pops");
  if (auto* haptics = Injection::Get<HapticsController>()) {
    haptics->TriggerHaptic(HapticFeature::BoardRewardItem);
  }
}

Ref<System> BoardItemRewardSystem(Contexts& contexts) {
  return rule(contexts.game(), triggeredRewards(), [&contexts](GameEntity& item) {
    if (mayClaim(item)) claim(contexts, item);
  });
}

}  // namespace mirrowen

/*
 * Runs the life of a bubble from the level-up that rolls for it to the trigger that ends it.
 * Generation puts a copy of the merged item and a bubble on one cell, and a timer is then started
 * on the bubble. Expiry only turns a timer that has run out into a trigger, so it ends by the same
 * path as a sale or an unlock, which acts on everything in the bubble's cell. Opened items and
 * items bought for gems are registered with the bonus item manager, which generation asks for its
 * chances.
 */
#include "board/rules/BubbleSystems.h"

#include <algorithm>

#include "board/GameEvents.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/IGridHandler.h"
#include "board/items/MergePath.h"
#include "board/managers/BonusItemManager.h"
#include "board/managers/IBoardManager.h"
#include "board/rules/GeneratorSolver.h"
#include "board/rules/MergeUtils.h"
#include "board/rules/SpeedupSolver.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BonusItemSettings.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/AdsManager.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/IProgressionManager.h"
#include "services/Analytics.h"
#include "state/progression/ProgressionNode.h"
#include "store/IStoreProduct.h"
#include "ui/framework/MoravelLoadingScreenController.h"

namespace mirrowen {
namespace {

// Without a level this gives -1, which is below any unlock level from 0 up, so no bubbles are
// made.
int32_t currentPlayerLevel() {
  const ProgressionNode* level = Injection::Need<IProgressionManager>().currentPlayerLevel();
  return level ? level->index : -1;
}

// The bubble follows its item, and that link is the way from one to the other. Null if there is no
// link or the item is gone.
const GameEntity* itemIn(const GameEntity& bubble) {
  const auto* follow = bubble.find<FollowComponent>();
  return follow ? follow->entity.get() : nullptr;
}

GameMatcher triggeredBubbles() {
  return GameMatcher().AllOf<BonusItemComponent, TriggerComponent>().NoneOf<LockedComponent, DeadComponent>();
}

// A bubble leaves this set as soon as it is triggered. From then on it no longer counts towards
// the limit on the board, and its timer is no longer looked at.
GameMatcher runningBubbles() {
  return GameMatcher().AllOf<BonusItemComponent, ChargeTimerComponent>().NoneOf<TriggerComponent>();
}

std::optional<SkipPrice> openingPrice(const GameEntity& item) {
  return Injection::Need<ISpeedupSolver>().GetBubbleBurstCostForEntity(item);
}

bool canOpenWithAd(int32_t price) {
  const auto* ads = Injection::Get<AdsManager>();
  const BoardDefinition* definition = Injection::Need<IBoardManager>().definition();
  return ads && definition &&
         ads->CanPayWithAd(
             RewardedAdBoardTypeHelper::GetBubbleRewardedAdTypeFromBoardType(definition->m_boardType), price);
}

}  // namespace

// ---- Bubbles come

static void makeBubble(Contexts& contexts,
                       PlayerMoveEntity& move,
                       GameEntity& merged,
                       const BonusItemSettings& settings) {
  const GameGridNode* node = FreeNodeNear(merged);
  const GameEntityDefinition* blocker = settings.m_blockerDefinition.value();
  // Tested before either entity is created, so there is never a copy without its bubble.
  if (!node || !blocker) return;
  GameEntity& copy = contexts.game().CreateEntity(merged.definition());
  GameEntity& bubble = contexts.game().CreateEntity(blocker);
  // Both stand on the same node. Opening and ending rely on this, as they find the item through
  // the cell of the bubble.
  copy.set<GridPositionComponent>(node->position);
  bubble.set<GridPositionComponent>(node->position);
  PlayerMoveEntity& shown =
      contexts.playerMove().entityFactory().CreateNewActionOrExtend<BonusItemGenerateAction>(&move);
  auto& action = shown.get<BonusItemGenerateAction>();
  action.source = &merged;
  action.entities.AddRange({&copy, &bubble});
  // An item without a price still gets its bubble; only the event is left out.
  if (const auto price = openingPrice(copy)) {
    tellMeta(GameEvents::BubbleItemAppeared{
        {}, &copy, price->cost, int32_t(settings.m_claimTime.totalSeconds()), canOpenWithAd(price->cost)});
  }
}

Ref<System> BonusItemGenerationSystem(Contexts& contexts) {
  const auto& activeBonusItems = contexts.game().GetGroup(runningBubbles());
  const auto fits = PlayerMoveMatcher().AllOf<LevelUpAction>();
  const auto apply = [&contexts, &activeBonusItems](const std::vector<PlayerMoveEntity*>& moves) {
    const BonusItemSettings* settings = Injection::Need<IBoardManager>().bubbleSettings();
    const BonusItemManager* manager = Injection::Need<IBoardManager>().bonusItemManager();
    if (!settings || !manager || currentPlayerLevel() < settings->m_unlockAtPlayerLevel) return;
    const std::vector<GameEntity*> running = activeBonusItems.GetEntities();
    // With a limit of 3, two running bubbles let the roll go on and three stop it.
    if (int32_t(running.size()) >= settings->m_bubblesOnBoardLimit) return;
    auto& random = Injection::Need<RandomNumberGenerators>();
    for (PlayerMoveEntity* move : moves) {
      GameEntity* merged = move->get<LevelUpAction>().entity.get();
      if (!merged || !merged->has<BonusItemSpawnerComponent>()) continue;
      // Compares definitions and not entities, because a bubble holds a copy and never the merged
      // item itself.
      const bool isThereOne = std::ranges::any_of(running, [&](const GameEntity* bubble) {
        const GameEntity* item = itemIn(*bubble);
        return item && item->definition() == merged->definition();
      });
      if (isThereOne) return;
      const bool isCertain =
          BonusItemManager::forceBubbleSpawn || manager->IsBubbleChainActiveForItem(*merged);
      const float chance = isCertain ? 1 : manager->GetSpawnChanceForItem(*merged).chance;
      // With a chance of 0.2, a draw of 0.15 makes a bubble and one of 0.3 does not. A certain one
      // has a chance of 1, which a draw between 0 and 1 cannot exceed.
      if (random.gameplay.GetFloat() <= chance) makeBubble(contexts, *move, *merged, *settings);
    }
  };
  return rule(contexts.playerMove(), fits, apply);
}

Ref<System> BonusItemStartTimerSystem(Contexts& contexts) {
  // Setting the timer ends the match, so each bubble is started once. Dead ones are left out
  // because ending a bubble takes its timer away, which would otherwise make it fit again.
  const auto fits = GameMatcher().AllOf<BonusItemComponent>().NoneOf<ChargeTimerComponent, DeadComponent>();
  return rule(contexts.game(), fits, [](GameEntity& bubble) {
    // Only the start matters here; the time span stays empty, since expiry compares the time
    // passed with the claim time from the settings.
    bubble.set<ChargeTimerComponent>(boardNow(), TimeSpan());
  });
}

// ---- Bubbles go

BonusItemTimerExpirySystem::BonusItemTimerExpirySystem(Contexts& contexts)
    : m_runningTimers(contexts.game().GetGroup(runningBubbles())) {}

void BonusItemTimerExpirySystem::Activate() {
  hearMeta<GameEvents::GameAdWatchedSuccess>(*this, [this](const GameEvents::GameAdWatchedSuccess& event) {
    if (event.adTarget && MergeUtils::IsItemInBubble(*event.adTarget)) restartOthers(*event.adTarget);
  });
}

void BonusItemTimerExpirySystem::restartOthers(const GameEntity& item) {
  const DateTime now = boardNow();
  for (GameEntity* bubble : m_runningTimers.GetEntities()) {
    // The bubble whose item the ad was for keeps its old start.
    if (itemIn(*bubble) != &item) bubble->get<ChargeTimerComponent>().startTime = now;
  }
}

// The early returns don't stop the clock. Time is measured from the start of each timer, so a
// bubble that ran out in the meantime expires in the first pass that gets through, unless its
// timer was restarted.
void BonusItemTimerExpirySystem::Execute() {
  if (m_runningTimers.count() == 0) return;
  const auto* ads = Injection::Get<AdsManager>();
  const auto* curtain = Injection::Get<MoravelLoadingScreenController>();
  // Nobody can look after his bubbles while he watches an ad, nor see them burst behind the curtain.
  if ((ads && ads->HasAdShown()) || (curtain && curtain->isVisible())) return;
  const BonusItemSettings* settings = Injection::Need<IBoardManager>().bubbleSettings();
  if (!settings) return;
  const DateTime now = boardNow();
  for (GameEntity* bubble : m_runningTimers.GetEntities()) {
    const GameEntity* item = itemIn(*bubble);
    // The timer runs on while the item is selected, so a bubble that is overdue goes in the first
    // pass after it is deselected.
    if (item && item->has<SelectedComponent>()) continue;
    DateTime& start = bubble->get<ChargeTimerComponent>().startTime;
    // If a timer began at 12:00 and the clock is put back to 11:00, the time passed would be minus
    // one hour and the bubble would last that much longer. With the earlier of the two, it counts
    // from 11:00.
    start = std::min(start, now);  // the clock may have been put back
    // A bubble at exactly its claim time still runs.
    if (now - start <= settings->m_claimTime) continue;
    bubble->set<TriggerComponent>(TriggerFlags::TimerExpiry);
    bubble->remove<ChargeTimerComponent>();
  }
}

// Only the bubble dies; the items under it live on and are handed to the unlock action. Each one
// with a definition is registered as a purchase.
static void open(Contexts& contexts, GameEntity& bubble, const std::vector<GameEntity*>& items) {
  bubble.set<DeadComponent>();
  auto& action = contexts.playerMove()
                     .entityFactory()
                     .CreateNewActionOrExtendTarget<BonusItemUnlockAction>(bubble)
                     .get<BonusItemUnlockAction>();
  action.blocker = &bubble;
  const auto& board = Injection::Need<IBoardManager>();
  for (GameEntity* item : items) {
    // The items come from the cell, and the bubble itself can be among them.
    if (item == &bubble) continue;
    action.entities.Add(*item);
    const GameEntityDefinition* definition = item->definition();
    if (board.bonusItemManager() && definition) {
      board.bonusItemManager()->RegisterPurchase(*definition);
    }
  }
}

// Everything handed in from the cell dies, whether the bubble was sold or has burst. The item it
// covered is recognised by its BonusItemSpawnerComponent. If there is none, the rest still goes
// on, but without the removal event, which needs that item's price.
static void end(Contexts& contexts, GameEntity& bubble, const std::vector<GameEntity*>& items, bool isSold) {
  GameEntity* covered = nullptr;
  for (GameEntity* item : items) {
    if (item->has<BonusItemSpawnerComponent>()) covered = item;
    item->set<DeadComponent>();
  }
  if (!covered) Log::Error("Could not find item with bonus item spawner under the bubble!");
  auto& action = contexts.playerMove()
                     .entityFactory()
                     .CreateNewActionOrExtendTarget<BonusItemExpiryAction>(bubble)
                     .get<BonusItemExpiryAction>();
  action.replacedEntities.AddRange(items);

  const BonusItemSettings* settings = Injection::Need<IBoardManager>().bubbleSettings();
  TimeSpan remaining;
  if (isSold && settings) {
    const auto* timer = bubble.find<ChargeTimerComponent>();
    // With a claim time of 60 seconds and a timer started 20 seconds ago, 40 remain. Without a
    // timer the whole claim time is reported, and for a bubble that has burst it stays zero.
    remaining = settings->m_claimTime - (timer ? boardNow() - timer->startTime : TimeSpan());
    if (const GameEntityDefinition* price = settings->m_itemToSpawnOnSell.value()) {
      GameEntity& left = contexts.game().CreateEntity(price);
      // What is left after a sale takes the bubble's own cell.
      left.set<GridPositionComponent>(bubble.get<GridPositionComponent>().position);
      action.entities.Add(left);
    }
  } else if (!isSold) {
    const GameEntityDefinition* definition = covered ? covered->definition() : nullptr;
    Log::MessageRelease("Bubble for item " + (definition ? definition->id() : "") + " has expired");
  }
  if (const auto price = covered ? openingPrice(*covered) : std::nullopt) {
    GameEvents::BubbleItemRemoved event;
    event.entity = covered;
    event.cost = price->cost;
    event.cooldown = int32_t(remaining.totalSeconds());
    event.adOffered = covered->has<AdOfferedComponent>();
    event.ctx = isSold ? "deleted" : "expired";
    const AnalyticsEventGroupScope together;
    tellMeta(event);
  }
  // Comes last because the remaining time above is read from this timer.
  bubble.remove<ChargeTimerComponent>();
}

Ref<System> BonusItemRemoveBlockerSystem(Contexts& contexts) {
  return rule(contexts.game(), triggeredBubbles(), [&contexts](GameEntity& bubble) {
    const GameGridNode* node = NodeOf(bubble);
    if (!node) return;
    const TriggerFlags trigger = bubble.get<TriggerComponent>().flag;
    // The order decides if several flags are set: a sale goes before expiry, and expiry before an
    // unlock. The trigger stays on the bubble; it is the DeadComponent that takes it out of
    // triggeredBubbles(). With none of these flags nothing happens.
    if (has(trigger, TriggerFlags::BubbleSold)) {
      end(contexts, bubble, node->GetEntities(), true);
    } else if (has(trigger, TriggerFlags::TimerExpiry)) {
      end(contexts, bubble, node->GetEntities(), false);
    } else if (has(trigger, TriggerFlags::Unlock)) {
      open(contexts, bubble, node->GetEntities());
    }
  });
}

// Null for any other currency and for a first reward that is not a game item. Of a product with
// several, only the first item of the first reward counts.
static const GameEntityDefinition* itemBoughtForGems(const GameEvents::StoreItemPurchased& event) {
  if (!event.cost || event.cost->m_currency != CurrencyId::Gems) return nullptr;
  const auto* items = dynamic_cast<const RewardItemGameEntity*>(event.product->GetFirstReward());
  return items && !items->m_items.empty() ? items->m_items.front()->GetGameEntityDefinition() : nullptr;
}

void BonusItemStorePurchaseSystem::Initialize() {
  hearMeta<GameEvents::StoreItemPurchased>(*this, [](const GameEvents::StoreItemPurchased& event) {
    const GameEntityDefinition* item = itemBoughtForGems(event);
    const auto& board = Injection::Need<IBoardManager>();
    // The same registration as when a bubble is opened, so both kinds of purchase reach the
    // manager alike.
    if (item && board.bonusItemManager()) board.bonusItemManager()->RegisterPurchase(*item);
  });
}

}  // namespace mirrowen

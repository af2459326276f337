/*
 * Works out what a player can do with an item and starts the action that is chosen. GetOffers puts
 * the list together from small functions that each return nothing where their action does not
 * apply. Execute builds the same list afresh and acts only on an offer that it finds there, so a
 * button drawn earlier cannot get round a rule that has changed since. An item in a bubble takes
 * its own path through both. Most results are only ordered here: as an action on the move entity
 * that belongs to the item, or as a trigger flag on its bubble.
 */
#include "board/hud/ItemActions.h"

#include <algorithm>

#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameMatcherCache.h"
#include "board/items/MergePath.h"
#include "board/managers/IBoardManager.h"
#include "board/rules/FollowUtility.h"
#include "board/rules/MergeUtils.h"
#include "board/rules/SpeedupSolver.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BonusItemSettings.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyManager.h"
#include "economy/TimersManager.h"
#include "foundation/Log.h"
#include "meta/ITutorialManager.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "services/Analytics.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {
namespace {

bool mayBeSold(const GameEntity& item, bool isInBubble) {
  if (const auto* condition = item.find<SellConditionComponent>()) {
    // They speak of the selected item. The one that the panel shows may not be it any more.
    if (!item.has<SelectedComponent>()) return false;
    if (!DataConditionalResolver::Instance().ResolveNotEmpty(
            condition->conditions(), ResolveLogic::All, ResolveOptions::OptionalServerTime)) {
      return false;
    }
  }
  // In a bubble only the condition above can forbid the sale; the item needs no SellableComponent
  // there, and a sell block does not count.
  return isInBubble || (item.has<SellableComponent>() && !BlockerSolver::IsSellBlocked(item));
}

// A chest is still closed while it has the timer lock but neither a running charge timer nor an
// inventory. Once either is there, opening it is no longer on offer.
std::optional<ItemOffer> offerOpening(const GameEntity& item) {
  if (!item.has<TimerLockComponent>() || item.has<ChargeTimerComponent>() ||
      item.has<GeneratorInventoryComponent>()) {
    return std::nullopt;
  }
  const auto* generator = item.find<GeneratorComponent>();
  // While another chest is being opened the offer is still returned, marked as not possible, so it
  // can be shown but Execute turns it down. The time stays zero for an item without a generator.
  return ItemOffer{.action = ItemAction::OpenChest,
                   .time = generator ? generator->rechargeTime() : TimeSpan(),
                   .isPossible = !ItemActions::IsOpeningChest()};
}

std::optional<ItemOffer> offerSpeedup(const GameEntity& item) {
  // A lock without a charge timer means that no countdown is running which could be cut short.
  // This also holds for an unlocked chest that has its inventory and is not charging.
  const bool isClosedChest = item.has<TimerLockComponent>() && !item.has<ChargeTimerComponent>();
  if (isClosedChest || BlockerSolver::IsGeneratorBlocked(item)) return std::nullopt;
  // What it makes would go with the event.
  if (!Injection::Need<IBoardManager>().isOpen()) return std::nullopt;
  const auto& solver = Injection::Need<ISpeedupSolver>();
  // No price means no speedup. A price of 0 still makes an offer, which pay() lets through without
  // spending and for which offerAd offers no ad.
  const auto price = solver.GetSpeedUpCostForEntity(item);
  if (!price) return std::nullopt;
  return ItemOffer{.action = ItemAction::Speedup,
                   .currency = price->currency,
                   .price = price->cost,
                   .time = price->interval};
}

std::optional<ItemOffer> offerBurst(const GameEntity& item) {
  const auto price = Injection::Need<ISpeedupSolver>().GetBubbleBurstCostForEntity(item);
  if (!price) return std::nullopt;
  return ItemOffer{.action = ItemAction::BurstBubble, .currency = price->currency, .price = price->cost};
}

RewardedAdType adTypeOf(const GameEntity& item) {
  const IBoardManager& board = Injection::Need<IBoardManager>();
  // A board without a definition counts as the main board.
  const BoardType type = board.definition() ? board.definition()->m_boardType : BoardType::Main;
  return MergeUtils::IsItemInBubble(item)
             ? RewardedAdBoardTypeHelper::GetBubbleRewardedAdTypeFromBoardType(type)
             : RewardedAdBoardTypeHelper::GetGeneratorRewardedAdTypeFromBoardType(type);
}

// The ad stands in for the paid offer of the same item, so it depends on that one: where nothing
// can be bought, or the price is 0, there is no ad either. A speedup for 5 gems, for example, gets
// one only if CanPayWithAd accepts 5 for this type of ad. Items with a timer lock are left out, so
// a chest that is being opened can be sped up by paying only.
std::optional<ItemOffer> offerAd(const GameEntity& item, const std::optional<ItemOffer>& paid) {
  const auto* ads = Injection::Get<AdsManager>();
  if (!ads || !paid || paid->price == 0 || item.has<TimerLockComponent>()) return std::nullopt;
  if (!ads->CanPayWithAd(adTypeOf(item), paid->price)) return std::nullopt;
  return ItemOffer{.action = ItemAction::WatchAd};
}

// This very item, maybe. The first merge is taught again after a look at something else.
bool doesLessonNeedItems() {
  // Without a tutorial manager, or with tutorials turned off, only isLessonOn() decides.
  const auto* lessons = Injection::Get<ITutorialManager>();
  return isLessonOn() ||
         (lessons && lessons->isEnabled() && !lessons->IsTutorialCompleted(CmsId::parse("Game-Intro")));
}

std::optional<ItemOffer> offerSale(const GameEntity& item) {
  // With false, mayBeSold is true only if the item has a SellableComponent, and the get() below
  // relies on that.
  if (!mayBeSold(item, false) || doesLessonNeedItems()) return std::nullopt;
  const auto& sellable = item.get<SellableComponent>();
  // A cost of 0 gives Delete, a cost of 1 gives Sell for 1. Both end up in sell().
  if (sellable.cost() < 1) return ItemOffer{.action = ItemAction::Delete};
  const CurrencyId currency = sellable.currencyId();
  return ItemOffer{.action = ItemAction::Sell,
                   .currency = currency == CurrencyId::None ? CurrencyId::Coins : currency,
                   .price = sellable.cost()};
}

// It leaves its coins on the board.
ItemOffer offerBubbleSale() {
  // The price is read from the reward of the item that the settings spawn after the sale. If any
  // link of that chain is missing the price is 0, but the bubble can still be sold.
  const BonusItemSettings* settings = Injection::Need<IBoardManager>().bubbleSettings();
  const GameEntityDefinition* left = settings ? settings->m_itemToSpawnOnSell.value() : nullptr;
  const auto* reward = left ? left->GetComponentDefinition<RewardComponent::Definition>() : nullptr;
  const auto* coins = reward && reward->m_rewardDefinition
                          ? reward->m_rewardDefinition->GetRewardItemType<RewardItemCoin>()
                          : nullptr;
  return {.action = ItemAction::SellBubble,
          .currency = CurrencyId::Coins,
          .price = coins ? coins->m_rewardAmount : 0};
}

// For what may be changed by the player now.
bool isFree(const GameEntity& item) {
  return item.isEnabled() && !item.has<DeadComponent>() && !item.has<LockedComponent>();
}

// An item and its pending actions are joined by MoveParentComponent, which leads to the move
// entity that carries them. An item without it, or with an empty link, has nothing ordered.
template <class Action>
bool isOrdered(const GameEntity& item) {
  const auto* move = item.find<MoveParentComponent>();
  return move && move->entity && move->entity->has<Action>();
}

// Adds the action to what happens to the item next, once.
template <class Action>
Action& order(GameEntity& item) {
  // Asking twice gives back the action that is already waiting, so the item is not sold or opened
  // twice, and the caller can still set fields on it.
  if (isOrdered<Action>(item)) return item.get<MoveParentComponent>().entity->template get<Action>();
  PlayerMoveFactory& moves = Injection::Need<Contexts>().playerMove().entityFactory();
  Action& action = moves.CreateNewActionOrExtendTarget<Action>(item).template get<Action>();
  action.entity = &item;
  return action;
}

// Asks for more gems where there are not enough.
bool pay(const ItemOffer& offer, const GameEntity& item, NotEnoughGemsContext context) {
  // False means that nothing was spent and the popup is up, so the caller must stop there. The
  // check fills in rest, which is the amount the popup is given.
  CurrencyManager& currencies = Injection::Need<CurrencyManager>();
  float rest = 0;
  if (!currencies.CanAffordToSpendCurrency(offer.currency, float(offer.price), &rest)) {
    NotEnoughGemsPopup::ShowPopup(int32_t(rest), offer.price, context, nullptr, &item);
    return false;
  }
  // An offer at 0 passes without a spending entry; a bubble burst by an ad comes through here that
  // way.
  if (offer.price > 0) currencies.SpendCurrency(offer.currency, float(offer.price), false, {});
  return true;
}

// Used both for a purchase and after an ad. The two differ only in the offer that is passed in and
// in adWatched.
void burstBubble(const ItemOffer& offer, GameEntity& item, bool adWatched = false) {
  GameEntity* bubble = MergeUtils::IsItemInBubble(item);
  if (!bubble) return;
  const auto* trigger = bubble->find<TriggerComponent>();
  const AnalyticsEventGroupScope together;  // with what the payment sets off
  // The flag has to be tested before pay() is called. A bubble that is already set to open would
  // otherwise be charged again on a second tap.
  if ((trigger && has(trigger->flag, TriggerFlags::Unlock)) ||
      !pay(offer, item, NotEnoughGemsContext::Bubble))
    return;

  const TimersManager& timers = Injection::Need<TimersManager>();
  const BonusItemSettings* settings = Injection::Need<IBoardManager>().bubbleSettings();
  const auto* timer = bubble->find<ChargeTimerComponent>();
  GameEvents::BubbleItemPurchased event;
  if (timer && settings) {
    // What is left of the time to claim the bubble: with 60 seconds to claim and a start 45
    // seconds ago, the event gets 15. Without a timer or settings the event keeps its default.
    const TimeSpan left = settings->m_claimTime - (timers.GetServerPreferredNow() - timer->startTime);
    event.cooldown = int32_t(left.totalSeconds());
  }
  bubble->set<TriggerComponent>(TriggerFlags::Unlock);
  // Only gems are reported as spent. The offer made after an ad is in coins, so it sends no such
  // event.
  if (offer.currency == CurrencyId::Gems) tellMeta(GameEvents::GemsSpent{{}, "bskp", offer.price});
  event.entity = &item;
  event.cost = offer.price;
  event.adOffered = item.has<AdOfferedComponent>();
  event.adWatched = adWatched;
  tellMeta(event);
}

// The same subject is given when an ad is offered and when it is shown, so the two can be matched.
// An item without a merge path is described by the source alone.
AdSubject subjectOf(const GameEntity& item) {
  const auto* merging = item.find<MergeLevelComponent>();
  if (!merging || !merging->path) return {.source = "infoPanel"};
  return {"infoPanel", merging->path->id(), merging->level};
}

// The player may have selected something else by the time that the ad ends.
void watchAd(GameEntity& item) {
  // The item is held weakly because it may be gone when the ad ends. If it still exists, it must
  // also be enabled and not dead, as the board may have changed in the meantime.
  const auto onEnd = [watched = Weak(&item)](RewardedAdEndState end) {
    if (end != RewardedAdEndState::RewardGiven || !watched) return;
    if (!watched->isEnabled() || watched->has<DeadComponent>()) return;
    tellMeta(GameEvents::GameAdWatchedSuccess{{}, watched.get()});
    if (MergeUtils::IsItemInBubble(*watched)) {
      // The ad was the payment, so this offer is made by hand with the default price of 0 instead
      // of being taken from GetOffers.
      burstBubble(
          ItemOffer{.action = ItemAction::BurstBubble, .currency = CurrencyId::Coins}, *watched, true);
    } else {
      // If a skip is already waiting, order() returns that one and it gets marked, so there is
      // still only one skip.
      order<TimerSkipAction>(*watched).adWatched = true;
    }
  };
  Injection::Get<AdsManager>()->ShowAd(adTypeOf(item), onEnd, subjectOf(item));
}

// Serves Sell, Delete and SellBubble alike; whether the item is in a bubble decides which way it
// goes.
void sell(GameEntity& item) {
  if (GameEntity* bubble = MergeUtils::IsItemInBubble(item)) {
    // One that has been paid for is about to open.
    if (!bubble->has<TriggerComponent>()) bubble->set<TriggerComponent>(TriggerFlags::BubbleSold);
  } else if (isFree(item) && item.has<SellableComponent>() && !item.has<PlaceholderComponent>()) {
    order<SellBoardItemAction>(item);
  }
}

}  // namespace

void ItemActions::NoteAdOffer(GameEntity& item) {
  // burstBubble reads this mark later to report whether an ad had been on offer.
  item.set<AdOfferedComponent>();
  Injection::Get<AdsManager>()->NoteOffer(adTypeOf(item), subjectOf(item));
}

// A timer lock together with a charge timer marks a chest whose countdown runs. The whole board is
// searched, so the answer is not about one particular item.
bool ItemActions::IsOpeningChest() {
  const std::vector<GameEntity*> items = Injection::Need<Contexts>().game().GetEntities();
  return std::ranges::any_of(items, [](const GameEntity* item) {
    return item->has<TimerLockComponent>() && item->has<ChargeTimerComponent>();
  });
}

std::vector<ItemOffer> ItemActions::GetOffers(const GameEntity& item) {
  std::vector<ItemOffer> offers;
  const auto add = [&](const std::optional<ItemOffer>& offer) {
    if (offer) offers.push_back(*offer);
  };
  // Nothing below applies inside a bubble: the item cannot be opened, sped up or sold by itself
  // until it is out.
  if (MergeUtils::IsItemInBubble(item)) {
    const auto burst = offerBurst(item);
    add(burst);
    add(offerAd(item, burst));
    if (mayBeSold(item, true)) offers.push_back(offerBubbleSale());
    return offers;
  }
  add(offerOpening(item));
  const auto speedup = offerSpeedup(item);
  add(speedup);
  add(offerAd(item, speedup));
  add(offerSale(item));
  return offers;
}

// The offers are worked out again, so price and conditions are those of this moment and not those
// of the moment when the button was drawn.
void ItemActions::Execute(ItemAction action, GameEntity& item) {
  const std::vector<ItemOffer> offers = GetOffers(item);
  const auto offer = std::ranges::find_if(offers, [&](const auto& o) { return o.action == action; });
  if (offer == offers.end() || !offer->isPossible) return;
  switch (action) {
    case ItemAction::OpenChest:
      if (isFree(item)) order<ChestStartOpeningAction>(item);
      break;
    case ItemAction::Speedup:
      // The waiting skip is looked for before paying. In the other order a second tap would cost
      // gems and add nothing, since order() would return the same action.
      if (isFree(item) && !isOrdered<TimerSkipAction>(item) &&
          pay(*offer, item, NotEnoughGemsContext::Generator)) {
        order<TimerSkipAction>(item);
      }
      break;
    case ItemAction::WatchAd:
      if (isFree(item)) watchAd(item);
      break;
    case ItemAction::BurstBubble:
      // No purchase is started here when an ad has been shown, because the end of that ad may
      // burst the bubble by itself.
      if (const auto* ads = Injection::Get<AdsManager>(); ads && ads->HasAdShown()) {
        Log::MessageRelease("Attempting to open bubble whilst a bubble ad is loading.");
      } else if (isFree(item)) {
        burstBubble(*offer, item);
      }
      break;
    default:
      // Sell, SellBubble and Delete all come here.
      sell(item);
  }
}

}  // namespace mirrowen

/*
 * Grants rewards by finding the first registered kind that matches each item and letting it change
 * the player's state. Items that can't be taken now go to a waiting list in the save, and
 * GiveWaitingRewards() tries them again. ApplyReward() does the granting, sends the events and
 * saves; ApplyRewardWithRewardUIQueue() wraps it and queues the visuals beforehand. One failing
 * reward doesn't stop the others.
 */
#include "economy/RewardsManager.h"

#include <algorithm>
#include <cmath>

#include "content/data/conditions/StatConfig.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/GoodCauseRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/framework/VeskJson.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "economy/RewardEvents.h"
#include "economy/RewardItemExtensions.h"
#include "economy/TimersManager.h"
#include "engine/Console.h"
#include "engine/Math.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/IRewardPresenter.h"
#include "save/SupportCase.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {

// None means that the item is no currency.
static CurrencyId currencyOf(const RewardItem& item) {
  const auto* currency = dynamic_cast<const IRewardItemCurrency*>(&item);
  return currency ? currency->Currency() : CurrencyId::None;
}

// An id of None would end up as coins, because GetCurrency() reads it so.
static CurrencyStat* statToGive(CurrencyId currency) {
  CurrencyStat* stat = Injection::Need<CurrencyManager>().GetCurrency(currency);
  if (!stat)
    Log::Error("The player can't be given " + CurrencyName::InCode(currency) +
               ": there is no such currency.");
  return stat;
}

static void grantCurrency(IRewardItemCurrency& reward, const ApplyRewardData&, WalletEventData& wallet) {
  const int32_t amount = dynamic_cast<const RewardItem&>(reward).m_rewardAmount;
  if (CurrencyStat* stat = statToGive(reward.Currency())) {
    if (auto* timers = Injection::Get<TimersManager>()) timers->Refill();
    // Whether a gift may go past the maximum is up to the currency's config.
    stat->AddToValue(float(amount), stat->config().m_canOverflow.GetInContext());
    wallet.Add(CurrencyName::FromEnum(reward.Currency()), amount);
  }
}

// The jar takes no more than fits.
static void grantTips(RewardItemTipJarPoint& reward, const ApplyRewardData&, WalletEventData& wallet) {
  CurrencyStat* stat = statToGive(CurrencyId::TipJarPoints);
  if (!stat) return;
  Log::MessageRelease("[RewardsManager] Awarding " + std::to_string(reward.m_rewardAmount) +
                      " tip jar points");
  int32_t amount = reward.m_rewardAmount;
  if (stat->config().m_hasMax.GetInContext()) {
    // Both sides are cut to whole points: with a maximum of 100 and 97.6 in the jar there is room
    // for 3, so a reward of 5 gives 3. A jar that is overfull gives 0, not a negative amount.
    const float space = std::trunc(stat->config().m_maxValue.GetInContext()) - std::trunc(stat->GetValue());
    amount = std::min(amount, std::max(roundToInt(space), 0));
  }
  stat->AddToValue(float(amount), false);
  // The wallet records what really went in, and nothing at all when the jar was full.
  if (amount > 0) wallet.Add(CurrencyName::FromEnum(CurrencyId::TipJarPoints), amount);
}

// The order matters, since findKind() takes the first match: tip jar points must come before the
// general currency kind, which would add them without the limit to what fits.
RewardsManager::RewardsManager() {
  AddKind<RewardItemTipJarPoint>(nullptr, grantTips);
  AddKind<IRewardItemCurrency>(nullptr, grantCurrency);
}

const RewardsManager::Kind* RewardsManager::findKind(const RewardItem& item) const {
  for (const Ref<Kind>& kind : m_kinds) {
    if (kind->matches(item)) return kind.get();
  }
  return nullptr;
}

// These are shown, played or only noted.
static bool grantsNothing(const RewardItem& item) {
  const RecordType& type = item.recordType();
  for (const RecordType* shown : {&RewardItemFood::Record,
                                  &RewardItemTimer::Record,
                                  &RewardMapArea::Record,
                                  &RewardItemCutscene::Record,
                                  &RewardItemSupportCurrencySpentAdjustment::Record,
                                  &AbstractGoodCauseRewardItem::Record}) {
    if (type.isA(*shown)) return true;
  }
  return false;
}

bool RewardsManager::Knows(const RewardItem& item) const { return findKind(item) || grantsNothing(item); }

// Only a kind can refuse. A null item, or one that no kind matches, passes, so it never ends up
// among the waiting rewards.
bool RewardsManager::canApply(const Ref<RewardItem>& item, const ApplyRewardData& data) const {
  const Kind* kind = item ? findKind(*item) : nullptr;
  return !kind || kind->canGrant(*item, data);
}

// Judges each item against the state as it is now; ApplyReward() asks again for each one, because
// earlier items may use up the room.
bool RewardsManager::CanApply(const ApplyRewardData& data) const {
  return std::ranges::all_of(data.rewardItems, [&](const auto& item) { return canApply(item, data); });
}

// What support gave by hand can be looked up later.
static void tellSupport(const RewardItem& item, EventDispatcher& bus) {
  GameEvents::SupportCase event;
  event.name = "gir";
  event.currencyId = currencyOf(item);
  event.amount = item.m_rewardAmount;
  const std::vector<std::string>* ids = nullptr;
  // For items that name ids, the event carries them joined into one text; for others the name
  // stays as it was.
  if (const auto* items = dynamic_cast<const RewardItemSupportGameEntity*>(&item)) ids = &items->m_entityIds;
  if (const auto* items = dynamic_cast<const RewardItemSupportShopItem*>(&item)) ids = &items->m_itemIds;
  if (ids) event.itemName = MoravelStringUtil::ToEnumeratedString(*ids, true);
  bus.Dispatch(event);
}

bool RewardsManager::ApplyReward(const ApplyRewardData& grant) {
  if (grant.rewardItems.empty()) return true;
  const ApplyRewardData data = grant;  // listeners may end whoever granted it
  Rewards waiting;
  // Held for the whole grant, since a listener may end whoever owns them. Either may be null, and
  // then its events are not sent.
  const Ref<EventDispatcher> bus(metaBus());
  const Ref<EventDispatcher> shellBus(Injection::Get<EventDispatcher>());
  GameEvents::RewardsClaimed claimed{{}, data.context, data.reason, data.rewardId, data.rewardInstanceId, {}};

  // An error in one reward, or in somebody who hears of it, takes none of the others from the player.
  const bool isFromSupport =
      data.context == RewardContext::CustomerSupport() || data.rewardSource == RewardSource::CustomerSupport;
  // Items that are only shown, played or noted are in neither count, so they can't make a grant
  // fail or succeed.
  size_t tried = 0, given = 0;
  for (const Ref<RewardItem>& item : data.rewardItems) {
    // Skipped without an event, and not kept for later.
    if (!item || item->recordType().isA(RewardItemGenericAsset::Record)) continue;
    // Nobody can take it now: one before it may have been all that there is room for.
    if (!canApply(item, data)) {
      Log::MessageRelease("[RewardsManager] Waits in the save: " + VeskJson::Write(*item));
      waiting.push_back(item);
      continue;
    }
    const Kind* kind = findKind(*item);
    const bool isGift = kind || !grantsNothing(*item);
    tried += isGift;
    Console::guard([&] {
      if (kind) {
        kind->grant(*item, data, claimed.wallet);
      } else if (isGift) {
        Log::Error("Nobody can give a " + std::string(item->recordType().name) + " yet.");
      }
      // Comes after the grant, so an error there leaves the item uncounted, but before the event,
      // so an error in a listener doesn't.
      given += isGift;
      if (bus) bus->Dispatch(RewardAppliedEvent{{}, item, data.context, data.rewardId, data.rewardSource});
    });
    // A grant without an id is reported under its first currency. Only the claimed event gets this
    // id; the events for single rewards keep the empty one.
    const CurrencyId currency = currencyOf(*item);
    if (claimed.rewardId.empty() && currency != CurrencyId::None)
      claimed.rewardId = CurrencyName::InCode(currency);
    if (shellBus && isFromSupport) tellSupport(*item, *shellBus);
  }

  // Fails only when every real gift failed: one success out of three is still true. On failure the
  // waiting items are not put in the save, so the caller still has them to deal with. If all items
  // wait, nothing was tried and the grant succeeds.
  if (tried > 0 && given == 0) return false;
  if (shellBus && data.reason != RewardReasonCollectionFeature::CollectionPrestige())
    Console::guard([&] { shellBus->Dispatch(claimed); });
  PlayerModel& player = Injection::Need<PlayerModel>();
  // Stored before the model is told of its change, so that granted and waiting rewards are saved
  // together.
  player.pendingMetaRewardsModel.AddWaitingRewards(waiting);
  player.RegisterChange();
  player.ModelChanged();
  return true;
}

// Nothing here plays the flight: the caller gets it and must do so, as GiveWaitingRewards() does.
// The flight is null without a presenter, with nothing to show, or after a failed grant.
GivenRewards RewardsManager::ApplyRewardWithRewardUIQueue(const ApplyRewardData& data,
                                                          const std::vector<SceneObject*>& sources,
                                                          FlySourceType flySourceType,
                                                          const Rewards& others) {
  GivenRewards given;
  Rewards shown = data.rewardItems;
  // What must wait is not shown as arriving.
  std::erase_if(shown, [&](const auto& item) { return !canApply(item, data); });
  // These are shown ahead of the grant's own rewards, but this call doesn't give them.
  shown.insert(shown.begin(), others.begin(), others.end());
  // First, so that the counters hold still until the rewards arrive.
  auto* presenter = Injection::Get<IRewardPresenter>();
  if (presenter && !shown.empty()) given.flight = presenter->QueueRewards(shown, sources, flySourceType);
  given.isGiven = ApplyReward(data);
  // Takes the queued visuals back and clears the pointer, so that the caller can't play a dropped
  // flight.
  if (!given.isGiven && given.flight) presenter->Drop(std::exchange(given.flight, nullptr));
  return given;
}

void RewardsManager::GiveWaitingRewards() {
  PendingMetaRewardModel& waiting = Injection::Need<PlayerModel>().pendingMetaRewardsModel;
  const ApplyRewardData due(RewardItemExtensions::ResolveRewardReferences(waiting.waitingRewards()),
                            RewardContext::Gift());
  // Leaves the save untouched when nothing can be given yet, which includes an empty list.
  if (std::ranges::none_of(due.rewardItems, [&](const auto& item) { return canApply(item, due); })) return;
  // The list is emptied before the grant, because ApplyReward() adds what still can't be taken
  // back to it; otherwise those items would be there twice.
  const Rewards before = waiting.TakeWaitingRewards();
  const GivenRewards given = ApplyRewardWithRewardUIQueue(due, {}, FlySourceType::Core);
  // A failed grant returned before it stored anything, so the whole list goes back, in the form it
  // had before it was resolved.
  if (!given.isGiven) waiting.AddWaitingRewards(before);
  if (given.flight) Injection::Need<IRewardPresenter>().Play(given.flight);
}

}  // namespace mirrowen

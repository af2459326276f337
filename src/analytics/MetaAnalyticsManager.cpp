/*
 * Subscribes to the game's events when the meta game starts and turns them into analytics events,
 * counters in the player's traits and breadcrumbs for crash reports. Initialize wires everything
 * once; after that each handler runs on its own when the bus or a manager calls it. Most handlers
 * keep no state and go through the small helpers below, which look up the player's traits or the
 * crash reporter anew on each call. Only the wallet part remembers something between events: the
 * last coin balance, the task already reported as payable, and whether running out of energy may
 * be reported. Those are seeded from the wallet before its handlers are added.
 */
#include "analytics/MetaAnalyticsManager.h"

#include <algorithm>
#include <cmath>

#include "analytics/CustomerOrderAnalytics.h"
#include "board/BoardEvents.h"
#include "board/GameEvents.h"
#include "board/grid/GridEvents.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/orders/GameplayOrder.h"
#include "board/orders/OrderEvents.h"
#include "economy/CurrencyEvents.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "economy/RewardEvents.h"
#include "engine/SceneObject.h"
#include "meta/accounts/AccountEvents.h"
#include "meta/chat/ChatState.h"
#include "meta/cutscenes/CutsceneEvents.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryEvents.h"
#include "save/player/PlayerModel.h"
#include "services/AnalyticsEvents.h"
#include "services/PlayerTraitKeys.h"
#include "services/ServiceManager.h"
#include "services/SessionTracker.h"
#include "ui/framework/MoravelBackButtonController.h"

namespace mirrowen {
namespace {

PlayerTraits& traits() { return Injection::Need<PlayerModel>().segmentation.traits; }
void count(const char* trait, int32_t by = 1) { traits().AddInt(trait, by); }
// Stores the day as a number counted from the installation, copied from the DaysSinceInstall
// trait, so it is as fresh as the last PlayerSegmentsManager::UpdateSegmentation. That method
// later subtracts it: gems spent on day 10 give 3 days since spending on day 13.
void setToday(const char* trait) {
  traits().SetInt(trait, traits().GetInt(PlayerTraitKeys::DaysSinceInstall), true);
}

// `currency` as analytics call it.
void trackSpent(const std::string& currency, int32_t amount, const std::string& context, int32_t gained = 0) {
  // `amount` is passed as a positive number and booked as a loss: 50 gems become -50 in the wallet
  // diff. `gained` is what the player got for it, and stays 0 except for bought energy.
  CurrencySpentEvent event{context, gained, {}};
  event.walletDiff.Add(currency, -amount);
  track(std::move(event));
}

void setBreadcrumb(const char* key, const std::string& value) {
  Injection::Need<ServiceManager>().aggregates.crashReporting.SetBreadcrumb(key, value);
}

void tellProgression() {
  const ProgressionValues at = Injection::Need<ProgressionManager>().GetProgressionValues();
  // Level 5, day 2 and task 7 read "l:5, g:2,t:7".
  setBreadcrumb("Progression",
                "l:" + std::to_string(at.level) + ", g:" + std::to_string(at.gameDay) +
                    ",t:" + std::to_string(at.task));
}

// Once, however often the meta game is built anew meanwhile.
void countSession() {
  // Static, so it outlives this manager: when the meta game is rebuilt within the same session,
  // the id is equal and nothing is counted. The exchange remembers the new id in the same step as
  // the comparison.
  static std::string counted;
  const std::string& session = Injection::Need<SessionTracker>().sessionId();
  if (std::exchange(counted, session) != session) traits().IncrementInt(PlayerTraitKeys::SessionNumber);
}

// Chats of the story have the day in their name.
bool isOptional(const std::string& chatId) {
  const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
  // Looks for a capital D with three digits right after it: "MeetD012" belongs to the story,
  // "MeetD12" is optional. Writing i + 3 < size, not size - 3, keeps the unsigned size from
  // wrapping round for names shorter than that, which count as optional.
  for (size_t i = 0; i + 3 < chatId.size(); ++i) {
    if (chatId[i] == 'D' && std::all_of(&chatId[i + 1], &chatId[i + 4], isDigit)) return false;
  }
  return true;
}

const char* nameOf(IdentityProviderType provider) {
  return provider == IdentityProviderType::SocialNetwork             ? "FB"
         : provider == IdentityProviderType::SignInWithPhonePlatform ? "SiwA"
                                                                     : "NA";
}

bool isEnergy(CurrencyId currency) {
  return currency == CurrencyId::Energy || currency == CurrencyId::ArcadeEnergy ||
         currency == CurrencyId::ToyshopEnergy;
}

}  // namespace

void MetaAnalyticsManager::Initialize() {
  // The session that already runs has to be counted here, since the listener below hears only of
  // later ones. Should both see the same session, its id keeps it from counting twice.
  countSession();
  Injection::Need<SessionTracker>().onSessionStarted.add(*this, [](const auto&) { countSession(); });
  listenToStory();
  listenToCustomers();
  listenToWallet();
  listenForReports();

  EventDispatcher& bus = Injection::Need<EventDispatcher>();
  bus.Add<GridHandlerActivatedEvent>(*this, [](const auto& opened) {
    // Set before the check, so that crash reports name the right module even for boards that are
    // kept out of analytics. Those boards send no event and don't raise the session count either.
    setBreadcrumb("ModuleName", "Gameplay");
    if (opened.disableAnalytics) return;
    track(CoreOpenedEvent{}, opened.handler->boardManager()->boardId().id);
    count(PlayerTraitKeys::CoreSessionCount);
  });
  bus.Add<GridHandlerDeactivatedEvent>(*this, [](const auto& closed) {
    setBreadcrumb("ModuleName", "Meta");
    if (!closed.disableAnalytics) track(CoreClosedEvent{}, closed.handler->boardManager()->boardId().id);
  });
  // Sent with the id of the board that the player leaves; the new one travels inside the event.
  // Without a new board there is no switch to tell.
  bus.Add<GameEvents::SwitchCore>(*this, [](const auto& boards) {
    if (boards.newBoard)
      track(CoreSwitchedEvent{boards.newBoard->trackingId()}, boards.previousBoard->boardId().id);
  });
  bus.Add<IdentityLinkageChangedEvent>(*this, [](const auto& account) {
    track(IdentityLinkageEvent{nameOf(account.providerType),
                               account.isSigningIn,
                               account.previousUserId,
                               account.currentUserId,
                               account.providerId});
  });
  // Looked up once, here: without a controller at this moment, uses of the back button are not
  // tracked by this manager.
  if (auto* back = MoravelBackButtonController::Current()) {
    back->onBackButtonUsed.add(*this,
                               [](Component& target) { track(UiBackButtonUsedEvent{target.object().name}); });
  }
}

// What the game was busy with when something went wrong.
void MetaAnalyticsManager::listenForReports() {
  EventDispatcher& bus = Injection::Need<EventDispatcher>();
  bus.Add<OrderActivatedEvent>(
      *this, [](const auto& added) { setBreadcrumb("AddActiveOrder", added.order->orderId); });
  bus.Add<OrderCompletedEvent>(
      *this, [](const auto& completed) { setBreadcrumb("CompleteOrder", completed.order->orderId); });
}

void MetaAnalyticsManager::listenToStory() {
  EventDispatcher& bus = Injection::Need<EventDispatcher>();
  bus.Add<GameEvents::LevelUp>(*this, [](const auto& reached) {
    track(LevelUpEvent{reached.newLevel});
    traits().SetInt(PlayerTraitKeys::Level, reached.newLevel, true);
    // An exact match, so that the levels after it don't complete the tutorial again.
    if (reached.newLevel == 3) track(GameTutorialCompleteEvent{});
  });
  bus.Add<GameEvents::GameDayCompleted>(
      *this, [](const auto& completed) { track(GameDayCompletedEvent{completed.gameDay}); });
  bus.Add<ChatCompletedEvent>(*this, [](const auto& chat) {
    track(ConversationCompleteEvent{chat.chatId, chat.seconds, chat.skipped, isOptional(chat.chatId)});
    count(PlayerTraitKeys::TotalTimeInCutscenes, chat.seconds);
    count(PlayerTraitKeys::TotalCutscenesWatched);
  });
  bus.Add<CutsceneSkippedEvent>(*this, [](const auto&) { count(PlayerTraitKeys::TotalSkips); });
  bus.Add<UpgradeChoiceMadeEvent>(*this, [](const auto& choice) {
    track(UpgradeChoiceEvent{choice.id, choice.textOfChoice, choice.isRedecoration, choice.context});
  });
  // onChange reports only later changes, so the starting point is written at once.
  tellProgression();
  Injection::Need<ProgressionManager>().onChange.add(*this, [](auto&, auto*) { tellProgression(); });
}

void MetaAnalyticsManager::listenToCustomers() {
  EventDispatcher& bus = Injection::Need<EventDispatcher>();
  bus.Add<OrderActivatedEvent>(*this, [](const auto& event) { track(describeOrder(*event.order, "strt")); });
  bus.Add<CustomerOrderUpdated>(*this, [](const CustomerOrderUpdated& event) {
    const GameplayOrder& order = *event.order;
    // Counted apart from the state sent below: an order that is both completed and timed out still
    // counts as served, although its event says "expired".
    if (order.isCompleted()) count(PlayerTraitKeys::TotalCustomersServed);
    const auto* timed = dynamic_cast<const TimedProceduralGameplayOrder*>(&order);
    // The first match wins, so the order of the checks matters: running out of time outranks
    // completion, and completion outranks being ready. Orders that aren't timed fail the cast and
    // can't be "expired". An update that fits none of these repeats "strt", the state sent on
    // activation.
    track(describeOrder(order,
                        timed && timed->timedOut() ? "expired"
                        : order.isCompleted()      ? "cmpt"
                        : order.isOrderReady()     ? "rdy"
                                                   : "strt"));
  });
}

// ---- What the player earns and spends

void MetaAnalyticsManager::listenToWallet() {
  const auto& wallet = Injection::Need<CurrencyManager>();
  // The starting balance is the baseline for onCoinsChanged; with 0 in its place, the first change
  // would count the whole balance as earned.
  m_lastKnownCoins = int32_t(wallet.GetCurrency(CurrencyId::Coins)->GetValue());
  // A player who starts with no energy has not just run out of it, so nothing is sent until there
  // was some.
  m_canRaiseOutOfEnergyEvent = wallet.GetCurrency(CurrencyId::Energy)->GetValue() > 0;

  EventDispatcher& bus = Injection::Need<EventDispatcher>();
  bus.Add<CurrencyChangedEvent>(*this, [this](const auto& changed) { onCurrencyChanged(changed); });
  bus.Add<GameEvents::RewardsClaimed>(*this, [](const auto& claimed) {
    track(RewardClaimedEvent{claimed.context.value,
                             claimed.reason.value,
                             claimed.rewardId,
                             claimed.rewardInstanceId,
                             claimed.wallet});
  });
  bus.Add<GameCurrencySpentEvent>(*this, [](const auto& spent) {
    // Untracked spending leaves the day of the last gem purchase alone, too.
    if (!spent.isTracked) return;
    trackSpent(CurrencyName::FromEnum(spent.currencyId), int32_t(spent.amount), spent.context);
    if (spent.currencyId == CurrencyId::Gems) setToday(PlayerTraitKeys::DayOfLastSpendingGems);
  });
  bus.Add<GameEvents::GemsSpent>(*this, [](const auto& spent) {
    trackSpent(CurrencyName::FromEnum(CurrencyId::Gems), spent.cost, spent.context);
    setToday(PlayerTraitKeys::DayOfLastSpendingGems);
    // These two counters go up by one for each purchase, whatever it cost.
    if (spent.context == "bskp") count(PlayerTraitKeys::GemsSpentOnBubbles);
    if (spent.context == "gskp") count(PlayerTraitKeys::GemsSpentOnGeneratorSkips);
  });
  bus.Add<CoinsSpentEvent>(*this, [](const auto& spent) {
    trackSpent(CurrencyName::FromEnum(CurrencyId::Coins), spent.cost, spent.context);
    // Each payment in coins counts as one completed task.
    count(PlayerTraitKeys::TotalTasksCompleted);
    setToday(PlayerTraitKeys::DayOfLastSpendingCoins);
  });
  // The backend has always known this one by the currency's name in the game.
  bus.Add<BoughtEnergyEvent>(*this, [](const auto& bought) {
    const CurrencyAmount& cost = *bought.cost;
    // The context joins what was bought and what it was paid with, with a dash between them, and
    // the energy received goes along as the gain.
    trackSpent(CurrencyName::InCode(cost.m_currency),
               cost.m_amount,
               CurrencyName::FromEnum(bought.energyType) + "-" + CurrencyName::FromEnum(cost.m_currency),
               bought.amount);
    if (cost.m_currency == CurrencyId::Gems) setToday(PlayerTraitKeys::DayOfLastSpendingGems);
    count(PlayerTraitKeys::EnergyPurchased);
    // Energy that cost nothing is counted as purchased above, but not here. This, too, counts
    // purchases and not the amount paid.
    if (cost.m_amount > 0) count(PlayerTraitKeys::GemsSpentOnEnergy);
  });
  bus.Add<GameEvents::SlotPurchased>(*this, [](const auto& bought) {
    track(SlotPurchasedEvent{bought.slotIndex, bought.cost, CurrencyName::FromEnum(bought.id)});
    count(PlayerTraitKeys::GemsSpentOnStorage);
  });
}

void MetaAnalyticsManager::onCurrencyChanged(const CurrencyChangedEvent& changed) {
  // While coins fly to their counter, only what is shown changes.
  const auto* shown = dynamic_cast<const StatValueWithOffset*>(changed.stat);
  // Leaves before any trait or baseline is touched, so a change of the display alone is not taken
  // for earnings or spending.
  if (shown && shown->WasOffsetSet()) return;
  if (changed.currencyId == CurrencyId::Gems) {
    // The trait holds whole gems, 12.7 as 12, while the event carries both balances unrounded.
    traits().SetInt(PlayerTraitKeys::Gems, int32_t(std::floor(changed.newValue)), true);
    track(GemBalanceChangedEvent{changed.newValue, changed.oldValue});
  } else if (changed.currencyId == CurrencyId::Coins) {
    onCoinsChanged(int32_t(std::floor(changed.newValue)));
  } else if (isEnergy(changed.currencyId)) {
    const bool isEmpty = changed.newValue <= 0;
    // Going from 5 to 0 sends the event and a further change at 0 doesn't; a change to 3 arms it
    // again. The flag must be updated after this check, or it would be cleared before it is read.
    if (isEmpty && m_canRaiseOutOfEnergyEvent)
      track(OutOfEnergyEvent{CurrencyName::FromEnum(changed.currencyId)});
    m_canRaiseOutOfEnergyEvent = !isEmpty;
  }
}

// Tells once for each task of the story that it can be paid.
void MetaAnalyticsManager::onCoinsChanged(int32_t coins) {
  traits().SetInt(PlayerTraitKeys::Coins, coins, true);
  // The baseline moves with losses as well, before the early return. From 100 down to 40 nothing
  // is earned; from there up to 70 it is 30.
  const int32_t earned = coins - std::exchange(m_lastKnownCoins, coins);
  if (earned <= 0) return;
  count(PlayerTraitKeys::TotalCoinsEarned, earned);
  const AbstractStoryProgressionNode* task =
      Injection::Need<ProgressionManager>().storyProgressionPath()->path().currentNode();
  // Reached only after a gain. A task that was told already is left out, so with a cost of 100,
  // going from 80 to 120 sends the event and going on to 150 doesn't.
  if (!task || task->isEndOfPath() || task->pathIndex == m_taskIndexWhenLastRequiredCoinsReached) return;
  if (coins < task->coinCost()) return;
  // Remembered only once the cost is covered, so that a gain which falls short leaves the task
  // open for the next one.
  m_taskIndexWhenLastRequiredCoinsReached = task->pathIndex;
  track(RequiredCoinsReachedEvent{coins});
}

}  // namespace mirrowen

/*
 * Prices the skipping of a generator's wait and the opening of a bubble, and carries out a skip
 * once a move asks for it. Both solvers read the item's timer components and turn the time that is
 * left into a price, by the timer table or by the generator's own range. A tutorial's free
 * purchase overrides the price with 0, while an empty optional means that there is nothing to
 * sell. The system at the end reports the skip first and fills the generator afterwards, because
 * the report asks the solver for a price that depends on the running timers.
 */
#include "board/rules/SpeedupSolver.h"

#include <algorithm>
#include <cmath>

#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/hud/ItemActions.h"
#include "board/rules/GeneratorSolver.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/TimerCosts.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "engine/entities/EntityRule.h"
#include "meta/ITutorialManager.h"
#include "services/Analytics.h"

namespace mirrowen {
namespace {

const TimerCostDefinition* timerCosts() {
  const GameplayDatabase* content = CMS::gameplay();
  return content && content->m_gameplaySettings ? content->m_gameplaySettings->m_generatorTimerCost.value()
                                                : nullptr;
}

// Without a tutorial manager nothing is free.
bool isSkipFree() {
  const auto* tutorials = Injection::Get<ITutorialManager>();
  return tutorials && tutorials->IsFreePurchase(TutorialFreePurchaseId::TimerSkip);
}

// Turns a price below 1 or without a currency into none, so a missing cost table ends as "can't be
// hurried" and not as a gift. Free skips must therefore be returned without passing through here.
std::optional<SkipPrice> payable(const SkipPrice& price) {
  return price.cost >= 1 && price.currency != CurrencyId::None ? std::optional(price) : std::nullopt;
}

// Without a table the result has cost 0 and no currency, which payable() rejects and bufferShare()
// counts as nothing.
SkipPrice priceOfTime(TimeSpan remaining) {
  const TimerCostDefinition* costs = timerCosts();
  return costs ? SkipPrice{costs->m_currencyId, costs->GetCost(remaining), remaining} : SkipPrice();
}

// The part of a buffer's recharge that the next full charge will need.
int32_t bufferShare(const GameEntity& item) {
  // The caller has made sure of the GeneratorComponent. With a charge of 10, 5 items in reserve, a
  // capacity of 20 and a price of 30 for the buffer's remaining time, the share is 5 / 20 * 30 =
  // 7.5, rounded down to 7. A reserve that covers the charge adds nothing, and the capacity check
  // keeps the division from zero.
  const auto* buffer = item.find<GeneratorBuffer>();
  const auto* reserve = item.find<GeneratorBufferInventoryComponent>();
  const int32_t charge = item.get<GeneratorComponent>().inventoryCapacity();
  if (!buffer || !reserve || reserve->bufferItems >= charge || buffer->capacity() < 1) return 0;
  const auto* timer = item.find<BufferChargeTimerComponent>();
  // A buffer whose timer isn't running counts with its whole recharge time.
  const TimeSpan remaining = buffer->rechargeTime() - (timer ? timer->timeSinceStart : TimeSpan());
  return int32_t(std::floor(float(charge - reserve->bufferItems) / float(buffer->capacity()) *
                            float(priceOfTime(remaining).cost)));
}

}  // namespace

std::optional<SkipPrice> SpeedupSolver::GetSpeedUpCostForEntity(const GameEntity& item) const {
  const auto* generator = item.find<GeneratorComponent>();
  if (!generator || item.has<GeneratorInventoryComponent>()) return std::nullopt;
  // The charge timer goes first. The buffer's timer is priced by itself only when no charge timer
  // is there, the same choice that GeneratorSpeedupSystem makes when it fills.
  if (const auto* timer = item.find<ChargeTimerComponent>()) {
    SkipPrice price = priceOfTime(generator->rechargeTime() - timer->timeSinceStart);
    if (isSkipFree()) return SkipPrice{price.currency, 0, price.interval};
    price.cost += bufferShare(item);
    return payable(price);
  }
  const auto* buffer = item.find<GeneratorBuffer>();
  const auto* timer = item.find<BufferChargeTimerComponent>();
  return buffer && timer ? payable(priceOfTime(buffer->rechargeTime() - timer->timeSinceStart))
                         : std::nullopt;
}

std::optional<SkipPrice> SpeedupSolver2::GetSpeedUpCostForEntity(const GameEntity& item) const {
  const auto* generator = item.find<GeneratorComponent>();
  const auto* timer = item.find<ChargeTimerComponent>();
  // A buffer timer alone gets no price here, unlike in the base class.
  if (!generator || !timer || item.has<GeneratorInventoryComponent>()) return std::nullopt;
  if (isSkipFree()) return SkipPrice();
  const TimeSpan whole = generator->rechargeTime();
  const TimeSpan remaining = whole - timer->timeSinceStart;
  const int32_t minimum = generator->minimumRechargeCost(), maximum = generator->maximumRechargeCost();
  // Without a usable price range or recharge time the table decides. The check on the whole time
  // also guards the division below.
  if (maximum < 1 || minimum < 1 || whole <= TimeSpan()) return payable(priceOfTime(remaining));
  const double left = double(remaining.ticks()) / double(whole.ticks());
  // The price runs in a straight line from the maximum at the start to the minimum at the end. For
  // 5 to 25 gems with half of the time left it is 5 + 0.5 * 20 = 15. The cast drops fractions of
  // the part above the minimum.
  return payable({CurrencyId::Gems, minimum + int32_t(left * (maximum - minimum)), remaining});
}

std::optional<SkipPrice> SpeedupSolver::GetBubbleBurstCostForEntity(const GameEntity& item) const {
  // The gift is given before the spawner is looked at, so it doesn't depend on an opening cost.
  if (isSkipFree()) return SkipPrice{CurrencyId::Coins, 0, TimeSpan()};
  const auto* spawner = item.find<BonusItemSpawnerComponent>();
  const CurrencyAmount* cost = spawner ? spawner->openingCost() : nullptr;
  return cost ? payable({cost->m_currency, cost->m_amount, TimeSpan()}) : std::nullopt;
}

// Before the timers go: their rest is what was paid for.
static void tellOfSkip(GameEntity& generator, bool skipsBuffer, bool adWatched) {
  const AnalyticsEventGroupScope together;
  // The event carries the full recharge time of what is skipped, not the time that was left.
  const TimeSpan time = skipsBuffer && generator.has<GeneratorBuffer>()
                            ? generator.get<GeneratorBuffer>().rechargeTime()
                            : generator.get<GeneratorComponent>().rechargeTime();
  GameEvents::GeneratorCooldown cooldown;
  cooldown.id = generator.definitionId();
  cooldown.timeInSeconds = int32_t(time.totalSeconds());
  if (adWatched) {
    cooldown.context = "adwa";
    cooldown.adOffered = 1;
    cooldown.adWatched = true;
    tellMeta(cooldown);
    // An ad has no price, so neither a cost nor spent gems are reported.
    return;
  }
  const auto price = Injection::Need<ISpeedupSolver>().GetSpeedUpCostForEntity(generator);
  if (!price) return;
  cooldown.context = "gem";
  cooldown.cost = price->cost;
  cooldown.adOffered =
      int32_t(std::ranges::count(ItemActions::GetOffers(generator), ItemAction::WatchAd, &ItemOffer::action));
  tellMeta(cooldown);
  // A gift from SpeedupSolver2 has no currency and so ends here, as does a price in coins.
  if (price->currency != CurrencyId::Gems) return;
  const bool isChest = generator.has<TimerLockComponent>();
  if (isChest) tellMeta(GameEvents::ChestOpened{{}, &generator});
  tellMeta(GameEvents::GemsSpent{{}, isChest ? "cskp" : "gskp", price->cost});
}

Ref<System> GeneratorSpeedupSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<TimerSkipAction>().NoneOf<CompletedComponent>();
  return rule(contexts.playerMove(), fits, [](PlayerMoveEntity& move) {
    const auto& skip = move.get<TimerSkipAction>();
    GameEntity* generator = skip.entity.get();
    if (!generator || !generator->has<GeneratorComponent>()) return;
    // Must be settled before anything is filled, since it rests on which timers the generator has
    // now.
    const bool skipsBuffer =
        !generator->has<ChargeTimerComponent>() && generator->has<BufferChargeTimerComponent>();
    tellOfSkip(*generator, skipsBuffer, skip.adWatched);
    auto& solver = Injection::Need<IGeneratorSolver>();
    if (skipsBuffer) {
      solver.FillInventoryAndBuffer(*generator);
    } else {
      solver.FillInventory(*generator, true);
    }
  });
}

}  // namespace mirrowen

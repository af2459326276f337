/*
 * Fills the free slots of a board in one pass and makes the order for a called customer on
 * request. Evaluate first ends the pauses that are over, then tries written and made-up orders
 * slot by slot, as the mode of the player's level allows. If no untimed made-up order stands after
 * that, it tries the additional slot and may cut one pause short. A pass does nothing without a
 * board or while orders are retained. CreateCallACustomerOrder doesn't depend on the pass and uses
 * a slot of its own.
 */
#include "board/orders/OrderSolver.h"

#include <algorithm>

#include "board/RandomNumberGenerators.h"
#include "board/managers/CallACustomerManager.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/IBoardOwner.h"
#include "board/orders/GeneratorMergePathOrderSolver.h"
#include "board/orders/LegacyOrdersManager.h"
#include "content/data/orders/CallACustomerSettings.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/orders/OrderSlots.h"
#include "content/data/orders/PlayerLevels.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

void OrderSolver::Evaluate() {
  if (!m_orderManager.boardManager() || m_orderManager.HasRetainedOrders()) return;
  // Before the slots are filled, so that a slot whose pause has just run out can get a customer in
  // this same pass.
  endCooldowns();
  const PlayerLevelProceduralOrderMode mode = m_orderManager.GetCurrentProceduralOrdersMode();
  for (GameplayOrderSlot* slot : m_orderManager.GetAvailableSlots()) {
    // With Enabled, written orders are skipped; with Disabled, made-up ones are. In a mode that is
    // neither, a made-up order comes where no written one was brought.
    if (mode != PlayerLevelProceduralOrderMode::Enabled && HandlePredefinedOrders(m_orderManager, *slot))
      continue;
    if (mode != PlayerLevelProceduralOrderMode::Disabled) bringProceduralOrder(*slot);
  }
  // Read after the loop, so that customers who came in this pass count too.
  const auto orders = m_orderManager.GetCurrentActiveOrders();
  const auto isTimed = [](const auto& order) {
    return dynamic_cast<const TimedProceduralGameplayOrder*>(order.get()) != nullptr;
  };
  // Timed orders pass the cast to ProceduralGameplayOrder as well, so they have to be ruled out by
  // name.
  const auto isMadeUp = [&](const auto& order) {
    return dynamic_cast<const ProceduralGameplayOrder*>(order.get()) && !isTimed(order);
  };
  if (mode != PlayerLevelProceduralOrderMode::Disabled && std::ranges::none_of(orders, isMadeUp)) {
    // Who can't wait for ever comes besides, but keeps the pauses as they are.
    GenericOrderSlot* additional = m_orderManager.additionalPredefinedSlot();
    if (additional && additional->IsAvailable()) HandlePredefinedOrders(m_orderManager, *additional);
    if (std::ranges::none_of(orders, isTimed)) letOneOff();
  }
  m_orderManager.EvaluateSubModels();
}

bool OrderSolver::bringProceduralOrder(GameplayOrderSlot& slot) {
  // Available slots include pausing ones, so the pause has to be checked here.
  if (slot.isCoolingDown()) return false;
  // The slot needs a definition of exactly this kind or one derived from it: a cast to a reference
  // throws for another type.
  const auto items = ProceduralOrderSolver(*m_orderManager.boardManager())
                         .FindProceduralOrder(
                             dynamic_cast<const CustomerProceduralOrderSlotDefinition&>(*slot.definition()));
  return !items.empty() &&
         m_orderManager.AddActiveOrder(
             make<ProceduralGameplayOrder>(items, m_orderManager.dataProvider()->GetDefaultRewardCurrency()),
             slot);
}

void OrderSolver::endCooldowns() {
  const auto& timers = Injection::Need<TimersManager>();
  for (GameplayOrderSlot* slot : m_orderManager.GetAvailableSlots()) {
    // The end of a pause is measured against the time that TimersManager prefers, not the device
    // clock read directly.
    if (slot->isCoolingDown() && slot->cooldown->isOver(timers.GetServerPreferredNow())) {
      slot->cooldown->Stop();
      m_orderManager.RegisterChange();
    }
  }
}

// Stops one pause among those with the lowest m_skipCooldownPriority, chosen by chance. With
// priorities 2, 1, 3, 1 the list holds the 2, is cleared for the first 1, passes over the 3 and
// ends with both 1s. Evaluate's loop over the slots has already run, so it is a later pass that
// fills the slot.
void OrderSolver::letOneOff() {
  std::vector<GameplayOrderCooldown*> cooldowns;
  const auto priority = [](const auto* cooldown) { return cooldown->definition->m_skipCooldownPriority; };
  for (const GameplayOrderSlot* slot : m_orderManager.GetAvailableSlots()) {
    if (!slot->isCoolingDown()) continue;
    GameplayOrderCooldown* cooldown = slot->cooldown.get();
    // The collected pauses share one priority, so comparing with the first is enough.
    if (!cooldowns.empty() && priority(cooldown) > priority(cooldowns.front())) continue;
    if (!cooldowns.empty() && priority(cooldown) < priority(cooldowns.front())) cooldowns.clear();
    cooldowns.push_back(cooldown);
  }
  if (cooldowns.empty()) return;
  auto& random = Injection::Need<RandomNumberGenerators>();
  cooldowns[size_t(random.gameplay.GetInt(int32_t(cooldowns.size())))]->Stop();
  m_orderManager.RegisterChange();
}

bool OrderSolver::CreateCallACustomerOrder() {
  CallACustomerOrderSlot* slot = m_orderManager.callACustomerSlot();
  IBoardManager* board = m_orderManager.boardManager();
  if (!slot || slot->hasOpenOrder() || !board) return false;
  const CallACustomerManager* calls = board->callACustomerManager();
  GeneratorMergePathOrderSolver solver(*board);
  // The solver is told which merge path was used last, or null where the board has no manager for
  // calls.
  const auto items =
      solver.FindProceduralOrder(*slot->timedDefinition, calls ? calls->GetLastUsedMergePath() : nullptr);
  const CurrencyId currency = m_orderManager.dataProvider()->GetDefaultRewardCurrency();
  if (!items.empty()) {
    Log::Message(solver.trace());
    return m_orderManager.AddActiveOrder(make<ProceduralGameplayOrder>(items, currency), *slot);
  }
  const auto* settings = dynamic_cast<const LegacyOrderSettings*>(m_orderManager.settings());
  // Reached when no items were found. The fallback brings its own coin reward, while a generated
  // order is made without one being passed.
  CustomerOrderDefinition* fallback = settings->m_callACustomer.value()->m_fallbackOrder.value();
  if (!fallback || fallback->GetEntities().empty()) return false;
  Log::MessageRelease(
      "Could not generate a Call A Customer, using a fallback order. Message is here to check how commonly "
      "this occurs in LIVE");
  return m_orderManager.AddActiveOrder(
      make<ProceduralGameplayOrder>(fallback->GetEntities(), currency, fallback->m_coinReward), *slot);
}

}  // namespace mirrowen

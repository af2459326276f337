/*
 * Builds the slots of a board from its order settings and tells which there are and which can take
 * a new order. Procedural slots with the same definition share one cooldown, so orders served at
 * different slots count together towards one pause, which then holds for all of them. A board may
 * also have a slot for predefined orders and one for a called customer, both kept apart from the
 * procedural list.
 */
#include "board/orders/LegacyOrdersManager.h"

#include "board/orders/OrderSolver.h"
#include "content/data/orders/CallACustomerSettings.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/orders/OrderSlots.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

LegacyOrdersManager::LegacyOrdersManager() : m_orderSolver(make<OrderSolver>(*this)) {}
LegacyOrdersManager::~LegacyOrdersManager() = default;

AbstractOrderSolver& LegacyOrdersManager::solver() const { return *m_orderSolver; }

void LegacyOrdersManager::OnInitialize() {
  if (const auto* orderSettings = dynamic_cast<const LegacyOrderSettings*>(settings())) {
    // Keyed by definition and needed only while slots are built; afterwards the slots keep the
    // shared cooldowns alive.
    std::map<std::string, Ref<GameplayOrderCooldown>> cooldowns;
    for (const Ref<ProceduralSlotMappingItem>& entry : orderSettings->m_slotDefinitions) {
      if (!entry) continue;
      CustomerOrderSlotDefinition* row = entry->m_slotDefinition.value();
      auto* definition = dynamic_cast<CustomerProceduralOrderSlotDefinition*>(row);
      if (!definition) {
        // The position is worked out from the entry's address in the vector, so the loop variable
        // must stay a reference.
        Log::Error("Unrecognized slot " + std::to_string(&entry - orderSettings->m_slotDefinitions.data()) +
                   " " + entry->m_slotId +
                   " definition type=" + std::string(row ? row->recordType().name : "none") +
                   " id=" + entry->m_slotDefinition.rowId());
        continue;
      }
      // Ids must be unique, as saved orders are matched to slots by them; the first entry wins.
      if (GetSlotById(entry->m_slotId)) {
        Log::Error("Order slot with id " + entry->m_slotId + " already exists, skipping.");
        continue;
      }
      const auto slot = make<GameplayOrderSlot>(entry->m_slotId, definition);
      if (definition->m_cooldown) {
        Ref<GameplayOrderCooldown>& cooldown = cooldowns[definition->id()];
        if (!cooldown) cooldown = make<GameplayOrderCooldown>(definition->id(), definition->m_cooldown.get());
        slot->cooldown = cooldown;
      }
      // The order of the list matters: GetAvailableSlots sets the limit against a slot's position
      // in it.
      m_orderSlotsProcedural.push_back(slot);
    }
    if (orderSettings->m_additionalPredefinedSlot) {
      m_additionalPredefinedSlot = make<GenericOrderSlot>(PREDEFINED_SLOT_NAME);
    }
    const CallACustomerSettings* bell = orderSettings->m_callACustomer.value();
    if (bell && bell->m_slot.value())
      m_callACustomerSlot = make<CallACustomerOrderSlot>(*bell->m_slot.value());
  } else {
    Log::Error("LEGACY ORDER MANAGER IS NOT USING LEGACY ORDER SETTINGS");
  }
  // Runs with the wrong kind of settings too, then without any slots made here. Otherwise they are
  // all in place by now.
  AbstractOrdersManager::OnInitialize();
}

std::vector<GameplayOrderSlot*> LegacyOrdersManager::ownSlots() const {
  std::vector<GameplayOrderSlot*> slots;
  for (const Ref<GameplayOrderSlot>& slot : m_orderSlotsProcedural) slots.push_back(slot.get());
  if (m_additionalPredefinedSlot) slots.push_back(m_additionalPredefinedSlot.get());
  if (m_callACustomerSlot) slots.push_back(m_callACustomerSlot.get());
  return slots;
}

// The limit cuts off the list by position and doesn't count free slots. With a limit of 2 and
// slots A, B and C, an open order in A leaves only B, and C isn't offered. A negative limit means
// none, and is tested before the cast to an unsigned type.
std::vector<GameplayOrderSlot*> LegacyOrdersManager::GetAvailableSlots() const {
  const int32_t limit = GetCurrentActiveOrderLimit();
  std::vector<GameplayOrderSlot*> slots;
  for (size_t i = 0; i < m_orderSlotsProcedural.size() && (limit < 0 || i < size_t(limit)); ++i) {
    if (!m_orderSlotsProcedural[i]->hasOpenOrder()) slots.push_back(m_orderSlotsProcedural[i].get());
  }
  return slots;
}

// The order must still point to its slot. Orders from content don't count, nor do those completed
// during a pause. With a trigger of 3, the third made-up order starts the pause; the count stays
// until Stop clears it. If the cooldown's settings are gone, the first order starts it.
void LegacyOrdersManager::onCompleted(GameplayOrder& order) {
  GameplayOrderCooldown* cooldown = order.orderSlot->cooldown.get();
  if (!cooldown || cooldown->IsRunning() || !dynamic_cast<const ProceduralGameplayOrder*>(&order)) return;
  ++cooldown->itemsCompleted;
  const auto& timers = Injection::Need<TimersManager>();
  if (!cooldown->definition || cooldown->itemsCompleted >= cooldown->definition->m_itemCountTrigger) {
    cooldown->Start(timers.GetServerPreferredNow());
  }
}

AbstractOrdersManager::OrderOrigin LegacyOrdersManager::originOf(const GameplayOrder& order) const {
  return {order.orderSlot->id(), "none"};
}

// Empty for a slot without a procedural definition, such as the additional predefined one, which
// has no definition at all.
std::optional<OrderSlotDifficulty> LegacyOrdersManager::difficultyOf(const GameplayOrderSlot& slot) const {
  const auto* definition = dynamic_cast<const CustomerProceduralOrderSlotDefinition*>(slot.definition());
  return definition ? std::optional(definition->m_orderSlotDifficulty) : std::nullopt;
}

}  // namespace mirrowen

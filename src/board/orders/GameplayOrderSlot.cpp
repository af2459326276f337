/*
 * Gives a customer's place at a board its order, and its pause a length and a save record. A slot
 * holds its order strongly, while the order only points back weakly. The pause stores just a
 * start, a count and a flag; whether it is over is worked out from the clock and the length in
 * content.
 */
#include "board/orders/GameplayOrderSlot.h"

#include "board/rules/GeneratorSolver.h"
#include "content/data/orders/OrderSlots.h"
#include "content/data/orders/PlayerLevels.h"
#include "foundation/Injection.h"
#include "meta/IProgressionManager.h"
#include "save/records/board/OrderSaveRecords.h"
#include "state/progression/ProgressionNode.h"

namespace mirrowen {

GameplayOrderCooldown::GameplayOrderCooldown(std::string id, OrderCooldownSettings* definition)
    : id(std::move(id)), definition(definition) {}

TimeSpan GameplayOrderCooldown::length() const { return definition ? definition->m_cooldown : TimeSpan(); }

Ref<GameplayOrderCooldownDto> GameplayOrderCooldown::ToDto() const {
  const auto dto = make<GameplayOrderCooldownDto>();
  dto->m_cooldownId = id;
  dto->m_itemsCompleted = itemsCompleted;
  dto->m_cooldownStartTime = startTime;
  dto->m_isRunning = m_isRunning;
  return dto;
}

// The record's id isn't read, so the caller must already have matched the record to this cooldown.
void GameplayOrderCooldown::FromDto(const GameplayOrderCooldownDto& dto) {
  itemsCompleted = dto.m_itemsCompleted;
  startTime = savedBoardTime(dto.m_cooldownStartTime);
  m_isRunning = dto.m_isRunning;
}

GameplayOrderSlot::GameplayOrderSlot(std::string id, CustomerOrderSlotDefinition* definition)
    : m_id(std::move(id)), m_definition(definition) {}

void GameplayOrderSlot::setOrder(Ref<GameplayOrder> order) {
  m_order = std::move(order);
  // Null empties the slot. A replaced order keeps its old pointer to this slot for as long as
  // others hold it.
  if (m_order) m_order->orderSlot = this;
}

GameplayTimedProceduralOrderSlot::GameplayTimedProceduralOrderSlot(
    std::string id, CustomerTimedProceduralOrderSlotDefinition& definition)
    : GameplayOrderSlot(std::move(id), &definition), timedDefinition(&definition) {}

// Asked afresh at each call, so a change of player level counts at once. An open order in the slot
// doesn't matter here, unlike in GenericOrderSlot.
bool GameplayTimedProceduralOrderSlot::IsAvailable() const {
  const ProgressionNode* node = Injection::Need<IProgressionManager>().currentPlayerLevel();
  const auto* level = node ? dynamic_cast<const PlayerLevelDefinition*>(node->definition.get()) : nullptr;
  return isEnabled && level && level->m_proceduralOrders != PlayerLevelProceduralOrderMode::Disabled;
}

}  // namespace mirrowen

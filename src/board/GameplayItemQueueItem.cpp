/*
 * Holds the saved items of one queue entry and moves them to and from its save record. Both
 * directions copy the list of references, not the items behind them.
 */
#include "board/GameplayItemQueueItem.h"

#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "save/records/board/BoardPartSaveRecords.h"

namespace mirrowen {

void GameEntityGameplayItemQueueItem::setGameEntityDto(std::vector<Ref<GameEntityDto>> items) {
  // Without this, a list of nothing but nulls would count as valid, since IsValid only asks
  // whether the list is empty.
  std::erase(items, nullptr);
  m_gameEntityDto = std::move(items);
}

void GameEntityGameplayItemQueueItem::FromDto(const GameplayItemQueueDto* dto) {
  // The cast gives null for a missing record as well as for another kind, so one check covers
  // both.
  const auto* saved = dynamic_cast<const GameplayGameEntityItemQueueDto*>(dto);
  if (!saved) return;
  m_guid = saved->m_guid;
  m_gameEntityDto = saved->m_entities;
}

Ref<GameplayItemQueueDto> GameEntityGameplayItemQueueItem::ToDto() const {
  const auto dto = make<GameplayGameEntityItemQueueDto>();
  dto->m_guid = m_guid;
  dto->m_entities = m_gameEntityDto;
  return dto;
}

bool GameEntityGameplayItemQueueItem::ContainsGameEntity(const GameEntityDefinition& definition) const {
  return std::ranges::any_of(m_gameEntityDto, [&](const Ref<GameEntityDto>& item) {
    // Items that content no longer has match nothing.
    const GameEntityDefinition* found = GameEntityDtoUtil::FindGameEntityDefinition(item.get());
    return found && (found->id() == definition.id() || found->guid() == definition.guid());
  });
}

}  // namespace mirrowen

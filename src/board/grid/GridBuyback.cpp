/*
 * Holds at most one sold item as a saved record, together with the price paid for it. Changes go
 * through keep, which sets both before it raises onChanged, so a listener finds a matching pair.
 */
#include "board/grid/GridBuyback.h"

#include "board/GameEntityDtoUtil.h"
#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "foundation/Log.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {

void GridBuyback::Add(const GameEntity& item, Ref<CurrencyAmount> paid) {
  if (!item.has<SellableComponent>() || item.has<PlaceholderComponent>()) {
    Log::Error("Try to put a not sellable entity or placeholder in to the GridBuyback storage. " +
               item.definitionId());
    keep(nullptr, nullptr);
  } else {
    keep(GameEntityDtoUtil::CreateGameEntityDto(item), std::move(paid));
  }
}

GameEntityDto* GridBuyback::Peek() const { return m_entityDto.get(); }

void GridBuyback::Remove(const GameEntityDto& item) {
  // Compares addresses, so an equal copy of the record clears nothing.
  if (m_entityDto == &item) Clear();
}

void GridBuyback::Clear() {
  // An empty slot stays silent here, whereas a refused Add raises onChanged even if nothing was
  // held.
  if (m_entityDto) keep(nullptr, nullptr);
}

void GridBuyback::keep(Ref<GameEntityDto> item, Ref<CurrencyAmount> paid) {
  m_entityDto = std::move(item);
  m_paid = std::move(paid);
  onChanged.raise(*this);
}

}  // namespace mirrowen

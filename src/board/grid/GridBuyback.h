#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;
class GameEntityDto;

// The item that was sold last. The player can have it back for what was paid, until he does something else.
class GridBuyback final : public Object {
 public:
  Event<GridBuyback&> onChanged;

  // In place of the one before. What can't be sold is an error, and leaves nothing to buy back.
  void Add(const GameEntity& item, Ref<CurrencyAmount> paid);
  // Only the very record that is kept here.
  void Remove(const GameEntityDto& item);
  void Clear();

  GameEntityDto* Peek() const;
  CurrencyAmount* paid() const { return m_paid.get(); }

 private:
  void keep(Ref<GameEntityDto> item, Ref<CurrencyAmount> paid);

  Ref<GameEntityDto> m_entityDto;
  Ref<CurrencyAmount> m_paid;
};

}  // namespace mirrowen

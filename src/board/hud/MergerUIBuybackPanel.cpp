/*
 * Offers the item in the buyback slot to the player again. SetItem takes the item and the price
 * from the slot and chooses between a button with the price and an undo button. Both lead to
 * TryBuyback, which creates an AttemptBuybackBoardItemAction; the panel itself moves neither item
 * nor currency.
 */
#include "board/hud/MergerUIBuybackPanel.h"

#include "board/GameEntityDtoUtil.h"
#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GridBuyback.h"
#include "board/hud/ItemDescription.h"
#include "board/moves/PlayerMoveFactory.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/hud/RewardImageDisplay.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {

COMPONENT_TYPE(MergerUIBuybackPanel,
               Component,
               (m_name, m_labelSold, m_labelRemoved, m_buttonBuyBackContent, m_buttonUndo, m_imageDisplay))

void MergerUIBuybackPanel::onCreated() {
  // The price content sits on the same object as its button; a template may lack either button.
  Button* buy = m_buttonBuyBackContent ? m_buttonBuyBackContent->object().find<Button>() : nullptr;
  for (Button* button : {buy, m_buttonUndo.get()}) {
    if (button) button->clicked.add(*this, [this] { TryBuyback(); });
  }
}

void MergerUIBuybackPanel::SetItem(const GridBuyback& slot) {
  // Compares the object, not its contents. An empty slot ends here as well while the panel holds
  // nothing.
  if (m_entityDto == slot.Peek()) return;
  m_entityDto = Ref(slot.Peek());
  const GameEntityDefinition* item = GameEntityDtoUtil::FindGameEntityDefinition(m_entityDto.get());
  // A price of 10 gives the sold label and the price button; 0 or no price gives the removed label
  // and the undo button.
  const bool wasSold = slot.paid() && slot.paid()->m_amount > 0;
  setActive(m_labelSold, wasSold);
  setActive(m_labelRemoved, !wasSold);
  if (m_buttonUndo) m_buttonUndo->object().setActive(!wasSold);
  if (m_buttonBuyBackContent) {
    m_buttonBuyBackContent->object().setActive(wasSold);
    if (wasSold) m_buttonBuyBackContent->SetValue(*slot.paid());
  }
  if (!item) return;
  if (m_name) m_name->m_text = ItemDescription::NameOf(*item);
  if (m_imageDisplay) m_imageDisplay->SetGameEntity(*item);
}

void MergerUIBuybackPanel::TryBuyback() {
  Contexts& contexts = Injection::Need<Contexts>();
  if (!m_entityDto) return;
  auto& attempt = contexts.playerMove()
                      .entityFactory()
                      .CreateAction<AttemptBuybackBoardItemAction>(nullptr)
                      .get<AttemptBuybackBoardItemAction>();
  attempt.entityDto = m_entityDto;
  attempt.entityDefinition = GameEntityDtoUtil::FindGameEntityDefinition(m_entityDto.get());
}

}  // namespace mirrowen

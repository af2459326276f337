/*
 * Marks one wanted item with a colour, a tick and a storage sign, and opens its details on a tap.
 * Initialise has to come before SetBackground, which reads the colours that LoadColours has
 * stored.
 */
#include "board/hud/MergerUIGoalTargetItem.h"

#include "board/grid/IGridHandler.h"
#include "board/hud/ItemDetailsPopup.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/IBoardManager.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Panel.h"
#include "foundation/Injection.h"

namespace mirrowen {

COMPONENT_TYPE(MergerUIGoalTargetItem, Component, (m_backgroundImage, m_tick, m_storageCanvas), (OnItemClick))

static constexpr Color s_partialOrder{0.26f, 0.53f, 0.06f, 1};
static constexpr Color s_readyOrder{0.62f, 0.94f, 0.38f, 1};

void MergerUIGoalTargetItem::Initialise(GameEntityDefinition& item) {
  LoadColours();
  m_itemDefinition = &item;
}

void MergerUIGoalTargetItem::LoadColours() {
  const IBoardManager* board = Injection::Need<IGridHandler>().boardManager();
  const BoardDefinition* definition = board ? board->definition() : nullptr;
  // A board without a definition or without highlight settings gets the two greens above.
  const TileHighlightSettings* own = definition ? definition->m_highlightSettings.get() : nullptr;
  m_partialColor = own ? own->m_partialOrderHighlightColor : s_partialOrder;
  m_readyColor = own ? own->m_readyOrderHighlightColor : s_readyOrder;
}

void MergerUIGoalTargetItem::SetBackground(ItemStatus status, bool inStorage) {
  // Any status but these two makes the background transparent and takes the tick away. The storage
  // sign follows inStorage alone, whatever the status.
  const bool isThere = status == ItemStatus::ReadyOrder || status == ItemStatus::PartialOrder;
  if (m_backgroundImage) {
    m_backgroundImage->m_color = status == ItemStatus::ReadyOrder ? m_readyColor
                                 : isThere                        ? m_partialColor
                                                                  : Color{1, 1, 1, 0};
  }
  setActive(m_tick, isThere);
  if (m_storageCanvas) m_storageCanvas->m_alpha = inStorage ? 1 : 0;
}

void MergerUIGoalTargetItem::OnItemClick() {
  const auto* row = object().findAbove<MergerUIGoalsController>();
  // For a second after a customer in the row was invoked, a tap on an item opens nothing, so a
  // quick second tap doesn't bring up the popup. An item that stands outside such a row has no
  // such pause.
  if (row && row->HasJustServed()) return;
  if (m_itemDefinition) ItemDetailsPopup::ShowPopup(*m_itemDefinition);
}

}  // namespace mirrowen

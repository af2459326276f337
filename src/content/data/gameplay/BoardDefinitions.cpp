/*
 * Binds the fields of a board's data to their numbers and decides which item ids a board takes.
 * The decision rests on a regular expression from the data. It is compiled at the first question
 * and kept with the text it came from, so later calls compare two strings instead of compiling
 * again.
 */
#include "content/data/gameplay/BoardDefinitions.h"

#include <stdexcept>

#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/BonusItemSettings.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/framework/Fields.h"
#include "engine/Regex.h"
#include "foundation/Log.h"

namespace mirrowen {

// Here table items number their fields from 1 and plain items from 0. The order of a list is free
// of the numbers: in BoardDefinition 17 stands between 1 and 11.
MIRROWEN_FIELDS(BoardLayoutDefinition, FIELD(1, m_items).of(LevelLayoutItemInheritance))
MIRROWEN_FIELDS(BoardDefinitionCustomers, FIELD(0, m_availableCustomers), FIELD(1, m_timedCustomers))

MIRROWEN_FIELDS(TileHighlightSettings,
                FIELD(0, m_partialOrderHighlightColor),
                FIELD(1, m_readyOrderHighlightColor),
                FIELD(2, m_lockedItemHighlightColor))

MIRROWEN_FIELDS(BoardDefinition,
                FIELD(8, m_defaultRewardCurrency),
                FIELD(1, m_layout),
                FIELD(17, m_boardType),
                FIELD(11, m_deeplinks),
                FIELD(2, m_gamplayScreen),
                FIELD(3, m_gameplayScreenBackground),
                FIELD(4, m_defaultEntityWrapper),
                FIELD(7, m_orderSettings),
                FIELD(10, m_customers),
                FIELD(6, m_inventoryDefinition),
                FIELD(9, m_bonusItemSettings),
                FIELD(12, m_highlightSettings),
                FIELD(13, m_musicClip),
                FIELD(14, m_enableBoardStuckCheck),
                FIELD(16, m_gameEntityFilter))

bool BoardDefinition::AcceptsItem(std::string_view itemId) const {
  // A filter of nothing but blanks counts as none and lets in every id.
  if (m_gameEntityFilter.find_first_not_of(" \t\r\n") == std::string::npos) return true;
  // When the filter changes from A to B, the texts differ once and B is compiled; the next call
  // finds them equal.
  if (m_compiledFilter != m_gameEntityFilter) {
    // Kept before the compiling, so that a filter that fails is tried and logged once and not
    // again for each item.
    m_compiledFilter = m_gameEntityFilter;
    // Without this the old expression would stay in use when the new one fails.
    m_filter.reset();
    try {
      m_filter = make<Regex>(m_gameEntityFilter);
    } catch (const std::invalid_argument& fault) {
      Log::Error("Board " + m_Id + " accepts no items: its filter is not valid, " + fault.what());
    }
  }
  // Null after a failed compile, and then the board takes no item.
  return m_filter && m_filter->matches(itemId);
}

}  // namespace mirrowen

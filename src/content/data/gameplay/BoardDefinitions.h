#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class AbstractOrderSettings;
class BonusItemSettings;
class CoreBackgroundDefinition;
class CoreCustomerDefinition;
class DeeplinkDefinition;
class InventoryDefinition;
class LevelLayoutItem;

// Which energy a board uses, and which places for ads it has.
enum class BoardType : int32_t {
  Main = 0,
  Toyshop = 1,
  Arcade = 2,
};

// The items on a new board, each on its own cell.
class BoardLayoutDefinition : public VeskTableItem {
 public:
  std::vector<Ref<LevelLayoutItem>> m_items;
  MIRROWEN_RECORD(BoardLayoutDefinition, VeskTableItem)
};

class BoardDefinitionCustomers : public VeskItem {
 public:
  std::vector<VeskItemReference<CoreCustomerDefinition>> m_availableCustomers;
  std::vector<VeskItemReference<CoreCustomerDefinition>> m_timedCustomers;
  MIRROWEN_RECORD(BoardDefinitionCustomers, VeskItem)
};

class TileHighlightSettings : public VeskItem {
 public:
  Color m_partialOrderHighlightColor;
  Color m_readyOrderHighlightColor;
  Color m_lockedItemHighlightColor;
  MIRROWEN_RECORD(TileHighlightSettings, VeskItem)
};

// A merge board: the main one, or that of a live event. Saves name it by id.
class BoardDefinition : public VeskTableItem {
 public:
  // Whether items of that id belong on the board, by its filter.
  bool AcceptsItem(std::string_view itemId) const;

  CurrencyId m_defaultRewardCurrency = CurrencyId::None;  // what orders pay in
  VeskItemReference<BoardLayoutDefinition> m_layout;
  BoardType m_boardType = BoardType::Main;
  std::vector<VeskItemReference<DeeplinkDefinition>> m_deeplinks;
  Ref<VeskAssetReferenceWrapper> m_gamplayScreen;
  VeskItemReference<CoreBackgroundDefinition> m_gameplayScreenBackground;
  Ref<VeskAssetReferenceWrapper> m_defaultEntityWrapper;  // read by nothing
  VeskItemReference<AbstractOrderSettings> m_orderSettings;
  Ref<BoardDefinitionCustomers> m_customers;
  VeskItemReference<InventoryDefinition> m_inventoryDefinition;
  VeskItemReference<BonusItemSettings> m_bonusItemSettings;
  Ref<TileHighlightSettings> m_highlightSettings;
  Ref<VeskAssetReferenceWrapper> m_musicClip;
  bool m_enableBoardStuckCheck = false;  // opens a half-buried cell for a player who has no move left
  std::string m_gameEntityFilter;        // a regular expression that ids of accepted items match
  MIRROWEN_RECORD(BoardDefinition, VeskTableItem)

 private:
  mutable std::string m_compiledFilter;
  mutable Ref<Regex> m_filter;  // null when the filter is no regular expression
};

}  // namespace mirrowen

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

class BoardDefinitionCustomers;
class BoardLayoutDefinition;
class TileHighlightSettings;

enum class BoardType : int32_t {};  // DRAFT

class BoardDefinition : public VeskTableItem {
 public:
  VeskItemReference<BoardLayoutDefinition> m_layout;
  Ref<VeskAssetReferenceWrapper> m_gamplayScreen;
  VeskItemReference<CoreBackgroundDefinition> m_gameplayScreenBackground;
  Ref<VeskAssetReferenceWrapper> m_defaultEntityWrapper;
  VeskItemReference<InventoryDefinition> m_inventoryDefinition;
  VeskItemReference<AbstractOrderSettings> m_orderSettings;
  CurrencyId m_defaultRewardCurrency = {};
  VeskItemReference<BonusItemSettings> m_bonusItemSettings;
  Ref<BoardDefinitionCustomers> m_customers;
  std::vector<VeskItemReference<DeeplinkDefinition>> m_deeplinks;
  Ref<TileHighlightSettings> m_highlightSettings;
  Ref<VeskAssetReferenceWrapper> m_musicClip;
  bool m_enableBoardStuckCheck = false;
  std::string m_gameEntityFilter;
  BoardType m_boardType = {};
  MIRROWEN_RECORD(BoardDefinition, VeskTableItem)
};

class BoardDefinitionCustomers : public VeskItem {
 public:
  std::vector<VeskItemReference<CoreCustomerDefinition>> m_availableCustomers;
  std::vector<VeskItemReference<CoreCustomerDefinition>> m_timedCustomers;
  MIRROWEN_RECORD(BoardDefinitionCustomers, VeskItem)
};

class TileHighlightSettings : public VeskItem {
 public:
  Color m_partialOrderHighlightColor;  // DRAFT absent: (0, 0, 0, 0)
  Color m_readyOrderHighlightColor;  // DRAFT absent: (0, 0, 0, 0)
  Color m_lockedItemHighlightColor;  // DRAFT absent: (0, 0, 0, 0)
  MIRROWEN_RECORD(TileHighlightSettings, VeskItem)
};

class BoardLayoutDefinition : public VeskTableItem {
 public:
  int32_t m_items = 0;  // DRAFT vector of union values of the layout-item union
  MIRROWEN_RECORD(BoardLayoutDefinition, VeskTableItem)
};

}  // namespace mirrowen

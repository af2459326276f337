/*
 * Describes a player's products and purchases as a tree: the top record refers to catalogs, a
 * catalog to product states, and a product state holds its purchase times. Catalogs of live events
 * are wrapped together with the id of their event. Shuffle lists stand beside the catalogs and
 * name their items by string, without a reference to a product state.
 */
#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

class BankCatalogDto;
class BankProductStateDto;
class LiveOpBankCatalogDto;
class ProductShuffleListDto;

// The store of saves before version 0.32, read once to carry its history over.
class PurchasesModelDto : public VeskItem {
 public:
  std::vector<std::string> m_uniquePurchaseProductIds;
  std::vector<std::string> m_completedOneTimeSaleProductIds;
  Ref<BankCatalogDto> m_catalogDefaultItems;
  Ref<BankCatalogDto> m_catalogTriggeredOffers;
  Ref<BankCatalogDto> m_catalogDailyOffers;
  Ref<BankCatalogDto> m_catalogBoardItems;
  Ref<BankCatalogDto> m_catalogDailySupplies;
  Ref<BankCatalogDto> m_catalogToyshopBoardItems;
  Ref<BankCatalogDto> m_catalogDynamicItems;
  std::vector<Ref<LiveOpBankCatalogDto>> m_catalogLiveOpBoardItems;
  std::vector<Ref<ProductShuffleListDto>> m_productShuffleLists;
  Ref<BankCatalogDto> m_catalogTimedCustomer;
  Ref<BankCatalogDto> m_catalogManuallyTriggeredOffers;
  MIRROWEN_RECORD(PurchasesModelDto, VeskItem)
};

class BankCatalogDto : public VeskItem {
 public:
  // Both lists hold the same type, and a state has no flag for completion, so the list it stands
  // in is what tells the two apart.
  std::vector<Ref<BankProductStateDto>> m_availableProducts;
  std::vector<Ref<BankProductStateDto>> m_completedProducts;
  int32_t m_cyclesSinceOrigin = 0;
  MIRROWEN_RECORD(BankCatalogDto, VeskItem)
};

class BankProductStateDto : public VeskItem {
 public:
  std::string m_productId;
  // A list, so one product can carry several purchase times; empty means that none is recorded.
  std::vector<DateTime> m_purchaseTimes;
  DateTime m_startedTime;
  bool m_hasSeen = false;
  MIRROWEN_RECORD(BankProductStateDto, VeskItem)
};

class LiveOpBankCatalogDto : public VeskItem {
 public:
  CmsId m_liveOpEventId;
  Ref<BankCatalogDto> m_bankCatalogDto;
  MIRROWEN_RECORD(LiveOpBankCatalogDto, VeskItem)
};

class ProductShuffleListDto : public VeskItem {
 public:
  std::string m_listId;
  std::vector<std::string> m_items;
  MIRROWEN_RECORD(ProductShuffleListDto, VeskItem)
};

}  // namespace mirrowen

/*
 * Declares the records of the store that came before the bank: its products, what they deliver,
 * their timed sales and the popup templates. A product can hold a timed sale, and a sale holds a
 * list of start requirements; both go through base types, with unions to tell the derived ones
 * apart. Bundles and single items share one product base and differ in how many deliverables they
 * hold. The types sit in namespace bank, which keeps StoreProductDefinition separate from its
 * namesake in mirrowen.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class BankSectionDefinition;
class MockMetadata;
class TimerDefinition;

// The store before the bank. Nothing holds these records any more.
namespace bank {

// The values are written out and the underlying type is fixed, so reordering the names changes
// nothing. Unknown is 0 and is also the default of DeliverableItemDefinition::m_itemType.
enum class DeliverableItemType : int32_t {
  Unknown = 0,
  Gems = 1,
  Booster = 2,
  UnlimitedEnergy = 3,
  Coins = 4
};

class SaleStartRequirements : public VeskItem {
  MIRROWEN_RECORD(SaleStartRequirements, VeskItem)

 protected:
  // Protected, so ordinary callers construct a level or date requirement instead of an empty one.
  SaleStartRequirements() = default;
};

class SaleStartLevelRequirement : public SaleStartRequirements {
 public:
  int32_t m_passedLevel = 0;
  MIRROWEN_RECORD(SaleStartLevelRequirement, SaleStartRequirements)
};

class SaleStartDateRequirement : public SaleStartRequirements {
 public:
  DateTime m_timeUTC;
  MIRROWEN_RECORD(SaleStartDateRequirement, SaleStartRequirements)
};

class TimedSale : public VeskItem {
 public:
  // Held through the base type, so one sale can mix level and date requirements, and the list may
  // also be empty.
  std::vector<Ref<SaleStartRequirements>> m_startRequirements;
  VeskItemReference<TimerDefinition> m_timer;
  bool m_isOneTime = false;
  Ref<VeskAssetReferenceWrapper> m_metaHudTemplate;
  Ref<VeskAssetReferenceWrapper> m_salePopupTemplate;
  MIRROWEN_RECORD(TimedSale, VeskItem)

 protected:
  TimedSale() = default;
};

// Has only what it inherits, m_timer included, whereas FromToDateTimedSale adds fixed dates.
class DurationTimedSale : public TimedSale {
  MIRROWEN_RECORD(DurationTimedSale, TimedSale)
};

class FromToDateTimedSale : public TimedSale {
 public:
  // The two dates are independent members; whoever fills them in has to keep the start before the
  // end.
  DateTime m_startDateUTC;
  DateTime m_endDateUTC;
  MIRROWEN_RECORD(FromToDateTimedSale, TimedSale)
};

class StoreDeliverableWithAmount : public VeskItem {
 public:
  // A plain integer, not a VeskItemReference like m_timer below, so its type does not say which
  // record it belongs to.
  int32_t m_item = 0;
  int32_t m_amount = 0;
  bool m_displayAsPrimary = false;
  VeskItemReference<TimerDefinition> m_timer;
  MIRROWEN_RECORD(StoreDeliverableWithAmount, VeskItem)
};

class DeliverableItemDefinition : public VeskItem {
 public:
  // StoreProductDefinition has a member of the same name, type and field number, but the two
  // classes are unrelated.
  int32_t m_thing = 0;
  Ref<VeskAssetReferenceWrapper> m_itemTypeTemplate;
  DeliverableItemType m_itemType = DeliverableItemType::Unknown;
  int32_t m_itemId = 0;
  MIRROWEN_RECORD(DeliverableItemDefinition, VeskItem)
};

class StoreProductDefinition : public VeskItem {
 public:
  int32_t m_thing = 0;
  std::string m_storeId;
  Ref<MockMetadata> m_mockStoreData;
  Ref<VeskAssetReferenceWrapper> m_productViewTemplate;
  bool m_uniquePurchase = false;
  // Can hold either a DurationTimedSale or a FromToDateTimedSale; the concrete type has to be
  // asked of the object.
  Ref<TimedSale> m_timedSale;
  MIRROWEN_RECORD(StoreProductDefinition, VeskItem)

 protected:
  StoreProductDefinition() = default;
};

class BundleProductDefinition : public StoreProductDefinition {
 public:
  // A list, where ItemProductDefinition has a single Ref. Code that handles both kinds of product
  // must treat the two separately, as the base has no member for deliverables.
  std::vector<Ref<StoreDeliverableWithAmount>> m_deliverableItems;
  MIRROWEN_RECORD(BundleProductDefinition, StoreProductDefinition)
};

class ItemProductDefinition : public StoreProductDefinition {
 public:
  Ref<StoreDeliverableWithAmount> m_deliverableItem;
  MIRROWEN_RECORD(ItemProductDefinition, StoreProductDefinition)
};

class BankSectionConfig : public VeskItem {
 public:
  VeskItemReference<BankSectionDefinition> m_triggeredOfferSection;
  VeskItemReference<BankSectionDefinition> m_dailyOfferSection;
  VeskItemReference<BankSectionDefinition> m_boardItemSection;
  VeskItemReference<BankSectionDefinition> m_freeItemSection;
  VeskItemReference<BankSectionDefinition> m_gemSection;
  VeskItemReference<BankSectionDefinition> m_singleProductBankSection;
  MIRROWEN_RECORD(BankSectionConfig, VeskItem)
};

class StorePopupSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_bankPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_bankBundleTemplate;
  Ref<VeskAssetReferenceWrapper> m_bankCellTemplate;
  Ref<VeskAssetReferenceWrapper> m_bankCellBoardItemTemplate;
  Ref<VeskAssetReferenceWrapper> m_bankBundlePrimaryResourceTemplate;
  Ref<VeskAssetReferenceWrapper> m_bankBundleSecondaryResourceTemplate;
  // The one member here that is not an asset wrapper: it leads to a nested record, which in turn
  // refers to BankSectionDefinition rows.
  Ref<BankSectionConfig> m_alwaysPresentBankSections;
  Ref<VeskAssetReferenceWrapper> m_interruptedPurchasePopup;
  Ref<VeskAssetReferenceWrapper> m_deferredPurchasePopup;
  Ref<VeskAssetReferenceWrapper> m_deferredBundlePurchasePopup;
  Ref<VeskAssetReferenceWrapper> m_purchaseInProgressPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_purchaseSuccessPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_purchaseFailedPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_purchaseBundleSuccessPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_purchaseBundleSuccessPopupProductTemplate;
  Ref<VeskAssetReferenceWrapper> m_purchaseBundleSuccessPopupBundleItemTemplate;
  Ref<VeskAssetReferenceWrapper> m_purchaseBoardItemSuccessPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_purchaseFreeItemSuccessPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_purchaseToyshopItemSuccessPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_saleBundlesPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_bankChestDropRateInfoPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_bankDailyOfferEntrypointTemplate;
  Ref<VeskAssetReferenceWrapper> m_bankChoiceChestDetailsPopupTemplate;
  MIRROWEN_RECORD(StorePopupSettings, VeskItem)
};

class BoardItemShopDetails : public VeskItem {
  MIRROWEN_RECORD(BoardItemShopDetails, VeskItem)
};

// Without any tables.
class StoreDatabase : public VeskDatabase {
 public:
  // The default id allows construction without arguments, and explicit stops a string from turning
  // into a database unnoticed. The id is taken by value so that it can be moved on to the base.
  explicit StoreDatabase(std::string id = "StoreDatabase") : VeskDatabase(std::move(id)) {}
  MIRROWEN_RECORD(StoreDatabase, VeskDatabase)
};

}  // namespace bank

// This union and the two after it are declared outside bank, so their names must stay unique in
// mirrowen.
extern const IVeskUnion SaleStartRequirementsInheritance;

extern const IVeskUnion TimedSaleInheritance;

extern const IVeskUnion BankStoreProductDefinitionInheritance;

}  // namespace mirrowen

/*
 * Declares plain data records for the store: popup assets, session and morning limits, callout
 * assets per cell size, and what belongs to the former bank. They have no logic; the slot lists in
 * the .cpp say which stored value goes into which member. Assets and nested records hang on a Ref,
 * while products and features are pointed to through a VeskItemReference. A new member needs a
 * line in the .cpp as well, or no slot is tied to it.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// The names alone are enough here, as the members below only refer to these classes. That spares
// those who include this header the product, condition and feature headers.
class AbstractBankProductDefinition;
class AbstractStoreProductDefinition;
class DataCondition;
class FeatureDefinition;

class StoreBankPopupSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_popupAsset;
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
  Ref<VeskAssetReferenceWrapper> m_bankChestDropRateInfoPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_bankChoiceChestDetailsPopupTemplate;
  Ref<VeskAssetReferenceWrapper> m_bankBundlePrimaryResourceTemplate;
  MIRROWEN_RECORD(StoreBankPopupSettings, VeskItem)
};

class StoreAnalyticsSettings : public VeskItem {
 public:
  // The initialiser matters: a bare int32_t has no value of its own, and a new record could hold a
  // random limit.
  int32_t m_sessionPopupLimit = 0;
  int32_t m_sessionProductLimit = 0;
  MIRROWEN_RECORD(StoreAnalyticsSettings, VeskItem)
};

// How many popups may greet a player in the morning.
class MorningTriggerSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_greatDealsPopupAsset;
  Ref<VeskAssetReferenceWrapper> m_greatDealsEntryPointAsset;
  // A limit apart from m_morningTriggerMaxPopups. The record doesn't tie the two together, so
  // content may set either one higher.
  int32_t m_morningTriggerMaxPopupsToShowGreatDeals = 0;
  int32_t m_morningTriggerMaxPopups = 0;
  MIRROWEN_RECORD(MorningTriggerSettings, VeskItem)
};

class StoreValueCalloutSettingsItem : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_defaultGradeAsset;
  Ref<VeskAssetReferenceWrapper> m_premiumGradeAsset;
  MIRROWEN_RECORD(StoreValueCalloutSettingsItem, VeskItem)
};

// Three cell sizes with two grades each make six assets in all. Each size has its own item, so one
// can change without the others.
class StoreValueCalloutSettings : public VeskItem {
 public:
  Ref<StoreValueCalloutSettingsItem> m_SmallCellSettings;
  Ref<StoreValueCalloutSettingsItem> m_MediumCellSettings;
  Ref<StoreValueCalloutSettingsItem> m_LargeCellSettings;
  MIRROWEN_RECORD(StoreValueCalloutSettings, VeskItem)
};

// Of the move from the former bank; nothing holds one, as the record below.
class StoreLegacyProductMapping : public VeskItem {
 public:
  // The two sides have different base classes, so old and new can't be swapped by accident without
  // the compiler noticing.
  VeskItemReference<AbstractBankProductDefinition> m_legacyProduct;
  VeskItemReference<AbstractStoreProductDefinition> m_newProduct;
  MIRROWEN_RECORD(StoreLegacyProductMapping, VeskItem)
};

class LegacyStoreConversionConfiguration : public VeskItem {
 public:
  // A list and not a map: it keeps the order of the content, and nothing in it stops one legacy
  // product from appearing twice.
  std::vector<Ref<StoreLegacyProductMapping>> m_productMaping;
  MIRROWEN_RECORD(LegacyStoreConversionConfiguration, VeskItem)
};

// Of the former bank too. Its slot 0 stays free.
class ManuallyTriggeredOfferDefinition : public VeskItem {
 public:
  // Off until content switches it on.
  bool m_enabled = false;
  VeskItemReference<FeatureDefinition> m_parentFeature;
  VeskItemReference<AbstractBankProductDefinition> m_bankProduct;
  // Holds the base class; the .cpp names DataConditionInheritance for this list so that each
  // element can be of its own kind.
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(ManuallyTriggeredOfferDefinition, VeskItem)
};

}  // namespace mirrowen

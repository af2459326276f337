/*
 * Ties the members of the store's settings records to numbered slots, which is how stored content
 * finds its way into them. The link is the pair of number and member name, so a member may move
 * within its class, but a new number makes it read another value. The manually triggered offer
 * counts from 1 and the other blocks from 0. Its conditions also name a union, since that list
 * holds a base class and the concrete kind has to be picked for each element.
 */
#include "content/data/store/StoreSettings.h"

#include "content/data/bank/BankProducts.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Slots 0 to 15 hold sixteen members of one and the same type. Two swapped numbers would therefore
// still compile and put one popup's asset where another's belongs, so compare each number with the
// name beside it when changing this list.
MIRROWEN_FIELDS(StoreBankPopupSettings,
                FIELD(0, m_popupAsset),
                FIELD(1, m_interruptedPurchasePopup),
                FIELD(2, m_deferredPurchasePopup),
                FIELD(3, m_deferredBundlePurchasePopup),
                FIELD(4, m_purchaseInProgressPopupTemplate),
                FIELD(5, m_purchaseSuccessPopupTemplate),
                FIELD(6, m_purchaseFailedPopupTemplate),
                FIELD(7, m_purchaseBundleSuccessPopupTemplate),
                FIELD(8, m_purchaseBundleSuccessPopupProductTemplate),
                FIELD(9, m_purchaseBundleSuccessPopupBundleItemTemplate),
                FIELD(10, m_purchaseBoardItemSuccessPopupTemplate),
                FIELD(11, m_purchaseFreeItemSuccessPopupTemplate),
                FIELD(12, m_purchaseToyshopItemSuccessPopupTemplate),
                FIELD(13, m_bankChestDropRateInfoPopupTemplate),
                FIELD(14, m_bankChoiceChestDetailsPopupTemplate),
                FIELD(15, m_bankBundlePrimaryResourceTemplate))

MIRROWEN_FIELDS(StoreAnalyticsSettings, FIELD(0, m_sessionPopupLimit), FIELD(1, m_sessionProductLimit))

MIRROWEN_FIELDS(MorningTriggerSettings,
                FIELD(0, m_greatDealsPopupAsset),
                FIELD(1, m_greatDealsEntryPointAsset),
                FIELD(2, m_morningTriggerMaxPopupsToShowGreatDeals),
                FIELD(3, m_morningTriggerMaxPopups))

MIRROWEN_FIELDS(StoreValueCalloutSettingsItem, FIELD(0, m_defaultGradeAsset), FIELD(1, m_premiumGradeAsset))

MIRROWEN_FIELDS(StoreValueCalloutSettings,
                FIELD(0, m_SmallCellSettings),
                FIELD(1, m_MediumCellSettings),
                FIELD(2, m_LargeCellSettings))

MIRROWEN_FIELDS(StoreLegacyProductMapping, FIELD(0, m_legacyProduct), FIELD(1, m_newProduct))

MIRROWEN_FIELDS(LegacyStoreConversionConfiguration, FIELD(0, m_productMaping))

MIRROWEN_FIELDS(ManuallyTriggeredOfferDefinition,
                FIELD(1, m_enabled),
                FIELD(2, m_parentFeature),
                FIELD(3, m_bankProduct),
                FIELD(4, m_conditions).of(DataConditionInheritance))

}  // namespace mirrowen

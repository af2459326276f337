#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractBankProductDefinition;
class AbstractStoreProductDefinition;
class CompositeListProductDefinition;

class StoreLegacyProductMapping;
class StoreValueCalloutSettingsItem;

class OfferTrackProductDefinition : public VeskTableItem {
 public:
  std::vector<VeskItemReference<AbstractStoreProductDefinition>> m_candidates;
  VeskItemReference<AbstractStoreProductDefinition> m_productTemplate;
  VeskItemReference<CompositeListProductDefinition> m_repeatingComposite;
  MIRROWEN_RECORD(OfferTrackProductDefinition, VeskTableItem)
};

class LegacyStoreConversionConfiguration : public VeskItem {
 public:
  std::vector<Ref<StoreLegacyProductMapping>> m_productMaping;
  MIRROWEN_RECORD(LegacyStoreConversionConfiguration, VeskItem)
};

class StoreLegacyProductMapping : public VeskItem {
 public:
  VeskItemReference<AbstractBankProductDefinition> m_legacyProduct;
  VeskItemReference<AbstractStoreProductDefinition> m_newProduct;
  MIRROWEN_RECORD(StoreLegacyProductMapping, VeskItem)
};

class MorningTriggerSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_greatDealsPopupAsset;
  Ref<VeskAssetReferenceWrapper> m_greatDealsEntryPointAsset;
  int32_t m_morningTriggerMaxPopupsToShowGreatDeals = 0;
  int32_t m_morningTriggerMaxPopups = 0;
  MIRROWEN_RECORD(MorningTriggerSettings, VeskItem)
};

class StoreValueCalloutSettings : public VeskItem {
 public:
  Ref<StoreValueCalloutSettingsItem> m_SmallCellSettings;
  Ref<StoreValueCalloutSettingsItem> m_MediumCellSettings;
  Ref<StoreValueCalloutSettingsItem> m_LargeCellSettings;
  MIRROWEN_RECORD(StoreValueCalloutSettings, VeskItem)
};

class StoreValueCalloutSettingsItem : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_defaultGradeAsset;
  Ref<VeskAssetReferenceWrapper> m_premiumGradeAsset;
  MIRROWEN_RECORD(StoreValueCalloutSettingsItem, VeskItem)
};

}  // namespace mirrowen

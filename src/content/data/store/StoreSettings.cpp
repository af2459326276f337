#include "content/data/store/StoreSettings.h"

#include "content/framework/Fields.h"
#include "content/data/store/BankProducts.h"
#include "content/data/store/ListProducts.h"

namespace mirrowen {

MIRROWEN_FIELDS(OfferTrackProductDefinition,
                FIELD(1, m_candidates),
                FIELD(2, m_productTemplate),
                FIELD(3, m_repeatingComposite))

MIRROWEN_FIELDS(LegacyStoreConversionConfiguration,
                FIELD(0, m_productMaping))

MIRROWEN_FIELDS(StoreLegacyProductMapping,
                FIELD(0, m_legacyProduct),
                FIELD(1, m_newProduct))

MIRROWEN_FIELDS(MorningTriggerSettings,
                FIELD(0, m_greatDealsPopupAsset),
                FIELD(1, m_greatDealsEntryPointAsset),
                FIELD(2, m_morningTriggerMaxPopupsToShowGreatDeals),
                FIELD(3, m_morningTriggerMaxPopups))

MIRROWEN_FIELDS(StoreValueCalloutSettings,
                FIELD(0, m_SmallCellSettings),
                FIELD(1, m_MediumCellSettings),
                FIELD(2, m_LargeCellSettings))

MIRROWEN_FIELDS(StoreValueCalloutSettingsItem,
                FIELD(0, m_defaultGradeAsset),
                FIELD(1, m_premiumGradeAsset))

}  // namespace mirrowen

/*
 * Gives the members of the presence records their field numbers and puts all seventeen record
 * types into a single flat union. Inheritance does not shape the union:
 * ProductAssetPresenceDefinition and CustomStoreCellPresenceDefinition derive from
 * StoreListPresenceDefinition, yet they have tags 1 and 7 beside their parent's 6. The tags run
 * from 0 to 15 and then jump to 200 for NextGenProductPresenceDefinition, so a tag must not be
 * used as an index into the list. BankProducts.cpp applies the union to the presence lists of its
 * records.
 */
#include "content/data/bank/BankPresences.h"

#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Field numbers count only within one record: m_sortPriority is 1 both in
// SortPriorityPresenceDefinition and in SortSeparatelyPresenceDefinition. A record listed without
// fields, such as ScrollTargetOverridePresenceDefinition, says all it has to say through its type.
MIRROWEN_FIELDS(AbstractProductPresenceDefinition)

MIRROWEN_FIELDS(StoreListPresenceDefinition)

MIRROWEN_FIELDS(ProductAssetPresenceDefinition, FIELD(1, m_productViewTemplate))

MIRROWEN_FIELDS(PromoPopupPresenceDefinition,
                FIELD(1, m_promoPopup),
                FIELD(2, m_showOnAvailable),
                FIELD(3, m_isShowImmediately))

MIRROWEN_FIELDS(MetaEntrypointPresenceDefinition, FIELD(1, m_entrypointTemplate))

MIRROWEN_FIELDS(CustomSuccessPresenceDefinition, FIELD(1, m_customSuccessPopup))

MIRROWEN_FIELDS(MultipleOffersPopupPresenceDefinition)

MIRROWEN_FIELDS(CustomStoreCellPresenceDefinition, FIELD(1, m_cellTemplate), FIELD(2, m_hideInShop))

MIRROWEN_FIELDS(SortPriorityPresenceDefinition, FIELD(1, m_sortPriority))

MIRROWEN_FIELDS(PurchaseLimitPresenceDefinition, FIELD(1, m_purchaseLimit))

MIRROWEN_FIELDS(ValueCallOutAssetPresenceDefinition, FIELD(1, m_valueCallOutAsset))

MIRROWEN_FIELDS(SortSeparatelyPresenceDefinition, FIELD(1, m_sortPriority))

MIRROWEN_FIELDS(InfoButtonPresenceDefinition, FIELD(1, m_infoPopup), FIELD(2, m_tooltipTemplate))

MIRROWEN_FIELDS(ScrollTargetOverridePresenceDefinition)

MIRROWEN_FIELDS(MetaItemPreviewPopupPresenceDefinition, FIELD(1, m_previewPopup), FIELD(2, m_skinPopup))

MIRROWEN_FIELDS(ConsideredAsBundleForPurchasePopupsPresenceDefinition)

MIRROWEN_FIELDS(NextGenProductPresenceDefinition, FIELD(1, m_storeProduct))

MIRROWEN_UNION(AbstractProductPresenceDefinitionInheritance,
               {&AbstractProductPresenceDefinition::Record, 0},
               {&ProductAssetPresenceDefinition::Record, 1},
               {&PromoPopupPresenceDefinition::Record, 2},
               {&MetaEntrypointPresenceDefinition::Record, 3},
               {&CustomSuccessPresenceDefinition::Record, 4},
               {&MultipleOffersPopupPresenceDefinition::Record, 5},
               {&StoreListPresenceDefinition::Record, 6},
               {&CustomStoreCellPresenceDefinition::Record, 7},
               {&SortPriorityPresenceDefinition::Record, 8},
               {&PurchaseLimitPresenceDefinition::Record, 9},
               {&ValueCallOutAssetPresenceDefinition::Record, 10},
               {&SortSeparatelyPresenceDefinition::Record, 11},
               {&InfoButtonPresenceDefinition::Record, 12},
               {&ScrollTargetOverridePresenceDefinition::Record, 13},
               {&MetaItemPreviewPopupPresenceDefinition::Record, 14},
               {&ConsideredAsBundleForPurchasePopupsPresenceDefinition::Record, 15},
               {&NextGenProductPresenceDefinition::Record, 200})

}  // namespace mirrowen

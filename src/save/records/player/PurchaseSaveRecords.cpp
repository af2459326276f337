/*
 * Gives the fields of the purchase records their numbers, from the top record through its catalogs
 * down to the single product. A catalog's fields are listed once and serve whichever member of the
 * top record refers to the catalog. Numbering starts again at 0 in each record, so the same number
 * in two records means different things.
 */
#include "save/records/player/PurchaseSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// Fields 0, 1 and 7 are marked deprecated but keep their numbers, so the later ones do not shift:
// m_catalogDynamicItems stays at 8.
MIRROWEN_FIELDS(PurchasesModelDto,
                FIELD(0, m_uniquePurchaseProductIds).deprecated(),
                FIELD(1, m_completedOneTimeSaleProductIds).deprecated(),
                FIELD(2, m_catalogDefaultItems),
                FIELD(3, m_catalogTriggeredOffers),
                FIELD(4, m_catalogDailyOffers),
                FIELD(5, m_catalogBoardItems),
                FIELD(6, m_catalogDailySupplies),
                FIELD(7, m_catalogToyshopBoardItems).deprecated(),
                FIELD(8, m_catalogDynamicItems),
                FIELD(9, m_catalogLiveOpBoardItems),
                FIELD(10, m_productShuffleLists),
                FIELD(11, m_catalogTimedCustomer),
                FIELD(12, m_catalogManuallyTriggeredOffers))

MIRROWEN_FIELDS(BankCatalogDto,
                FIELD(0, m_availableProducts),
                FIELD(1, m_completedProducts),
                FIELD(2, m_cyclesSinceOrigin))

MIRROWEN_FIELDS(BankProductStateDto,
                FIELD(0, m_productId),
                FIELD(1, m_purchaseTimes),
                FIELD(2, m_startedTime),
                FIELD(3, m_hasSeen))

MIRROWEN_FIELDS(LiveOpBankCatalogDto, FIELD(0, m_liveOpEventId), FIELD(1, m_bankCatalogDto))

MIRROWEN_FIELDS(ProductShuffleListDto, FIELD(0, m_listId), FIELD(1, m_items))

}  // namespace mirrowen

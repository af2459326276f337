/*
 * Numbers the saved members of the shop records, with the deprecated guids kept beside the string
 * ids still in use.
 */
#include "save/records/economy/ItemShopRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(ItemShopModelDto,
                FIELD(0, m_purchasedItems),
                FIELD(1, m_seenAnnoucements).deprecated(),
                FIELD(2, m_seenAnnouncementIds))

MIRROWEN_FIELDS(ItemShopPurchaseRecordDto, FIELD(0, m_item).deprecated(), FIELD(1, m_itemId))

}  // namespace mirrowen

/*
 * Binds the two purchase records to numbered save slots, starting at 0 in each class.
 */
#include "save/records/economy/LiveOpPurchaseRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(LiveOpPurchaseDataDto, FIELD(0, m_purchaseRecords))

MIRROWEN_FIELDS(LiveOpPurchaseRecord, FIELD(0, m_itemId), FIELD(1, m_timesPurchased))

}  // namespace mirrowen

/*
 * Counts an event's purchases by item: a list of records, each pairing an item id with the number
 * of times it was bought.
 */
#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"

namespace mirrowen {

class LiveOpPurchaseRecord;

class LiveOpPurchaseDataDto : public VeskItem {
 public:
  // The list itself does not rule out two records for one item.
  std::vector<Ref<LiveOpPurchaseRecord>> m_purchaseRecords;
  MIRROWEN_RECORD(LiveOpPurchaseDataDto, VeskItem)
};

class LiveOpPurchaseRecord : public VeskItem {
 public:
  CmsId m_itemId;
  int32_t m_timesPurchased = 0;
  MIRROWEN_RECORD(LiveOpPurchaseRecord, VeskItem)
};

}  // namespace mirrowen

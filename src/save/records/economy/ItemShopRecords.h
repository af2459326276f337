/*
 * Remembers which shop items were bought and which announcements were seen.
 */
#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class ItemShopPurchaseRecordDto;

class ItemShopModelDto : public VeskItem {
 public:
  std::vector<Ref<ItemShopPurchaseRecordDto>> m_purchasedItems;
  // Deprecated list of guids; the one below holds strings and differs in spelling too.
  std::vector<Guid> m_seenAnnoucements;
  std::vector<std::string> m_seenAnnouncementIds;
  MIRROWEN_RECORD(ItemShopModelDto, VeskItem)
};

class ItemShopPurchaseRecordDto : public VeskItem {
 public:
  Guid m_item;
  std::string m_itemId;
  MIRROWEN_RECORD(ItemShopPurchaseRecordDto, VeskItem)
};

}  // namespace mirrowen

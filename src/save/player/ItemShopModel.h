#pragma once

#include "save/KeptSubModel.h"
#include "save/records/economy/ItemShopRecords.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

// What the player has bought for the town, and which novelties of the shop they have seen.
class ItemShopModel final : public KeptSubModel<&PlayerModelDto::m_itemShop> {
 public:
  const std::vector<Ref<ItemShopPurchaseRecordDto>>& GetPurchasedItems() const {
    return saved().m_purchasedItems;
  }
  void UpdatePurchaseRecords(std::vector<Ref<ItemShopPurchaseRecordDto>> records) {
    edit().m_purchasedItems = std::move(records);
  }
  const std::vector<std::string>& GetSeenAnnouncementIds() const { return saved().m_seenAnnouncementIds; }
  void UpdateSeenAnnouncementIds(const std::vector<std::string>& ids);
  // The same as older saves have it.
  const std::vector<Guid>& GetBackwardCompatibilitySeenAnnouncementGuids() const {
    return saved().m_seenAnnoucements;
  }
};

}  // namespace mirrowen

#include "save/player/ItemShopModel.h"

#include <algorithm>

#include "save/records/economy/ItemShopRecords.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

void ItemShopModel::UpdatePurchaseRecords(std::vector<Ref<ItemShopPurchaseRecordDto>> records) {
  m_purchaseRecords = std::move(records);
  RegisterChange();
}

void ItemShopModel::UpdateSeenAnnouncementIds(const std::vector<std::string>& ids) {
  std::vector<std::string> seen;
  for (const std::string& id : ids) {
    if (std::ranges::find(seen, id) == seen.end()) seen.push_back(id);
  }
  m_seenAnnouncementIds = std::move(seen);
  RegisterChange();
}

void ItemShopModel::Reset() {
  m_purchaseRecords.clear();
  m_seenAnnouncementIds.clear();
  m_seenAnnouncements.clear();
}

void ItemShopModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_itemShop = make<ItemShopModelDto>();
  dto.m_itemShop->m_purchasedItems = m_purchaseRecords;
  dto.m_itemShop->m_seenAnnouncementIds = m_seenAnnouncementIds;
}

void ItemShopModel::LoadFromDto(const PlayerModelDto& dto) {
  Reset();
  if (!dto.m_itemShop) return;
  m_purchaseRecords = dto.m_itemShop->m_purchasedItems;
  std::erase(m_purchaseRecords, nullptr);
  m_seenAnnouncementIds = dto.m_itemShop->m_seenAnnouncementIds;
  m_seenAnnouncements = dto.m_itemShop->m_seenAnnoucements;
}

}  // namespace mirrowen

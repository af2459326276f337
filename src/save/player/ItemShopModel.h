#pragma once

#include "engine/Guid.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class ItemShopPurchaseRecordDto;
class PlayerModelDto;

// What the player has bought for the town, and which novelties of the shop they have seen, as the
// ItemShopManager writes it down.
class ItemShopModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  const std::vector<Ref<ItemShopPurchaseRecordDto>>& GetPurchasedItems() const { return m_purchaseRecords; }
  void UpdatePurchaseRecords(std::vector<Ref<ItemShopPurchaseRecordDto>> records);
  const std::vector<std::string>& GetSeenAnnouncementIds() const { return m_seenAnnouncementIds; }
  void UpdateSeenAnnouncementIds(const std::vector<std::string>& ids);
  // The same as older saves have it.
  const std::vector<Guid>& GetBackwardCompatibilitySeenAnnouncementGuids() const {
    return m_seenAnnouncements;
  }

  void Reset() override;
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  std::vector<Ref<ItemShopPurchaseRecordDto>> m_purchaseRecords;
  std::vector<std::string> m_seenAnnouncementIds;
  std::vector<Guid> m_seenAnnouncements;
};

}  // namespace mirrowen

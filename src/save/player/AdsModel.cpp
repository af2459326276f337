#include "save/player/AdsModel.h"

#include "content/data/ads/AdsDatabase.h"
#include "save/records/economy/AdsSaveRecords.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

// In the order of RewardedAdType.
static constexpr Ref<AdRecordDto> AdsModelDto::*fields[] = {
    &AdsModelDto::m_mainEnergyAdDto,
    &AdsModelDto::m_mainBubbleAdDto,
    &AdsModelDto::m_mainGeneratorAdDto,
    &AdsModelDto::m_storeItemAdDto,
    &AdsModelDto::m_mainBoardItemShopRefreshAdDto,
    &AdsModelDto::m_arcadeEnergyAdDto,
    &AdsModelDto::m_toyshopEnergyAdDto,
    &AdsModelDto::m_mainEnergyDiscountAdDto,
    &AdsModelDto::m_arcadeEnergyDiscountAdDto,
    &AdsModelDto::m_toyshopEnergyDiscountAdDto,
    &AdsModelDto::m_arcadeGeneratorAdDto,
    &AdsModelDto::m_toyshopGeneratorAdDto,
    &AdsModelDto::m_arcadeBubbleAdDto,
    &AdsModelDto::m_toyshopBubbleAdDto,
    &AdsModelDto::m_arcadeBoardItemShopRefreshAdDto,
    &AdsModelDto::m_toyshopBoardItemShopRefreshAdDto,
    &AdsModelDto::m_storeCardPackAdDto,
};
static_assert(std::size(fields) == size_t(RewardedAdType::Count));

const AdRecordDto* AdsModel::GetRecord(RewardedAdType type) const { return m_records[size_t(type)].get(); }

void AdsModel::SetRecord(RewardedAdType type, Ref<AdRecordDto> record) {
  m_records[size_t(type)] = std::move(record);
  RegisterChange();
}

void AdsModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_ads = make<AdsModelDto>();
  for (size_t i = 0; i < m_records.size(); ++i) (*dto.m_ads).*fields[i] = m_records[i];
}

void AdsModel::LoadFromDto(const PlayerModelDto& dto) {
  Reset();
  for (size_t i = 0; dto.m_ads && i < m_records.size(); ++i) m_records[i] = (*dto.m_ads).*fields[i];
}

}  // namespace mirrowen

/*
 * Gives each rewarded ad type its own field of the saved record through a table of member
 * pointers, which reading and writing share. The enum value is the index, so 3 leads to
 * m_storeItemAdDto.
 */
#include "save/player/AdsModel.h"

#include "content/data/ads/AdsDatabase.h"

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
// Stops the build when a type is added without a field. Only the number is compared: the order
// must be kept by hand.
static_assert(std::size(fields) == size_t(RewardedAdType::Count));

// The type must be below Count, as the index isn't checked here.
const AdRecordDto* AdsModel::GetRecord(RewardedAdType type) const {
  return (saved().*fields[size_t(type)]).get();
}

void AdsModel::SetRecord(RewardedAdType type, Ref<AdRecordDto> record) {
  edit().*fields[size_t(type)] = std::move(record);
}

}  // namespace mirrowen

/*
 * Keeps two moments, the daily and the weekly refresh of the shop, and copies them to and from the
 * save. It stores the times it is given and does not work out the next refresh itself.
 */
#include "save/player/TokenShopModel.h"

#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

// 18 April 2023, 10:00 UTC: before that there was no such shop.
TokenShopModel::TokenShopModel()
    : m_dailyRefreshTime(DateTime::fromUnixSeconds(1681812000)), m_weeklyRefreshTime(m_dailyRefreshTime) {}

void TokenShopModel::SetDailyRefreshTime(DateTime time) {
  m_dailyRefreshTime = time;
  RegisterChange();
}

void TokenShopModel::SetWeeklyRefreshTime(DateTime time) {
  m_weeklyRefreshTime = time;
  RegisterChange();
}

// Sets both to a default DateTime, which is not the starting date from the constructor.
void TokenShopModel::Reset() { m_dailyRefreshTime = m_weeklyRefreshTime = {}; }

void TokenShopModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_tokenShop = make<TokenShopModelDto>();
  dto.m_tokenShop->m_dailyRefreshTime = m_dailyRefreshTime;
  dto.m_tokenShop->m_weeklyRefreshTime = m_weeklyRefreshTime;
}

void TokenShopModel::LoadFromDto(const PlayerModelDto& dto) {
  // Without a stored record both times stay as they are; nothing is cleared first.
  if (!dto.m_tokenShop) return;
  m_dailyRefreshTime = dto.m_tokenShop->m_dailyRefreshTime;
  m_weeklyRefreshTime = dto.m_tokenShop->m_weeklyRefreshTime;
}

}  // namespace mirrowen

#pragma once

#include "save/KeptSubModel.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/TipJarAndShopSaveRecords.h"

namespace mirrowen {

// When the shop of an event has other goods, for the day and for the week.
class TokenShopModel final : public KeptSubModel<&PlayerModelDto::m_tokenShop> {
 public:
  // 18 April 2023, 10:00 UTC: before that there was no such shop.
  TokenShopModel() {
    m_record->m_dailyRefreshTime = m_record->m_weeklyRefreshTime = DateTime::fromUnixSeconds(1681812000);
  }

  DateTime DailyRefreshTime() const { return saved().m_dailyRefreshTime; }
  DateTime WeeklyRefreshTime() const { return saved().m_weeklyRefreshTime; }
  void SetDailyRefreshTime(DateTime time) { edit().m_dailyRefreshTime = time; }
  void SetWeeklyRefreshTime(DateTime time) { edit().m_weeklyRefreshTime = time; }

  // A save without these dates changes nothing.
  void LoadFromDto(const PlayerModelDto& dto) override {
    if (dto.m_tokenShop) KeptSubModel::LoadFromDto(dto);
  }
};

}  // namespace mirrowen

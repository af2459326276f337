#pragma once

#include "engine/Time.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class PlayerModelDto;

// When the shop of an event has other goods, for the day and for the week.
class TokenShopModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  TokenShopModel();

  DateTime DailyRefreshTime() const { return m_dailyRefreshTime; }
  DateTime WeeklyRefreshTime() const { return m_weeklyRefreshTime; }
  void SetDailyRefreshTime(DateTime time);
  void SetWeeklyRefreshTime(DateTime time);

  void Reset() override;
  void SaveToDto(PlayerModelDto& dto) override;
  // A save without these dates changes nothing.
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  DateTime m_dailyRefreshTime, m_weeklyRefreshTime;
};

}  // namespace mirrowen

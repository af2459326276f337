#pragma once

#include "content/framework/VeskDatabase.h"
#include "engine/Time.h"

namespace mirrowen {

enum class RefreshType : int32_t {
  Manual = 0,  // has no cycles
  Time = 1,
};

// Cycles are counted from the start of 2020 in the player's local time.
class DailyScheduleRefreshSettings : public VeskItem {
 public:
  TimeSpan m_cycleTime;
  TimeSpan m_offsetTime;  // moves the start of every cycle
  MIRROWEN_RECORD(DailyScheduleRefreshSettings, VeskItem)
};

// When something starts anew for the player: quests, prices, offers.
class DailyScheduleDefinition : public VeskTableItem {
 public:
  RefreshType m_refreshType = RefreshType::Manual;
  Ref<DailyScheduleRefreshSettings> m_dailyScheduleRefreshSetting;
  MIRROWEN_RECORD(DailyScheduleDefinition, VeskTableItem)
};

class DailyScheduleDatabase : public VeskDatabase {
 public:
  explicit DailyScheduleDatabase(std::string id = "DailyScheduleDatabase") : VeskDatabase(std::move(id)) {}

  const Ref<VeskTable<DailyScheduleDefinition>> m_dailySchedules =
      addTable<DailyScheduleDefinition>("dailySchedules");
  MIRROWEN_RECORD(DailyScheduleDatabase, VeskDatabase)
};

}  // namespace mirrowen

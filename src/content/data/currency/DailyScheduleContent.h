/*
 * Lays out schedules as plain data: a database refers to a definition, which has a refresh type
 * and settings for cycle and offset. DailyScheduleDatabase.h defines the same names, so a source
 * file can include only one of the two.
 */
#pragma once

#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DailyScheduleDefinition;
class DailyScheduleRefreshSettings;

enum class RefreshType : int32_t {
  Manual = 0,
  Time = 1,
};

class DailyScheduleDatabase : public VeskDatabase {
 public:
  Ref<DailyScheduleDefinition> m_dailySchedules;
  MIRROWEN_RECORD(DailyScheduleDatabase, VeskDatabase)
};

class DailyScheduleDefinition : public VeskTableItem {
 public:
  // Empty braces give 0, that is Manual.
  RefreshType m_refreshType = {};
  Ref<DailyScheduleRefreshSettings> m_dailyScheduleRefreshSetting;
  MIRROWEN_RECORD(DailyScheduleDefinition, VeskTableItem)
};

class DailyScheduleRefreshSettings : public VeskItem {
 public:
  TimeSpan m_cycleTime;
  TimeSpan m_offsetTime;
  MIRROWEN_RECORD(DailyScheduleRefreshSettings, VeskItem)
};

}  // namespace mirrowen

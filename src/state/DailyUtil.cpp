#include "state/DailyUtil.h"

#include <cmath>

#include "content/data/currency/DailyScheduleDatabase.h"
#include "engine/Math.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "state/TimeUtil.h"

namespace mirrowen {

// How far the cycles are moved to begin at the player's midnight. An offset of more than three quarters of a
// cycle is brought within half a cycle: it would move them by whole ones.
static TimeSpan localTimeOffset(TimeSpan cycleTime) {
  float cycles = float(TimeUtil::localOffset().totalSeconds() / cycleTime.totalSeconds());
  if (std::abs(cycles) > 0.75f) cycles = cycles + 0.5f - std::floor(cycles + 0.5f) - 0.5f;
  return TimeSpan::fromSeconds(roundToInt(cycleTime.totalSeconds() * cycles));
}

int32_t DailyUtil::CalculateCyclesSinceOrigin(const DailyScheduleDefinition* schedule) {
  const auto* settings = schedule ? schedule->m_dailyScheduleRefreshSetting.get() : nullptr;
  if (!settings || schedule->m_refreshType != RefreshType::Time) return 0;

  const IServerTimeService* service = IServiceManager::Find<IServerTimeService>();
  if (!service || !service->HasTimeSyncedThisSession() ||
      service->GetTimeSinceRefresh() >= TimeSpan::fromMinutes(15)) {
    return -1;
  }
  const auto serverTime = service->GetServerTime();
  if (!serverTime) return -1;

  const DateTime origin = DateTime(2020, 1, 1) + settings->m_offsetTime;
  const TimeSpan since = *serverTime + localTimeOffset(settings->m_cycleTime) - origin;
  // In single precision, like all the counts in players' saves.
  return roundToInt(std::floor(float(since.totalSeconds() / settings->m_cycleTime.totalSeconds())));
}

}  // namespace mirrowen

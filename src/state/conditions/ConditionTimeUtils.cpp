/*
 * Finds the time that conditions are measured by. ResolveWithServerTime insists on a recent time
 * from the server and logs why there is none; GetTrustedTime then lets the options of the running
 * resolve decide whether the device's time will do.
 */
#include "state/conditions/ConditionTimeUtils.h"

#include "foundation/Log.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "state/TimeUtil.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

bool ConditionTimeUtils::ResolveWithServerTime(DateTime& currentDate) {
  // Set before the checks, so that the caller has a usable time on the failing paths too.
  currentDate = TimeUtil::deviceTime();
  const IServerTimeService* service = IServiceManager::Find<IServerTimeService>();
  if (!service || !service->HasTimeSyncedThisSession()) {
    Log::MessageRelease("Condition failed due to HasTimeSyncedThisSession == false");
    return false;
  }
  // Exactly ten minutes still pass. Unlike TimeUtil::freshServerTime, this does not ask the server
  // again.
  if (service->GetTimeSinceRefresh() > TimeSpan(10 * TimeSpan::TicksPerMinute)) {
    Log::MessageRelease("Condition failed due to timeSinceRefresh.TotalMinutes > 10");
    return false;
  }
  const auto serverTime = service->GetServerTime();
  if (!serverTime) {
    Log::MessageRelease("Condition failed due to !dt.HasValue");
    return false;
  }
  currentDate = *serverTime;
  return true;
}

// On failure currentDate already holds the device's time, which is accepted unless the options are
// RequireServerTime.
bool ConditionTimeUtils::GetTrustedTime(DateTime& currentDate) {
  return ResolveWithServerTime(currentDate) ||
         DataConditionalResolver::Instance().CurrentResolveOptions() != ResolveOptions::RequireServerTime;
}

}  // namespace mirrowen

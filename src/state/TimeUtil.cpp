/*
 * Chooses between the server's time and the device's. freshServerTime decides whether the server's
 * is recent enough, and the other functions build on it or on the current Clock.
 */
#include "state/TimeUtil.h"

#include "engine/Clock.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"

namespace mirrowen {

std::optional<DateTime> TimeUtil::freshServerTime(TimeSpan maxAge) {
  IServerTimeService* service = IServiceManager::Find<IServerTimeService>();
  if (!service || !service->HasTimeSyncedThisSession()) return {};
  const auto time = service->GetServerTime();
  // Too old or not there, the time is asked for anew, but this call still returns nothing; a later
  // one may succeed.
  if (time && service->GetTimeSinceRefresh() < maxAge) return time;
  service->RefreshServerTime();
  return {};
}

bool TimeUtil::GetCurrentTime(DateTime& time) {
  const auto serverTime = freshServerTime(TimeSpan::max());
  time = serverTime ? *serverTime : deviceTime();
  return serverTime.has_value();
}

DateTime TimeUtil::now() {
  DateTime time;
  GetCurrentTime(time);
  return time;
}

// Looked up at each call, so a Clock that is injected later takes over from the device's own.
static const Clock& clock() {
  static const DeviceClock deviceClock;
  const Clock* clock = Injection::Get<Clock>();
  return clock ? *clock : deviceClock;
}

DateTime TimeUtil::deviceTime() { return clock().utcNow(); }

TimeSpan TimeUtil::localOffset() { return clock().localOffset(deviceTime()); }

}  // namespace mirrowen

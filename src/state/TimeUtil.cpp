#include "state/TimeUtil.h"

#include "engine/Clock.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"

namespace mirrowen {

bool TimeUtil::GetCurrentTime(DateTime& time) {
  IServerTimeService* service = IServiceManager::Find<IServerTimeService>();
  if (service && service->HasTimeSyncedThisSession()) {
    if (const auto serverTime = service->GetServerTime()) {
      time = *serverTime;
      return true;
    }
    service->RefreshServerTime();
  }
  time = deviceTime();
  return false;
}

DateTime TimeUtil::now() {
  DateTime time;
  GetCurrentTime(time);
  return time;
}

static const Clock& clock() {
  static const DeviceClock deviceClock;
  const Clock* clock = Injection::Get<Clock>();
  return clock ? *clock : deviceClock;
}

DateTime TimeUtil::deviceTime() { return clock().utcNow(); }

TimeSpan TimeUtil::localOffset() { return clock().localOffset(deviceTime()); }

}  // namespace mirrowen

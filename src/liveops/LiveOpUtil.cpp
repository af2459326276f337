#include "liveops/LiveOpUtil.h"

#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "state/TimeUtil.h"

namespace mirrowen {

static constexpr TimeSpan trustedFor(5 * TimeSpan::TicksPerMinute);

bool LiveOpUtil::GetCurrentTime(DateTime& time) {
  time = TimeUtil::deviceTime();
  auto* service = IServiceManager::Find<IServerTimeService>();
  if (!service || !service->HasTimeSyncedThisSession()) return false;
  const auto serverTime = service->GetServerTime();
  if (serverTime) time = *serverTime;
  if (serverTime && service->GetTimeSinceRefresh() < trustedFor) return true;
  (void)service->RefreshServerTime();
  return false;
}

DateTime LiveOpUtil::now() {
  DateTime time;
  GetCurrentTime(time);
  return time;
}

}  // namespace mirrowen

#pragma once

#include "services/IServerTimeService.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

// Remembers the last time that the backend has told and counts on from there, by a clock that nobody can set.
class Backend_ServerTimeService final : public Backend_Service, public IServerTimeService {
 public:
  using Backend_Service::Backend_Service;

  std::optional<DateTime> GetServerTime() const override;
  bool HasTimeSyncedThisSession() const override;
  TimeSpan GetTimeSinceRefresh() const override;
  Request<std::optional<DateTime>> RefreshServerTime() override;

  void SetServerTime(DateTime time);
  // Puts the game into another time, for tests.
  void SetQaTimeSkip(std::optional<TimeSpan> skip) { m_qaTimeSkip = skip; }
  TimeSpan QaTimeSkip() const { return m_qaTimeSkip.value_or(TimeSpan()); }
  bool HasQaTimeSkip() const { return m_qaTimeSkip.has_value(); }

 private:
  Async<> refresh(Request<std::optional<DateTime>> request);

  std::optional<DateTime> m_serverTimeAtRefresh;
  TimeSpan m_refreshedAt;
  std::optional<TimeSpan> m_lastRefreshRequest;
  std::optional<TimeSpan> m_qaTimeSkip;
  Request<std::optional<DateTime>> m_activeServerTimeRequest;
};

}  // namespace mirrowen

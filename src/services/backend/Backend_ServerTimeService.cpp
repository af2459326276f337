/*
 * Keeps a server time by adding what a steady clock has measured since to the last time the server
 * told. SetServerTime stores the two halves, the told time and the clock's reading at that moment,
 * and GetServerTime puts them together whenever somebody asks. RefreshServerTime lets callers
 * share a running request and leaves the asking to refresh, which checks the answer before it
 * stores it.
 */
#include "services/backend/Backend_ServerTimeService.h"

#include "engine/TimeText.h"
#include "foundation/Log.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

// No server of ours has ever told an earlier time.
static DateTime validationDate() { return {2020, 1, 1}; }

// Told 12:00:00 when the steady clock read 100 s, this gives 12:00:30 at 130 s, plus the QA skip
// if one is set.
std::optional<DateTime> Backend_ServerTimeService::GetServerTime() const {
  if (!m_serverTimeAtRefresh) return {};
  return *m_serverTimeAtRefresh + GetTimeSinceRefresh() + QaTimeSkip();
}

// An empty optional compares as less than any date, so this is false until a time has been set.
bool Backend_ServerTimeService::HasTimeSyncedThisSession() const {
  return m_serverTimeAtRefresh > validationDate();
}

// With no time yet the span is the longest there is, so that a check for age finds it outdated.
TimeSpan Backend_ServerTimeService::GetTimeSinceRefresh() const {
  return m_serverTimeAtRefresh ? now() - m_refreshedAt : TimeSpan::max();
}

// Both halves have to be in place before the event goes out, since GetServerTime reads them for
// the listeners, who thus get the QA skip as well.
void Backend_ServerTimeService::SetServerTime(DateTime time) {
  m_refreshedAt = now();
  m_serverTimeAtRefresh = time;
  onServerTimeReceived.raise(*GetServerTime());
}

Request<std::optional<DateTime>> Backend_ServerTimeService::RefreshServerTime() {
  if (m_activeServerTimeRequest) return m_activeServerTimeRequest;
  const auto request = CreateServiceRequest<std::optional<DateTime>>();
  if (!m_provider.isOnline()) {
    // The five seconds count from the start of the last request, not from its answer: one begun at
    // 10 s and answered at 11 s still blocks a call at 14 s. Attempts made offline don't count.
    request->RaiseError(FrameworkError::NotConnected);
  } else if (m_lastRefreshRequest && now() - *m_lastRefreshRequest < TimeSpan::fromSeconds(5)) {
    request->RaiseError(FrameworkError::DuplicateRequest);
  } else {
    m_lastRefreshRequest = now();
    // Set before refresh runs, because refresh clears it; the other way round, a call that ends at
    // once would leave a finished request here.
    m_activeServerTimeRequest = request;
    (void)refresh(request);
  }
  return request;
}

Async<> Backend_ServerTimeService::refresh(Request<std::optional<DateTime>> request) {
  const BackendResult result = co_await client().Call("GetTime");
  // Cleared before the request is settled, so that a callback that asks again isn't handed this
  // finished one.
  m_activeServerTimeRequest = nullptr;
  if (result.error) {
    request->RaiseError(HandleBackendError(*result.error));
  } else if (!result.serverTime || *result.serverTime < validationDate()) {
    const std::string message = "Server Time Service returned an invalid DateTime " +
                                toIsoText(result.serverTime.value_or(DateTime()));
    Log::Error(message);
    request->RaiseError({FrameworkError::None, message, 0, "Unknown"});
  } else {
    SetServerTime(*result.serverTime);
    request->RaiseSuccess(GetServerTime());
  }
}

}  // namespace mirrowen

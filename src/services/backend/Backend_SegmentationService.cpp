/*
 * Fetches the player's segments from the backend and sends the player's traits there as
 * statistics. RefreshSegments and UpdateTraits each refuse to start offline or while their own
 * call is running; the flags m_isBusy and m_isUpdatingStats are separate, so one doesn't hold up
 * the other. The segments stay in m_segments until the next successful refresh or a change of
 * player.
 */
#include "services/backend/Backend_SegmentationService.h"

#include <algorithm>
#include <cmath>

#include "services/PlayerTraits.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

void Backend_SegmentationService::OnIdentityChanged() {
  const std::string& player = m_provider.loggedInUser()->masterAccountId;
  if (std::exchange(m_playerId, player) != player) m_segments.reset();
}

Request<std::vector<SegmentData>> Backend_SegmentationService::RefreshSegments() {
  const auto request = CreateServiceRequest<std::vector<SegmentData>>();
  if (!m_provider.isOnline()) {
    request->RaiseError(FrameworkError::NotConnected);
  } else if (m_isBusy) {
    request->RaiseError(FrameworkError::Busy);
  } else {
    (void)refresh(request);
  }
  return request;
}

Async<> Backend_SegmentationService::refresh(Request<std::vector<SegmentData>> request) {
  m_isBusy = true;
  const BackendResult result = co_await client().Call("GetSegments");
  m_isBusy = false;
  if (result.error) {
    request->RaiseError(HandleBackendError(*result.error));
    co_return;
  }
  // Replaces the old segments only now, so a failed refresh leaves them as they were.
  m_segments.emplace();
  for (const Json& segment : result.data.elements()) {
    m_segments->push_back({segment["Id"].text(), segment["Name"].text()});
  }
  m_provider.OnSuccessfulResponse(result);
  request->RaiseSuccess(*m_segments);
}

Request<bool> Backend_SegmentationService::UpdateTraits(const PlayerTraits& traits) {
  const Request<bool> request = CreateServiceRequest<bool>();
  if (!m_provider.isOnline()) {
    request->RaiseError(FrameworkError::NotConnected);
    return request;
  }
  if (m_isUpdatingStats) {
    request->RaiseError(FrameworkError::Busy);
    return request;
  }
  std::vector<std::pair<std::string, int32_t>> statistics(traits.intTraits.begin(), traits.intTraits.end());
  for (const auto& [name, value] : traits.floatTraits) {
    // Statistics are whole numbers.
    const double thousandths = std::floor(double(value) * 1000);
    statistics.emplace_back(name, int32_t(std::clamp<double>(thousandths, INT32_MIN, INT32_MAX)));
  }
  if (statistics.empty()) {
    request->RaiseSuccess(true);
  } else {
    (void)send(std::move(statistics), request);
  }
  return request;
}

Async<> Backend_SegmentationService::send(std::vector<std::pair<std::string, int32_t>> statistics,
                                          Request<bool> request) {
  constexpr size_t maxStatUpdateBatchSize = 25;
  m_isUpdatingStats = true;
  BackendResult result;
  // 60 statistics go out as 25, 25 and 10, one call after another. The first error ends the loop
  // and fails the whole request, though the batches before it have been accepted.
  for (size_t from = 0; from < statistics.size() && !result.error; from += maxStatUpdateBatchSize) {
    Json batch = Json::object();
    for (size_t i = from; i < std::min(statistics.size(), from + maxStatUpdateBatchSize); ++i) {
      batch.set(statistics[i].first, statistics[i].second);
    }
    Json call = Json::object();
    call.set("Statistics", std::move(batch));
    result = co_await client().Call("UpdateStatistics", std::move(call));
  }
  m_isUpdatingStats = false;
  if (result.error) {
    request->RaiseError(HandleBackendError(*result.error));
    co_return;
  }
  m_provider.OnSuccessfulResponse(result);
  request->RaiseSuccess(true);
}

}  // namespace mirrowen

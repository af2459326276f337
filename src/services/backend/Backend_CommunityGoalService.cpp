/*
 * Tells how far shared goals have come, from a cache that is filled out of the title data. A
 * request for progress first fetches title data that is too old, then has updateCache copy the
 * records into the cached objects and raise an event for those that changed. Scores go the other
 * way, to the remote leaderboard, and leave the cached totals alone. The cached objects are shared
 * with callers, who see later updates in the object they hold.
 */
#include "services/backend/Backend_CommunityGoalService.h"

#include <algorithm>

#include "foundation/Log.h"
#include "services/ILeaderboardService.h"
#include "services/ITitleDataService.h"
#include "services/ServiceRequestQueue.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

// Limits the age of the title data and, separately, of the cache. At exactly five minutes both
// still count as fresh.
static TimeSpan maxUpdateTime() { return TimeSpan::fromMinutes(5); }

ICommunityGoalProgress* Backend_CommunityGoalService::TryGetCachedProgress(const std::string& eventId,
                                                                           int32_t iteration) const {
  const auto found = std::ranges::find_if(m_cachedProgress, [&](const auto& progress) {
    return progress->eventId == eventId && progress->leaderboardIteration == iteration;
  });
  return found == m_cachedProgress.end() ? nullptr : found->get();
}

// A goal not seen before gets an entry at once, so a caller can hold it before there is news;
// updateCache later fills that same object.
Ref<ICommunityGoalProgress> Backend_CommunityGoalService::findOrAdd(const std::string& eventId,
                                                                    int32_t iteration) {
  if (ICommunityGoalProgress* cached = TryGetCachedProgress(eventId, iteration)) return Ref(cached);
  return m_cachedProgress.emplace_back(make<ICommunityGoalProgress>(eventId, iteration));
}

Request<Ref<ICommunityGoalProgress>> Backend_CommunityGoalService::GetCommunityGoalProgress(
    const std::string& eventId, int32_t iteration) {
  const auto request = CreateServiceRequest<Ref<ICommunityGoalProgress>>();
  (void)answer(findOrAdd(eventId, iteration), request);
  return request;
}

Async<> Backend_CommunityGoalService::answer(Ref<ICommunityGoalProgress> progress,
                                             Request<Ref<ICommunityGoalProgress>> request) {
  co_await UpdateRecordsIfRequired();
  // Succeeds even when the fetch has failed; the progress then holds its earlier values.
  request->RaiseSuccess(progress);
}

// Ends when the totals are as new as they can be; without news, the old ones stay.
Async<> Backend_CommunityGoalService::UpdateRecordsIfRequired() {
  auto* titleData = m_provider.GetService<ITitleDataService>();
  const auto refreshed = titleData->refreshedTime();
  if (!refreshed || now() - *refreshed > maxUpdateTime()) {
    // Shared by all who wait.
    if (!m_titleDataRequest || m_titleDataRequest->isComplete())
      m_titleDataRequest = titleData->FetchTitleData();
    const auto fetch = co_await answerOf(m_titleDataRequest);
    if (fetch->isError()) {
      Log::Warning("[CommunityGoalService] The title data can't be fetched: " + fetch->error().ToString());
      // The cache time stays as it was, so the next call tries again.
      co_return;
    }
  }
  // Others may refresh the title data too. With a cache filled at minute 0 and title data
  // refreshed at minute 4, a call at minute 6 fetches nothing but still reads the records anew.
  if (!m_lastCacheUpdateTime || now() - *m_lastCacheUpdateTime > maxUpdateTime()) updateCache();
}

void Backend_CommunityGoalService::updateCache() {
  const std::string* text = m_provider.GetService<ITitleDataService>()->dataProvider().GetTitleData(
      TitleDataVariable::CommunityGoals);
  if (!text) {
    Log::Error("[CommunityGoalService] There are no community goals in the title data");
    return;
  }
  Json goals;
  try {
    goals = Json::parse(*text);
  } catch (const std::exception& e) {
    Log::Exception("[CommunityGoalService] The community goals can't be read.", e);
    return;
  }
  for (const Json& record : goals["records"].elements()) {
    const auto progress = findOrAdd(record["eventId"].text(), int32_t(record["iteration"].integer()));
    const int64_t score = record["score"].integer();
    const bool isFinal = record["isFinalTallyComplete"].boolean();
    // Listeners hear of real changes only.
    if (progress->achievedTotalScore == score && progress->isFinalTallyComplete == isFinal) continue;
    progress->achievedTotalScore = score;
    progress->isFinalTallyComplete = isFinal;
    onCommunityGoalProgressUpdated.raise(*progress);
  }
  // Not reached when the goals are absent or unreadable, so those cases are tried again on the
  // next call instead of after five minutes.
  m_lastCacheUpdateTime = now();
}

Request<Ref<ICommunityGoalProgress>> Backend_CommunityGoalService::SendScore(const std::string& eventId,
                                                                             int32_t iteration,
                                                                             int32_t score) {
  const auto request = make<ServiceRequestQueue<Ref<ICommunityGoalProgress>>>();
  request->setProvider(m_provider);
  // Set before the child is added, so its answer can't come first. The progress handed out is the
  // cached one, which does not yet include this score.
  request->OnChildRequestComplete(
      *this, [progress = findOrAdd(eventId, iteration)](auto& sent, const IServiceRequest& scored) {
        scored.isSuccess() ? sent.RaiseSuccess(progress) : sent.RaiseError(scored.error());
      });
  request->AddChildRequest(
      m_provider.GetService<IRemoteLeaderboardService>()->SetScore("cg:" + eventId, score));
  return request;
}

bool Backend_CommunityGoalService::IsScoreFinal(const std::string& eventId, int32_t iteration) const {
  const ICommunityGoalProgress* progress = TryGetCachedProgress(eventId, iteration);
  if (progress) return progress->isFinalTallyComplete;
  Log::Error("[CommunityGoalService] Trying to get progress of unknown goal " + eventId + "." +
             std::to_string(iteration));
  // An unknown goal counts as final, so nobody is kept waiting for its tally. One that was merely
  // asked for before is known, and answers with its own flag.
  return true;
}

}  // namespace mirrowen

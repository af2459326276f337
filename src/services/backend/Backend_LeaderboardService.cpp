/*
 * Collects scores on the device, sends them to the backend to be summed there, and loads
 * leaderboards from it. SetScore adds to m_pendingUpdate and saves; when a send is due,
 * UploadPendingLocalPlayerScores moves the scores to m_inProgressUpdate until the answer is there.
 * Success drops them, and an error puts them back. SetScore starts an upload only while
 * m_inProgressUpdate is empty.
 */
#include "services/backend/Backend_LeaderboardService.h"

#include "foundation/Log.h"
#include "services/Leaderboard.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

static constexpr const char* leaderboardsKey = "LeaderboardService_Values";

void Backend_LeaderboardService::OnRegistered() {
  const std::string text = m_provider.storage().GetString(leaderboardsKey);
  if (text.empty()) return;
  try {
    const Json save = Json::parse(text);
    m_playerId = save["player"].text();
    for (const Json::Member& entry : save["pendingValues"].members()) {
      m_pendingUpdate[entry.name] = int32_t(entry.value.integer());
    }
  } catch (const std::exception& e) {
    Log::Exception("The scores of the last run can't be read.", e);
  }
}

void Backend_LeaderboardService::OnIdentityChanged() {
  const std::string before = std::exchange(m_playerId, m_provider.loggedInUser()->masterAccountId);
  // An empty id means that no player was known before, so the scores held so far go to the one who
  // signs in now. Another player's scores are dropped.
  if (before.empty() || before == m_playerId) return;
  m_pendingUpdate.clear();
  m_inProgressUpdate.clear();
}

// What is on its way may not arrive.
void Backend_LeaderboardService::save() {
  // The two maps are added up, so 5 waiting and 10 on their way are stored as 15, and the next run
  // has all of them to send.
  Scores all = m_pendingUpdate;
  for (const auto& [name, score] : m_inProgressUpdate) all[name] += score;
  Json values = Json::object();
  for (const auto& [name, score] : all) values.set(name, score);
  Json save = Json::object();
  save.set("player", m_playerId);
  save.set("pendingValues", std::move(values));
  m_provider.storage().Set(leaderboardsKey, save.write());
  m_provider.storage().Save();
}

Request<Ref<ILeaderboard>> Backend_LeaderboardService::SetScore(const std::string& leaderboardId,
                                                                int32_t score) {
  const auto request = CreateServiceRequest<Ref<ILeaderboard>>();
  m_pendingUpdate[leaderboardId] += score;
  request->RaiseSuccess();
  save();
  constexpr double minSendScoreInterval = 30;
  // No timer sends the scores; only a later SetScore does. After an answer at 0 s, scores set at
  // 10 s and 20 s wait, and one set at 31 s takes them along.
  const bool isDue =
      !m_lastScoreSendTime || now() - *m_lastScoreSendTime > TimeSpan::fromSeconds(minSendScoreInterval);
  if (isDue && m_provider.isOnline() && m_inProgressUpdate.empty()) (void)UploadPendingLocalPlayerScores();
  return request;
}

Async<> Backend_LeaderboardService::UploadPendingLocalPlayerScores() {
  // Leaves m_pendingUpdate empty, so that scores set during the call gather there and aren't mixed
  // with those being sent.
  m_inProgressUpdate = std::exchange(m_pendingUpdate, {});
  const std::string player = m_playerId;
  Json statistics = Json::object();
  for (const auto& [name, score] : m_inProgressUpdate) statistics.set(name, score);
  Json call = Json::object();
  call.set("Statistics", std::move(statistics));
  call.set("IsSum", true);
  const BackendResult result = co_await client().Call("UpdateStatistics", std::move(call));
  if (player != m_playerId) co_return;  // what is on its way now is somebody else's
  // Set after an error too, so that a failed send isn't tried again within the interval.
  m_lastScoreSendTime = now();
  if (result.error) {
    // Added rather than assigned, because new scores may have come in meanwhile: 10 that failed
    // and 3 new ones make 13.
    for (const auto& [name, score] : m_inProgressUpdate) m_pendingUpdate[name] += score;
  } else {
    m_provider.OnSuccessfulResponse(result);
  }
  m_inProgressUpdate.clear();
  save();
}

Request<Ref<ILeaderboard>> Backend_LeaderboardService::LoadLeaderboard(const std::string& statisticName,
                                                                       int32_t version) {
  const auto request = CreateServiceRequest<Ref<ILeaderboard>>();
  (void)load(statisticName, version, request);
  return request;
}

Async<> Backend_LeaderboardService::load(std::string statisticName,
                                         int32_t version,
                                         Request<Ref<ILeaderboard>> request) {
  Json call = Json::object();
  call.set("Statistic", statisticName);
  call.set("Version", version);
  call.set("Count", 20);
  const BackendResult result = co_await client().Call("GetLeaderboard", std::move(call));
  if (result.error) {
    request->RaiseError({FrameworkError::Unknown, result.error->message, result.error->code, {}});
    co_return;
  }
  std::vector<LeaderboardEntry> entries;
  for (const Json& entry : result.data["Entries"].elements()) {
    entries.push_back({statisticName,
                       entry["PlayerId"].text(),
                       entry["DisplayName"].text(),
                       entry["AvatarUrl"].text(),
                       entry["Value"].integer(),
                       int32_t(entry["Position"].integer())});
  }
  // May be null, in which case the leaderboard gets an empty player id.
  const BackendUser* user = m_provider.loggedInUser();
  const auto leaderboard =
      make<Leaderboard>(statisticName, std::move(entries), user ? user->masterAccountId : std::string());
  if (result.data.has("TargetScore")) leaderboard->SetTargetScore(result.data["TargetScore"].integer());
  leaderboard->SetLeague(result.data["League"].text());
  m_provider.OnSuccessfulResponse(result);
  request->RaiseSuccess(leaderboard);
}

}  // namespace mirrowen

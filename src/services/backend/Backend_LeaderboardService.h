#pragma once

#include <map>

#include "services/ILeaderboardService.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

// Adds up what the player scores and tells the backend now and then. What has not arrived there is kept on
// the device.
class Backend_LeaderboardService final : public Backend_Service, public IRemoteLeaderboardService {
 public:
  using Backend_Service::Backend_Service;

  void OnRegistered() override;
  void OnIdentityChanged() override;
  // The request is complete already, and has no leaderboard.
  Request<Ref<ILeaderboard>> SetScore(const std::string& leaderboardId, int32_t score) override;
  Request<Ref<ILeaderboard>> EnlistLeaderboard(const std::string& leaderboardId) override {
    return SetScore(leaderboardId, 0);
  }
  Request<Ref<ILeaderboard>> LoadLeaderboard(const std::string& leaderboardId) override {
    return LoadLeaderboard(leaderboardId, 0);
  }
  Request<Ref<ILeaderboard>> LoadLeaderboard(const std::string& statisticName, int32_t version) override;
  Request<Ref<ILeaderboardResult>> CompleteLeaderboard(const std::string&) override {
    return failedRequest<Ref<ILeaderboardResult>>(FrameworkError::NotSupported);
  }

 private:
  using Scores = std::map<std::string, int32_t>;

  void save();
  Async<> UploadPendingLocalPlayerScores();
  Async<> load(std::string statisticName, int32_t version, Request<Ref<ILeaderboard>> request);

  std::string m_playerId;  // whose scores these are
  Scores m_pendingUpdate;
  Scores m_inProgressUpdate;  // on its way
  std::optional<TimeSpan> m_lastScoreSendTime;
};

}  // namespace mirrowen

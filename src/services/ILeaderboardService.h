#pragma once

#include <optional>
#include <string>
#include <vector>

#include "services/ServiceRequest.h"

namespace mirrowen {

struct LeaderboardEntry {
  std::string leaderboardId;
  std::string playerId;
  std::string playerName;
  std::string avatarUrl;
  int64_t score = 0;
  int32_t rank = 0;

  // The same player on the same leaderboard, whatever the score.
  friend bool operator==(const LeaderboardEntry& a, const LeaderboardEntry& b) {
    return a.leaderboardId == b.leaderboardId && a.playerId == b.playerId;
  }
};

class ILeaderboard : public Object {
 public:
  virtual const std::string& leaderboardId() const = 0;
  virtual void SetScore(int64_t score) = 0;
  virtual const std::vector<LeaderboardEntry>& GetEntries() const = 0;
  // An empty one when the player is not listed.
  virtual const LeaderboardEntry& GetPlayerEntry() const = 0;
  virtual std::optional<int64_t> targetScore() const = 0;
  virtual const std::string& league() const = 0;
  virtual bool IsTargetScoreReached() const = 0;
};

// How a leaderboard ended for the player.
class ILeaderboardResult : public Object {
 public:
  virtual ILeaderboard& completionLeaderboard() const = 0;
  virtual int32_t completionRank() const = 0;
};

class ILeaderboardService {
 public:
  Event<ILeaderboard&> onLeaderboardUpdate;

  virtual Request<Ref<ILeaderboard>> SetScore(const std::string& leaderboardId, int32_t score) = 0;
  virtual Request<Ref<ILeaderboard>> EnlistLeaderboard(const std::string& contextId) = 0;
  virtual Request<Ref<ILeaderboard>> LoadLeaderboard(const std::string& leaderboardId) = 0;
  virtual Request<Ref<ILeaderboardResult>> CompleteLeaderboard(const std::string& leaderboardId) = 0;

 protected:
  ~ILeaderboardService() = default;
};

// The leaderboards that all players share, on the backend. Scores are added to what the player has.
class IRemoteLeaderboardService : public ILeaderboardService {
 public:
  using ILeaderboardService::LoadLeaderboard;
  // Of an earlier version, which ended with a reset.
  virtual Request<Ref<ILeaderboard>> LoadLeaderboard(const std::string& statisticName, int32_t version) = 0;

 protected:
  ~IRemoteLeaderboardService() = default;
};

}  // namespace mirrowen

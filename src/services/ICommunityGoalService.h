#pragma once

#include <string>

#include "services/ServiceRequest.h"

namespace mirrowen {

class ILeaderboard;

// How far all players together have come with a goal.
class ICommunityGoalProgress final : public Object {
 public:
  ICommunityGoalProgress(std::string eventId, int32_t iteration)
      : eventId(std::move(eventId)), leaderboardIteration(iteration) {}

  const std::string eventId;
  const int32_t leaderboardIteration;
  int64_t achievedTotalScore = 0;
  bool isFinalTallyComplete = false;
  Ref<ILeaderboard> leaderboard;
};

class ICommunityGoalService {
 public:
  Event<ICommunityGoalProgress&> onCommunityGoalProgressUpdated;

  // With the last known total when there is no news.
  virtual Request<Ref<ICommunityGoalProgress>> GetCommunityGoalProgress(const std::string& eventId,
                                                                        int32_t iteration) = 0;
  // Adds to what the player has given.
  virtual Request<Ref<ICommunityGoalProgress>> SendScore(const std::string& eventId,
                                                         int32_t iteration,
                                                         int32_t score) = 0;
  virtual bool IsScoreFinal(const std::string& eventId, int32_t iteration) const = 0;

 protected:
  ~ICommunityGoalService() = default;
};

}  // namespace mirrowen

/*
 * Holds one leaderboard as a list that stays fixed after construction, beside a separate copy of
 * the player's entry, the only score that can change. Target and league are no constructor
 * arguments: until their setters are called, there is no target and the league is empty.
 */
#pragma once

#include "services/ILeaderboardService.h"

namespace mirrowen {

class Leaderboard final : public ILeaderboard {
 public:
  Leaderboard(std::string id, std::vector<LeaderboardEntry> entries, const std::string& playerId);

  const std::string& leaderboardId() const override { return m_leaderboardId; }
  // Leaves the list alone: GetEntries still gives the player's score from construction.
  void SetScore(int64_t score) override { m_playerEntry.score = score; }
  const std::vector<LeaderboardEntry>& GetEntries() const override { return m_entries; }
  const LeaderboardEntry& GetPlayerEntry() const override { return m_playerEntry; }
  std::optional<int64_t> targetScore() const override { return m_targetScore; }
  const std::string& league() const override { return m_league; }
  // By the player, or by all the others.
  bool IsTargetScoreReached() const override;

  void SetTargetScore(int64_t targetScore) { m_targetScore = targetScore; }
  void SetLeague(std::string league) { m_league = std::move(league); }

 private:
  const std::string m_leaderboardId;
  const std::vector<LeaderboardEntry> m_entries;
  // Keeps its defaults, with score 0 and empty ids, when the player isn't listed.
  LeaderboardEntry m_playerEntry;
  std::optional<int64_t> m_targetScore;
  std::string m_league;
};

}  // namespace mirrowen

/*
 * Picks the player's entry out of the list once, at construction, and later weighs the target
 * against that copy first.
 */
#include "services/Leaderboard.h"

#include <algorithm>

namespace mirrowen {

Leaderboard::Leaderboard(std::string id, std::vector<LeaderboardEntry> entries, const std::string& playerId)
    : m_leaderboardId(std::move(id)), m_entries(std::move(entries)) {
  // Searches the member, because the parameter has already been moved from.
  const auto own = std::find_if(
      m_entries.begin(), m_entries.end(), [&](const auto& entry) { return entry.playerId == playerId; });
  if (own != m_entries.end()) m_playerEntry = *own;
}

bool Leaderboard::IsTargetScoreReached() const {
  if (!m_targetScore) return false;
  // With a target of 100, a player's copy at 120 is enough, even where the list still says 80.
  return m_playerEntry.score >= *m_targetScore ||
         std::all_of(
             m_entries.begin(), m_entries.end(), [&](const auto& e) { return e.score >= *m_targetScore; });
}

}  // namespace mirrowen

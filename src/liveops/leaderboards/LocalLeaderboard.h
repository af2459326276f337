#pragma once

#include "content/data/leaderboards/LeaderboardDefinitions.h"
#include "services/ILeaderboardService.h"

namespace engine {
class Random;
}

namespace mirrowen {

class LocalLeaderboardDto;
class LocalLeaderboardPlayerDto;
struct SocialProfile;

// A ranking of the player and opponents that the game makes up. They are drawn once, when the player joins:
// some have been at it for hours, others come later. From then on each of them scores anew every day, a
// little at a time, and nobody's score ever falls.
//
// In a race, whoever reached the target keeps the place that he had then, and once the player is there
// nobody else scores any more.
//
// All it knows stands in its record, which is changed in place and saved with the boards.
class LocalLeaderboard final : public ILeaderboard {
 public:
  static Ref<LocalLeaderboardDto> MakeRecord(const LocalLeaderboardDefinition& definition,
                                             DateTime start,
                                             DateTime end,
                                             DateTime now,
                                             Random& chance);

  LocalLeaderboard(const LocalLeaderboardDefinition& definition, Ref<LocalLeaderboardDto> record);
  ~LocalLeaderboard() override;

  const Ref<LocalLeaderboardDto>& record() const { return m_record; }
  const std::string& leaderboardId() const override;
  std::optional<int64_t> targetScore() const override;
  // "None" for none.
  const std::string& league() const override { return m_league; }
  // By the player, or by all the others.
  bool IsTargetScoreReached() const override;

  // From the first place on. Opponents who haven't begun to play are not listed.
  const std::vector<LeaderboardEntry>& GetEntries() const override { return m_entries; }
  const LeaderboardEntry& GetPlayerEntry() const override { return m_entries[m_playerPlace]; }
  // What content the opponent is made of; empty for the player, and for who isn't in it.
  std::string GetDefinitionId(const LeaderboardEntry& entry) const;

  // How the others see the player.
  void SetProfile(const SocialProfile& profile);
  void SetScore(int64_t score) override;
  // The opponents play on until then, but never beyond the end. A time that is over changes nothing.
  void Advance(DateTime now, Random& chance);
  // For testers: the others have all won the race.
  void Debug_AllSimulatedPlayersReachTarget();
  // The player's score counts no more.
  void Complete() { m_isCompleted = true; }

 private:
  void play(LocalLeaderboardPlayerDto& opponent, DateTime now, Random& chance) const;
  void rank();

  const LocalLeaderboardDefinition& m_definition;
  const std::string m_league;
  const Ref<LocalLeaderboardDto> m_record;
  // Stands among those who have finished a race, but never among the opponents.
  Ref<LocalLeaderboardPlayerDto> m_player;
  std::vector<LeaderboardEntry> m_entries;
  size_t m_playerPlace = 0;
  bool m_isCompleted = false;
};

}  // namespace mirrowen

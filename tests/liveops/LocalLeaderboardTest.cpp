/*
 * Joins leaderboards filled with opponents from content, moves a clock by hand and checks the
 * entries that come out. The tests make rankings through join(), let opponents gain points with
 * Advance() and read places back from GetEntries() and GetPlayerEntry(). The rolls draw on one
 * seeded generator in the fixture, so the number and order of calls shape the scores a test sees.
 * reload() plays the part of closing and opening the game: what has to survive must be in the
 * record.
 */
#include <set>

#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/framework/VeskItemUtil.h"
#include "engine/Random.h"
#include "liveops/leaderboards/LocalLeaderboard.h"
#include "save/records/board/SpawnQueueSaveRecords.h"
#include "services/ISocialProfileService.h"
#include "support/MetaGame.h"

namespace mirrowen {
namespace {

// Rankings with the opponents that the content has for them, by a clock that the test sets.
class LocalLeaderboardTest : public MetaGame {
 protected:
  Ref<LocalLeaderboard> join(const char* definition, DateTime now) {
    const auto& content =
        *static_cast<const LocalLeaderboardDefinition*>(CMS::liveOps()->m_leaderboards->GetById(definition));
    return make<LocalLeaderboard>(content, LocalLeaderboard::MakeRecord(content, start, end, now, chance));
  }
  // As it comes back from a save.
  Ref<LocalLeaderboard> reload(const LocalLeaderboard& leaderboard) {
    // A copy, so the two leaderboards share nothing: NobodyStaysAlone reloads one cup twice and
    // advances both apart.
    const Ref<LocalLeaderboardDto> record = VeskItemUtil::Duplicate(*leaderboard.record());
    return make<LocalLeaderboard>(*static_cast<const LocalLeaderboardDefinition*>(
                                      CMS::liveOps()->m_leaderboards->GetById(record->m_definitionId)),
                                  record);
  }
  // Keyed by player rather than by place, so two snapshots compare person by person even if the
  // order has changed between them.
  static std::map<std::string, int64_t> scores(const ILeaderboard& leaderboard) {
    std::map<std::string, int64_t> scores;
    for (const LeaderboardEntry& entry : leaderboard.GetEntries()) scores[entry.playerId] = entry.score;
    return scores;
  }

  // From Friday to Sunday.
  const DateTime start{2026, 1, 9}, end{2026, 1, 12};
  // GoogleTest builds a new fixture for each test, so each begins at the same point of this
  // sequence.
  Random chance{11};
};

TEST_F(LocalLeaderboardTest, PlayersHaveNamesAndFacesOfTheirOwn) {
  for (int ranking = 0; ranking < 50; ++ranking) {
    const Ref<LocalLeaderboard> cup = join("harbourCup", start);
    cup->Advance(end, chance);
    std::set<std::string> names;
    std::map<std::string, int> faces;
    for (const LeaderboardEntry& entry : cup->GetEntries()) {
      names.insert(entry.playerName);
      // Counts this entry before comparing, so the third one with the same face fails.
      EXPECT_LE(++faces[entry.avatarUrl], 2) << "ten faces for fourteen players: " << entry.avatarUrl;
    }
    // The set drops a name that comes twice and would then be smaller than the list.
    EXPECT_EQ(names.size(), cup->GetEntries().size())
        << "the player has no name yet, all others have their own";
  }
}

TEST_F(LocalLeaderboardTest, OpponentsPlayOnAsPeopleWould) {
  const DateTime joined = start + TimeSpan::fromHours(9);
  const Ref<LocalLeaderboard> cup = join("harbourCup", joined);
  cup->Advance(joined, chance);
  EXPECT_GT(cup->GetEntries().size(), 5u) << "others are there already";

  auto before = scores(*cup);
  int hoursWithNews = 0;
  // 72 hours less the nine before joining make 63 rounds. The first repeats the time of the
  // Advance() above, so it has nothing new to bring.
  for (DateTime now = joined; now < end; now = now + TimeSpan::fromHours(1)) {
    cup->Advance(now, chance);
    const auto after = scores(*cup);
    // Goes by the ids of the hour before: who has just joined is held to no limit, while at()
    // throws if somebody has vanished.
    for (const auto& [id, score] : before) {
      ASSERT_GE(after.at(id), score) << "nobody loses points";
      ASSERT_LE(after.at(id), score + 120) << "nobody leaps ahead within an hour";
    }
    hoursWithNews += before != after;
    before = after;
  }
  EXPECT_GT(hoursWithNews, 55) << "of 63: something is going on all the time";
  EXPECT_EQ(cup->GetEntries().size(), 15u);
  EXPECT_EQ(cup->GetPlayerEntry().rank, 15);
  // The player has no points and is 15th, at index 14, so index 13 is the last of the opponents.
  const int64_t best = cup->GetEntries()[0].score, last = cup->GetEntries()[13].score;
  EXPECT_GT(best, 800) << "three days of 260 points and more";
  EXPECT_LT(best, 1500);
  EXPECT_LT(last, best / 2);

  cup->Advance(end, chance);
  const auto final = scores(*cup);
  const Ref<LocalLeaderboard> later = reload(*cup);
  later->Advance(end + TimeSpan::fromDays(3), chance);
  EXPECT_EQ(scores(*later), final) << "places don't change after the end";
}

TEST_F(LocalLeaderboardTest, WhoWasAwayFindsTheSameKindOfRanking) {
  const Ref<LocalLeaderboard> cup = join("harbourCup", start);
  cup->Advance(start + TimeSpan::fromHours(1), chance);
  // One leap of 70 hours has to end within the same bounds as the hourly steps of the test above.
  cup->Advance(end - TimeSpan::fromHours(1), chance);
  EXPECT_EQ(cup->GetEntries().size(), 15u);
  EXPECT_GT(cup->GetEntries()[0].score, 800);
  EXPECT_LT(cup->GetEntries()[0].score, 1500);
}

TEST_F(LocalLeaderboardTest, NobodyStaysAlone) {
  const Ref<LocalLeaderboard> cup = join("harbourCup", start);
  cup->record()->m_players.clear();  // as if content had named nobody then
  const Ref<LocalLeaderboard> later = reload(*cup);
  later->SetScore(7);
  later->Advance(start + TimeSpan::fromHours(12), chance);
  EXPECT_GT(later->GetEntries().size(), 1u);
  EXPECT_EQ(later->GetPlayerEntry().score, 7);

  // Again from the emptied record. Opponents are filled in while the ranking runs, but not at its
  // end, so nobody is put before the player afterwards.
  const Ref<LocalLeaderboard> over = reload(*cup);
  over->Advance(end, chance);
  EXPECT_EQ(over->GetPlayerEntry().rank, 1) << "he was the only one until the end";
}

TEST_F(LocalLeaderboardTest, AClockThatWasSetBackEarnsNobodyAnything) {
  const Ref<LocalLeaderboard> cup = join("harbourCup", start);
  const DateTime secondDay = start + TimeSpan::fromHours(30);
  cup->Advance(secondDay, chance);
  const auto before = scores(*cup);
  // If going back moved the starting point of the gains, each round would earn 30 hours again, 600
  // in all.
  for (int i = 0; i < 20; ++i) {
    cup->Advance(start, chance);
    cup->Advance(secondDay, chance);
  }
  EXPECT_EQ(scores(*cup), before);
}

TEST_F(LocalLeaderboardTest, ThePlayerComesFirstAmongEquals) {
  const Ref<LocalLeaderboard> cup = join("harbourCup", start);
  cup->Advance(start + TimeSpan::fromHours(20), chance);
  // A copy, since SetScore() changes the order of the entries.
  const LeaderboardEntry third = cup->GetEntries()[2];
  cup->SetScore(third.score);
  EXPECT_EQ(cup->GetPlayerEntry().rank, 3);
  EXPECT_EQ(cup->GetEntries()[3].playerId, third.playerId);
  // From here on the place is fixed, and even 100000 points don't move it.
  cup->Complete();
  cup->SetScore(100000);
  EXPECT_EQ(cup->GetPlayerEntry().rank, 3);
}

// A race is decided when somebody arrives, also for who closes the game right then.
TEST_F(LocalLeaderboardTest, WhoeverReachesTheTargetKeepsHisPlace) {
  Ref<LocalLeaderboard> race = join("acrossTheQuay", start);
  race->Advance(start + TimeSpan::fromHours(20), chance);
  ASSERT_EQ(race->GetEntries().size(), 2u);
  EXPECT_FALSE(race->IsTargetScoreReached());
  race->SetScore(510);
  EXPECT_TRUE(race->IsTargetScoreReached());
  // The decision has to be in the record: after the reload the opponent still stops short of 500,
  // though the same time takes him past it below.
  race = reload(*race);
  race->Advance(end, chance);
  EXPECT_LT(race->GetEntries()[1].score, 500);
  race->SetScore(510);
  EXPECT_EQ(race->GetPlayerEntry().rank, 1);

  race = join("acrossTheQuay", start);
  race->Advance(end, chance);
  ASSERT_GE(race->GetEntries()[0].score, 500) << "three days are enough for Oskar";
  EXPECT_EQ(race->GetEntries()[0].playerName, "Oskar") << "as the story calls him";
  race->SetScore(5000);
  EXPECT_EQ(race->GetPlayerEntry().rank, 2) << "he was there before";
}

}  // namespace
}  // namespace mirrowen

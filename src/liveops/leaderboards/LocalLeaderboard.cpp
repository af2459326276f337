/*
 * Runs a leaderboard on the device, with simulated opponents around the one real player.
 * MakeRecord draws the opponents and when each begins; the constructor takes up such a record, new
 * or loaded, and ties its saved finishers to the live players again. Advance then lets each
 * opponent play up to the given time, while SetScore brings in the player's own score. Both end in
 * rank(), which sorts the record and builds the entries for display, so whatever changes a score
 * or a name has to call it. Scores stand still for the opponents once the target score is reached.
 */
#include "liveops/leaderboards/LocalLeaderboard.h"

#include <algorithm>
#include <cmath>

#include "content/CMSService.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/leaderboards/LeaderboardNameDefinitions.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/settings/PlayerAvatars.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/framework/VeskAnimationCurve.h"
#include "engine/EnumNames.h"
#include "engine/Math.h"
#include "engine/Random.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "save/records/board/SpawnQueueSaveRecords.h"
#include "services/ISocialProfileService.h"
#include "state/DailyUtil.h"
#include "state/TimeUtil.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {
namespace {

// Shown scores run ahead of what an opponent has earned by less than this, so that they don't creep.
constexpr float mostAhead = 20;

TimeSpan partOf(TimeSpan span, float part) {
  return TimeSpan::fromSeconds(span.totalSeconds() * double(part));
}

// ---- Who plays

// People of the town have a face of their own, all others one that players can choose. None comes twice
// before all of them were there: `left` has the rest.
std::string drawAvatar(const LocalLeaderboardPlayerDefinition& opponent,
                       std::vector<std::string>& left,
                       Random& chance) {
  // Faces that players can choose have a priority of zero or more. A negative one belongs to the
  // opponent with the same id, and giving it out takes nothing from `left`.
  std::vector<std::string> avatars;
  for (const PlayerAvatarIconDefinition& avatar : *CMS::settings()->m_playerAvatars) {
    const bool isSomebodys = avatar.m_priority < 0;
    if (isSomebodys && avatar.id() == opponent.id()) return avatar.m_Id;
    if (!isSomebodys) avatars.push_back(avatar.m_Id);
  }
  if (left.empty()) left = std::move(avatars);
  if (left.empty()) return {};
  // The upper bound must be exclusive, as the number is used as an index.
  const auto drawn = left.begin() + chance.between(0, int32_t(left.size()));
  std::string avatar = std::move(*drawn);
  left.erase(drawn);
  return avatar;
}

// When opponents begin: some before the player, who does now, and the others after him. All have time left.
struct Beginnings {
  DateTime player;
  TimeSpan lead, follow;
};

Beginnings beginningsOf(const LocalLeaderboardDefinition& definition,
                        DateTime start,
                        DateTime end,
                        DateTime now) {
  // Whoever begins at the latest moment still has the minimum time before the simulation stops.
  // With a creation cutoff of 10 hours, a simulation cutoff of 2 and a minimum of 4, the larger of
  // 10 and 6 counts.
  const TimeSpan cutoff = std::max(definition.m_simulationCreationCutoffTime,
                                   definition.m_simulationCutoffTime + definition.m_simulationMinimumTime);
  const DateTime latest = end - cutoff;
  // The start is applied last, so it wins where the event is shorter than the cutoff. In an event
  // of 72 hours with a cutoff of 10, a player who comes at hour 60 begins then; a follow time of
  // 12 hours shrinks to the 2 that are left until hour 62. The inner max keeps the upper bound of
  // each clamp from falling below zero.
  const DateTime player = std::max(std::min(now, latest), start);
  return {player,
          std::clamp(definition.m_simulationLeadTime, TimeSpan(), std::max(player - start, TimeSpan())),
          std::clamp(definition.m_simulationFollowTime, TimeSpan(), std::max(latest - player, TimeSpan()))};
}

std::vector<Ref<LocalLeaderboardPlayerDto>> drawOpponents(const LocalLeaderboardDefinition& definition,
                                                          const Beginnings& beginnings,
                                                          Random& chance) {
  const auto count = int32_t(definition.m_players.size());
  const float noise = chance.between(0.f, definition.m_simulationTimeRatioNoise);
  const float earlyShare = std::clamp(noise + definition.m_simulationTimeRatio - 0.5f * noise, 0.f, 1.f);
  // When nobody can begin after the player any more, all begin before him. Otherwise a share of
  // 0.6 among 10 opponents makes 6 early and 4 late.
  int32_t early = beginnings.follow > TimeSpan() ? roundToInt(earlyShare * float(count)) : count;
  int32_t late = count - early;

  std::vector<Ref<LocalLeaderboardPlayerDto>> opponents;
  // Names and avatars are drawn from one scope and one list for the whole board; a new list for
  // each opponent would let faces repeat.
  LeaderboardNameGenerationScope names{chance, {}, {}};
  std::vector<std::string> avatars;
  for (int32_t i = 0; i < count; ++i) {
    const LocalLeaderboardPlayerDefinition* skill = definition.m_players[size_t(i)].value();
    if (!skill) {
      Log::Error("LocalLeaderboardDefinition " + definition.m_Id + " has a null player on index " +
                 std::to_string(i) + ".");
      continue;
    }
    const auto opponent = make<LocalLeaderboardPlayerDto>();
    // A coin decides while both groups have places left, then the rest go to the group that still
    // has some. This mixes early and late through the list and still keeps to the numbers.
    const bool isEarly = early > 0 && (late == 0 || chance.unit() <= 0.5f);
    --(isEarly ? early : late);
    opponent->m_startDate = isEarly ? beginnings.player - partOf(beginnings.lead, chance.unit())
                                    : beginnings.player + partOf(beginnings.follow, chance.unit());
    const AbstractLeaderboardNameDefinition* naming = skill->m_namingDefinition.value();
    // So that an author sees what is missing.
    opponent->m_displayName = naming ? naming->GenerateName(names, {}) : "NULL";
    opponent->m_avatarUrl = drawAvatar(*skill, avatars, chance);
    opponent->m_id = Guid::unique().toString();
    opponent->m_definitionId = skill->m_Id;
    opponents.push_back(opponent);
  }
  return opponents;
}

// Who lives in town is called as in the story, in the player's language.
std::string nameOf(const LocalLeaderboardPlayerDto& opponent) {
  // The record keeps the key, not the text, so the name follows the language at the next ranking.
  const std::string& name = opponent.m_displayName;
  return name.starts_with("name-") ? Loc::GetTranslationById(name) : name;
}

// ---- How they play

int32_t rounded(int32_t score, SimulationRounding rounding) {
  // Clears the lowest bit: 7 becomes 6, and 6 stays.
  return rounding == SimulationRounding::Even ? score & ~1 : score;
}

// 6 hours of 24 give 0.25. An empty whole counts as fully played, which also avoids dividing by
// zero.
float share(TimeSpan part, TimeSpan whole) {
  return whole > TimeSpan() ? float(part.totalHours() / whole.totalHours()) : 1.f;
}

// How much of what he has earned an opponent shows, who finds his feet in the first hours.
float easeOf(const VeskAnimationCurve* content, TimeSpan played, TimeSpan all) {
  if (!content || content->m_keys.empty()) return 1;
  const AnimationCurve curve = content->GetCurve();
  const auto length = double(curve.keys().back().time);
  // The time of the curve's last key, in hours, is how long the easing lasts. With a last key at
  // 6, an opponent who plays for 48 hours is eased until hour 6; one who has only 5 hours in all
  // isn't eased, as he would never come to show his full score.
  if (all.totalHours() <= length || played.totalHours() >= length) return 1;
  return std::clamp(curve.evaluate(float(played.totalHours())), 0.f, 1.f);
}

bool hasKeys(const Ref<VeskAnimationCurve>& curve) { return curve && !curve->m_keys.empty(); }

}  // namespace

// The player isn't among the drawn opponents; the constructor adds him. The offset of the daily
// cycle is stored, so that later calls divide the time into the same days as the first.
Ref<LocalLeaderboardDto> LocalLeaderboard::MakeRecord(const LocalLeaderboardDefinition& definition,
                                                      DateTime start,
                                                      DateTime end,
                                                      DateTime now,
                                                      Random& chance) {
  const auto record = make<LocalLeaderboardDto>();
  record->m_leaderboardId = Guid::unique().toString();
  record->m_definitionId = definition.m_Id;
  record->m_dailyCycleOffset = DailyUtil::GetLocalTimeOffset(definition.m_simulationDailyCycle.value());
  record->m_startDate = start;
  record->m_endDate = end;
  record->m_players = drawOpponents(definition, beginningsOf(definition, start, end, now), chance);
  return record;
}

LocalLeaderboard::LocalLeaderboard(const LocalLeaderboardDefinition& definition,
                                   Ref<LocalLeaderboardDto> record)
    : m_definition(definition),
      m_league(enumName<LeaderboardLeague>(int32_t(definition.m_league))),
      m_record(std::move(record)) {
  // Later loops read each opponent without a null check.
  std::erase(m_record->m_players, nullptr);
  // Those who have finished were saved a second time.
  std::vector<Ref<LocalLeaderboardPlayerDto>> finished;
  for (const Ref<LocalLeaderboardPlayerDto>& saved : m_record->m_finishedPlayersInOrder) {
    if (!saved) continue;
    // The player is saved under the id of the leaderboard, which tells him from the opponents.
    if (saved->m_id == m_record->m_leaderboardId) m_player = saved;
    // A loaded finisher is an object of its own, but rank() compares references. Each is exchanged
    // for the opponent with the same id, or that opponent would be added as a finisher again.
    // Finishers that match nobody are dropped, and the order stays.
    const auto opponent =
        std::ranges::find(m_record->m_players, saved->m_id, &LocalLeaderboardPlayerDto::m_id);
    if (opponent != m_record->m_players.end()) finished.push_back(*opponent);
    if (saved == m_player) finished.push_back(saved);
  }
  m_record->m_finishedPlayersInOrder = finished;
  if (!m_player) m_player = make<LocalLeaderboardPlayerDto>();
  m_player->m_id = m_record->m_leaderboardId;
  m_player->m_executedSimulation = true;
  rank();
}

LocalLeaderboard::~LocalLeaderboard() = default;

const std::string& LocalLeaderboard::leaderboardId() const { return m_record->m_leaderboardId; }

std::optional<int64_t> LocalLeaderboard::targetScore() const {
  return m_definition.m_hasTargetScore ? std::optional(m_definition.m_targetScore) : std::nullopt;
}

// Over when the player is there, or when all opponents are: at a target of 100, opponents with 100
// and 95 don't end it yet. Without opponents only the player counts, as all_of is true for an
// empty list. Without a target it is never reached.
bool LocalLeaderboard::IsTargetScoreReached() const {
  const auto isThere = [target = targetScore()](const Ref<LocalLeaderboardPlayerDto>& player) {
    return target && player->m_shownScore >= *target;
  };
  return isThere(m_player) ||
         (!m_record->m_players.empty() && std::ranges::all_of(m_record->m_players, isThere));
}

// Empty for the player's own entry, which rank() gives no id, and for ids of nobody here.
std::string LocalLeaderboard::GetDefinitionId(const LeaderboardEntry& entry) const {
  const auto& opponents = m_record->m_players;
  const auto opponent = std::ranges::find(opponents, entry.playerId, &LocalLeaderboardPlayerDto::m_id);
  return opponent == opponents.end() ? std::string() : (*opponent)->m_definitionId;
}

void LocalLeaderboard::SetProfile(const SocialProfile& profile) {
  m_player->m_displayName = profile.DisplayName;
  m_player->m_avatarUrl = profile.AvatarUrl;
  rank();
}

void LocalLeaderboard::SetScore(int64_t score) {
  if (m_isCompleted) return;
  // Clamped before it is narrowed: 3000000000 becomes 2147483647 and doesn't wrap to a negative
  // score.
  m_player->m_shownScore = int32_t(std::clamp<int64_t>(score, INT32_MIN, INT32_MAX));
  rank();
}

void LocalLeaderboard::Advance(DateTime now, Random& chance) {
  if (IsTargetScoreReached()) return;
  // The player joined while content knew of nobody else. Who was alone to the end has won.
  if (m_record->m_players.empty() && now < m_record->m_endDate)
    m_record->m_players = drawOpponents(
        m_definition, beginningsOf(m_definition, m_record->m_startDate, m_record->m_endDate, now), chance);
  for (const Ref<LocalLeaderboardPlayerDto>& opponent : m_record->m_players) play(*opponent, now, chance);
  rank();
}

void LocalLeaderboard::Debug_AllSimulatedPlayersReachTarget() {
  const auto target = targetScore();
  if (!target) return;
  for (const Ref<LocalLeaderboardPlayerDto>& opponent : m_record->m_players) {
    // Only the shown score is raised, and who has more keeps it. What he has earned stays behind,
    // so play() leaves the shown score alone until that has caught up.
    opponent->m_shownScore = std::max(opponent->m_shownScore, int32_t(*target));
    // Also who would only have begun later.
    if (!std::exchange(opponent->m_executedSimulation, true))
      opponent->m_lastSimulationDate = TimeUtil::now();
  }
  rank();
}

// Brings one opponent from his last simulated moment to `now`, however long that was. Each day has
// a drawn total: finished days are summed up, and today counts in proportion to the time gone by.
// From this come the earned score, eased at first, and the shown one.
void LocalLeaderboard::play(LocalLeaderboardPlayerDto& opponent, DateTime now, Random& chance) const {
  const auto* skill = dynamic_cast<const LocalLeaderboardPlayerDefinition*>(
      CMS::liveOps()->m_leaderboardPlayers->FindById(opponent.m_definitionId));
  const DailyScheduleDefinition* cycle = m_definition.m_simulationDailyCycle.value();
  const auto* days = cycle ? cycle->m_dailyScheduleRefreshSetting.get() : nullptr;
  // Who hasn't begun isn't marked as simulated either, and rank() leaves him out until he has.
  if (!skill || !days || days->m_cycleTime <= TimeSpan() || opponent.m_startDate > now) return;

  // Nobody scores in the last stretch before the end: with an end at hour 72 and a cutoff time of
  // 2 hours, scores stop at hour 70. Who begins at the cutoff or later plays on to the end.
  const DateTime cutoff = m_record->m_endDate - m_definition.m_simulationCutoffTime;
  DateTime until = std::min(now, m_record->m_endDate);
  if (cutoff > opponent.m_startDate) until = std::min(until, cutoff);
  // Nothing new to play, also when the clock was set back. Going on would draw the shown score
  // again for no time played.
  if (opponent.m_executedSimulation && until <= opponent.m_lastSimulationDate) return;

  // Days are numbered from the date on which the opponent began. That date doesn't change, so the
  // numbers agree between calls and needn't be saved.
  const DateTime firstDay = opponent.m_startDate.date();
  const TimeSpan zone = m_record->m_dailyCycleOffset;
  const auto dayOf = [&](DateTime time) {
    return DailyUtil::CalculateCyclesSince(cycle, firstDay, time, zone);
  };
  // The day as far as he plays in it: he may have joined at noon.
  struct Day {
    DateTime begins;
    TimeSpan length;
  };
  const auto playedOf = [&](int32_t day) {
    const DateTime begins = DailyUtil::GetTimeForCycles(cycle, day, firstDay, zone);
    const DateTime joins = std::max(begins, opponent.m_startDate);
    return Day{joins, begins + days->m_cycleTime - joins};
  };

  const int32_t today = dayOf(until);
  // The last day that has a total already. For a newcomer it is the day before his first, so that
  // the loop draws the first one too.
  int32_t day =
      opponent.m_executedSimulation ? dayOf(opponent.m_lastSimulationDate) : dayOf(opponent.m_startDate) - 1;
  // Each step banks the total of the day before and draws a new one. If he was last simulated on
  // day 1 and it is day 4, days 1 to 3 are banked in full and day 4 is open. Within the same day
  // nothing is drawn, so its total stays.
  while (++day <= today) {
    const float luck = chance.between(skill->m_scoreMultiplayerMin, skill->m_scoreMultiplayerMax);
    const float score = luck * float(m_definition.m_simulationDailyScoreBaseValue);
    opponent.m_accumulatedScore += opponent.m_currentDayScore;
    // A day joined late is worth less: a score of 120 for a full day of 24 hours becomes 60 for
    // who joined at noon.
    opponent.m_currentDayScore = rounded(roundToInt(score * share(playedOf(day).length, days->m_cycleTime)),
                                         m_definition.m_simulationRounding);
  }
  // Worked out anew from the day's total, not added to, so it doesn't matter how often this is
  // called. After 3 of 12 hours, a total of 60 gives 15, or 14 where scores are even.
  const Day played = playedOf(today);
  const float partOfDay = std::clamp(share(until - played.begins, played.length), 0.f, 1.f);
  opponent.m_currentDayAccumulatedScore =
      rounded(int32_t(partOfDay * float(opponent.m_currentDayScore)), m_definition.m_simulationRounding);

  // An opponent's own curve goes before that of the leaderboard.
  const auto& curve = hasKeys(skill->m_simulationEaseCurve) ? skill->m_simulationEaseCurve
                                                            : m_definition.m_simulationEaseCurve;
  const float ease = easeOf(curve.get(), until - opponent.m_startDate, cutoff - opponent.m_startDate);
  const int32_t earned =
      roundToInt(ease * float(opponent.m_accumulatedScore + opponent.m_currentDayAccumulatedScore));
  // The shown score jumps ahead and then rests until the earned one has passed it. With 30 earned
  // and 15 ahead it shows 45, and stays there until more than 45 are earned.
  if (earned > opponent.m_shownScore) {
    const int32_t ahead = chance.between(0, roundToInt(mostAhead * ease));
    // He can't show more than he will have at the end of today: with 200 banked and a total of 60
    // for the day, at most 260.
    const int32_t most = opponent.m_accumulatedScore + opponent.m_currentDayScore;
    opponent.m_shownScore = rounded(std::min(earned + ahead, most), m_definition.m_simulationRounding);
  }
  opponent.m_executedSimulation = true;
  // The moment he has played to, not `now`: past the cutoff both calls give the same one, and the
  // check above ends the second early.
  opponent.m_lastSimulationDate = until;
}

// Sorts by score, puts the player in, and then moves those who reached the target to the front in
// the order in which they got there. The steps depend on each other: the search for the player's
// place needs a descending list, and new finishers are noted in the order it gives.
void LocalLeaderboard::rank() {
  const auto score = &LocalLeaderboardPlayerDto::m_shownScore;
  auto& opponents = m_record->m_players;
  std::ranges::stable_sort(opponents, std::ranges::greater(), score);
  std::vector<Ref<LocalLeaderboardPlayerDto>> order;
  std::ranges::copy_if(
      opponents, std::back_inserter(order), [](const Ref<LocalLeaderboardPlayerDto>& player) {
        return player->m_executedSimulation;
      });
  // Before those who have as much.
  order.insert(std::ranges::lower_bound(order, m_player->m_shownScore, std::ranges::greater(), score),
               m_player);

  if (const auto target = targetScore()) {
    // Who reach the target in the same ranking are added by score, the player before opponents who
    // have as much. Once noted, a finisher keeps his place.
    auto& finished = m_record->m_finishedPlayersInOrder;
    for (const Ref<LocalLeaderboardPlayerDto>& player : order) {
      const bool isNew = !contains(finished, player);
      if (isNew && player->m_shownScore >= *target) finished.push_back(player);
    }
    // All who haven't finished get the same position, the end of the list, so the stable sort
    // keeps them by score. With B noted before A, scores of 120 for A, 100 for B and 90 for C give
    // B, A, C.
    std::ranges::stable_sort(order, {}, [&finished](const Ref<LocalLeaderboardPlayerDto>& player) {
      return std::ranges::find(finished, player) - finished.begin();
    });
  }
  m_entries.clear();
  for (const Ref<LocalLeaderboardPlayerDto>& player : order) {
    // An index from zero, while the place shown in the entry counts from one.
    if (player == m_player) m_playerPlace = m_entries.size();
    const std::string& id = player == m_player ? std::string() : player->m_id;
    m_entries.push_back({{},
                         id,
                         player == m_player ? player->m_displayName : nameOf(*player),
                         player->m_avatarUrl,
                         player->m_shownScore,
                         int32_t(m_entries.size()) + 1});
  }
}

}  // namespace mirrowen

#include "content/data/conditions/LeaderboardConditions.h"

#include "content/data/liveops/LiveOpIdentifiers.h"
#include "engine/EnumNames.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "state/conditions/ConditionComparisonUtil.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

static bool resolveRank(const LeaderboardRankCondition& condition) {
  const ILiveOpEvent* event = RunningEvent(condition.m_eventId.value());
  const auto* leaderboard = event ? event->TryGetFeatureProcessor<ILeaderboardLiveOpFeature>() : nullptr;
  const auto rank = leaderboard ? leaderboard->playerRank() : std::nullopt;
  // The other way round than everywhere else: content says "higher than 4th" and means the first three.
  return rank && ConditionComparisonUtil::ResolveInt(condition.m_compare, *rank, condition.m_rank);
}

// How the event ended the last time; null when it never did, or not with a leaderboard.
static Ref<LiveOpResultLeaderboardDto> findLastResult(const VeskItemReference<LiveOpEventId>& eventId) {
  const ILiveOpsManager* manager = Injection::Get<ILiveOpsManager>();
  if (!manager || !eventId.value()) return nullptr;
  const auto results = manager->GetResults(*eventId.value());
  return Ref<LiveOpResultLeaderboardDto>(
      results.empty() ? nullptr : dynamic_cast<LiveOpResultLeaderboardDto*>(results.back().get()));
}

// As results store it; a league that this version does not know goes by its number.
static std::string nameOf(LeaderboardLeague league) {
  const std::string name(enumName<LeaderboardLeague>(int32_t(league)));
  return name.empty() ? std::to_string(int32_t(league)) : name;
}

void addLeaderboardConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<LeaderboardRankCondition>(resolveRank);

  resolver.AddResolver<PreviousLeaderboardRankCondition>(
      [](const PreviousLeaderboardRankCondition& condition) {
        const auto result = findLastResult(condition.m_eventId);
        return result && ConditionComparisonUtil::ResolveInt(
                             condition.m_compare, condition.m_rank, result->m_rankReached);
      });
  resolver.AddResolver<PreviousLeaderboardLeagueCondition>(
      [](const PreviousLeaderboardLeagueCondition& condition) {
        const auto result = findLastResult(condition.m_eventId);
        return result && result->m_leaderboardLeague == nameOf(condition.m_league);
      });
}

}  // namespace mirrowen

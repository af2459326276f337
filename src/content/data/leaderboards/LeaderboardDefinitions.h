#pragma once

#include "content/data/conditions/LeaderboardConditions.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractLeaderboardNameDefinition;
class DailyScheduleDefinition;
class LocalLeaderboardPlayerDefinition;
class VeskAnimationCurve;

class AbstractLeaderboardDefinition : public VeskTableItem {
 public:
  bool m_hasTargetScore = false;  // a race: it is over for whoever reaches the target
  int64_t m_targetScore = 0;
  LeaderboardLeague m_league = LeaderboardLeague::None;
  MIRROWEN_RECORD(AbstractLeaderboardDefinition, VeskTableItem)

 protected:
  AbstractLeaderboardDefinition() = default;
};

enum class SimulationRounding : int32_t {
  None = 0,
  Even = 1,
};

// A leaderboard against opponents that the game makes up. They start around the moment the player enlists,
// score anew every day and ease into it, so that the board looks alive at any time.
class LocalLeaderboardDefinition : public AbstractLeaderboardDefinition {
 public:
  TimeSpan m_simulationLeadTime;            // the earliest opponents start this long before the player
  TimeSpan m_simulationFollowTime;          // and the last this long after
  float m_simulationTimeRatio = 0;          // the share of early ones
  float m_simulationTimeRatioNoise = 0;     // half of a draw up to this is added to the ratio
  TimeSpan m_simulationCreationCutoffTime;  // before the end: nobody starts any more
  TimeSpan m_simulationCutoffTime;          // before the end: nobody scores any more
  TimeSpan m_simulationMinimumTime;         // that every opponent has to play
  int32_t m_simulationDailyScoreBaseValue = 0;
  VeskItemReference<DailyScheduleDefinition> m_simulationDailyCycle;
  SimulationRounding m_simulationRounding = SimulationRounding::None;
  Ref<VeskAnimationCurve> m_simulationEaseCurve;  // over the hours since an opponent's start
  std::vector<VeskItemReference<LocalLeaderboardPlayerDefinition>> m_players;
  MIRROWEN_RECORD(LocalLeaderboardDefinition, AbstractLeaderboardDefinition)
};

extern const IVeskUnion AbstractLeaderboardDefinitionInheritance;

class AbstractLeaderboardPlayerDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractLeaderboardPlayerDefinition, VeskTableItem)

 protected:
  AbstractLeaderboardPlayerDefinition() = default;
};

// One opponent: how well it plays and where its name comes from.
class LocalLeaderboardPlayerDefinition : public AbstractLeaderboardPlayerDefinition {
 public:
  float m_scoreMultiplayerMin = 0;
  float m_scoreMultiplayerMax = 0;
  Ref<VeskAnimationCurve> m_simulationEaseCurve;  // in place of the leaderboard's
  VeskItemReference<AbstractLeaderboardNameDefinition> m_namingDefinition;
  MIRROWEN_RECORD(LocalLeaderboardPlayerDefinition, AbstractLeaderboardPlayerDefinition)
};

extern const IVeskUnion AbstractLeaderboardPlayerDefinitionInheritance;

}  // namespace mirrowen

/*
 * Declares the data of a leaderboard and of the players on it. A local leaderboard refers to its
 * player definitions, and each of those refers to a definition for its name, so one entry leads to
 * the next by reference.
 */
#pragma once

#include "content/data/conditions/LeaderboardConditions.h"
#include "content/framework/VeskAnimationCurve.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractLeaderboardNameDefinition;
class DailyScheduleDefinition;

// Declared ahead because LocalLeaderboardDefinition names it before the class itself appears
// below.
class LocalLeaderboardPlayerDefinition;

// DRAFT
class AbstractLeaderboardPlayerDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractLeaderboardPlayerDefinition, VeskTableItem)
};

class AbstractLeaderboardDefinition : public VeskTableItem {
 public:
  // Kept apart from the score, so that a target of 0 and no target at all can be told apart.
  bool m_hasTargetScore = false;
  int64_t m_targetScore = 0;
  // The empty braces give the enum's zero value.
  LeaderboardLeague m_league = {};
  MIRROWEN_RECORD(AbstractLeaderboardDefinition, VeskTableItem)
};

class LocalLeaderboardDefinition : public AbstractLeaderboardDefinition {
 public:
  std::vector<VeskItemReference<LocalLeaderboardPlayerDefinition>> m_players;
  TimeSpan m_simulationLeadTime;
  TimeSpan m_simulationFollowTime;
  float m_simulationTimeRatio = 0;
  float m_simulationTimeRatioNoise = 0;
  TimeSpan m_simulationCreationCutoffTime;
  TimeSpan m_simulationCutoffTime;
  TimeSpan m_simulationMinimumTime;
  int32_t m_simulationDailyScoreBaseValue = 0;
  VeskItemReference<DailyScheduleDefinition> m_simulationDailyCycle;
  Ref<VeskAnimationCurve> m_simulationEaseCurve;
  int32_t m_simulationRounding = 0;
  MIRROWEN_RECORD(LocalLeaderboardDefinition, AbstractLeaderboardDefinition)
};

class LocalLeaderboardPlayerDefinition : public AbstractLeaderboardPlayerDefinition {
 public:
  float m_scoreMultiplayerMin = 0;
  float m_scoreMultiplayerMax = 0;
  VeskItemReference<AbstractLeaderboardNameDefinition> m_namingDefinition;
  // A player can carry a curve of its own besides the one on its leaderboard.
  Ref<VeskAnimationCurve> m_simulationEaseCurve;
  MIRROWEN_RECORD(LocalLeaderboardPlayerDefinition, AbstractLeaderboardPlayerDefinition)
};

extern const IVeskUnion AbstractLeaderboardPlayerDefinitionInheritance;

extern const IVeskUnion AbstractLeaderboardDefinitionInheritance;

}  // namespace mirrowen

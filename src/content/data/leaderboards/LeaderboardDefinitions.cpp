/*
 * Ties the leaderboard and player classes to numbered fields and lists the types of each family
 * under a tag. In both unions tag 0 is the abstract base and tag 1 the local type. The header only
 * forward-declares the curve, the daily schedule and the name definition, so their headers are
 * included here.
 */
#include "content/data/leaderboards/LeaderboardDefinitions.h"

#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/leaderboards/LeaderboardNameDefinitions.h"
#include "content/framework/Fields.h"
#include "content/framework/VeskAnimationCurve.h"

namespace mirrowen {

// The order of a list is free, since each entry states its own number: the local leaderboard lists
// 12 before 11 and puts 1 last. Moving a line keeps a member's number, editing the number does
// not.
MIRROWEN_FIELDS(AbstractLeaderboardDefinition,
                FIELD(1, m_hasTargetScore),
                FIELD(2, m_targetScore),
                FIELD(4, m_league))

MIRROWEN_FIELDS(LocalLeaderboardDefinition,
                FIELD(2, m_simulationLeadTime),
                FIELD(3, m_simulationFollowTime),
                FIELD(4, m_simulationTimeRatio),
                FIELD(5, m_simulationTimeRatioNoise),
                FIELD(6, m_simulationCreationCutoffTime),
                FIELD(7, m_simulationCutoffTime),
                FIELD(8, m_simulationMinimumTime),
                FIELD(9, m_simulationDailyScoreBaseValue),
                FIELD(10, m_simulationDailyCycle),
                FIELD(12, m_simulationRounding),
                FIELD(11, m_simulationEaseCurve),
                FIELD(1, m_players))

MIRROWEN_UNION(AbstractLeaderboardDefinitionInheritance,
               {&AbstractLeaderboardDefinition::Record, 0},
               {&LocalLeaderboardDefinition::Record, 1})

MIRROWEN_FIELDS(AbstractLeaderboardPlayerDefinition)

MIRROWEN_FIELDS(LocalLeaderboardPlayerDefinition,
                FIELD(1, m_scoreMultiplayerMin),
                FIELD(2, m_scoreMultiplayerMax),
                FIELD(4, m_simulationEaseCurve),
                FIELD(3, m_namingDefinition))

MIRROWEN_UNION(AbstractLeaderboardPlayerDefinitionInheritance,
               {&AbstractLeaderboardPlayerDefinition::Record, 0},
               {&LocalLeaderboardPlayerDefinition::Record, 1})

}  // namespace mirrowen

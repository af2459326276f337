/*
 * Gives the fields of leaderboards and their players a number, class by class. A local leaderboard
 * adds its players and the settings of its simulation to the target score and league it inherits.
 */
#include "content/data/leaderboards/LeaderboardContentRecords.h"

#include "content/framework/Fields.h"
#include "content/data/currency/DailyScheduleContent.h"
#include "content/data/leaderboards/OpponentNameGeneration.h"

namespace mirrowen {

// No fields at this level. Numbers count within one class and may repeat along the inheritance: 1
// is m_hasTargetScore in the abstract leaderboard and m_players in the local one, so a number
// means something only together with its class.
MIRROWEN_FIELDS(AbstractLeaderboardPlayerDefinition)

MIRROWEN_FIELDS(AbstractLeaderboardDefinition,
                FIELD(1, m_hasTargetScore),
                FIELD(2, m_targetScore),
                FIELD(4, m_league))

MIRROWEN_FIELDS(LocalLeaderboardDefinition,
                FIELD(1, m_players),
                FIELD(2, m_simulationLeadTime),
                FIELD(3, m_simulationFollowTime),
                FIELD(4, m_simulationTimeRatio),
                FIELD(5, m_simulationTimeRatioNoise),
                FIELD(6, m_simulationCreationCutoffTime),
                FIELD(7, m_simulationCutoffTime),
                FIELD(8, m_simulationMinimumTime),
                FIELD(9, m_simulationDailyScoreBaseValue),
                FIELD(10, m_simulationDailyCycle),
                FIELD(11, m_simulationEaseCurve),
                FIELD(12, m_simulationRounding))

MIRROWEN_FIELDS(LocalLeaderboardPlayerDefinition,
                FIELD(1, m_scoreMultiplayerMin),
                FIELD(2, m_scoreMultiplayerMax),
                FIELD(3, m_namingDefinition),
                FIELD(4, m_simulationEaseCurve))

MIRROWEN_UNION(AbstractLeaderboardPlayerDefinitionInheritance)  // DRAFT

MIRROWEN_UNION(AbstractLeaderboardDefinitionInheritance)  // DRAFT

}  // namespace mirrowen

/*
 * Stores two separate things: how far spawn queues have come, and the local leaderboards with
 * their players. A leaderboard has its own dates and player records, and each player record keeps
 * its scores and the date of its last simulation.
 */
#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

class GameplayQueueStateDto;
class LocalLeaderboardDto;
class LocalLeaderboardPlayerDto;

class GameplaySpawnQueueModelDto : public VeskItem {
 public:
  std::vector<Ref<GameplayQueueStateDto>> m_queueDtos;
  MIRROWEN_RECORD(GameplaySpawnQueueModelDto, VeskItem)
};

class LeaderboardModelDto : public VeskItem {
 public:
  std::vector<Ref<LocalLeaderboardDto>> m_leaderboards;
  MIRROWEN_RECORD(LeaderboardModelDto, VeskItem)
};

class LocalLeaderboardDto : public VeskItem {
 public:
  std::string m_leaderboardId;
  std::string m_definitionId;
  DateTime m_startDate;
  DateTime m_endDate;
  TimeSpan m_dailyCycleOffset;
  std::vector<Ref<LocalLeaderboardPlayerDto>> m_players;
  // The order of this list is information of its own. The player records hold no finishing time,
  // so it couldn't be rebuilt from m_players once it was lost.
  std::vector<Ref<LocalLeaderboardPlayerDto>> m_finishedPlayersInOrder;
  MIRROWEN_RECORD(LocalLeaderboardDto, VeskItem)
};

class LocalLeaderboardPlayerDto : public VeskItem {
 public:
  std::string m_id;
  std::string m_definitionId;
  std::string m_displayName;
  std::string m_avatarUrl;
  DateTime m_startDate;
  bool m_executedSimulation = false;
  int32_t m_accumulatedScore = 0;
  int32_t m_currentDayScore = 0;
  int32_t m_currentDayAccumulatedScore = 0;
  int32_t m_shownScore = 0;
  DateTime m_lastSimulationDate;
  MIRROWEN_RECORD(LocalLeaderboardPlayerDto, VeskItem)
};

}  // namespace mirrowen

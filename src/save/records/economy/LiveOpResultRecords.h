/*
 * Keeps the outcome of one event run: a base with the times and ids common to all kinds, and
 * subclasses that add milestones, a rank or purchases. The base is also a duration context for the
 * store, which it answers from the stored start and end times.
 */
#pragma once

#include "content/data/store/IStoreDurationContext.h"
#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

// Declared ahead because the leaderboard result refers to it before its definition below.
class LocalLeaderboardResultPlayer;

// How an event ended for the player; one for each run.
class AbstractLiveOpResultDto : public VeskItem, public IStoreDurationContext {
 public:
  // Offers can follow an event that is over.
  DateTime GetStartDate() const override { return m_startTime; }
  DateTime GetEndDate() const override { return m_endTime; }

  // These text ids are deprecated in the field list; they remain as members so that slots 0 to 2
  // have somewhere to go.
  std::string m_deprecated_eventId;
  std::string m_deprecated_definitionId;
  std::string m_deprecated_scheduleId;
  DateTime m_startTime;
  DateTime m_endTime;
  int32_t m_trackingId = 0;
  CmsId m_liveOpId;
  CmsId m_eventDefinitionId;
  CmsId m_legacyScheduleId;
  std::string m_occurrenceId;
  std::string m_scheduleTemplateId;
  CmsId m_themeId;
  MIRROWEN_RECORD(AbstractLiveOpResultDto, VeskItem)

 protected:
  // Keeps outside code from constructing a plain base result; it has to pick a subclass.
  AbstractLiveOpResultDto() = default;
};

class LiveOpResultGoalDto : public AbstractLiveOpResultDto {
 public:
  int32_t m_milestoneReached = 0;
  MIRROWEN_RECORD(LiveOpResultGoalDto, AbstractLiveOpResultDto)
};

class LiveOpResultLeaderboardDto : public AbstractLiveOpResultDto {
 public:
  int32_t m_rankReached = 0;
  // As wide as the score of each top player, so the two compare without narrowing.
  int64_t m_score = 0;
  std::string m_leaderboardId;
  std::vector<Ref<LocalLeaderboardResultPlayer>> m_topPlayers;
  std::string m_leaderboardLeague;
  MIRROWEN_RECORD(LiveOpResultLeaderboardDto, AbstractLiveOpResultDto)
};

class LocalLeaderboardResultPlayer : public VeskItem {
 public:
  std::string m_id;
  std::string m_displayName;
  std::string m_avatarUrl;
  int64_t m_score = 0;
  MIRROWEN_RECORD(LocalLeaderboardResultPlayer, VeskItem)
};

class LiveOpResultItemStoreDto : public AbstractLiveOpResultDto {
 public:
  int32_t m_orderMilestoneReached = 0;
  int32_t m_itemShopMilestoneReached = 0;
  int32_t m_itemsBought = 0;
  float m_itemStoreProgress = 0;
  MIRROWEN_RECORD(LiveOpResultItemStoreDto, AbstractLiveOpResultDto)
};

class LiveOpResultShopDto : public AbstractLiveOpResultDto {
 public:
  int32_t m_itemsBought = 0;
  MIRROWEN_RECORD(LiveOpResultShopDto, AbstractLiveOpResultDto)
};

// A list typed by the base names this union in its field, as LiveOpsModelDto does for
// m_eventResults.
extern const IVeskUnion AbstractLiveOpResultDtoInheritance;

}  // namespace mirrowen

#include "meta/quests/DailyQuestStreak.h"

#include <algorithm>

#include "content/data/quests/DailyQuestContent.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "foundation/Injection.h"
#include "meta/quests/DailyQuestManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

static const DailyQuestModelDto& saved() { return Injection::Need<PlayerModel>().dailyQuest.saved(); }

static DailyQuestModelDto& edit() { return Injection::Need<PlayerModel>().dailyQuest.edit(); }

bool DailyQuestStreak::HasCounted(int32_t day) const { return saved().m_lastCompletedDay == day; }

int32_t DailyQuestStreak::GetDays(int32_t today) const {
  return std::max(today - saved().m_streakStartDay + (HasCounted(today) ? 1 : 0), 0);
}

const DailyQuestMilestoneDefinition* DailyQuestStreak::GetNextMilestone() const {
  return DailyQuestManager::settings()->GetNextMilestone(saved().m_lastClaimedMilestone);
}

int32_t DailyQuestStreak::daysOfRounds() const {
  return DailyQuestManager::settings()->GetLoopDays() * saved().m_timesLooped;
}

bool DailyQuestStreak::CanClaimNextMilestone(int32_t today) const {
  const DailyQuestMilestoneDefinition* next = GetNextMilestone();
  return next && GetDays(today) >= GetDayOf(*next);
}

int32_t DailyQuestStreak::GetDayOf(const DailyQuestMilestoneDefinition& milestone) const {
  return milestone.m_daysRequired + daysOfRounds();
}

bool DailyQuestStreak::HasClaimed(const DailyQuestMilestoneDefinition& milestone) const {
  const DailyQuestMilestoneDefinition* next = GetNextMilestone();
  return next && milestone.m_daysRequired < next->m_daysRequired;
}

bool DailyQuestStreak::HasClaimedToday() const { return saved().m_todaysMilestoneClaimed; }

void DailyQuestStreak::BeginDay(int32_t today) {
  DailyQuestModelDto& record = edit();
  record.m_questsCompletedToday = 0;
  record.m_todaysMilestoneClaimed = false;
  if (today - record.m_lastCompletedDay < 2) return;
  if (record.m_streakStartDay != 0) {
    Track("Failed", record.m_lastCompletedDay + 1);
    ++record.m_timesStreakFailed;
  }
  record.m_streakStartDay = today;
  record.m_lastCompletedDay = today - 1;
  record.m_lastClaimedMilestone = 0;
  record.m_timesLooped = 0;
  Track(QuestEventContext::Started, today);
}

void DailyQuestStreak::Track(const char* context, int32_t day) const {
  const DailyQuestMilestoneDefinition* next = GetNextMilestone();
  track(DailyQuestStreakEvent{day, context, saved().m_timesStreakFailed, next ? next->m_daysRequired : 0});
}

void DailyQuestStreak::CountDay(int32_t day) { edit().m_lastCompletedDay = day; }

void DailyQuestStreak::SetNextMilestoneClaimed() {
  const DailyQuestMilestoneDefinition* next = GetNextMilestone();
  DailyQuestModelDto& record = edit();
  record.m_lastClaimedMilestone = next->m_daysRequired;
  record.m_todaysMilestoneClaimed = true;
  if (next->m_daysRequired == DailyQuestManager::settings()->GetLoopDays()) ++record.m_timesLooped;
}

}  // namespace mirrowen

/*
 * Works out the streak from a few numbers in the player's record: the day it began, the last day
 * that counted, the last gift claimed and the rounds done. The class holds nothing itself, so all
 * its objects agree. BeginDay must run as a day starts, before CountDay and
 * SetNextMilestoneClaimed change the record for that day. A streak that ends is also kept in the
 * device's Preferences, from where ReturnTo can bring it back.
 */
#include "meta/quests/DailyQuestStreak.h"

#include <algorithm>
#include <sstream>

#include "content/data/quests/DailyQuestContent.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "engine/Preferences.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "meta/quests/DailyQuestManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "services/AnalyticsEvents.h"
#include "state/TimeUtil.h"

namespace mirrowen {

static const DailyQuestModelDto& saved() { return Injection::Need<PlayerModel>().dailyQuest.saved(); }

static DailyQuestModelDto& edit() { return Injection::Need<PlayerModel>().dailyQuest.edit(); }

// Knows just the last day that counted; earlier days of the same streak give false.
bool DailyQuestStreak::HasCounted(int32_t day) const { return saved().m_lastCompletedDay == day; }

// Counts from the start day without looking for gaps, which BeginDay rules out by starting anew.
// Begun on day 100, day 103 gives 3, and 4 once it counts.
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
  // A gift not taken on its day stays claimable on later days of the streak.
  return next && GetDays(today) >= GetDayOf(*next);
}

int32_t DailyQuestStreak::GetDayOf(const DailyQuestMilestoneDefinition& milestone) const {
  return milestone.m_daysRequired + daysOfRounds();
}

// Goes by the order of required days; without a next gift nothing is taken as claimed.
bool DailyQuestStreak::HasClaimed(const DailyQuestMilestoneDefinition& milestone) const {
  const DailyQuestMilestoneDefinition* next = GetNextMilestone();
  return next && milestone.m_daysRequired < next->m_daysRequired;
}

bool DailyQuestStreak::HasClaimedToday() const { return saved().m_todaysMilestoneClaimed; }

// What the device remembers beside the player's progress: the time zone of the last day, in seconds, and for
// each player the streak that ended last.
static constexpr const char* zoneKey = "StreakZone";
// The install time keeps players on the same device apart.
static std::string endedKey() {
  return "StreakEnded " + toIsoText(Injection::Need<PlayerModel>().InstallTime());
}

// On a journey east, a day lasts only some hours. Nobody has missed that one. Asked once as each day begins,
// as it compares the time zone with that of the last one.
static bool wasDayShort() {
  auto* preferences = Injection::Get<Preferences>();
  if (!preferences) return false;
  const auto zone = int64_t(TimeUtil::localOffset().totalSeconds());
  // The first time, the present zone is its own default, so the difference is 0.
  const int64_t before = preferences->getInt(zoneKey, zone);
  // Overwritten on each call, so a second call on the same day would see no journey. From UTC+1 to
  // UTC+9 the first finds 28800 seconds, above the 10800 needed.
  preferences->setInt(zoneKey, zone);
  return zone - before >= 3 * 60 * 60;  // summer time is no journey
}

static void keepEnded(const DailyQuestModelDto& record) {
  std::ostringstream text;
  // ReturnTo reads these four in the same order.
  text << record.m_streakStartDay << ' ' << record.m_lastCompletedDay << ' ' << record.m_lastClaimedMilestone
       << ' ' << record.m_timesLooped;
  if (auto* preferences = Injection::Get<Preferences>()) preferences->setText(endedKey(), text.str());
}

void DailyQuestStreak::ReturnTo(int32_t today, int32_t ahead) {
  DailyQuestModelDto& record = edit();
  const auto* preferences = Injection::Get<Preferences>();
  std::istringstream text(preferences ? preferences->getText(endedKey()) : "");
  int32_t start = 0, last = 0, milestone = 0, rounds = 0;
  // The kept streak is taken if it would still be alive today: ended after day 109, it fits 109 or
  // 110. Otherwise the present one moves back by as many days as the clock had run ahead.
  if (text >> start >> last >> milestone >> rounds && last <= today && today - last < 2) {
    record.m_streakStartDay = start;
    record.m_lastCompletedDay = last;
    record.m_lastClaimedMilestone = milestone;
    record.m_timesLooped = rounds;
  } else {
    record.m_streakStartDay -= ahead - today;
    record.m_lastCompletedDay -= ahead - today;
  }
}

// With day 109 the last to count, day 110 is still in time; on 111 one was missed.
bool DailyQuestStreak::IsOver(int32_t today) const { return today - saved().m_lastCompletedDay >= 2; }

void DailyQuestStreak::BeginDay(int32_t today) {
  DailyQuestModelDto& record = edit();
  record.m_questsCompletedToday = 0;
  record.m_todaysMilestoneClaimed = false;
  // wasDayShort stands first so that the zone is noted daily, even without a gap. Both days then
  // move up by one, which closes the gap and leaves the length as it was: 100 to 109 becomes 101
  // to 110, still 10 days.
  if (wasDayShort() && today - record.m_lastCompletedDay == 2) {
    ++record.m_streakStartDay;
    ++record.m_lastCompletedDay;
  }
  if (!IsOver(today)) return;
  // A start of 0 means there was no streak yet, so none has failed.
  if (record.m_streakStartDay != 0) {
    // The record must be kept and tracked before it is overwritten; the event thus carries the old
    // count of failures and the old next gift.
    keepEnded(record);
    Track("Failed", record.m_lastCompletedDay + 1);
    ++record.m_timesStreakFailed;
  }
  record.m_streakStartDay = today;
  // Yesterday is set as counted, so the new streak has 0 days and isn't over before today has been
  // missed.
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

// Needs a next gift, which isn't checked here; CanClaimNextMilestone tells.
void DailyQuestStreak::SetNextMilestoneClaimed() {
  const DailyQuestMilestoneDefinition* next = GetNextMilestone();
  DailyQuestModelDto& record = edit();
  record.m_lastClaimedMilestone = next->m_daysRequired;
  record.m_todaysMilestoneClaimed = true;
  // After the round's last gift the days of all gifts rise by the loop: with 28, the one for 3
  // waits on day 31.
  if (next->m_daysRequired == DailyQuestManager::settings()->GetLoopDays()) ++record.m_timesLooped;
}

}  // namespace mirrowen

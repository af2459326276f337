/*
 * Provides the reminders that are booked when the game is left: one for full energy and up to
 * three counted from the install session. Initialize empties the shared LocalNotificationManager
 * and registers this object there, and UnsubscribeFromEvents takes it out again. In between,
 * GetLocalNotifications computes the times afresh on each call, so nothing is stored here. Texts
 * come from a fixed table that is searched by id.
 */
#include "meta/notifications/MetaNotificationsManager.h"

#include <algorithm>
#include <string_view>

#include "content/data/conditions/StatConfig.h"
#include "economy/CurrencyManager.h"
#include "economy/TimerState.h"
#include "economy/TimersManager.h"
#include "engine/Math.h"
#include "foundation/Injection.h"
#include "save/player/PlayerModel.h"
#include "services/IServiceManager.h"
#include "services/SegmentNames.h"
#include "state/TimeUtil.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {
namespace {

struct Reminder {
  std::string_view id;
  const char *title, *body, *context;
};

// The context is that of the first day on all of them. Nothing books the last four so far.
constexpr Reminder reminders[] = {
    {"EnergyRefilled", "notification-energy-title", "notification-energy-body", "energy"},
    {"D1Decorate", "notification-decorate-title", "notification-decorate-body", "d1"},
    {"D2Decorate", "notification-decorate-title", "notification-decorate-bram-body", "d1"},
    {"D3Decorate", "notification-decorate-title", "notification-rebuild-body", "d1"},
    {"D1Mystery", "notification-mysteries-title", "notification-mysteries-body1", "d1"},
    {"D2Mystery", "notification-story-fire-title", "notification-story-fire-body", "d1"},
    {"D3Mystery", "notification-story-mom-title", "notification-mysteries-body1", "d1"},
    {"D1MergeAndMatch", "notification-merge-and-match-title", "notification-merge-and-match-body1", "d1"},
    {"D2MergeAndMatch", "notification-merge-and-match-title", "notification-merge-and-match-body2", "d1"},
    {"D3MergeAndMatch", "notification-merge-and-match-title", "notification-merge-and-match-body3", "d1"},
    {"ArcadeEnergyRefilled",
     "notification-arcadeEnergy-title",
     "notification-arcadeEnergy-body",
     "arcadeEnergy"},
};

LocalNotification remind(const std::string& id, DateTime time) {
  // The result of the search isn't checked, so the id must be in the table. An id built from
  // parts, as for the days, needs a row for each combination.
  const Reminder& reminder = *std::ranges::find(reminders, id, &Reminder::id);
  LocalNotification notification;
  // "EnergyRefilled" becomes "CreateEnergyRefilledNotification". No sourceId is set, which tells
  // these from the notifications of sources.
  notification.id = "Create" + id + "Notification";
  notification.triggerTime = time;
  notification.title = Loc::GetTranslationById(reminder.title);
  notification.text = Loc::TranslateWithEmojis(reminder.body);
  notification.context = reminder.context;
  return notification;
}

// None while it is full, or doesn't fill up by time.
TimeSpan timeUntilEnergyIsFull() {
  const CurrencyStat* energy = Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Energy);
  const auto* timer = dynamic_cast<const EnergyRechargeableTimerState*>(
      Injection::Need<TimersManager>().GetPriorityTimerForCurrency(CurrencyId::Energy));
  if (!energy || !timer) return {};
  // Both values are rounded first, so that whole units are counted.
  const int32_t missing =
      roundToInt(energy->config().m_maxValue.GetInContext()) - roundToInt(energy->GetValue());
  if (missing <= 0) return {};
  // The running unit needs only its remaining time, the others a full period each. With 4 missing,
  // 50 seconds left and a period of 120, that is 50 + 3 * 120 = 410 seconds.
  return timer->GetRemainingTime() + TimeSpan::fromSeconds(timer->time().totalSeconds() * (missing - 1));
}

bool prefersDecorating() {
  const auto& segments = Injection::Need<PlayerModel>().segmentation.segments;
  // Disliking the story is enough, even without a liking for decorating.
  return segments.contains(SegmentNames::LikesDecorating) || segments.contains(SegmentNames::DislikesStory);
}

}  // namespace

// What earlier runs have booked goes. Events and quests book theirs again as they load.
void MetaNotificationsManager::Initialize() {
  auto& notifications = Injection::Need<LocalNotificationManager>();
  // Also forgets what sources have had booked in this run, so it has to come before they book
  // theirs.
  notifications.ClearNotifications();
  notifications.RegisterNotificationProvider(*this);
}

void MetaNotificationsManager::UnsubscribeFromEvents() {
  Injection::Need<LocalNotificationManager>().DeregisterNotificationProvider(*this);
}

std::vector<LocalNotification> MetaNotificationsManager::GetLocalNotifications() const {
  std::vector<LocalNotification> due;
  const DateTime now = TimeUtil::deviceTime();
  const TimeSpan untilFull = timeUntilEnergyIsFull();
  // A wait of exactly five minutes or less brings no reminder. That covers the zero span, which
  // stands for full energy or no timer.
  if (untilFull > TimeSpan::fromMinutes(5)) due.push_back(remind("EnergyRefilled", now + untilFull));

  const auto* install = Injection::Need<PlayerModel>().behaviour.installSession();
  // Without an install session there is no day to count from, and the energy reminder may still go
  // out alone.
  if (!install) return due;
  const char* const kind = prefersDecorating() ? "Decorate" : "Mystery";
  for (int day = 1; day <= 3; ++day) {
    const DateTime time = install->m_startTime + TimeSpan::fromDays(day);
    // Days that are past or at most an hour away are left out. Installed on Monday at 10:00 and
    // left on Tuesday at 9:30, the game drops day 1, only half an hour ahead, and books days 2 and
    // 3.
    if (time - now > TimeSpan::fromHours(1)) due.push_back(remind("D" + std::to_string(day) + kind, time));
  }
  return due;
}

}  // namespace mirrowen

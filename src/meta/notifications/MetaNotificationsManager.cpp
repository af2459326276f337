#include "meta/notifications/MetaNotificationsManager.h"

#include <algorithm>

#include "content/data/conditions/StatConfig.h"
#include "economy/CurrencyManager.h"
#include "economy/TimerState.h"
#include "economy/TimersManager.h"
#include "engine/Math.h"
#include "foundation/Injection.h"
#include "save/player/PlayerModel.h"
#include "services/IServiceManager.h"
#include "state/TimeUtil.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {
namespace {

struct Reminder {
  const char *id, *title, *body, *context;
};

constexpr Reminder energyRefilled{
    "CreateEnergyRefilledNotification", "notification-energy-title", "notification-energy-body", "energy"};

// For the first three days. The context is that of the first day on all of them.
constexpr Reminder decorate[] = {
    {"CreateD1DecorateNotification", "notification-decorate-title", "notification-decorate-body", "d1"},
    {"CreateD2DecorateNotification", "notification-decorate-title", "notification-decorate-bram-body", "d1"},
    {"CreateD3DecorateNotification", "notification-decorate-title", "notification-rebuild-body", "d1"},
};
constexpr Reminder mystery[] = {
    {"CreateD1MysteryNotification", "notification-mysteries-title", "notification-mysteries-body1", "d1"},
    {"CreateD2MysteryNotification", "notification-story-fire-title", "notification-story-fire-body", "d1"},
    {"CreateD3MysteryNotification", "notification-story-mom-title", "notification-mysteries-body1", "d1"},
};

LocalNotification remind(const Reminder& reminder, DateTime time) {
  LocalNotification notification;
  notification.id = reminder.id;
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
  const int32_t missing =
      roundToInt(energy->config().m_maxValue.GetInContext()) - roundToInt(energy->GetValue());
  if (missing <= 0) return {};
  return timer->GetRemainingTime() + TimeSpan::fromSeconds(timer->time().totalSeconds() * (missing - 1));
}

bool prefersDecorating() {
  const auto& segments = Injection::Need<PlayerModel>().segmentation.segments;
  return segments.contains("Likes Decorating") || segments.contains("Dislikes Story");
}

}  // namespace

// What earlier runs have booked goes. Events and quests book theirs again as they load.
void MetaNotificationsManager::Initialize() {
  auto& notifications = Injection::Need<LocalNotificationManager>();
  notifications.ClearNotifications();
  notifications.RegisterNotificationProvider(*this);
}

void MetaNotificationsManager::UnsubscribeFromEvents() {
  Injection::Need<LocalNotificationManager>().DeregisterNotificationProvider(*this);
}

std::vector<LocalNotification> MetaNotificationsManager::GetLocalNotifications() const {
  std::vector<LocalNotification> reminders;
  const DateTime now = TimeUtil::deviceTime();
  const TimeSpan untilFull = timeUntilEnergyIsFull();
  if (untilFull > TimeSpan::fromMinutes(5)) reminders.push_back(remind(energyRefilled, now + untilFull));

  const auto* install = Injection::Need<PlayerModel>().behaviour.installSession();
  if (!install) return reminders;
  const Reminder* days = prefersDecorating() ? decorate : mystery;
  for (int day = 0; day < 3; ++day) {
    const DateTime time = install->m_startTime + TimeSpan::fromDays(day + 1);
    if (time - now > TimeSpan::fromHours(1)) reminders.push_back(remind(days[day], time));
  }
  return reminders;
}

}  // namespace mirrowen

/*
 * Turns content definitions and the reminders of providers into bookings with the device's
 * notification service. For a source, the triggers of its definitions are resolved to moments, one
 * candidate per definition is picked, and the result is both booked and kept in m_ofSources. The
 * parameterless ScheduleNotifications clears the device, then books that kept list again together
 * with what the registered providers return. The list therefore has to be cleared along with the
 * device, or old entries would come back. Triggers are resolved on the game's clock, but the
 * stored times are on the device's.
 */
#include "meta/notifications/LocalNotificationManager.h"

#include <optional>

#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/INotificationSource.h"
#include "content/data/liveops/LiveOpNotifications.h"
#include "engine/Preferences.h"
#include "engine/TimeText.h"
#include "engine/TypeName.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/popups/MetaSettingsPopup.h"
#include "services/IServiceManager.h"
#include "state/DailyUtil.h"
#include "state/TimeUtil.h"
#include "state/conditions/ConditionContextObject.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/conditions/IDurationSourceTarget.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {
namespace {

struct BookingClock final : INotificationClock {
  DateTime Now() const override { return now; }
  // Long past while only the device knows the time, which may have another day.
  TimeSpan GetTimeUntilNextCycle(const DailyScheduleDefinition& schedule) const override {
    TimeSpan remaining;
    // An unknown cycle gives the smallest time span, so that a moment built on it lies before now
    // and findTriggerTime drops it.
    return DailyUtil::GetTimeUntilNextCycle(&schedule, remaining) ? remaining : TimeSpan::min();
  }
  // Read once, so that all triggers of one definition are measured against the same instant.
  const DateTime now = TimeUtil::now();
};

// Null where the platform has no such service, so callers test it before use.
ILocalNotificationService* device() { return IServiceManager::Find<ILocalNotificationService>(); }

bool hold(const std::vector<Ref<DataCondition>>& conditions) {
  return DataConditionalResolver::Instance().Resolve(conditions, ResolveLogic::All);
}

std::string localText(DateTime utc) { return toMonthFirstText(utc + TimeUtil::localOffset()); }

// The earliest moment still to come that the triggers give, by the device's clock.
std::optional<DateTime> findTriggerTime(const NotificationDefinition& definition,
                                        const std::vector<Ref<AbstractNotificationTrigger>>& triggers,
                                        const INotificationSource& source) {
  if (triggers.empty()) {
    Log::Error("NotificationDefinition " + definition.m_Id +
               " has no triggers and none were provided. Will not be evaluated.");
  }
  // Triggers are resolved by the game's clock and the result is shifted at the end. With the game
  // at 12:00, the device at 12:10 and a trigger at 13:00, the result is 13:10, still an hour ahead
  // on the device.
  const BookingClock clock;
  std::optional<DateTime> earliest;
  for (const Ref<AbstractNotificationTrigger>& trigger : triggers) {
    if (!trigger || !hold(trigger->m_conditions)) continue;
    const DateTime time = trigger->Resolve(source, clock);
    // A moment equal to now still counts. Of several, the earliest wins whatever their order.
    if (time >= clock.now && (!earliest || time < *earliest)) earliest = time;
  }
  // The device shows it by its own clock, which may be wrong.
  if (earliest) earliest = *earliest + (TimeUtil::deviceTime() - clock.now);
  return earliest;
}

// Points into the definition without owning it, so it must not outlive the call that was given the
// definition.
struct Candidate {
  const NotificationDefinition* words;
  DateTime time;
};

std::vector<Candidate> findCandidates(const AbstractNotificationDefinition& definition,
                                      const INotificationSource& source) {
  std::vector<Candidate> candidates;
  // Adds at most one candidate for each set of words, and none if no trigger lies ahead.
  const auto consider = [&](const NotificationDefinition& words, const auto& triggers, bool needsConditions) {
    if (needsConditions && !hold(words.m_conditions)) return;
    if (const auto time = findTriggerTime(words, triggers, source)) candidates.push_back({&words, *time});
  };
  if (const auto* plain = dynamic_cast<const NotificationDefinition*>(&definition)) {
    consider(*plain, plain->m_triggers, true);
  } else if (const auto* any = dynamic_cast<const RandomizedNotificationDefinition*>(&definition)) {
    for (const NotificationDefinition* item : ExtractValues(any->m_Items)) {
      if (!item) continue;
      // Triggers of the whole group replace those of the item. The item's own conditions count
      // only if the group asks for that.
      consider(
          *item, any->m_triggers.empty() ? item->m_triggers : any->m_triggers, any->m_evaluateItemConditions);
    }
  }
  return candidates;
}

std::string translate(const LocString& text) {
  return text.hasReference() ? Loc::TranslateWithEmojis(text) : std::string();
}

}  // namespace

static bool isWanted() {
  // A player who has never touched the setting counts as wanting them.
  return Injection::Need<Preferences>().getInt(MetaSettingsPopup::s_notifPrefsKey, 1) == 1;
}

void LocalNotificationManager::RegisterNotificationProvider(INotificationProvider& provider) {
  if (!contains(m_notificationProviders, &provider)) m_notificationProviders.emplace_back(&provider);
}

void LocalNotificationManager::DeregisterNotificationProvider(const INotificationProvider& provider) {
  // Providers that no longer exist are dropped on the same occasion.
  std::erase_if(m_notificationProviders, [&](const auto& known) { return !known || known == &provider; });
}

void LocalNotificationManager::ScheduleNotifications() {
  if (m_notificationProviders.empty() || !device()) return;
  // The game is left twice without a return between when it ends in the background.
  device()->ClearAllNotifications();
  // Comes after the clearing, so that switching them off also removes what was booked before.
  if (!isWanted()) return;
  std::string log = "LocalNotification: App Exit Notifications (all times are local)";
  const DateTime now = TimeUtil::deviceTime();
  // They may have been switched off until now.
  for (const LocalNotification& news : m_ofSources) {
    // Entries whose time has passed stay in the list and are just not booked.
    if (news.triggerTime >= now) device()->ScheduleNotification(news);
  }
  for (const Weak<INotificationProvider>& provider : m_notificationProviders) {
    if (!provider) continue;
    // Caught per provider, so that a failing one doesn't cost the others their reminders.
    try {
      for (const LocalNotification& reminder : provider->GetLocalNotifications()) {
        const bool isPast = reminder.triggerTime < now;
        log += "\n" + localText(reminder.triggerTime) + (isPast ? "- " : "  - ") + reminder.title + "; " +
               reminder.text + (isPast ? " [! In the past]" : "");
        if (!isPast) device()->ScheduleNotification(reminder);
      }
    } catch (const std::exception& e) {
      Log::Exception("LocalNotification: " + typeName(typeid(*provider)) +
                         " - Got an exception while fetching local notifications.",
                     e);
    }
  }
  Log::MessageRelease(log);
}

void LocalNotificationManager::ScheduleNotifications(
    INotificationSource& source, const std::vector<AbstractNotificationDefinition*>& notifications) {
  // Done before looking for a device, so that the kept list loses the source's old entries in any
  // case.
  ClearNotifications(source);
  if (!device()) return;
  // This and the next context are never read here. They have to live until the loop is over,
  // because conditions are resolved inside it and may measure from the source.
  std::optional<ConditionContextObject<IDurationSourceTarget>> since;
  if (auto* target = dynamic_cast<IDurationSourceTarget*>(&source)) since.emplace(*target);
  std::optional<ConditionContextObject<IRepeatingTimeSpanSourceTarget>> again;
  if (auto* target = dynamic_cast<IRepeatingTimeSpanSourceTarget*>(&source)) again.emplace(*target);

  const std::string sourceId = source.NotificationSourceId();
  std::string log;
  for (const AbstractNotificationDefinition* definition : notifications) {
    if (!definition) continue;
    const std::vector<Candidate> candidates = findCandidates(*definition, source);
    if (candidates.empty()) continue;
    // With three candidates the index has to be 0, 1 or 2, so this relies on between leaving out
    // its upper bound.
    const Candidate& chosen = candidates[size_t(m_random.between(0, int32_t(candidates.size())))];
    LocalNotification notification;
    // Built from the outer definition, not the chosen words, so a randomized one has the same id
    // whichever item is drawn. Source "quest" and definition "start" give "quest_start".
    notification.id = sourceId + "_" + definition->m_Id;
    notification.triggerTime = chosen.time;
    notification.title = translate(chosen.words->m_NotificationTitle);
    notification.text = translate(chosen.words->m_NotificationBody);
    notification.sourceId = sourceId;
    notification.definitionId = definition->m_Id;
    // Kept before the setting is checked, so that it can still be booked on leaving if the player
    // switches notifications on in the meantime.
    m_ofSources.push_back(notification);
    if (!isWanted()) continue;
    device()->ScheduleNotification(notification);
    log += "\n" + localText(chosen.time) + " - " + sourceId + "::" + definition->m_Id + " " +
           notification.title + " | " + notification.text;
  }
  if (!log.empty())
    Log::MessageRelease("LocalNotification: Scheduling local notifications for " + sourceId + log);
}

void LocalNotificationManager::ClearNotifications() {
  m_ofSources.clear();
  if (device()) device()->ClearAllNotifications();
}

void LocalNotificationManager::ClearNotifications(const INotificationSource& source) {
  const std::string id = source.NotificationSourceId();
  // Without this the next ScheduleNotifications would book them again.
  std::erase_if(m_ofSources, [&](const LocalNotification& news) { return news.sourceId == id; });
  if (device()) device()->ClearNotificationsFromSource(id);
}

void LocalNotificationManager::ClearUnidentifiedNotifications() {
  if (device()) device()->ClearUnidentifiedNotifications();
}

void LocalNotificationManager::RequestPermission() {
  if (device()) device()->RequestPermission();
}

}  // namespace mirrowen

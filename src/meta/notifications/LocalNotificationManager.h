#pragma once

#include <vector>

#include "engine/Random.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "services/ILocalNotificationService.h"

namespace mirrowen {

class AbstractNotificationDefinition;
class INotificationSource;

// Knows what the player may be reminded of if the game is left now.
class INotificationProvider {
 public:
  virtual std::vector<LocalNotification> GetLocalNotifications() const = 0;

 protected:
  ~INotificationProvider() = default;
};

// Has the device remind the player while the game is closed, in two ways. Reminders of those who provide them
// are booked whenever the game is left, and taken back when the player returns. What content wants to be told
// of an event is booked as soon as its dates are known, and stays. Who has switched them off gets neither.
class LocalNotificationManager final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  void RegisterNotificationProvider(INotificationProvider& provider);
  void DeregisterNotificationProvider(const INotificationProvider& provider);

  // The reminders.
  void ScheduleNotifications();
  // Takes the place of all that was booked for that source. Conditions can measure from it.
  void ScheduleNotifications(INotificationSource& source,
                             const std::vector<AbstractNotificationDefinition*>& notifications);

  void ClearNotifications();
  void ClearNotifications(const INotificationSource& source);
  // The reminders.
  void ClearUnidentifiedNotifications();
  void RequestPermission();

 private:
  std::vector<Weak<INotificationProvider>> m_notificationProviders;
  std::vector<LocalNotification> m_ofSources;  // also while they are switched off
  Random m_random = Random::unpredictable();
};

}  // namespace mirrowen

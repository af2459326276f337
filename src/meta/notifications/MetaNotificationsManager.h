#pragma once

#include "foundation/IManager.h"
#include "meta/notifications/LocalNotificationManager.h"

namespace mirrowen {

// Calls players back when their energy is full again, and on each of their first three days.
class MetaNotificationsManager final : public IManager, public INotificationProvider {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void UnsubscribeFromEvents() override;

  std::vector<LocalNotification> GetLocalNotifications() const override;
};

}  // namespace mirrowen

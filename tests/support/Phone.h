#pragma once

#include <algorithm>
#include <vector>

#include "services/providers/Engine_NotificationsWrapper.h"
#include "services/providers/ProviderEngine.h"
#include "support/Services.h"

namespace mirrowen {

// The device as far as it reminds its owner of the game.
struct Phone {
  Phone() {
    services.add<ProviderEngine>();
    services.manager->Initialize({});
    services.manager->Enable();
  }

  ILocalNotificationService& notifications() {
    return *services.manager->GetService<ILocalNotificationService>();
  }
  // What it is going to show, in that order.
  std::vector<Notifications::Notification> booked() { return bookedBy(*services.manager); }
  static std::vector<Notifications::Notification> bookedBy(const IServiceManager& services) {
    auto& service =
        dynamic_cast<Engine_NotificationsWrapper&>(*services.GetService<ILocalNotificationService>());
    std::vector<Notifications::Notification> all;
    for (const auto& [id, notification] : service.device().scheduled()) all.push_back(notification);
    std::ranges::stable_sort(all, {}, &Notifications::Notification::time);
    return all;
  }

  TemporaryFolder folder;
  Services services{folder.path};
};

}  // namespace mirrowen

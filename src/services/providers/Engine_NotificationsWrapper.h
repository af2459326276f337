#pragma once

#include "engine/Notifications.h"
#include "services/AbstractProvider.h"
#include "services/ILocalNotificationService.h"

namespace mirrowen {

class ProviderEngine;

// Schedules the game's notifications with the device, and remembers who asked for which, so that they can be
// taken back by their source. Each carries a link that tells the game what it was opened with.
class Engine_NotificationsWrapper final : public ServiceBase<ProviderEngine>,
                                          public ILocalNotificationService {
 public:
  explicit Engine_NotificationsWrapper(ProviderEngine& provider);

  void OnRegistered() override;
  void ClearAllNotifications() override;
  void ClearUnidentifiedNotifications() override;
  void ClearNotificationsFromSource(const std::string& sourceId) override;
  void ClearNotifications(const std::vector<std::string>& ids) override;
  Request<bool> RequestPermission() override;
  void ScheduleNotification(const LocalNotification& notification) override;
  std::string GetDeepLinkInfoForLaunchNotification() override;

  // What the device has, and what it opened the game with.
  Notifications& device() { return m_device; }

 private:
  struct Record {
    std::string id, sourceId, definitionId;
  };
  template <class F>
  void FindAndRemoveNotifications(F predicate);
  void save();

  Notifications m_device;
  std::map<int32_t, Record> m_idToNotificationMap;
};

}  // namespace mirrowen

#pragma once

#include <string>
#include <vector>

#include "engine/Time.h"
#include "services/ServiceRequest.h"

namespace mirrowen {

// Reminds the player while the game is closed.
struct LocalNotification {
  std::string id;
  DateTime triggerTime;  // UTC
  std::string title;
  std::string text;
  std::string context;  // comes back when the player opens the game with it

  std::string sourceId;      // what asked for it, such as an event
  std::string definitionId;  // of the content
};

class ILocalNotificationService {
 public:
  virtual void ClearAllNotifications() = 0;
  // Those of which it isn't known who asked for them.
  virtual void ClearUnidentifiedNotifications() = 0;
  virtual void ClearNotificationsFromSource(const std::string& sourceId) = 0;
  virtual void ClearNotifications(const std::vector<std::string>& ids) = 0;
  virtual Request<bool> RequestPermission() = 0;
  virtual void ScheduleNotification(const LocalNotification& notification) = 0;
  // Of the notification that opened the game, as "c=…&s=…&d=…"; empty when there was none.
  virtual std::string GetDeepLinkInfoForLaunchNotification() = 0;

 protected:
  ~ILocalNotificationService() = default;
};

}  // namespace mirrowen

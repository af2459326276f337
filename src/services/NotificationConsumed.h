#pragma once

#include <map>
#include <string>

#include "foundation/EventDispatcher.h"

namespace mirrowen::GameEvents {

// The player has opened a message that we have sent. On the shell's bus.
struct NotificationConsumed : IEvent {
  std::string notificationId;
  std::string notificationType;
  std::map<std::string, std::string> messageData;
};

}  // namespace mirrowen::GameEvents

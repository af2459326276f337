#pragma once

#include "services/AbstractProvider.h"

namespace mirrowen {

class Engine_NotificationsWrapper;

// What the device itself offers: its disk, its notifications, and to remember how a run ended.
class ProviderEngine final : public AbstractProvider {
 public:
  explicit ProviderEngine(ServiceManager& manager);
  void Initialize() override;

  // For a start from a notification.
  void setLaunchNotification(const std::string& deepLink);

 private:
  Ref<Engine_NotificationsWrapper> m_notifications;
};

}  // namespace mirrowen

/*
 * Registers the storage, notification and crash reporting services of the engine, each bound to
 * this provider. The notifications are also kept in a member, through which setLaunchNotification
 * reaches the device.
 */
#include "services/providers/ProviderEngine.h"

#include "services/providers/Engine_CrashReportingService.h"
#include "services/providers/Engine_LocalStorageService.h"
#include "services/providers/Engine_NotificationsWrapper.h"

namespace mirrowen {

ProviderEngine::ProviderEngine(ServiceManager& manager) : AbstractProvider(manager, "Engine") {}

void ProviderEngine::Initialize() {
  AbstractProvider::Initialize();
  RegisterService<ILocalStorageService>(make<Engine_LocalStorageService>(*this), true);
  m_notifications = make<Engine_NotificationsWrapper>(*this);
  RegisterService<ILocalNotificationService>(m_notifications, true);
  RegisterService<ICrashReportingService>(make<Engine_CrashReportingService>(*this), true);
}

// Needs Initialize first, which sets m_notifications. A later link replaces an earlier one.
void ProviderEngine::setLaunchNotification(const std::string& deepLink) {
  m_notifications->device().launchData = deepLink;
}

}  // namespace mirrowen

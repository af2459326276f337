#include "services/Providers.h"

#include "services/backend/ProviderBackend.h"
#include "services/providers/ProviderEngine.h"

namespace mirrowen {

void registerProviders(ServiceManager& manager) {
  manager.RegisterProvider<ProviderBackend>(make<ProviderBackend>(manager));
  manager.RegisterProvider<ProviderEngine>(make<ProviderEngine>(manager));
}

}  // namespace mirrowen

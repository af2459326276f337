/*
 * Makes the providers, each with the manager it belongs to, and registers them under their own
 * types. The order of the calls matters, since services registered earlier are preferred to later
 * ones.
 */
#include "services/Providers.h"

#include "services/backend/ProviderBackend.h"
#include "services/providers/ProviderAdMediation.h"
#include "services/providers/ProviderAppAnalytics.h"
#include "services/providers/ProviderAttribution.h"
#include "services/providers/ProviderCrashLog.h"
#include "services/providers/ProviderEngine.h"
#include "services/providers/ProviderMoravel.h"
#include "services/providers/ProviderPerformance.h"
#include "services/providers/ProviderSocialNetwork.h"
#include "services/providers/ProviderSupport.h"

namespace mirrowen {

// For providers that need nothing but the manager.
template <class P>
static void add(ServiceManager& manager) {
  manager.RegisterProvider<P>(make<P>(manager));
}

void registerProviders(ServiceManager& manager, const std::filesystem::path& backendFile) {
  add<ProviderSupport>(manager);
  // Doesn't go through add, because its constructor also takes the file for the backend; an empty
  // path is passed on as it is.
  manager.RegisterProvider<ProviderBackend>(make<ProviderBackend>(manager, backendFile));
  add<ProviderEngine>(manager);
  add<ProviderSocialNetwork>(manager);
  add<ProviderAttribution>(manager);
  add<ProviderAppAnalytics>(manager);
  add<ProviderCrashLog>(manager);
  add<ProviderAdMediation>(manager);
  add<ProviderPerformance>(manager);
  add<ProviderMoravel>(manager);
}

}  // namespace mirrowen

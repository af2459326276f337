/*
 * Keeps a provider's services by interface for lookup, and once each in a list for the updates.
 * Initialize has to come before storage() is used.
 */
#include "services/AbstractProvider.h"

#include <stdexcept>

#include "foundation/CollectionUtil.h"
#include "services/ProviderStorage.h"

namespace mirrowen {

AbstractProvider::AbstractProvider(ServiceManager& manager, std::string name)
    : m_manager(manager), m_name(std::move(name)) {}

void AbstractProvider::Initialize() { m_storage = &m_manager.storage().GetStorage(m_name); }

void AbstractProvider::Update() {
  for (const Ref<AbstractService>& service : m_services) {
    if (service->isEnabled) service->Update();
  }
}

// The pointer was stored as one to this very interface, which is why GetService may cast it back.
void* AbstractProvider::findService(const std::type_info& interface) const {
  const auto found = m_supportedServices.find(interface);
  return found == m_supportedServices.end() ? nullptr : found->second;
}

void AbstractProvider::addService(const std::type_info& interface,
                                  void* pointer,
                                  const Ref<AbstractService>& service) {
  // Throws before the service is listed or started.
  if (!m_supportedServices.emplace(interface, pointer).second) {
    throw std::logic_error(m_name + " has two services for one interface");
  }
  // A service with several interfaces is listed, and so updated, once.
  if (!contains(m_services, service)) {
    m_services.push_back(service);
  }
}

void AbstractProvider::start(AbstractService& service) {
  // Registration under a further interface finds the flag set and does not call OnRegistered
  // again.
  if (std::exchange(service.isEnabled, true)) return;
  service.OnRegistered();
}

}  // namespace mirrowen

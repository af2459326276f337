/*
 * Runs the providers through their life: registration, Initialize, Enable, an Update in each
 * frame, and release in reverse. Each step walks one list in the order of registration, which also
 * decides who answers when several offer the same service. Providers therefore have to be
 * registered before Initialize, and one that relies on another after it.
 */
#include "services/ServiceManager.h"

#include <algorithm>
#include <stdexcept>

#include "services/AbstractProvider.h"

namespace mirrowen {

// The storage takes the worker by reference, which works because m_worker is declared before
// m_storage and so exists by then.
ServiceManager::ServiceManager(Ref<const Clock> clock, const std::filesystem::path& dataFolder)
    : m_clock(std::move(clock)), m_dataFolder(dataFolder), m_storage(dataFolder / "Providers", *m_worker) {}

ServiceManager::~ServiceManager() {
  // The last registered goes first, since it may use those before.
  while (!m_providers.empty()) m_providers.pop_back();
}

void ServiceManager::Initialize(std::function<void(bool isTaken)> focus) {
  // Stored before the providers start, so that one which takes the screen during Initialize is
  // already heard.
  m_focus = std::move(focus);
  for (const Registration& registration : m_providers) registration.provider->Initialize();
}

void ServiceManager::Enable() {
  for (const Registration& registration : m_providers) registration.provider->Enable();
}

void ServiceManager::UpdateUserId(const std::string& playerId) const {
  for (const Registration& registration : m_providers) registration.provider->UpdateUserId(playerId);
}

void ServiceManager::Update() {
  // Counted first, so that deliveries and updates of this frame see the same number.
  ++m_frame;
  m_worker->deliver();
  m_network->deliver();
  m_downloads->deliver();
  for (const Registration& registration : m_providers) registration.provider->Update();
}

void* ServiceManager::findService(const std::type_info& interface) const {
  for (const Registration& registration : m_providers) {
    // A provider that is not enabled is passed over, so a later one may answer for the same
    // interface.
    if (!registration.provider->isEnabled) continue;
    if (void* service = registration.provider->findService(interface)) return service;
  }
  return nullptr;
}

void ServiceManager::addProvider(const std::type_info& type, Ref<AbstractProvider> provider) {
  // The type is the key here, so two instances of one class can't both join.
  if (findProvider(type)) throw std::logic_error(provider->name() + " is registered twice");
  m_providers.push_back({type, std::move(provider)});
}

AbstractProvider* ServiceManager::findProvider(const std::type_info& type) const {
  const auto found = std::find_if(
      m_providers.begin(), m_providers.end(), [&](const Registration& r) { return r.type == type; });
  return found == m_providers.end() ? nullptr : found->provider.get();
}

AbstractProvider* ServiceManager::GetProvider(std::string_view name) const {
  // Names are not checked on registration; of two equal ones the first registered is found.
  const auto found =
      std::ranges::find_if(m_providers, [&](const Registration& r) { return r.provider->name() == name; });
  return found == m_providers.end() ? nullptr : found->provider.get();
}

}  // namespace mirrowen

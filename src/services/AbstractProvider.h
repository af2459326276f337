#pragma once

#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "services/ServiceManager.h"
#include "services/ServiceRequest.h"

namespace mirrowen {

// The base of what does the work behind a service interface.
class AbstractService : public Object {
 public:
  bool isEnabled = false;

  // Once; the provider's storage is loaded by then.
  virtual void OnRegistered() {}
  // Every frame.
  virtual void Update() {}
};

// Ties an outside service to the game: owns the objects that talk to it, and offers each under the interfaces
// that the game knows.
class AbstractProvider : public Object {
 public:
  // The name is that of its storage, too.
  AbstractProvider(ServiceManager& manager, std::string name);

  ServiceManager& serviceManager() const { return m_manager; }
  const std::string& name() const { return m_name; }
  // The others are asked instead of one that is not.
  bool isEnabled = true;
  bool isOnline() const { return m_isOnline; }

  // Loads the storage; then the providers register their services.
  virtual void Initialize();
  virtual void Enable() {}
  virtual void Update();
  // The backend's id of the player, after each sign-in there.
  virtual void UpdateUserId(const std::string& /*playerId*/) {}

  template <class I>
  I* GetService() const {
    return static_cast<I*>(findService(typeid(I)));
  }
  void* findService(const std::type_info& interface) const;

  // What the provider remembers from one run to the next.
  ProviderStorage& storage() const { return *m_storage; }

 protected:
  // With `addToAggregate`, the service also hears what is told to all services of that interface.
  template <class I, class S>
  void RegisterService(const Ref<S>& service, bool addToAggregate) {
    I& interface = *service;
    addService(typeid(I), &interface, service);
    if (addToAggregate) m_manager.aggregates.AddService(interface);
    start(*service);
  }
  const std::vector<Ref<AbstractService>>& services() const { return m_services; }

  bool m_isOnline = false;

 private:
  void addService(const std::type_info& interface, void* pointer, const Ref<AbstractService>& service);
  void start(AbstractService& service);

  ServiceManager& m_manager;
  const std::string m_name;
  ProviderStorage* m_storage = nullptr;
  std::unordered_map<std::type_index, void*> m_supportedServices;
  std::vector<Ref<AbstractService>> m_services;  // each once, in the order of registration
};

// The base of one provider's services.
template <class P>
class ServiceBase : public AbstractService {
 public:
  explicit ServiceBase(P& provider) : m_provider(provider) {}

 protected:
  template <class T>
  Request<T> CreateServiceRequest() const {
    const Request<T> request = make<ServiceRequest<T>>();
    request->setProvider(m_provider);
    return request;
  }

  P& m_provider;
};

}  // namespace mirrowen

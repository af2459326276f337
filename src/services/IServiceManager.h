#pragma once

#include <typeinfo>

#include "foundation/Injection.h"

namespace mirrowen {

// The road to everything outside the game: whoever needs a service asks for its interface and goes on without
// when nobody offers it.
//
//   if (IServerTimeService* time = IServiceManager::Find<IServerTimeService>()) …
class IServiceManager {
 public:
  template <class T>
  T* GetService() const {
    return static_cast<T*>(findService(typeid(T)));
  }

  // Asks the game's service manager, if it is there yet.
  template <class T>
  static T* Find() {
    const IServiceManager* manager = Injection::Get<IServiceManager>();
    return manager ? manager->GetService<T>() : nullptr;
  }

 protected:
  ~IServiceManager() = default;
  // The service as a pointer to that very interface, or null.
  virtual void* findService(const std::type_info& interface) const = 0;
};

}  // namespace mirrowen

#pragma once

#include "services/AbstractProvider.h"
#include "services/backend/BackendClient.h"

namespace mirrowen {

class ProviderBackend;

// The base of the backend's services. Some operations need their service to themselves: they take `isBusy`
// and refuse whoever comes meanwhile.
class Backend_Service : public ServiceBase<ProviderBackend> {
 public:
  using ServiceBase::ServiceBase;

  // The player that is signed in may be another one now.
  virtual void OnIdentityChanged() {}

  static ServiceError HandleBackendError(const BackendError& error);

 protected:
  BackendClient& client() const;
  TimeSpan now() const;  // for measuring spans
  DateTime utcNow() const;

  bool m_isBusy = false;
};

}  // namespace mirrowen

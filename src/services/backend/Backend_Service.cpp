/*
 * Gives the backend's services what they share: the client, two clocks and one translation of the
 * backend's errors. Client and clocks are taken from the provider at each call, so the services
 * keep no copies of their own.
 */
#include "services/backend/Backend_Service.h"

#include "services/backend/ProviderBackend.h"

namespace mirrowen {

// The backend's code goes along in each case, for callers that decide by it. A code without a
// branch stays Unknown and puts the HTTP status into the text: 500 with "oops" becomes "Error 500:
// oops". A ban stays Unknown too and differs by its code and message.
ServiceError Backend_Service::HandleBackendError(const BackendError& error) {
  ServiceError translated{FrameworkError::Unknown, {}, error.code, {}};
  if (error.code == BackendError::ServiceUnavailable) {
    translated.frameworkError = FrameworkError::Connection_ServiceUnavailable;
    translated.message = "400: Service Unavailable";
  } else if (error.code == BackendError::ConnectionError) {
    translated.frameworkError = FrameworkError::NotConnected;
    translated.message = error.message;
  } else if (error.code == BackendError::AccountBanned) {
    translated.message = "Account Banned";
  } else {
    translated.message = "Error " + std::to_string(error.httpCode) + ": " + error.message;
  }
  return translated;
}

BackendClient& Backend_Service::client() const { return m_provider.client(); }

TimeSpan Backend_Service::now() const { return m_provider.serviceManager().clock().steadyNow(); }

DateTime Backend_Service::utcNow() const { return m_provider.serviceManager().clock().utcNow(); }

}  // namespace mirrowen

/*
 * Passes one call on to each service that has joined, in the order of joining. Where the services
 * answer, their requests are gathered in one aggregate that goes back to the caller at once,
 * usually before the answers are there.
 */
#include "services/ServiceAggregates.h"

#include "services/Analytics.h"

namespace mirrowen {

// Without services the aggregate comes back empty. IsAllComplete() is then true and
// IsAnyComplete() false, so OnAllComplete() runs its handler immediately although nobody has
// signed in.
Ref<ServiceRequestAggregate<User>> AuthenticationServiceAggregate::Login(
    const AuthenticationParameters& parameters) const {
  auto requests = make<ServiceRequestAggregate<User>>();
  for (IAuthenticationService* service : m_services) requests->Add(service->Login(parameters));
  return requests;
}

void AuthenticationServiceAggregate::SetEnvironment(const IEnvironmentConfig& environment) const {
  for (IAuthenticationService* service : m_services) service->SetEnvironment(environment);
}

Ref<ServiceRequestAggregate<bool>> EventTrackingServiceAggregate::SubmitEvent(
    const AnalyticsEventData& event) const {
  // A service may have completed its request before it is added; handlers attached later are still
  // called for it.
  auto requests = make<ServiceRequestAggregate<bool>>();
  for (IEventTrackingService* service : m_services) requests->Add(service->SubmitEvent(event));
  return requests;
}

void CrashReportingServiceAggregate::SetBreadcrumb(const std::string& key, const std::string& value) const {
  for (ICrashReportingService* service : m_services) service->SetBreadcrumb(key, value);
}

void CrashReportingServiceAggregate::StartMoment(const std::string& key, const Parameters& parameters) const {
  for (ICrashReportingService* service : m_services) service->StartMoment(key, parameters);
}

void CrashReportingServiceAggregate::EndMoment(const std::string& key, const Parameters& parameters) const {
  for (ICrashReportingService* service : m_services) service->EndMoment(key, parameters);
}

}  // namespace mirrowen

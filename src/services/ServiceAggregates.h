/*
 * Keeps a list of services for each of three interfaces, so that one call can reach all of a list.
 * ServiceAggregates::AddService sorts a service into its list by the type it is passed as, and the
 * derived aggregates then loop over that list. The lists are filled before use and never shrink.
 */
#pragma once

#include <string>
#include <type_traits>
#include <vector>

#include "services/IAuthenticationService.h"
#include "services/ICrashReportingService.h"
#include "services/IEventTrackingService.h"
#include "services/ServiceRequestAggregate.h"

namespace mirrowen {

// All services of one interface, for what each of them must hear. They joined when their providers registered
// them.
template <class T>
class ServiceAggregate {
 public:
  // Keeps the address only, so the service must outlive the aggregate or at least its last call.
  // Nothing checks for duplicates: a service added twice hears each call twice.
  void AddService(T& service) { m_services.push_back(&service); }
  size_t Count() const { return m_services.size(); }

 protected:
  std::vector<T*> m_services;
};

class AuthenticationServiceAggregate : public ServiceAggregate<IAuthenticationService> {
 public:
  Ref<ServiceRequestAggregate<User>> Login(const AuthenticationParameters& parameters) const;
  void SetEnvironment(const IEnvironmentConfig& environment) const;
};

class EventTrackingServiceAggregate : public ServiceAggregate<IEventTrackingService> {
 public:
  Ref<ServiceRequestAggregate<bool>> SubmitEvent(const AnalyticsEventData& event) const;
};

class CrashReportingServiceAggregate : public ServiceAggregate<ICrashReportingService> {
 public:
  using Parameters = ICrashReportingService::Parameters;
  void SetBreadcrumb(const std::string& key, const std::string& value) const;
  void StartMoment(const std::string& key, const Parameters& parameters = {}) const;
  void EndMoment(const std::string& key, const Parameters& parameters = {}) const;
};

struct ServiceAggregates {
  AuthenticationServiceAggregate authentication;
  EventTrackingServiceAggregate eventTracking;
  CrashReportingServiceAggregate crashReporting;

  // Services of other interfaces are called one by one.
  template <class T>
  void AddService(T& service) {
    // The choice falls at compile time on the exact T. A service passed as its concrete class
    // matches none of the three and joins no list, without an error, so the caller has to pass it
    // as a reference to the interface.
    if constexpr (std::is_same_v<T, IAuthenticationService>) authentication.AddService(service);
    if constexpr (std::is_same_v<T, IEventTrackingService>) eventTracking.AddService(service);
    if constexpr (std::is_same_v<T, ICrashReportingService>) crashReporting.AddService(service);
  }
};

}  // namespace mirrowen

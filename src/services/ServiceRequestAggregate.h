#pragma once

#include <algorithm>
#include <vector>

#include "services/ServiceRequest.h"

namespace mirrowen {

// Requests of one kind that were sent side by side, for callers who want to hear of any or of all of them.
template <class T>
class ServiceRequestAggregate : public Object {
 public:
  const std::vector<Request<T>>& serviceRequests() const { return m_serviceRequests; }

  // Before anybody waits for them all.
  void Add(Request<T> request) { m_serviceRequests.push_back(std::move(request)); }

  bool HasPendingRequests() const { return !IsAllComplete(); }
  bool IsAnyComplete() const {
    return std::any_of(m_serviceRequests.begin(), m_serviceRequests.end(), isComplete);
  }
  bool IsAllComplete() const {
    return std::all_of(m_serviceRequests.begin(), m_serviceRequests.end(), isComplete);
  }

  // F(ServiceRequest<T>&), for each request that is there now.
  template <class F>
  ServiceRequestAggregate& OnAnySuccess(const Object& owner, const F& handler) {
    for (const Request<T>& request : copy()) request->OnSuccess(owner, handler);
    return *this;
  }
  template <class F>
  ServiceRequestAggregate& OnAnyError(const Object& owner, const F& handler) {
    for (const Request<T>& request : copy()) request->OnError(owner, handler);
    return *this;
  }
  template <class F>
  ServiceRequestAggregate& OnAnyComplete(const Object& owner, const F& handler) {
    for (const Request<T>& request : copy()) request->OnComplete(owner, handler);
    return *this;
  }
  // F(ServiceRequestAggregate&), once.
  template <class F>
  ServiceRequestAggregate& OnAllComplete(const Object& owner, F handler) {
    if (IsAllComplete()) {
      handler(*this);
      return *this;
    }
    if (m_onAllComplete.empty()) {
      for (const Request<T>& request : m_serviceRequests) {
        // Whoever listens need not hold the aggregate until then.
        if (!request->isComplete())
          request->OnComplete(*this, [self = Ref(this)](auto&) { self->handleCompletion(); });
      }
    }
    m_onAllComplete.add(owner, std::move(handler));
    return *this;
  }

  // Who waits for any or for all of them no longer does.
  void RemoveHandlers(const Object& owner) {
    m_onAllComplete.remove(owner);
    for (const Request<T>& request : m_serviceRequests) request->RemoveHandlers(owner);
  }

  void Cancel() {
    for (const Request<T>& request : m_serviceRequests) request->Cancel();
  }

 private:
  static bool isComplete(const Request<T>& request) { return request->isComplete(); }
  // A handler may add to the list.
  std::vector<Request<T>> copy() const { return m_serviceRequests; }
  void handleCompletion() {
    if (!IsAllComplete()) return;
    const Ref<ServiceRequestAggregate> self(this);
    for (const Request<T>& request : m_serviceRequests) request->RemoveHandlers(*this);
    std::exchange(m_onAllComplete, {}).raise(*this);
  }

  std::vector<Request<T>> m_serviceRequests;
  Event<ServiceRequestAggregate&> m_onAllComplete;
};

}  // namespace mirrowen

#pragma once

#include <algorithm>
#include <vector>

#include "services/ServiceRequest.h"

namespace mirrowen {

// A request that takes others, of any kind, to answer. Its owner adds them, hears of each that ends, and
// raises the queue once it knows enough: the queue never ends by itself.
template <class T>
class ServiceRequestQueue final : public ServiceRequest<T> {
 public:
  // Some services have nothing to ask: null counts as complete.
  void AddChildRequest(const Ref<IServiceRequest>& request) {
    m_childRequests.emplace_back(request);
    if (!request) return;
    // Whoever waits for the queue need not hold it until then.
    request->OnGenericComplete(*this, [self = Ref(this)](IServiceRequest& child) {
      child.RemoveHandlers(*self);
      self->m_onChildRequestComplete.raise(*self, child);
    });
  }
  bool AllChildRequestsComplete() const {
    return std::ranges::all_of(m_childRequests,
                               [](const auto& child) { return !child || child->isComplete(); });
  }

  // F(ServiceRequestQueue&, IServiceRequest&), once for each child; to be added before them.
  template <class F>
  void OnChildRequestComplete(const Object& owner, F handler) {
    m_onChildRequestComplete.add(owner, std::move(handler));
  }

 private:
  std::vector<Weak<IServiceRequest>> m_childRequests;  // their services hold them
  Event<ServiceRequestQueue&, IServiceRequest&> m_onChildRequestComplete;
};

}  // namespace mirrowen

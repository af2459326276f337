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
    m_childRequests.push_back(request);
    if (!request) return;
    request->OnGenericComplete(*this, [this](IServiceRequest& child) {
      const Ref<ServiceRequestQueue> self(this);
      child.RemoveHandlers(*this);
      m_onChildRequestComplete.raise(*this, child);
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
  std::vector<Ref<IServiceRequest>> m_childRequests;
  Event<ServiceRequestQueue&, IServiceRequest&> m_onChildRequestComplete;
};

}  // namespace mirrowen

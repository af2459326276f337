/*
 * Moves a request to its end: stores the outcome, tells the handlers unless the caller has
 * cancelled, then calls handleEnd().
 */
#include "services/ServiceRequest.h"

#include "services/AbstractProvider.h"

namespace mirrowen {

void IServiceRequest::Cancel() {
  // Once complete, a request can't become cancelled, so handlers attached later are still called.
  if (!isComplete()) m_isCancelled = true;
}

void IServiceRequest::RemoveHandlers(const Object& owner) {
  for (Handlers* handlers : {&m_onSuccess, &m_onError, &m_onComplete, &m_onGenericComplete}) {
    handlers->remove(owner);
  }
}

void IServiceRequest::setProvider(AbstractProvider& provider) { m_provider = &provider; }

void IServiceRequest::RaiseError(ServiceError error) {
  m_serviceError = std::move(error);
  RaiseError();
}

void IServiceRequest::raise(ServiceRequestState state, const Handlers& handlers) {
  // A handler may drop the last reference to the request; this one keeps it alive until
  // handleEnd() has returned.
  const Ref<IServiceRequest> self(this);
  m_requestState = state;
  if (!m_isCancelled) {
    handlers.raise(*this);
    m_onComplete.raise(*this);
    m_onGenericComplete.raise(*this);
  }
  handleEnd();
}

}  // namespace mirrowen

/*
 * Runs queued requests through a single slot, m_currentRequest. AddRequest puts a request into
 * m_pending, startNext moves the best one that is due into the slot and calls its service, and the
 * request's onTried event leads to handleCompletion, which frees the slot, may queue the request
 * again and calls startNext once more. No timer is set, so a wait that has run out is noticed only
 * at the next of these calls. Start must come before anything runs.
 */
#include "services/backend/SequentialRequestService.h"

#include <algorithm>
#include <tuple>

#include "engine/TypeName.h"
#include "foundation/Log.h"

namespace mirrowen {

SequentialRequestService::SequentialRequestService(const Clock& clock, std::function<bool()> isLoggedIn)
    : m_clock(clock), m_isLoggedIn(std::move(isLoggedIn)) {}

Ref<SequentialServiceRequest> SequentialRequestService::AddRequestForService(ISequentialService& service,
                                                                             std::string data) {
  auto request = make<SequentialServiceRequest>(service, std::move(data));
  AddRequest(request, true);
  return request;
}

void SequentialRequestService::AddRequest(const Ref<SequentialServiceRequest>& request,
                                          bool isRemoveSimilarRequests) {
  std::vector<Ref<SequentialServiceRequest>> replaced;
  if (isRemoveSimilarRequests) {
    // Services are compared by address. With A1, B1 and A2 waiting and A3 added for the service of
    // A1 and A2, B1 stays, A3 goes behind it, and A1 and A2 are cancelled.
    const auto similar = std::stable_partition(m_pending.begin(), m_pending.end(), [&](const auto& other) {
      return &other->service != &request->service;
    });
    replaced.assign(similar, m_pending.end());
    m_pending.erase(similar, m_pending.end());
    // Tried again, it would come after this one.
    if (m_currentRequest && &m_currentRequest->service == &request->service)
      m_currentRequest->isForceNoRetries = true;
  }
  m_pending.push_back(request);
  // Raised only once the list is complete, since a handler may add requests of its own.
  for (const auto& other : replaced) other->RaiseError(FrameworkError::Cancelled);
  startNext();
}

void SequentialRequestService::Start() {
  m_isActive = true;
  startNext();
}

// A service may end its request within the call: the loop goes on then.
void SequentialRequestService::startNext() {
  if (std::exchange(m_isStarting, true)) return;
  // takeNext stands last because it removes from the list what it returns.
  while (m_isActive && !m_currentRequest && m_isLoggedIn() && (m_currentRequest = takeNext())) {
    const Ref<SequentialServiceRequest> request = m_currentRequest;
    request->setStarted();
    // Set before the service is called, so that a request that ends within Start is noticed too.
    request->onTried.add(*this, [this] { handleCompletion(); });
    ISequentialService& service = request->service;
    Log::Message("SequentialRequestService::Start:Starting new request " + typeName(typeid(service)));
    try {
      service.Start(*request);
    } catch (...) {
      reportError();
      request->RaiseError(FrameworkError::Unknown);
    }
  }
  m_isStarting = false;
}

Ref<SequentialServiceRequest> SequentialRequestService::takeNext() {
  std::ranges::stable_sort(m_pending, [](const auto& a, const auto& b) {
    return std::tie(a->priority, a->lastAttempt) > std::tie(b->priority, b->lastAttempt);
  });
  const auto next = std::ranges::find_if(m_pending, [this](const auto& request) {
    return !request->lastAttempt || m_clock.steadyNow() - *request->lastAttempt > request->retryTime;
  });
  if (next == m_pending.end()) return nullptr;
  Ref<SequentialServiceRequest> request = std::move(*next);
  m_pending.erase(next);
  return request;
}

void SequentialRequestService::handleCompletion() {
  const Ref<SequentialServiceRequest> request = std::exchange(m_currentRequest, nullptr);
  request->onTried.remove(*this);
  if (request->isError()) {
    request->lastAttempt = m_clock.steadyNow();
    ++request->numberOfAttempts;
    // Doubled before the wait begins: a retryTime of 2 seconds makes the first wait 4.
    request->retryTime = request->retryTime + request->retryTime;
    // A negative maxAttempts sets no limit. With 3, the first two failures queue the request again
    // and the third does not.
    const bool mayRetry = request->maxAttempts < 0 || request->numberOfAttempts < request->maxAttempts;
    if (mayRetry && !request->isForceNoRetries) m_pending.push_back(request);
  }
  startNext();
}

}  // namespace mirrowen

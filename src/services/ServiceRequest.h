#pragma once

#include "engine/Async.h"
#include "engine/Event.h"
#include "foundation/Engine.h"
#include "services/ServiceError.h"

namespace mirrowen {

class AbstractProvider;

enum class ServiceRequestState : int32_t { NotStarted = 0, Started = 1, Success = 2, Error = 3 };

// What every service answers with at once, and completes when the answer is there. Callers attach handlers,
// each with its owner:
//
//   service->RefreshServerTime()->OnSuccess(*this, [this](auto& request) { show(*request.GetResponseData());
//   });
//
// They hear in this order: success or error, completion, whoever waits for answerOf(). One that is attached
// later is called at once, if it still applies. A request whose caller has cancelled it calls nobody.
class IServiceRequest : public Object {
 public:
  ServiceRequestState state() const { return m_requestState; }
  bool isComplete() const { return isSuccess() || isError(); }
  bool isSuccess() const { return m_requestState == ServiceRequestState::Success; }
  bool isError() const { return m_requestState == ServiceRequestState::Error; }
  bool isCancelled() const { return m_isCancelled; }
  const ServiceError& error() const { return m_serviceError; }
  // Whose service answers; null for a request that no provider made.
  AbstractProvider* provider() const { return m_provider.get(); }

  void Cancel();
  // For those who know nothing of the response.
  template <class F>
  void OnGenericComplete(const Object& owner, F handler) {
    add(m_onGenericComplete, owner, std::move(handler), isComplete());
  }
  void RemoveHandlers(const Object& owner);

  // For the service.
  void RaiseSuccess() { raise(ServiceRequestState::Success, m_onSuccess); }
  void RaiseError() { raise(ServiceRequestState::Error, m_onError); }
  void RaiseError(ServiceError error);
  void RaiseError(FrameworkError error) { RaiseError(ServiceError{error, {}, 0, {}}); }
  void setProvider(AbstractProvider& provider);
  // What the service wants to find again when the answer comes.
  Ref<Object> requestData;

 protected:
  using Handlers = Event<IServiceRequest&>;

  template <class F>
  void add(Handlers& handlers, const Object& owner, F handler, bool applies) {
    if (applies && !m_isCancelled) {
      const Ref<IServiceRequest> self(this);
      handler(*this);
    } else {
      handlers.add(owner, std::move(handler));
    }
  }
  void raise(ServiceRequestState state, const Handlers& handlers);
  // Of each end, also when nobody else hears of it.
  virtual void handleEnd() {}

  ServiceRequestState m_requestState = ServiceRequestState::NotStarted;
  bool m_isCancelled = false;
  Handlers m_onSuccess, m_onError, m_onComplete, m_onGenericComplete;

 private:
  Weak<AbstractProvider> m_provider;
  ServiceError m_serviceError;
};

template <class T>
class ServiceRequest : public IServiceRequest {
 public:
  const T& GetResponseData() const { return m_responseData; }
  void SetResponseData(T data) { m_responseData = std::move(data); }
  void RaiseSuccess() { IServiceRequest::RaiseSuccess(); }
  void RaiseSuccess(T data) {
    SetResponseData(std::move(data));
    RaiseSuccess();
  }

  // A handler takes the request: F(ServiceRequest<T>&).
  template <class F>
  ServiceRequest& OnSuccess(const Object& owner, F handler) {
    add(m_onSuccess, owner, typed(std::move(handler)), isSuccess());
    return *this;
  }
  template <class F>
  ServiceRequest& OnError(const Object& owner, F handler) {
    add(m_onError, owner, typed(std::move(handler)), isError());
    return *this;
  }
  template <class F>
  ServiceRequest& OnComplete(const Object& owner, F handler) {
    add(m_onComplete, owner, typed(std::move(handler)), isComplete());
    return *this;
  }

 private:
  template <class F>
  static auto typed(F handler) {
    return [handler = std::move(handler)](IServiceRequest& request) mutable {
      handler(static_cast<ServiceRequest&>(request));
    };
  }

  T m_responseData{};
};

template <class T>
using Request = Ref<ServiceRequest<T>>;

// How a flow waits for a service: it goes on with the request once that is complete.
//
//   const Request<User> login = co_await answerOf(service->Login(parameters));
//   if (login->isError()) …
//
// Who waits does not hold the request: where a service ends without an answer, nobody goes on.
template <class R>
Async<Ref<R>> answerOf(Ref<R> request) {
  struct Answer : Object {
    ~Answer() override { source.drop(); }
    AsyncSource<Ref<R>> source;
  };
  const auto answer = make<Answer>();
  Async<Ref<R>> result = answer->source.async();
  request->OnGenericComplete(*answer, [answer](IServiceRequest& complete) {
    std::exchange(answer->source, {}).finish(Ref<R>(static_cast<R*>(&complete)));
  });
  request.reset();
  return result;
}

// For what is done at once.
template <class T>
Request<T> succeededRequest(T response) {
  const Request<T> request = make<ServiceRequest<T>>();
  request->RaiseSuccess(std::move(response));
  return request;
}

// For what fails before it has begun.
template <class T>
Request<T> failedRequest(FrameworkError error) {
  const Request<T> request = make<ServiceRequest<T>>();
  request->RaiseError(error);
  return request;
}

}  // namespace mirrowen

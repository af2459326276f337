#pragma once

#include "engine/Async.h"
#include "services/ServiceRequest.h"

namespace mirrowen {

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

}  // namespace mirrowen

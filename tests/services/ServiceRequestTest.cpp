/*
 * Checks who is told when a request completes, in which order, and who is not. A listener writes a
 * letter for each call it gets, so a whole sequence is compared as one short text. The same is
 * done for the requests that combine others: an aggregate, a queue with children, and the save of
 * several files. Some tests let go of a request or listener early, to show who keeps whom alive.
 */
#include <gtest/gtest.h>

#include "services/ServiceRequest.h"
#include "services/ServiceRequestAggregate.h"
#include "services/ServiceRequestQueue.h"
#include "services/StorageServiceSaveResponse.h"

namespace mirrowen {
namespace {

// Writes "s" and the data for a success, "e" and the error for a failure, "c" and "g" for the two
// kinds of completion, and "w" when a waiting coroutine goes on.
struct Listener : Object {
  std::string heard;

  void attachTo(ServiceRequest<int>& request) {
    request
        .OnSuccess(*this,
                   [this](ServiceRequest<int>& r) { heard += "s" + std::to_string(r.GetResponseData()); })
        .OnError(*this, [this](auto& r) { heard += "e" + r.error().ToString(); })
        .OnComplete(*this, [this](auto&) { heard += "c"; })
        .OnGenericComplete(*this, [this](IServiceRequest&) { heard += "g"; });
  }
  Async<> waitFor(Request<int> request) {
    co_await answerOf(std::move(request));
    heard += "w";
  }
};

TEST(ServiceRequestTest, HandlersHearInOrderAndLateOnesAtOnce) {
  const Request<int> request = make<ServiceRequest<int>>();
  const Ref<Listener> early = make<Listener>(), late = make<Listener>();
  early->attachTo(*request);
  (void)early->waitFor(request);
  request->RaiseSuccess(5);
  // The order is the same whether it succeeds or fails: the result first, then "c" and "g", and
  // the coroutine last, as it began to wait after the handlers were added.
  EXPECT_EQ(early->heard, "s5cgw");
  late->attachTo(*request);
  EXPECT_EQ(late->heard, "s5cg");

  const Request<int> failed = failedRequest<int>(FrameworkError::Busy);
  const Ref<Listener> listener = make<Listener>();
  listener->attachTo(*failed);
  (void)listener->waitFor(failed);
  EXPECT_EQ(listener->heard, "eBusycgw");
}

TEST(ServiceRequestTest, NobodyHearsOfACancelledRequestOrForSomebodyGone) {
  const Request<int> cancelled = make<ServiceRequest<int>>(), request = make<ServiceRequest<int>>();
  const Ref<Listener> listener = make<Listener>();
  listener->attachTo(*cancelled);
  cancelled->Cancel();
  cancelled->RaiseSuccess(1);
  // Cancelling silences the handlers, but the request still takes its result.
  EXPECT_TRUE(cancelled->isSuccess());
  EXPECT_EQ(listener->heard, "");

  // The listener is gone at the end of this line. Its handlers hold a plain this, so the request
  // must not call them afterwards.
  make<Listener>()->attachTo(*request);
  request->RaiseSuccess(1);
  request->Cancel();
  EXPECT_FALSE(request->isCancelled());
}

// Such as one whose game is left: whoever waits for it is let go.
TEST(ServiceRequestTest, NobodyGoesOnWithoutAnAnswer) {
  const Ref<Listener> listener = make<Listener>();
  Request<int> atWork = make<ServiceRequest<int>>();
  (void)listener->waitFor(atWork);
  // This was the last hold on the request. The coroutine is destroyed instead of resumed and lets
  // go of the listener, which leaves the test as its one owner.
  atWork.reset();
  EXPECT_EQ(listener->heard, "");
  EXPECT_EQ(listener->owners(), 1u);
}

TEST(ServiceRequestTest, AnAggregateTellsOnceThatAllAreComplete) {
  const Request<int> first = make<ServiceRequest<int>>(), second = make<ServiceRequest<int>>();
  const Ref<Listener> listener = make<Listener>();
  {
    const auto both = make<ServiceRequestAggregate<int>>();
    // Nothing has been added yet, so all are complete and "0" is heard at once.
    both->OnAllComplete(*listener, [&](auto&) { listener->heard += "0"; });
    both->Add(first);
    both->Add(second);
    both->OnAllComplete(*listener, [&](auto&) { listener->heard += "1"; });
    both->OnAllComplete(*listener, [&](auto&) { listener->heard += "2"; });
  }
  // The aggregate's own variable is gone, but it still has to tell when the last request
  // completes. An error counts as complete too.
  second->RaiseSuccess(1);
  EXPECT_EQ(listener->heard, "0");
  first->RaiseError(FrameworkError::Unknown);
  EXPECT_EQ(listener->heard, "012");
}

TEST(ServiceRequestTest, AQueueTellsOfEachChildOnceAndEndsWhenItsOwnerSaysSo) {
  auto queue = make<ServiceRequestQueue<int>>();
  const Ref<Listener> listener = make<Listener>();
  queue->OnChildRequestComplete(*listener, [&](auto& all, const IServiceRequest& child) {
    listener->heard += child.isError() ? "e" : "s";
    if (all.AllChildRequestsComplete()) all.RaiseSuccess(2);
  });
  (void)listener->waitFor(queue);
  const Request<int> first = make<ServiceRequest<int>>();
  const Request<std::string> second = make<ServiceRequest<std::string>>();
  queue->AddChildRequest(first);
  queue->AddChildRequest(second);
  queue->AddChildRequest(nullptr);
  // The open children must keep the queue alive from here on.
  queue.reset();
  first->RaiseError(FrameworkError::Busy);
  // A child counts once: its second answer adds no letter. The queue ends only when the handler
  // sees that all children are complete, which gives "esw".
  first->RaiseSuccess(1);  // it was tried again
  second->RaiseSuccess("");
  EXPECT_EQ(listener->heard, "esw");
}

TEST(ServiceRequestTest, ASaveTellsHowMuchRoomItsFailedFilesNeed) {
  const auto good = make<ServiceRequest<StorageServiceFileSaveResponse>>();
  const auto bad = make<ServiceRequest<StorageServiceFileSaveResponse>>();
  const Ref<Listener> listener = make<Listener>();
  const auto response = make<StorageServiceSaveResponse>();
  response->AddFileRequest(good);
  response->AddFileRequest(bad);
  response->OnComplete(*listener, [&](auto&) { listener->heard += "c"; });
  good->RaiseSuccess({"Player", 10, {}});
  EXPECT_EQ(listener->heard, "");
  // The size has to be set before the error, which carries none. Only the failed file counts: 3 <<
  // 20 is 3145728 bytes, without the 10 of the good one.
  bad->SetResponseData({"Gameplay", 3 << 20, {}});
  bad->RaiseError(FrameworkError::LocalSerialization_FileWriteFailed);
  EXPECT_EQ(listener->heard, "c");
  EXPECT_FALSE(response->AllRequestsSuccess());
  EXPECT_EQ(response->GetFailedByteSize(), 3 << 20);
}

}  // namespace
}  // namespace mirrowen

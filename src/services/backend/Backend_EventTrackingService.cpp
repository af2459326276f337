/*
 * Keeps analytics events in a database on disk and sends them to the backend in batches.
 * SubmitEvent stores an event, and its request ends when the event is on disk, not when it is
 * sent. Update has to be called regularly; it paces the batches and starts sendBatch, which reads
 * entries, sends them and deletes them once they are accepted or can't succeed. Other failures
 * leave them for a later batch. Work on the queue runs on the worker, and m_count keeps the last
 * known number of rows so that Update need not ask the disk.
 */
#include "services/backend/Backend_EventTrackingService.h"

#include "foundation/Log.h"
#include "services/AnalyticsEvents.h"
#include "services/backend/ProviderBackend.h"
#include "services/backend/TrackingEventQueue.h"

namespace mirrowen {

static constexpr int32_t maxEventsPerBatch = 10;
static constexpr int32_t maxConsecutiveRepeatWrites = 5;

static std::string tagged(const std::string& text) { return "[Backend_EventTrackingService] => " + text; }

Backend_EventTrackingService::Backend_EventTrackingService(ProviderBackend& provider)
    : Backend_Service(provider),
      m_eventQueue(std::make_shared<TrackingEventQueue>(provider.serviceManager().dataFolder() / "Services" /
                                                        "BackendAnalytics" / "analytics.db")) {}

Backend_EventTrackingService::~Backend_EventTrackingService() = default;

template <class F>
auto Backend_EventTrackingService::inQueue(F work) {
  // The job holds its own share of the queue, which therefore outlives this service if work is
  // still under way.
  return m_provider.serviceManager().worker().run(
      [queue = m_eventQueue, work = std::move(work)]() mutable { return work(*queue); });
}

// What `work` returns becomes m_count, so it has to be the number of rows after the change.
Async<> Backend_EventTrackingService::change(std::function<int64_t(TrackingEventQueue&)> work) {
  m_count = co_await inQueue(std::move(work));
}

// Counts what an earlier run has left. Without this, Update might not send those events before a
// new one is stored.
void Backend_EventTrackingService::OnRegistered() {
  (void)change([](TrackingEventQueue& queue) { return queue.QueryRowCount(); });
}

// ---- Taking events

Request<bool> Backend_EventTrackingService::SubmitEvent(const AnalyticsEventData& event) {
  const Request<bool> request = CreateServiceRequest<bool>();
  if (event.context == AnalyticsContext::Nothing) {
    // Such an event is dropped, yet reported as a success.
    request->RaiseSuccess(true);
    return request;
  }
  TrackingEventQueueEntry entry;
  entry.EventName = event.eventName;
  entry.EventNamespace = "custom.moravel.events";
  entry.JsonBody = event.parameters.write(Json::Style::Ascii);
  entry.CreationTime = event.timeStamp;
  // Ties the event to whoever is signed in now, even if another player is by the time it is sent.
  // Without a user the fields stay empty and sendBatch fills in the one signed in then.
  if (const BackendUser* user = m_provider.loggedInUser()) {
    entry.EntityId = user->titlePlayerAccountId;
    entry.EntityType = user->entityType;
  }
  // Marked as sent once it is stored. If storing fails, the mark is missing and the next run of
  // the app tries again.
  if (event.as<FirstInstallEvent>()) {
    request->OnSuccess(*this, [this](auto&) {
      m_provider.storage().Set(StorageKeys::FirstTimeInstallEventSent, true);
      m_provider.storage().Save();
    });
  }
  (void)insert(std::move(entry), request);
  return request;
}

Async<> Backend_EventTrackingService::insert(TrackingEventQueueEntry entry, Request<bool> request) {
  const auto inserting =
      inQueue([entry = std::move(entry)](TrackingEventQueue& queue) { return queue.Insert(entry); });
  bool isStored = false;
  try {
    m_count = co_await inserting;
    isStored = true;
  } catch (const std::exception& e) {
    Log::Exception(tagged("The event can't be kept."), e);
  }
  // The request ends outside the try block, so an exception from a listener is not mistaken for a
  // failure to store.
  if (isStored) {
    request->RaiseSuccess(true);
  } else {
    request->RaiseError(FrameworkError::Analytics_UnableToSendEvent);
  }
}

// Once for each installation. It comes back to SubmitEvent with all that events tell.
void Backend_EventTrackingService::submitFirstInstall() {
  // Without analytics the check is not used up, and a later Update makes it.
  if (m_hasCheckedFirstInstall || !Injection::Get<IAnalytics>()) return;
  m_hasCheckedFirstInstall = true;
  if (!m_provider.storage().GetBool(StorageKeys::FirstTimeInstallEventSent)) track(FirstInstallEvent{});
}

// ---- Sending them

void Backend_EventTrackingService::Update() {
  // Before the first batch the wait counts as endless, so the first Update may send at once.
  const TimeSpan sinceLastBatch = m_timeLastBatchSent ? now() - *m_timeLastBatchSent : TimeSpan::max();
  if (sinceLastBatch < TimeSpan::fromSeconds(2) || now() < m_throttleUntil) return;
  // An answer that takes longer is not waited for.
  if (m_waitingForResponse && sinceLastBatch < TimeSpan::fromSeconds(10)) return;
  submitFirstInstall();
  // Set even if nothing goes out, which also holds the report of a missing sign-in to once in two
  // seconds.
  m_timeLastBatchSent = now();
  if (!client().isLoggedIn()) {
    m_provider.ConnectionIssueDetected(FrameworkError::Authentication_NotLoggedIn);
  } else if (m_count > 0) {
    (void)sendBatch();
  }
}

Async<> Backend_EventTrackingService::sendBatch() {
  // Covers the reading from disk as well, so a slow read doesn't let Update start a second batch
  // right behind it.
  m_waitingForResponse = true;
  const auto reading = inQueue([](TrackingEventQueue& queue) { return queue.Get(maxEventsPerBatch); });
  Entries batch;
  bool isReadable = true;
  try {
    batch = co_await reading;
  } catch (const std::exception& e) {
    Log::Exception(tagged("The events can't be read and are dropped."), e);
    // Only noted here, because C++ allows no co_await inside a catch block.
    isReadable = false;
  }
  if (!isReadable) co_await change([](TrackingEventQueue& queue) { return queue.Truncate(); });
  // Also the way out after a failed read, and when the rows behind m_count are gone by now.
  if (batch.empty()) {
    m_waitingForResponse = false;
    co_return;
  }

  const BackendUser& user = *m_provider.loggedInUser();
  Json events = Json::list();
  for (const TrackingEventQueueEntry& entry : batch) {
    Json event = Json::object();
    event.set("EntityId", entry.EntityId.empty() ? user.titlePlayerAccountId : entry.EntityId);
    event.set("EntityType", entry.EntityType.empty() ? user.entityType : entry.EntityType);
    event.set("Namespace", entry.EventNamespace);
    event.set("Name", entry.EventName);
    event.set("OriginalId", std::to_string(entry.LocalEventId));
    event.set("Payload", entry.JsonBody);
    events.add(std::move(event));
  }
  Json call = Json::object();
  call.set("Events", std::move(events));
  const BackendResult result = co_await client().Call("WriteEvents", std::move(call));
  m_waitingForResponse = false;
  if (result.error) {
    co_await handleError(std::move(batch), *result.error);
    co_return;
  }
  // Just logged: the whole batch still counts as delivered and is deleted, or it would be sent
  // again.
  if (result.data.elements().size() != batch.size()) {
    Log::Error(tagged("Count mismatch deleting events.  Request: " + std::to_string(batch.size()) +
                      ".  Response: " + std::to_string(result.data.elements().size())));
  }
  m_isReached = true;
  noteRepeatedBatch(batch);
  m_provider.OnSuccessfulResponse(result);
  co_await remove(std::move(batch));
}

Async<> Backend_EventTrackingService::remove(Entries batch) {
  std::vector<int32_t> ids;
  for (const TrackingEventQueueEntry& entry : batch) ids.push_back(entry.LocalEventId);
  return change([ids = std::move(ids)](TrackingEventQueue& queue) { return queue.Delete(ids); });
}

// A queue that keeps what it is told to delete would send it for ever.
void Backend_EventTrackingService::noteRepeatedBatch(const Entries& batch) {
  std::vector<int32_t> ids;
  for (const TrackingEventQueueEntry& entry : batch) ids.push_back(entry.LocalEventId);
  // The first delivery of a batch gives 0, the second 1 and the sixth 5, which reaches the limit.
  // A different batch starts again at 0.
  m_repeatWrites = ids == m_lastSuccessfulWrites ? m_repeatWrites + 1 : 0;
  m_lastSuccessfulWrites = std::move(ids);
  // The flag is touched only when the limit is reached, so the error and the new queue come once
  // in the life of this service.
  if (m_repeatWrites < maxConsecutiveRepeatWrites || std::exchange(m_hasSentConsecutiveWriteError, true))
    return;
  Log::Error(tagged("Tried to send the same batch " + std::to_string(maxConsecutiveRepeatWrites) +
                    " times in a row."));
  if (!m_enableRepeatDbClean) return;
  Log::Error(tagged("Recreating event queue now"));
  (void)change([](TrackingEventQueue& queue) { return queue.Recreate(); });
}

Async<> Backend_EventTrackingService::handleError(Entries batch, BackendError error) {
  // Without a connection each try ends like this.
  const bool wasReached = std::exchange(m_isReached, error.code != BackendError::ConnectionError);
  // Logs the moment the connection is lost, and errors that the backend itself has given, but not
  // the repeated failures while offline.
  if (wasReached || m_isReached) Log::MessageRelease(tagged("Batch event write error: " + error.message));
  const ServiceError translated = HandleBackendError(error);
  if (ProviderBackend::IsThrottlingErrorCode(translated)) {
    // The batch stays in the queue and Update sends nothing for 15 seconds.
    m_throttleUntil = now() + TimeSpan::fromSeconds(15);
    if (error.code == BackendError::OverLimit &&
        error.message.find("Event payload size") != std::string::npos) {
      Log::MessageRelease(tagged(
          "BatchEventWriteError(): Unrecoverable error.  Event is over size limit.  Deleting events as "
          "they will never succeed"));
      // Waiting does not help here. The whole batch goes, up to ten events, even if a single one
      // was too large.
      co_await remove(std::move(batch));
    }
  } else if (ProviderBackend::IsErrorRequiringReauthentication(translated)) {
    Log::MessageRelease(
        tagged("BatchEventWriteError(): Authentication error.  Attempting to silently login again."));
    // The events stay queued and can go out after the next sign-in.
    m_provider.ConnectionIssueDetected(FrameworkError::Authentication_NotLoggedIn);
  } else if (error.code == BackendError::ServiceUnavailable) {
    // They go with a later batch.
  } else if (ProviderBackend::IsNeverRetryRequestErrorCode(translated) || error.httpStatus == "BadRequest") {
    Log::MessageRelease(
        tagged("BatchEventWriteError(): Unrecoverable error.  Deleting events as they will never succeed"));
    // If kept, the batch would be read and refused again.
    co_await remove(std::move(batch));
  } else if (error.code != BackendError::ConnectionError) {
    // Nothing is deleted for an unknown error, so the events are tried again with a later Update.
    Log::Error(tagged("Unknown error sending batched tracking events: " + error.message));
  }
}

}  // namespace mirrowen

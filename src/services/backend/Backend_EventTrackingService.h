#pragma once

#include <functional>
#include <memory>

#include "services/IEventTrackingService.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

class TrackingEventQueue;
struct TrackingEventQueueEntry;

// Takes the game's events into a queue on the device, and sends them to the backend from there, up to ten at
// a time and every two seconds at most. So none is lost to a bad connection or to the end of the game.
class Backend_EventTrackingService final : public Backend_Service, public IEventTrackingService {
 public:
  explicit Backend_EventTrackingService(ProviderBackend& provider);
  ~Backend_EventTrackingService() override;

  void OnRegistered() override;
  void Update() override;
  // Complete once the event is on the disk.
  Request<bool> SubmitEvent(const AnalyticsEventData& event) override;

  int64_t GetPendingEventCount() const { return m_count; }
  // What testers ask for. All events go there, whether it is set or not.
  bool forceAllEventsToEventStream = false;
  // Begin the queue anew when it can't get rid of what was sent.
  void SetDbCleanupFeature(bool isEnabled) { m_enableRepeatDbClean = isEnabled; }

 private:
  using Entries = std::vector<TrackingEventQueueEntry>;

  // What the queue does on the worker.
  template <class F>
  auto inQueue(F work);
  Async<> change(std::function<int64_t(TrackingEventQueue&)> work);
  Async<> insert(TrackingEventQueueEntry entry, Request<bool> request);
  void submitFirstInstall();
  Async<> sendBatch();
  Async<> remove(Entries batch);
  void noteRepeatedBatch(const Entries& batch);
  Async<> handleError(Entries batch, BackendError error);

  // Belongs to the worker.
  const std::shared_ptr<TrackingEventQueue> m_eventQueue;
  int64_t m_count = 0;
  bool m_hasCheckedFirstInstall = false;
  bool m_waitingForResponse = false;
  bool m_isReached = true;  // the backend, at the last try
  std::optional<TimeSpan> m_timeLastBatchSent;
  TimeSpan m_throttleUntil = TimeSpan::min();

  std::vector<int32_t> m_lastSuccessfulWrites;
  int32_t m_repeatWrites = 0;
  bool m_hasSentConsecutiveWriteError = false;
  bool m_enableRepeatDbClean = false;
};

}  // namespace mirrowen

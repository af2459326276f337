#pragma once

#include <optional>
#include <string>

#include "engine/Time.h"
#include "services/ServiceRequest.h"

namespace mirrowen {

class SequentialServiceRequest;

// A service whose requests wait in the sequential queue and are handed to it one at a time.
class ISequentialService {
 public:
  // Does the work, and ends by raising success or an error on the request.
  virtual void Start(SequentialServiceRequest& request) = 0;

 protected:
  ~ISequentialService() = default;
};

// Work for the backend that must not overlap with other such work, and is tried again when it fails. Handlers
// hear of every try.
class SequentialServiceRequest final : public IServiceRequest {
 public:
  explicit SequentialServiceRequest(ISequentialService& service, std::string data = {})
      : service(service), data(std::move(data)) {}

  ISequentialService& service;
  // What the caller asks for, such as a language.
  const std::string data;

  // From here on no caller hears of it, whatever comes of it. The queue goes on with it as before.
  void Mute() { m_isCancelled = true; }

  int32_t priority = 0;     // higher goes first
  int32_t maxAttempts = 3;  // -1 for as many as it takes
  bool isForceNoRetries = false;

  // Kept by the queue.
  int32_t numberOfAttempts = 0;
  TimeSpan retryTime{5 * TimeSpan::TicksPerSecond};
  std::optional<TimeSpan> lastAttempt;
  void setStarted() { m_requestState = ServiceRequestState::Started; }
  Event<> onTried;

 private:
  void handleEnd() override { onTried.raise(); }
};

}  // namespace mirrowen

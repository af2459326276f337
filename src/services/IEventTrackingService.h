#pragma once

#include "services/ServiceRequest.h"

namespace mirrowen {

class AnalyticsEventData;

// Takes what the game tells about how it is played.
class IEventTrackingService {
 public:
  // Complete as soon as the event is taken, long before it is sent. The event can be used again then.
  virtual Request<bool> SubmitEvent(const AnalyticsEventData& event) = 0;

 protected:
  ~IEventTrackingService() = default;
};

}  // namespace mirrowen

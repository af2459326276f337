#pragma once

#include <functional>
#include <vector>

#include "engine/Clock.h"
#include "services/SequentialServiceRequest.h"

namespace mirrowen {

// Hands requests to their services one at a time. One that fails is tried again, after a wait that doubles
// each time; it is looked at when another is added or has ended. Nothing runs before a player is signed in.
class SequentialRequestService final : public Object {
 public:
  SequentialRequestService(const Clock& clock, std::function<bool()> isLoggedIn);

  // Takes the place of one that waits for the same service; that one ends as cancelled. One that runs is not
  // tried again.
  Ref<SequentialServiceRequest> AddRequestForService(ISequentialService& service, std::string data = {});
  void AddRequest(const Ref<SequentialServiceRequest>& request, bool isRemoveSimilarRequests);

  void Start();
  // What runs now still ends.
  void Stop() { m_isActive = false; }
  void Reset() { m_pending.clear(); }

 private:
  void startNext();
  Ref<SequentialServiceRequest> takeNext();
  void handleCompletion();

  const Clock& m_clock;
  const std::function<bool()> m_isLoggedIn;
  bool m_isActive = false;
  bool m_isStarting = false;
  Ref<SequentialServiceRequest> m_currentRequest;
  std::vector<Ref<SequentialServiceRequest>> m_pending;
};

}  // namespace mirrowen

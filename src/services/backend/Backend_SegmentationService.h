#pragma once

#include "services/ISegmentationService.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

// Sends the player's traits as statistics, from which the backend tells the segments.
class Backend_SegmentationService final : public Backend_Service, public ISegmentationService {
 public:
  using Backend_Service::Backend_Service;

  void OnIdentityChanged() override;
  Request<std::vector<SegmentData>> RefreshSegments() override;
  const std::optional<std::vector<SegmentData>>& GetSegments() const override { return m_segments; }
  Request<bool> UpdateTraits(const PlayerTraits& traits) override;

 private:
  Async<> refresh(Request<std::vector<SegmentData>> request);
  Async<> send(std::vector<std::pair<std::string, int32_t>> statistics, Request<bool> request);

  std::string m_playerId;  // whose segments these are
  std::optional<std::vector<SegmentData>> m_segments;
  bool m_isUpdatingStats = false;
};

}  // namespace mirrowen

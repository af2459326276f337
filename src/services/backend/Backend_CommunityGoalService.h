#pragma once

#include <vector>

#include "services/ICommunityGoalService.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

// Goals that all players reach together. What one gives goes to the backend as a score; what all have given
// comes back with the title data.
class Backend_CommunityGoalService final : public Backend_Service, public ICommunityGoalService {
 public:
  using Backend_Service::Backend_Service;

  // After a sign-in.
  void Login() { (void)UpdateRecordsIfRequired(); }
  Request<Ref<ICommunityGoalProgress>> GetCommunityGoalProgress(const std::string& eventId,
                                                                int32_t iteration) override;
  Request<Ref<ICommunityGoalProgress>> SendScore(const std::string& eventId,
                                                 int32_t iteration,
                                                 int32_t score) override;
  bool IsScoreFinal(const std::string& eventId, int32_t iteration) const override;

 private:
  Async<> UpdateRecordsIfRequired();
  void updateCache();
  Async<> answer(Ref<ICommunityGoalProgress> progress, Request<Ref<ICommunityGoalProgress>> request);
  ICommunityGoalProgress* TryGetCachedProgress(const std::string& eventId, int32_t iteration) const;
  Ref<ICommunityGoalProgress> findOrAdd(const std::string& eventId, int32_t iteration);

  std::vector<Ref<ICommunityGoalProgress>> m_cachedProgress;
  std::optional<TimeSpan> m_lastCacheUpdateTime;
  Ref<IServiceRequest> m_titleDataRequest;
};

}  // namespace mirrowen

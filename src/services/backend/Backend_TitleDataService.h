#pragma once

#include "services/ITitleDataService.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

class Backend_TitleDataWrapper;

// Receives the title data with each sign-in, and whenever it is asked to, and keeps a copy for the next
// start.
class Backend_TitleDataService final : public Backend_Service,
                                       public ITitleDataService,
                                       public ISequentialService {
 public:
  explicit Backend_TitleDataService(ProviderBackend& provider);
  ~Backend_TitleDataService() override;

  void OnRegistered() override;
  void Update() override;
  ITitleDataProvider& dataProvider() override;
  // The same, for whoever shares it with the rest of the game.
  const Ref<Backend_TitleDataWrapper>& wrapper() const { return m_wrapper; }
  std::optional<TimeSpan> refreshedTime() const override { return m_refreshedTime; }
  Ref<SequentialServiceRequest> FetchTitleData() override;
  void Start(SequentialServiceRequest& request) override;
  void LoadFromLogin(const Json& loginData);

 private:
  Async<> fetch(Ref<SequentialServiceRequest> request);
  void load(const Json& titleData, const Json& playerData);
  void keepCopy();

  const Ref<Backend_TitleDataWrapper> m_wrapper;
  std::optional<TimeSpan> m_refreshedTime;
  // Nobody who waits for the game has to wait until the copy is written, too.
  std::optional<TimeSpan> m_copyIsDue;
};

}  // namespace mirrowen

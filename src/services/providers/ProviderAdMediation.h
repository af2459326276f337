#pragma once

#include "services/AbstractProvider.h"
#include "services/providers/AdLibrary.h"

namespace mirrowen {

class AdMediationConsentManagementService;
class AdMediation_AdvertisingService;

// An outside service that places the ads which players watch for a reward, and asks them before, where the
// law wants it, whether ads may be chosen for them.
class ProviderAdMediation final : public AbstractProvider {
 public:
  explicit ProviderAdMediation(ServiceManager& manager);
  ~ProviderAdMediation() override;
  void Initialize() override;
  void Update() override;
  void UpdateUserId(const std::string& playerId) override;

  void InitialiseSdkForAds();
  void InitialiseSdkForConsent();
  void InitialiseSdk();

  bool isSdkInitialised() const { return m_isSdkInitialised; }
  bool isSdkInitialisationInProgress() const { return m_isSdkInitialisationInProgress; }
  bool adInitRequested() const { return m_adInitRequested; }
  // Longer on slow devices.
  double adRetryDelay() const { return m_adRetryDelay; }
  AdLibrary& library() { return *m_library; }

 private:
  void OnSdkInitialized();

  const Ref<AdLibrary> m_library;
  const Ref<AdMediation_AdvertisingService> m_advertisingService;
  const Ref<AdMediationConsentManagementService> m_cmpService;
  bool m_isSdkInitialised = false;
  bool m_isSdkInitialisationInProgress = false;
  bool m_consentInitRequested = false;
  bool m_adInitRequested = false;
  double m_adRetryDelay = 0.5;
};

}  // namespace mirrowen

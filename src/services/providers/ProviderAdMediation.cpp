/*
 * Starts the ad library once for two askers, consent and ads, and then keeps a rewarded ad loaded
 * and shows it on request. Either asker sets its flag and has the library initialised;
 * OnSdkInitialized then answers the consent first and sets up the ads after it. From there the
 * library's callbacks record how loads and shows end, and Update, called regularly, starts the
 * next load once the delay has passed. A show is one request, held from ShowRewardedAd until the
 * ad is hidden or fails to display.
 */
#include "services/providers/ProviderAdMediation.h"

#include <cmath>
#include <thread>

#include "engine/Device.h"
#include "engine/Preferences.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "services/IAdvertisingService.h"
#include "services/IConsentManagementService.h"

namespace mirrowen {

// ---- Ads

class AdMediation_AdvertisingService final : public ServiceBase<ProviderAdMediation>,
                                             public IAdvertisingService {
 public:
  using ServiceBase::ServiceBase;

  void InitialiseSdk() override { m_provider.InitialiseSdkForAds(); }
  bool IsInitialized() const override { return m_provider.isSdkInitialised(); }
  void DisplayDebugger() override;
  void InitialiseRewardedAds() override;
  void LoadRewardedAd() override;
  std::string GetMostRecentLoadedAdNetwork() const override { return m_lastLoadedAd.networkName; }
  std::string GetMostRecentLoadedAdCreativeId() const override { return m_lastLoadedAd.creativeId; }
  bool IsRewardedAdReady() const override { return m_provider.library().IsRewardedAdReady(); }
  bool HasAdTrackingPermissionsSet() const override { return true; }
  Async<> RequestAdTrackingPermission() override { co_return; }
  Request<MoravelAdInfoAndEndState> ShowRewardedAd(const Ref<Object>& data) override;
  void Update() override;

 private:
  using AdInfo = AdLibrary::AdInfo;

  TimeSpan GetRetryDelay() const;
  // Without a connection the next tries fail, too.
  bool isWorthALine() const { return m_retryAttempt <= 1; }
  void endShow(const AdInfo& ad, RewardedAdEndState state);

  AdInfo m_lastLoadedAd;
  // Raised by Update when it tries again, not by the failure itself; a loaded ad or the end of a
  // show sets it back to 0.
  int32_t m_retryAttempt = 0;  // loads that failed in a row
  bool m_hasRegisteredCallbacks = false;
  // Stays true from the load until the show has ended, and keeps Update from loading another ad
  // meanwhile.
  bool m_hasSuccessfullyLoadedAd = false;
  bool m_isTryingToLoadAd = false;
  // The retry delay counts from here: the last load that ended, well or badly, or the last show
  // that ended.
  TimeSpan m_lastRequestCompletedTime;
  // Set exactly while an ad is being shown, and so also the mark that refuses a second show and
  // holds back new loads.
  Request<MoravelAdInfoAndEndState> m_activeShowAdRequest;
};

void AdMediation_AdvertisingService::InitialiseRewardedAds() {
  // Callbacks added twice would handle each ad twice. InitialiseSdkForAds gets here again whenever
  // it is called after the library is ready, so a repeat is expected and does nothing but log.
  if (std::exchange(m_hasRegisteredCallbacks, true)) {
    Log::MessageRelease("Trying to register ads callbacks a second time");
    return;
  }
  AdLibrary& library = m_provider.library();
  library.onLoaded.add(*this, [this](const AdInfo& ad) {
    Log::MessageRelease("Rewarded ad loaded: " + ad.networkName + ", " + ad.creativeId);
    m_lastLoadedAd = ad;
    m_retryAttempt = 0;
    m_hasSuccessfullyLoadedAd = true;
    m_isTryingToLoadAd = false;
    m_lastRequestCompletedTime = m_provider.serviceManager().clock().steadyNow();
  });
  // The attempt count isn't touched here, so the delay in the log line is the one Update will wait
  // for.
  library.onLoadFailed.add(*this, [this](int32_t code) {
    if (isWorthALine()) {
      Log::MessageRelease("No rewarded ad: " + std::to_string(code) + ". Trying again in " +
                          MoravelStringUtil::Digits(float(GetRetryDelay().totalSeconds())) + " s");
    }
    m_isTryingToLoadAd = false;
    m_lastRequestCompletedTime = m_provider.serviceManager().clock().steadyNow();
  });
  // Stores the result but doesn't finish the request: the ad is still on the screen, and endShow
  // raises the outcome when it goes away.
  library.onRewardReceived.add(*this, [this](const AdInfo& ad) {
    Log::MessageRelease("The rewarded ad brings its reward");
    if (!m_activeShowAdRequest) return;
    m_activeShowAdRequest->SetResponseData(
        {RewardedAdEndState::RewardGiven, ad.networkName, ad.creativeId, ad.revenue});
  });
  library.onHidden.add(*this, [this](const AdInfo& ad) { endShow(ad, RewardedAdEndState::Dismissed); });
  library.onDisplayFailed.add(*this,
                              [this](const AdInfo& ad) { endShow(ad, RewardedAdEndState::FailedToDisplay); });
  // Comes after the callbacks are added, since they are what clears m_isTryingToLoadAd; a result
  // that nobody heard would stop all later loads.
  LoadRewardedAd();
}

void AdMediation_AdvertisingService::DisplayDebugger() {
  const char* state = m_activeShowAdRequest ? "shown"
                      : IsRewardedAdReady() ? "ready"
                      : m_isTryingToLoadAd  ? "loading"
                                            : "missing";
  Log::MessageRelease(std::string("The ad is ") + state + ". Last network: " + m_lastLoadedAd.networkName +
                      ". Loads that failed in a row: " + std::to_string(m_retryAttempt));
}

void AdMediation_AdvertisingService::LoadRewardedAd() {
  // Set before the library is called, so that an answer given during the call isn't overwritten.
  m_isTryingToLoadAd = true;
  if (isWorthALine()) Log::MessageRelease("Loading a rewarded ad");
  m_provider.library().LoadRewardedAd();
}

// The base to the power of the attempts, plus the base. With a base of 2 that is 3 s at no
// attempts, 4 s at one and 6 s at two; the power stops growing at six attempts, which gives 66 s.
TimeSpan AdMediation_AdvertisingService::GetRetryDelay() const {
  const double base = m_provider.adRetryDelay();
  return TimeSpan::fromSeconds(std::pow(base, std::min(6, m_retryAttempt)) + base);
}

void AdMediation_AdvertisingService::Update() {
  if (!m_provider.isSdkInitialised() || !m_provider.adInitRequested()) return;
  // Nothing to do while an ad is waiting, on its way or on the screen.
  if (m_hasSuccessfullyLoadedAd || m_isTryingToLoadAd || m_activeShowAdRequest) return;
  if (m_provider.serviceManager().clock().steadyNow() <= m_lastRequestCompletedTime + GetRetryDelay()) return;
  // Raised after the delay was checked, so that the wait just ended was reckoned with the old
  // count and the next one uses the new.
  ++m_retryAttempt;
  LoadRewardedAd();
}

// Returns null when an ad is already showing, so the caller has to check before using the request.
// Otherwise the request ends in endShow.
Request<MoravelAdInfoAndEndState> AdMediation_AdvertisingService::ShowRewardedAd(const Ref<Object>& data) {
  if (m_activeShowAdRequest) {
    Log::Error("An ad was asked for while another one is showing");
    return nullptr;
  }
  const auto request = CreateServiceRequest<MoravelAdInfoAndEndState>();
  request->requestData = data;
  // Has to be in place before the library shows the ad, because the callbacks for the reward and
  // the end look for it.
  m_activeShowAdRequest = request;
  // Undone in endShow; the two calls have to stay paired.
  m_provider.serviceManager().setFocusTaken(true);
  Log::MessageRelease("Showing a rewarded ad: " + m_lastLoadedAd.networkName + ", " +
                      m_lastLoadedAd.creativeId);
  m_provider.library().ShowRewardedAd();
  return request;
}

// Ends a show, whichever way it went. A raised success doesn't mean a reward: an ad closed early
// succeeds, too, with Dismissed as its end state, and only a failure to display raises an error.
// Callers have to look at the end state.
void AdMediation_AdvertisingService::endShow(const AdInfo& ad, RewardedAdEndState state) {
  Log::MessageRelease(state == RewardedAdEndState::FailedToDisplay ? "The rewarded ad could not be displayed"
                                                                   : "The rewarded ad was hidden");
  // Taken out before anything is raised: a second end finds no request and returns, and a listener
  // that asks for the next ad at once isn't refused because of this one.
  const auto request = std::exchange(m_activeShowAdRequest, nullptr);
  if (!request) return;
  m_provider.serviceManager().setFocusTaken(false);
  // The ad is used up. Clearing this lets Update load the next one after the shortest count of
  // attempts, 0.
  m_hasSuccessfullyLoadedAd = false;
  m_retryAttempt = 0;
  m_lastRequestCompletedTime = m_provider.serviceManager().clock().steadyNow();
  // A reward that came earlier has already filled in the response; being hidden afterwards must
  // not turn RewardGiven into Dismissed.
  if (request->GetResponseData().endState != RewardedAdEndState::RewardGiven) {
    request->SetResponseData({state, ad.networkName, ad.creativeId, ad.revenue});
  }
  if (state == RewardedAdEndState::FailedToDisplay) {
    request->RaiseError();
  } else {
    request->RaiseSuccess();
  }
}

// ---- Consent

class AdMediationConsentManagementService final : public ServiceBase<ProviderAdMediation>,
                                                  public IConsentManagementService {
 public:
  using ServiceBase::ServiceBase;

  void ShowConsentIfRequired(const Object& owner, OnComplete onComplete) override {
    // One listener at a time: a second call replaces the first, whose callback then isn't called.
    m_onConsentComplete.clear();
    m_onConsentComplete.add(owner, std::move(onComplete));
    Log::MessageRelease("Preparing to show CMP");
    if (m_provider.isSdkInitialised()) {
      // Here the callback runs before ShowConsentIfRequired returns; otherwise it waits for
      // OnSdkInitialized.
      OnConsentManagementCompleted();
    } else {
      m_provider.InitialiseSdkForConsent();
    }
  }
  void OnConsentAlreadyAsked() override {
    // Goes past InitialiseSdkForConsent, so no consent flag is set and the start of the library
    // raises no answer.
    if (!m_provider.isSdkInitialised()) m_provider.InitialiseSdk();
  }
  // Empty means not known yet: the library's answer isn't used before it has been initialised.
  std::optional<bool> IsConsentRequired() const override {
    if (!m_provider.isSdkInitialised()) return {};
    return m_provider.library().isConsentRequired;
  }
  // Whoever has to ask does so with the terms; nobody has refused yet.
  void OnConsentManagementCompleted() {
    const bool isRequired = IsConsentRequired().value_or(false);
    m_onConsentComplete.raise({!isRequired, !isRequired, isRequired});
  }

 private:
  Event<const ConsentManagementResponse&> m_onConsentComplete;
};

// ---- The provider

ProviderAdMediation::ProviderAdMediation(ServiceManager& manager)
    : AbstractProvider(manager, "AdMediation"),
      m_library(make<AdLibrary>(manager.clock())),
      m_advertisingService(make<AdMediation_AdvertisingService>(*this)),
      m_cmpService(make<AdMediationConsentManagementService>(*this)) {}

// Defined here, where the two service classes that the header merely declares are complete.
ProviderAdMediation::~ProviderAdMediation() = default;

void ProviderAdMediation::Initialize() {
  AbstractProvider::Initialize();
  RegisterService<IConsentManagementService>(m_cmpService, true);
  RegisterService<IAdvertisingService>(m_advertisingService, true);
}

void ProviderAdMediation::Update() {
  m_library->Update();
  AbstractProvider::Update();
}

void ProviderAdMediation::UpdateUserId(const std::string& playerId) {
  // An empty id keeps the one the library already has.
  if (!playerId.empty()) m_library->userId = playerId;
}

void ProviderAdMediation::InitialiseSdkForAds() {
  // Set before anything else, so that OnSdkInitialized sees it even when consent has already
  // started the library and the call below returns at once.
  m_adInitRequested = true;
  if (m_isSdkInitialised) {
    m_advertisingService->InitialiseRewardedAds();
  } else {
    InitialiseSdk();
  }
}

void ProviderAdMediation::InitialiseSdkForConsent() {
  m_consentInitRequested = true;
  InitialiseSdk();
}

// The guard covers just the time while a start is running, since OnSdkInitialized lowers it again.
// For a library that is ready, the callers here check isSdkInitialised first.
void ProviderAdMediation::InitialiseSdk() {
  if (std::exchange(m_isSdkInitialisationInProgress, true)) return;
  Log::MessageRelease("Initialising the ads");
  const auto* device = Injection::Get<Device>();
  // Fewer than 4 threads or at most 2999 MB count as slow. hardware_concurrency returns 0 when it
  // can't tell, which counts as slow as well; without a Device the memory isn't judged.
  const bool isSlow = std::thread::hardware_concurrency() < 4 || (device && device->systemMemoryMB <= 2999);
  m_adRetryDelay = isSlow ? 2 : 0.5;
  // Whoever isn't signed in yet was so the last time.
  UpdateUserId(serviceManager().storage().GetStorage("Backend").GetString(StorageKeys::BackendMasterId));
  const auto* preferences = Injection::Get<Preferences>();
  m_library->isVerbose = preferences && preferences->getInt("Logging-VerboseAds") == 1;
  Log::MessageRelease(std::string("Verbose logging of the ads is ") + (m_library->isVerbose ? "on" : "off"));
  // Added before Initialise, so that the end of the start can't be missed.
  m_library->onInitialised.add(*this, [this] { OnSdkInitialized(); });
  m_library->Initialise();
}

void ProviderAdMediation::OnSdkInitialized() {
  // Has to come first: the consent service asks for it, and while it is false IsConsentRequired
  // stays empty, which would be taken as not required.
  m_isSdkInitialised = true;
  m_isSdkInitialisationInProgress = false;
  if (m_consentInitRequested) m_cmpService->OnConsentManagementCompleted();
  if (m_adInitRequested) m_advertisingService->InitialiseRewardedAds();
}

}  // namespace mirrowen

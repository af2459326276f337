/*
 * Carries out the steps from the first frame to the choice of the first module. In OnInit the
 * states map the long-lived objects that later steps look up through Injection; in OnEnable or
 * Work they use them. The steps built on ShellState may wait, and report a failure by throwing,
 * which brings up the retry popup. The others do their work at once and call EndState themselves.
 */
#include "shell/StartStates.h"

#include "analytics/AnalyticsDispatcher.h"
#include "analytics/FPSCounter.h"
#include "analytics/ShellAnalyticsListener.h"
#include "content/VeskDataAsset.h"
#include "content/data/shared/FeatureDefinition.h"
#include "delivery/CMSContentDeliveryService.h"
#include "engine/App.h"
#include "engine/Device.h"
#include "engine/Hash.h"
#include "engine/Preferences.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/accounts/AccountDeletion.h"
#include "meta/accounts/CloudSaveAtStart.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "meta/popups/TermsAndConditionsPopup.h"
#include "save/ModelManager.h"
#include "save/SavedModels.h"
#include "save/player/PlayerModel.h"
#include "services/AnalyticsEvents.h"
#include "services/FocusManager.h"
#include "services/IConsentManagementService.h"
#include "services/IServiceManager.h"
#include "services/ServiceManager.h"
#include "services/SessionTracker.h"
#include "shell/CrashLogController.h"
#include "shell/GameServices.h"
#include "shell/GameplayModule.h"
#include "shell/MetaReloader.h"
#include "shell/ShellEvents.h"
#include "state/features/FeatureModel.h"
#include "store/screens/StandInStorePopup.h"
#include "ui/framework/LoadingScreenMonitor.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

// The later states rely on these objects: events are tracked through the analytics, and
// ShellStateDecideInitialModule needs the ModuleManager.
void ShellStateInitialise2::OnInit() {
  const auto monitor = Injection::Map<LoadingScreenMonitor>();
  monitor->LoadingScreenDisplayed();
  Injection::Map<FocusManager>();
  Injection::Map<EventDispatcher>();
  const auto analytics = Injection::Map<AnalyticsDispatcher>();
  // The same object under its interface, so that a lookup by either type meets one dispatcher. The
  // MetaReloader below is mapped twice for the same reason.
  Injection::Map<IAnalytics>(analytics);
  Injection::Map<ShellAnalyticsListener>();
  Injection::Map<ModuleManager>();
  const auto features = Injection::Map<FeatureModel>();
  // Those that count before there is any content, which may say otherwise.
  features->LoadFeatures(VeskDataAssetTable<FeatureDefinition>("features"));
  const auto reloader = Injection::Map<MetaReloader>();
  Injection::Map<IMetaReloader>(reloader);
}

// The settings must be mapped before this step, for they are used without a check. The language is
// reported only where the player has chosen none and the game supports that of the device.
void ShellStateSetupLocalization::OnEnable() {
  const std::string code = Loc::GetCurrentLanguage()->code;
  const auto& preferences = Injection::Need<Preferences>();
  const Ref<LocalizationSettings> settings(Injection::Get<LocalizationSettings>());
  Loc::Initialise(settings, code);
  // It follows the device, where the game speaks its language.
  if (MoravelStringUtil::IsBlank(preferences.getText(Loc::UserSelectedLanguageKey)) &&
      settings->IsLanguageSupported(Loc::DetectNativeLanguage()))
    track(SettingsChangedEvent{"lang", code});
  EndState();
}

// Gives the popup the shape that reply can wait for. The popup itself answers with nothing but
// true.
static void showTerms(std::function<void(bool)> answer) {
  BootstrapPopupBase::ShowPopupOnLoadingScreen<TermsAndConditionsPopup>(
      guidOfPath("templates/TermsAndConditionsPopup"),
      [answer](TermsAndConditionsPopup& popup) { popup.Initialise([answer] { answer(true); }); });
}

Async<> ShellStateTermsAcceptance::Work() {
  constexpr const char* key = "HasAcceptedTerms";
  Preferences& preferences = Injection::Need<Preferences>();
  auto* consent = IServiceManager::Find<IConsentManagementService>();
  // Once accepted, nothing is asked again; the consent service is only told so.
  if (preferences.getInt(key) == 1) {
    if (consent) consent->OnConsentAlreadyAsked();
    co_return;
  }
  if (consent) {
    const auto consentAnswer = co_await reply<ConsentManagementResponse>(
        [&](auto answer) { consent->ShowConsentIfRequired(*this, answer); });
    const auto text = [](bool is) { return is ? "True" : "False"; };
    Log::MessageRelease(std::string("Consent settings: hasConsentSet=") + text(consentAnswer.hasConsentSet) +
                        ", hasConsent=" + text(consentAnswer.hasConsent) +
                        ", isConsentRequired=" + text(consentAnswer.isConsentRequired));
    if (consentAnswer.isConsentRequired) {
      const bool isAccepted = co_await reply<bool>(showTerms);
      // Throwing leaves the key unset, so that the retry goes through consent and terms from the
      // beginning.
      if (!isAccepted) throw std::runtime_error("The terms could not be shown");
    }
  }
  // Stored after all the answers, so that a game closed in the middle of them asks again at its
  // next start.
  preferences.setInt(key, 1);
  preferences.save();
}

void ShellStateServices::OnInit() {
  Injection::Map<GameServices>(make<GameServices>(*m_app));
  const auto store = make<MockIAPService>(Injection::Need<Device>().dataFolder / "StandInStore.json");
  // Set before the store is mapped, so whoever finds the service finds it able to ask.
  store->ask = StandInStorePopup::Ask;
  Injection::Map<IIAPService>(store);
  Injection::Map<CrashLogController>();
  Injection::Map<PerformanceController>();
  Injection::Map<FPSCounter>(make<FPSCounter>(*m_app));
}

void ShellStateModels::OnInit() {
  const auto models = Injection::Map<ModelManager>();
  MakeSavedModels(*models);
  Injection::Map<LocalNotificationManager>();
}

// The handler is added here and the session begun in OnEnable, so the first session is not missed.
// It looks up the PlayerModel and the ServiceManager when a session starts, not when it is added.
void ShellStateStartSessionTracking::OnInit() {
  const auto tracker = make<SessionTracker>(Ref<const Clock>(Injection::Get<Clock>()));
  Injection::Map<SessionTracker>(tracker);
  tracker->onSessionStarted.add(*this, [](const SessionStartedDelegateArgs& started) {
    Injection::Need<PlayerModel>().behaviour.StartSession(started.sessionId, started.sessionStartedAt);
    Injection::Need<ServiceManager>().aggregates.crashReporting.SetBreadcrumb("SessionId", started.sessionId);
    track(SessionStartEvent{started.previousSessionId,
                            started.previousSessionLengthSeconds,
                            started.backgroundTimeBeforeReturningSeconds,
                            started.sessionStartedAt,
                            started.context,
                            started.language});
  });
}

void ShellStateStartSessionTracking::OnEnable() {
  SessionTracker& tracker = Injection::Need<SessionTracker>();
  // The language goes in before the session starts, because the start event reports one.
  tracker.language = Loc::selectedLanguage()->code;
  tracker.StartSession();
  // Follows StartSession, so a session exists by the time this context is announced as available.
  Injection::Need<AnalyticsDispatcher>().SetAvailable(AnalyticsContext::Session);
  EndState();
}

Async<> ShellStateAuthenticate::Work() {
  showLoadingProgress(0.1f);
  // If the sign-in throws, the report of the account deletion is left out, and the retry begins
  // with the sign-in again.
  co_await Injection::Need<GameServices>().signIn();
  ReportAccountDeletionAtStart();
}

void ShellStateResolveForceCloudLoad::OnInit() { Injection::Map<CloudSaveAtStart>(); }

// Comes after the sign-in as a step of its own: when the loading fails, the retry repeats only
// this and does not sign in once more.
Async<> ShellStateResolveForceCloudLoad::Work() {
  showLoadingProgress(0.15f);
  co_await Injection::Need<CloudSaveAtStart>().ForceCloudLoad();
}

void ShellStateContentInitialisation::OnInit() {
  Injection::Map<CMSContentDeliveryService>(
      make<CMSContentDeliveryService>(Injection::Need<Device>().dataFolder / "DeliveredContent" / "CMS"));
}

Async<> ShellStateContentInitialisation::Work() {
  CMSContentDeliveryService& content = Injection::Need<CMSContentDeliveryService>();
  // The active manifest has to be initialised before its version is read for the crash reports
  // below.
  content.InitializeActiveManifest();
  Injection::Need<ServiceManager>().aggregates.crashReporting.SetBreadcrumb(
      "CmsVersion", content.activeManifest().contentVersion);
  // Nothing is awaited here; this line makes the function a coroutine, without which it would have
  // to return an Async itself.
  co_return;
}

// Runs before the loop that builds the meta game, which thus finds a module to begin with. Later
// changes of module do not come through here again.
void ShellStateDecideInitialModule::OnEnable() {
  Injection::Need<ModuleManager>().SetNextModule(MakeFirstModule());
  EndState();
}

}  // namespace mirrowen

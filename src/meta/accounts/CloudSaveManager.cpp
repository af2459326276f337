#include "meta/accounts/CloudSaveManager.h"

#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "engine/World.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/accounts/AccountEvents.h"
#include "meta/accounts/AccountPopups.h"
#include "meta/accounts/CloudSaveResolution.h"
#include "meta/accounts/ShowAccountPopup.h"
#include "save/CloudSaves.h"
#include "save/IdentityLinkageModel.h"
#include "save/ModelManager.h"
#include "services/FocusManager.h"
#include "services/ServiceManager.h"
#include "services/backend/ProviderBackend.h"
#include "services/providers/ProviderSocialNetwork.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/DefaultErrorPopup.h"

namespace mirrowen {

static ProviderBackend* backend() { return Injection::Need<ServiceManager>().GetProvider<ProviderBackend>(); }

static ProviderSocialNetwork* socialNetwork() {
  return Injection::Need<ServiceManager>().GetProvider<ProviderSocialNetwork>();
}

static IAuthenticationService* socialAuthentication() {
  return socialNetwork() ? socialNetwork()->GetService<IAuthenticationService>() : nullptr;
}

template <class T>
static Request<bool> linking(T request) {
  auto* service = IServiceManager::Find<IIdentityLinkingService>();
  return service ? request(*service) : failedRequest<bool>(FrameworkError::NotSupported);
}
static Request<bool> linkIdentity(IdentityProviderType type, bool force) {
  return linking([&](IIdentityLinkingService& service) { return service.LinkIdentity(type, force); });
}
static Request<bool> unlinkIdentity(IdentityProviderType type) {
  return linking([&](IIdentityLinkingService& service) { return service.UnlinkIdentity(type); });
}

// Errors of sign-ins may quote tokens: only their number is told.
static void logError(const std::string& what, const ServiceError& error) {
  Log::Error(what + std::to_string(int32_t(error.frameworkError)));
}

void CloudSaveManager::Initialize() {
  m_modelManager = Injection::Get<ModelManager>();
  m_identity = Injection::Get<IdentityLinkageModel>();
  recordUserId();
}

void CloudSaveManager::Destroy() {
  if (m_modelManager && m_modelManager->cloud().accountDecisions.IsRetainedBy(*this)) setIsBusy(false);
}

// ---- Popups

void CloudSaveManager::ShowIdentityLinkUI() {
  showAccountPopup<IdentityProviderSignInPopup>(
      CMS::settings()->m_uiSettings->m_signIntoIdentityProviderAndroidPopup,
      [](IdentityPopup& popup) { popup.EnableButtons(true); });
}

void CloudSaveManager::ShowIdentityUnlinkUI() {
  showAccountPopup<IdentityProviderSignOutPopup>(CMS::settings()->m_uiSettings->m_signOutPopupAndroid,
                                                 [](IdentityPopup& popup) { popup.EnableButtons(true); });
}

// While a request runs, the popups take no further wish, and nothing is saved to the cloud by itself. The
// game may be left for the screens of the sign-in: that is no pause.
void CloudSaveManager::setIsBusy(bool isBusy) {
  if (auto* popup = openAccountPopup<IdentityProviderSignInPopup>()) popup->EnableButtons(!isBusy);
  if (auto* popup = openAccountPopup<IdentityProviderSignOutPopup>()) popup->EnableButtons(!isBusy);
  FocusManager& focus = Injection::Need<FocusManager>();
  if (isBusy) {
    focus.IgnoreFocusChanges();
    m_modelManager->cloud().accountDecisions.Retain(*this);
  } else {
    focus.StopIgnoringFocusChanges();
    m_modelManager->cloud().accountDecisions.Release(*this);
  }
}

void CloudSaveManager::ShowErrorPopup(const ServiceError& error, const char* description) {
  const std::string code =
      Loc::GetTranslationById("code-login-error-code") + ": " + std::to_string(int32_t(error.frameworkError));
  const std::string sentence = *description ? Loc::GetTranslationById(description) : std::string();
  showAccountPopup<DefaultErrorPopup>(CMS::settings()->m_uiSettings->m_defaultErrorPopup,
                                      [=](DefaultErrorPopup& popup) { popup.Init(code, sentence); });
}

void CloudSaveManager::fail(const ServiceError& error, const char* description) {
  logError("Signing in failed: ", error);
  setLoggedOut();
  setIsBusy(false);
  ShowErrorPopup(error, description);
}

void CloudSaveManager::finishIdentityChange() {
  if (auto* popup = openAccountPopup<IdentityProviderSignInPopup>()) popup->Close();
  m_identity->RegisterChange();
  m_identity->ModelChanged();
  recordUserId();
  setIsBusy(false);
}

// ---- The linkage

void CloudSaveManager::setLoggedOut() {
  m_identity->needsDeviceIdRegistration = false;
  m_identity->state = IdentityLinkageState::IdentityNotLinked;
  m_identity->providerType = IdentityLinkProviderType::None;
  m_identity->RegisterChange();
  m_identity->ModelChanged();
}

void CloudSaveManager::recordUserId() {
  const BackendUser* user = backend() ? backend()->loggedInUser() : nullptr;
  const std::string id = user ? user->masterAccountId : std::string();
  if (id != m_currentUserId) m_previousUserId = m_currentUserId;
  if (m_previousUserId.empty()) m_previousUserId = id;
  m_currentUserId = id;
}

void CloudSaveManager::tellLinkageChange(IdentityProviderType type, bool isSigningIn) const {
  const bool isSocial = m_identity->providerType == IdentityLinkProviderType::SocialNetwork ||
                        m_identity->providerType == IdentityLinkProviderType::SocialNetworkLimited;
  const std::string providerId =
      isSocial && socialNetwork() ? socialNetwork()->storage().GetString(StorageKeys::SocialNetworkId) : "";
  Injection::Need<EventDispatcher>(InjectionContext::Shell)
      .Dispatch(
          IdentityLinkageChangedEvent{{}, type, isSigningIn, m_previousUserId, m_currentUserId, providerId});
}

// ---- Signing in

void CloudSaveManager::SocialSignIn(bool isTrackingAllowed) {
  IAuthenticationService* social = socialAuthentication();
  if (!social) return;
  setIsBusy(true);
  setLoggedOut();
  recordUserId();
  m_isSocialLimitedTokenFresh = true;
  m_identity->providerType = isTrackingAllowed ? IdentityLinkProviderType::SocialNetwork
                                               : IdentityLinkProviderType::SocialNetworkLimited;
  if (social->IsLoggedIn()) return linkToSocialNetwork();
  const auto method = isTrackingAllowed ? AuthenticationMethod::SocialNetworkClassic
                                        : AuthenticationMethod::SocialNetworkLimited;
  social->Login({method, false})->OnComplete(*this, [this](const ServiceRequest<User>& login) {
    if (login.isSuccess()) return linkToSocialNetwork();
    fail(login.error(), "code-login-error-account-socialnetwork-failed");
  });
}

void CloudSaveManager::PhonePlatformSignIn() {
  setIsBusy(true);
  setLoggedOut();
  recordUserId();
  m_identity->state = IdentityLinkageState::AttemptingToLinkIdentity;
  linkIdentity(IdentityProviderType::SignInWithPhonePlatform, false)
      ->OnComplete(*this, [this](const ServiceRequest<bool>& linked) {
        if (!linked.isSuccess()) return onPhonePlatformRefused(linked.error());
        m_identity->state = IdentityLinkageState::IdentityLinked;
        m_identity->providerType = IdentityLinkProviderType::PhonePlatform;
        m_identity->RegisterChange();
        tellLinkageChange(IdentityProviderType::SignInWithPhonePlatform, true);
        (void)loadCloudCopies(false);
      });
}

void CloudSaveManager::onPhonePlatformRefused(const ServiceError& error) {
  if (error.frameworkError == FrameworkError::IdentityLink_IdentifierAlreadyClaimed) {
    m_identity->state = IdentityLinkageState::FoundLinkPhonePlatformAwaitingConfirmation;
    m_identity->providerType = IdentityLinkProviderType::PhonePlatform;
    return logIntoOwningAccount(AuthenticationMethod::PhonePlatformSignIn);
  }
  fail(error,
       error.frameworkError == FrameworkError::IdentityLink_AccountAlreadyLinked
           ? "code-login-error-account-phoneplatform-alreadylinked"
           : "code-login-error-account-phoneplatform-linkfailed");
}

bool CloudSaveManager::isLinkedToPhone() const {
  return m_identity->providerType == IdentityLinkProviderType::PhonePlatform;
}

void CloudSaveManager::linkToSocialNetwork() {
  m_identity->state = IdentityLinkageState::AttemptingToLinkIdentity;
  const Request<bool> request = linkIdentity(IdentityProviderType::SocialNetwork, false);
  m_isSocialLimitedTokenFresh = false;
  request->OnComplete(*this, [this](const ServiceRequest<bool>& linked) {
    if (linked.isSuccess()) return onSocialNetworkLinked();
    onSocialNetworkRefused(linked.error());
  });
}

void CloudSaveManager::onSocialNetworkLinked() {
  if (backend()) {
    backend()->storage().Set(StorageKeys::AuthenticationMethod, int32_t(AuthenticationMethod::DeviceId));
    backend()->storage().Save();
  }
  m_identity->state = IdentityLinkageState::IdentityLinked;
  m_identity->RegisterChange();
  tellLinkageChange(IdentityProviderType::SocialNetwork, true);
  (void)loadCloudCopies(false);
}

void CloudSaveManager::onSocialNetworkRefused(const ServiceError& error) {
  logError("Error attempting to link provider to identity -- ", error);
  m_identity->state = IdentityLinkageState::FoundLinkedSocialNetworkAwaitingConfirmation;
  switch (error.frameworkError) {
    case FrameworkError::IdentityLink_AccountAlreadyLinked:
      return askToOverwriteSocialLink();
    case FrameworkError::IdentityLink_IdentityAlreadyClaimed:
    case FrameworkError::IdentityLink_IdentifierAlreadyClaimed:
      return signIntoOwningAccount();
    case FrameworkError::IdentityLink_InvalidToken:
      socialAuthentication()->Logout();
      return fail(error, "code-login-error-account-socialnetwork-invalidtoken");
    default:
      return fail(error, "code-login-error-account-socialnetwork-linkfailed");
  }
}

// The account has another identity of that network already.
void CloudSaveManager::askToOverwriteSocialLink() {
  showAccountPopup<CloudSaveForceSocialOverwriteConfirmationPopup>(
      CMS::settings()->m_uiSettings->m_forceFBAccountOverwriteLinkagePopup, [this](auto& popup) {
        popup.onConfirm.clear();
        popup.onCancel.clear();
        popup.onConfirm.add(*this, [this] { overwriteSocialLink(); });
        popup.onCancel.add(*this, [this] { finishIdentityChange(); });
      });
}

void CloudSaveManager::overwriteSocialLink() {
  unlinkIdentity(IdentityProviderType::SocialNetwork)
      ->OnComplete(*this, [this](const ServiceRequest<bool>& unlinked) {
        if (!unlinked.isSuccess()) {
          fail(unlinked.error(), "code-login-error-account-socialnetwork-forcelinkfailed");
          return finishIdentityChange();
        }
        linkIdentity(IdentityProviderType::SocialNetwork, true)
            ->OnComplete(*this, [this](const ServiceRequest<bool>& linked) {
              if (!linked.isSuccess())
                return fail(linked.error(), "code-login-error-account-socialnetwork-linkfailed");
              m_identity->providerType = IdentityLinkProviderType::SocialNetwork;
              onSocialNetworkLinked();
            });
      });
}

// The identity belongs to another account of the player's: this device goes there.
void CloudSaveManager::signIntoOwningAccount() {
  const bool isLimited = socialNetwork()->storage().GetBool(StorageKeys::IsSocialNetworkLoginLimited);
  m_identity->providerType =
      isLimited ? IdentityLinkProviderType::SocialNetworkLimited : IdentityLinkProviderType::SocialNetwork;
  if (!isLimited) return logIntoOwningAccount(AuthenticationMethod::SocialNetworkClassic);
  if (m_isSocialLimitedTokenFresh) return logIntoOwningAccount(AuthenticationMethod::SocialNetworkLimited);
  refreshLimitedTokenAndSignIn();
}

// A limited token is good for one use.
void CloudSaveManager::refreshLimitedTokenAndSignIn() {
  socialAuthentication()->Logout()->OnComplete(*this, [this](const ServiceRequest<bool>&) {
    socialAuthentication()
        ->Login({AuthenticationMethod::SocialNetworkLimited, false})
        ->OnComplete(*this, [this](const ServiceRequest<User>& login) {
          // Without a token the backend would take the device for the player, and all would seem well.
          if (!login.isSuccess()) return fail(login.error(), "code-login-error-account-socialnetwork-failed");
          m_isSocialLimitedTokenFresh = false;
          logIntoOwningAccount(AuthenticationMethod::SocialNetworkLimited);
        });
  });
}

void CloudSaveManager::logIntoOwningAccount(AuthenticationMethod method) {
  m_previousDeviceId = backend()->storage().GetString(StorageKeys::DeviceId);
  auto* authentication = IServiceManager::Find<IAuthenticationService>();
  authentication->Login({method, false})->OnComplete(*this, [this](const ServiceRequest<User>& login) {
    if (!login.isSuccess()) return fail(login.error(), "code-login-error-thirdparty");
    recordUserId();
    Log::MessageRelease("Successfully logged into Player Account with 3rd party Identity");
    m_identity->state = IdentityLinkageState::IdentityLinkedButDeviceIdLinkFailed;
    m_identity->needsDeviceIdRegistration = true;
    m_identity->RegisterChange();
    m_identity->ModelChanged();
    (void)loadCloudCopies(true);
  });
}

Async<> CloudSaveManager::loadCloudCopies(bool isOtherAccount) {
  // Whoever left the game for the sign-in has a copy on its way there.
  while (m_modelManager->cloud().isCloudSaving()) co_await Injection::Need<World>().nextFrame;
  m_modelManager->cloud().CloudLoadAllModels()->OnComplete(
      *this, [=, this](const ServiceRequest<CloudModels>& copies) {
        if (copies.isSuccess()) {
          Log::MessageRelease("Loaded cloud save from player account");
          // What this very game has left there is older, and no other one.
          if (!isOtherAccount && m_modelManager->cloud().FindConflicts(copies.GetResponseData()).empty()) {
            m_modelManager->cloud().ChooseLocalModelsOverCloud("CloudLoad_ForcedLocalEqual");
            return finishIdentityChange();
          }
          return ResolveCloudCopies(copies.GetResponseData(), false, [self = Ref(this)](bool) {
            self->finishIdentityChange();
            if (self->m_identity->needsDeviceIdRegistration) self->linkDeviceId();
          });
        }
        // An account that was never saved has nothing to compare.
        fail(copies.error(), "code-login-error-account-cloudsavefailed");
        if (isOtherAccount) revertToPreviousAccount();
      });
}

void CloudSaveManager::revertToPreviousAccount() {
  Log::MessageRelease("Reverting to previous identity since cloud load failed on the account");
  // Signing in has made the device the other account's.
  backend()->storage().Set(StorageKeys::DeviceId, m_previousDeviceId);
  backend()->storage().Save();
  auto* authentication = IServiceManager::Find<IAuthenticationService>();
  authentication->Login({AuthenticationMethod::DeviceId, false})
      ->OnComplete(*this, [this](const ServiceRequest<User>& login) {
        if (login.isSuccess()) return finishIdentityChange();
        fail(login.error(), "code-login-error-thirdparty");
      });
}

// From here on, this device signs in to the account by itself.
void CloudSaveManager::linkDeviceId() {
  tellLinkageChange(
      isLinkedToPhone() ? IdentityProviderType::SignInWithPhonePlatform : IdentityProviderType::SocialNetwork,
      true);
  linkIdentity(IdentityProviderType::DeviceId, true)
      ->OnComplete(*m_identity, [identity = m_identity](const ServiceRequest<bool>& linked) {
        if (!linked.isSuccess()) logError("Failed to link device Id to player account: ", linked.error());
        identity->state = IdentityLinkageState::IdentityLinked;
        identity->needsDeviceIdRegistration = !linked.isSuccess();
        identity->RegisterChange();
        identity->ModelChanged();
      });
}

void CloudSaveManager::RetryDeviceIdLink() {
  linkIdentity(IdentityProviderType::DeviceId, true)
      ->OnComplete(*m_identity, [identity = m_identity](const ServiceRequest<bool>& linked) {
        if (!linked.isSuccess())
          return logError("Failed to retry link device Id to player account: ", linked.error());
        identity->state = IdentityLinkageState::IdentityLinked;
        identity->needsDeviceIdRegistration = false;
        identity->RegisterChange();
        identity->ModelChanged();
      });
}

void CloudSaveManager::ForgetSignIn() {
  if (IAuthenticationService* social = socialAuthentication(); social && social->IsLoggedIn())
    social->Logout();
  setLoggedOut();
}

void CloudSaveManager::UnlinkIdentity() {
  if (m_identity->state != IdentityLinkageState::IdentityLinked) {
    return Log::Error("Identity is not linked to a 3rd party provider");
  }
  const bool isPhone = isLinkedToPhone();
  const auto type =
      isPhone ? IdentityProviderType::SignInWithPhonePlatform : IdentityProviderType::SocialNetwork;
  setIsBusy(true);
  unlinkIdentity(type)->OnComplete(*this, [=, this](const ServiceRequest<bool>& unlinked) {
    setIsBusy(false);
    const FrameworkError error = unlinked.error().frameworkError;
    if (!unlinked.isSuccess() && error != FrameworkError::IdentityLink_AccountNotLinked) {
      return logError("Unable to unlink 3rd party identity from player account: ", unlinked.error());
    }
    if (!isPhone && socialAuthentication()) socialAuthentication()->Logout();
    Log::MessageRelease("Unlinked 3rd party identity from player account");
    setLoggedOut();
    tellLinkageChange(type, false);
  });
}

}  // namespace mirrowen

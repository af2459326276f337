/*
 * Links the player's account to a social network or phone sign-in and takes such links away again.
 * A sign-in marks the linkage as being attempted and asks the backend to link; where the identity
 * is claimed already, the device logs into the owning account instead. Both ways lead to
 * finishLink, which sets the cloud copies against the game here. The coroutines share the linkage
 * model, the two user ids and the hold on accountDecisions that Busy keeps while they run.
 * Initialize must come before any sign-in, since it fetches the models that these steps use.
 */
#include "meta/accounts/CloudSaveManager.h"

#include "engine/EnumNames.h"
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
#include "ui/popups/BootstrapPopupBase.h"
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
  // A missing service becomes a failed request with NotSupported, so the callers treat it on the
  // same error path as a link that the backend refuses.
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
  // Needs m_identity from the line above. The login may be over before this manager starts, so the
  // present user is read once here, and the callback below takes care of later logins.
  followAccount();
  if (auto* signIn = IServiceManager::Find<IAuthenticationServiceCallbacks>())
    signIn->onLoginSuccess.add(*this, [this](const auto&) { followAccount(); });
  recordUserId();
}

// What is under way ends where it waits.
void CloudSaveManager::Destroy() {
  // Lifts the hold on cloud saves and focus at once. A Busy that ends after this finds isBusy()
  // false already, and its setIsBusy(false) changes nothing.
  setIsBusy(false);
  markDestroyed();
}

// ---- Popups

void CloudSaveManager::ShowIdentityLinkUI() {
  // The popup can open while a request is running. setIsBusy reaches just the popups open at the
  // moment of the change, so a new one has to ask for the state itself.
  showAccountPopup<IdentityProviderSignInPopup>(
      &UISettings::m_signIntoIdentityProviderAndroidPopup,
      [self = Ref(this)](IdentityPopup& popup) { popup.EnableButtons(!self->isBusy()); });
}

void CloudSaveManager::ShowIdentityUnlinkUI() {
  showAccountPopup<IdentityProviderSignOutPopup>(
      &UISettings::m_signOutPopupAndroid,
      [self = Ref(this)](IdentityPopup& popup) { popup.EnableButtons(!self->isBusy()); });
}

// While a request runs, the popups take no further wish, and nothing is saved to the cloud by itself. The
// game may be left for the screens of the sign-in: that is no pause.
class CloudSaveManager::Busy final {
 public:
  // Being tied to the scope, the hold ends on every co_return of a flow. Use one per flow: the
  // state behind it is a flag and not a count, so an inner one would lift the hold of the outer.
  explicit Busy(CloudSaveManager& accounts) : m_accounts(accounts) { m_accounts.setIsBusy(true); }
  Busy(const Busy&) = delete;
  ~Busy() { m_accounts.setIsBusy(false); }

 private:
  CloudSaveManager& m_accounts;
};

// There is no flag of its own: the hold on accountDecisions under this manager's key is the state.
// Holds of others, such as the open question in CloudSaveResolution, don't count as busy here.
bool CloudSaveManager::isBusy() const {
  return m_modelManager && m_modelManager->cloud().accountDecisions.IsRetainedBy(*this);
}

void CloudSaveManager::setIsBusy(bool isBusy) {
  // Leaving early when nothing changes keeps Retain and Release, and the two focus calls below, in
  // pairs.
  if (!m_modelManager || this->isBusy() == isBusy) return;
  if (auto* popup = openAccountPopup<IdentityProviderSignInPopup>()) popup->EnableButtons(!isBusy);
  if (auto* popup = openAccountPopup<IdentityProviderSignOutPopup>()) popup->EnableButtons(!isBusy);
  auto* focus = Injection::Get<FocusManager>();  // gone when the game ends meanwhile
  if (isBusy) {
    if (focus) focus->IgnoreFocusChanges();
    m_modelManager->cloud().accountDecisions.Retain(*this);
  } else {
    if (focus) focus->StopIgnoringFocusChanges();
    m_modelManager->cloud().accountDecisions.Release(*this);
  }
}

void CloudSaveManager::ShowErrorPopup(const ServiceError& error, const char* description) {
  showAccountPopup<DefaultErrorPopup>(
      &UISettings::m_defaultErrorPopup,
      [=, number = int32_t(error.frameworkError)](DefaultErrorPopup& popup) {
        popup.Init(Loc::GetTranslationById("code-login-error-code") + ": " + std::to_string(number),
                   *description ? Loc::GetTranslationById(description) : "");
      });
}

// followAccount replaces the attempt that the sign-in has put into the linkage model by what the
// backend says; without it the linkage would go on looking unfinished. The sign-in popup stays
// open, so the player can try again once Busy has ended.
void CloudSaveManager::fail(const ServiceError& error, const char* description, const char* what) {
  logError(what, error);
  followAccount();
  ShowErrorPopup(error, description);
}

void CloudSaveManager::finishIdentityChange() {
  if (auto* popup = openAccountPopup<IdentityProviderSignInPopup>()) popup->Close();
  m_identity->RegisterChange();
  m_identity->ModelChanged();
  recordUserId();
}

// Whoever has closed the popup meanwhile plays on, and needs no other one.
void CloudSaveManager::confirmLink() {
  // Has to be read first, because finishIdentityChange closes that very popup.
  const bool isWaitedFor = openAccountPopup<IdentityProviderSignInPopup>();
  finishIdentityChange();
  if (isWaitedFor) ShowIdentityUnlinkUI();
}

// ---- The linkage

static void setLinkage(IdentityLinkageState state, IdentityLinkProviderType type) {
  auto& identity = Injection::Need<IdentityLinkageModel>();
  identity.state = state;
  identity.providerType = type;
  identity.RegisterChange();
  identity.ModelChanged();
}

// Methods without an outside identity, such as DeviceId, give None, which followAccount takes as
// not linked.
static IdentityLinkProviderType linkProviderOf(AuthenticationMethod method) {
  switch (method) {
    case AuthenticationMethod::SocialNetworkClassic:
      return IdentityLinkProviderType::SocialNetwork;
    case AuthenticationMethod::SocialNetworkLimited:
      return IdentityLinkProviderType::SocialNetworkLimited;
    case AuthenticationMethod::PhonePlatformSignIn:
      return IdentityLinkProviderType::PhonePlatform;
    default:
      return IdentityLinkProviderType::None;
  }
}

// As the backend has it: another device may have tied the account, or untied it.
void CloudSaveManager::followAccount() {
  const BackendUser* user = backend() ? backend()->loggedInUser() : nullptr;
  if (!user) return;
  const IdentityLinkProviderType type = linkProviderOf(user->outsideSignIn);
  const auto state = type == IdentityLinkProviderType::None ? IdentityLinkageState::IdentityNotLinked
                                                            : IdentityLinkageState::IdentityLinked;
  // Compared first, so that a login that changes nothing doesn't notify the model's listeners. An
  // attempt differs from both possible states: AttemptingToLinkIdentity with SocialNetwork becomes
  // IdentityLinked with SocialNetworkLimited if the backend reports the limited method.
  if (m_identity->state != state || m_identity->providerType != type) setLinkage(state, type);
  auto* popup = openAccountPopup<IdentityProviderSignOutPopup>();
  if (popup && state == IdentityLinkageState::IdentityNotLinked) popup->Close();
}

// Keeps the last two different ids. The first id A fills both fields; a move to B then gives
// previous A and current B. Calling again with B leaves both as they are, which matters because
// finishLink records the id and finishIdentityChange does so once more.
void CloudSaveManager::recordUserId() {
  const BackendUser* user = backend() ? backend()->loggedInUser() : nullptr;
  const std::string id = user ? user->masterAccountId : std::string();
  if (id != m_currentUserId) m_previousUserId = m_currentUserId;
  if (m_previousUserId.empty()) m_previousUserId = id;
  m_currentUserId = id;
}

// Both callers run followAccount first, so the provider type is that after the change. Once the
// last social link is gone, the event therefore carries an empty provider id.
void CloudSaveManager::tellLinkageChange(IdentityProviderType type, bool isSigningIn) const {
  const bool isSocial = m_identity->providerType == IdentityLinkProviderType::SocialNetwork ||
                        m_identity->providerType == IdentityLinkProviderType::SocialNetworkLimited;
  const std::string providerId =
      isSocial && socialNetwork() ? socialNetwork()->storage().GetString(StorageKeys::SocialNetworkId) : "";
  Injection::Need<EventDispatcher>().Dispatch(
      IdentityLinkageChangedEvent{{}, type, isSigningIn, m_previousUserId, m_currentUserId, providerId});
}

// ---- Signing in

Async<> CloudSaveManager::SocialSignIn(bool isTrackingAllowed) {
  IAuthenticationService* social = socialAuthentication();
  if (!social) co_return;
  const Busy busy(*this);
  setLinkage(IdentityLinkageState::AttemptingToLinkIdentity,
             isTrackingAllowed ? IdentityLinkProviderType::SocialNetwork
                               : IdentityLinkProviderType::SocialNetworkLimited);
  // A session with the network that is still open is used as it is, without showing its screens
  // again.
  if (!social->IsLoggedIn()) {
    const auto method = isTrackingAllowed ? AuthenticationMethod::SocialNetworkClassic
                                          : AuthenticationMethod::SocialNetworkLimited;
    const Request<User> login = co_await answerOf(social->Login({method, false}));
    if (login->isError()) co_return fail(login->error(), "code-login-error-account-socialnetwork-failed");
  }

  // Its screens are closed: whoever leaves from here on has left the game.
  Injection::Need<FocusManager>().StopIgnoringFocusChanges();
  Log::MessageRelease("Logged into the social network, attempting to link it to the player account");
  // Without force the backend refuses instead of replacing a link, and its error picks the way on:
  // another identity on this account leads to a question, an identity claimed elsewhere leads into
  // that other account, and the rest ends in an error popup.
  const Request<bool> linked = co_await answerOf(linkIdentity(IdentityProviderType::SocialNetwork, false));
  if (linked->isError()) {
    logError("Error attempting to link provider to identity -- ", linked->error());
    switch (linked->error().frameworkError) {
      case FrameworkError::IdentityLink_AccountAlreadyLinked:
        if (!co_await overwriteSocialLink()) co_return;
        break;
      case FrameworkError::IdentityLink_IdentityAlreadyClaimed:
      case FrameworkError::IdentityLink_IdentifierAlreadyClaimed:
        co_return co_await signIntoOwningSocialAccount();
      case FrameworkError::IdentityLink_InvalidToken:
        // Without this, IsLoggedIn() could hold on the next try, and the refused token would be
        // offered again without a new login.
        social->Logout();
        co_return fail(linked->error(), "code-login-error-account-socialnetwork-invalidtoken");
      default:
        co_return fail(linked->error(), "code-login-error-account-socialnetwork-linkfailed");
    }
  }
  if (backend()) {
    backend()->storage().Set(StorageKeys::AuthenticationMethod, int32_t(AuthenticationMethod::DeviceId));
    backend()->storage().Save();
  }
  co_await finishLink(IdentityProviderType::SocialNetwork);
}

// The account has another identity of that network already. False when it stays so.
Async<bool> CloudSaveManager::overwriteSocialLink() {
  m_identity->state = IdentityLinkageState::FoundLinkedSocialNetworkAwaitingConfirmation;
  const bool isSure = co_await reply<bool>([](auto answer) {
    showAccountPopup<CloudSaveForceSocialOverwriteConfirmationPopup>(
        &UISettings::m_forceFBAccountOverwriteLinkagePopup, [answer](auto& popup) {
          popup.onConfirm.clear();
          popup.onCancel.clear();
          popup.onConfirm.add(popup, [answer] { answer(true); });
          popup.onCancel.add(popup, [answer] { answer(false); });
        });
  });
  if (!isSure) {
    finishIdentityChange();
    co_return false;
  }
  // The old identity goes before the new one is linked by force. If the second request fails, the
  // first has already taken effect, so fail has to read the linkage from the backend and not
  // restore an earlier one.
  const Request<bool> unlinked = co_await answerOf(unlinkIdentity(IdentityProviderType::SocialNetwork));
  if (unlinked->isError()) {
    fail(unlinked->error(), "code-login-error-account-socialnetwork-forcelinkfailed");
    finishIdentityChange();
    co_return false;
  }
  const Request<bool> linked = co_await answerOf(linkIdentity(IdentityProviderType::SocialNetwork, true));
  if (linked->isError()) {
    fail(linked->error(), "code-login-error-account-socialnetwork-linkfailed");
    co_return false;
  }
  Log::MessageRelease("The social network was linked to this player account by force");
  co_return true;
}

Async<> CloudSaveManager::PhonePlatformSignIn() {
  const Busy busy(*this);
  setLinkage(IdentityLinkageState::AttemptingToLinkIdentity, IdentityLinkProviderType::PhonePlatform);
  const Request<bool> linked =
      co_await answerOf(linkIdentity(IdentityProviderType::SignInWithPhonePlatform, false));
  const FrameworkError error = linked->error().frameworkError;
  // An identity claimed elsewhere is no failure but the way to the player's other account. There
  // is no question about overwriting as with the social network: an account linked already ends in
  // an error popup.
  if (error == FrameworkError::IdentityLink_IdentifierAlreadyClaimed) {
    co_return co_await signIntoOwningAccount(AuthenticationMethod::PhonePlatformSignIn);
  }
  if (linked->isError()) {
    co_return fail(linked->error(),
                   error == FrameworkError::IdentityLink_AccountAlreadyLinked
                       ? "code-login-error-account-phoneplatform-alreadylinked"
                       : "code-login-error-account-phoneplatform-linkfailed",
                   "Error attempting to link provider to identity: ");
  }
  co_await finishLink(IdentityProviderType::SignInWithPhonePlatform);
}

// The identity belongs to another account of the player's: this device goes there.
Async<> CloudSaveManager::signIntoOwningSocialAccount() {
  if (!socialNetwork()->storage().GetBool(StorageKeys::IsSocialNetworkLoginLimited)) {
    co_return co_await signIntoOwningAccount(AuthenticationMethod::SocialNetworkClassic);
  }
  // A limited token is good for one use, and the link has had it.
  Log::MessageRelease("Refreshing the limited token of the social network");
  constexpr AuthenticationMethod method = AuthenticationMethod::SocialNetworkLimited;
  co_await answerOf(socialAuthentication()->Logout());
  const Request<User> login = co_await answerOf(socialAuthentication()->Login({method, false}));
  // Without a token the backend would take the device for the player, and all would seem well.
  if (login->isError()) co_return fail(login->error(), "code-login-error-account-socialnetwork-failed");
  co_await signIntoOwningAccount(method);
}

// Expects the caller to hold Busy. That keeps new automatic saves away, so the loop below waits
// just for a save already under way.
Async<> CloudSaveManager::signIntoOwningAccount(AuthenticationMethod method) {
  // What is on its way to the cloud must not get into the other account.
  while (m_modelManager->cloud().isCloudSaving()) co_await Injection::Need<World>().nextFrame;
  Log::MessageRelease("Signing into another player account with " +
                      std::string(enumName<AuthenticationMethod>(int32_t(method))));
  auto* authentication = IServiceManager::Find<IAuthenticationService>();
  const Request<User> login = co_await answerOf(authentication->Login({method, false}));
  if (login->isError()) {
    co_return fail(login->error(),
                   "code-login-error-thirdparty",
                   "Failed to login to player account via identity provider: ");
  }
  Log::MessageRelease("Successfully logged into Player Account with 3rd party Identity");
  co_await finishLink(method == AuthenticationMethod::PhonePlatformSignIn
                          ? IdentityProviderType::SignInWithPhonePlatform
                          : IdentityProviderType::SocialNetwork);
}

// The device is in the account that the player has signed in to: the game here and that of the account become
// one. Where that doesn't come to an end, the next start goes on with it.
Async<> CloudSaveManager::finishLink(IdentityProviderType type) {
  Log::MessageRelease("The player account is linked to the identity");
  followAccount();
  recordUserId();
  // Comes after the two calls above because the event is built from what they write. A device that
  // goes from account A to B tells previous A and current B.
  tellLinkageChange(type, true);
  CloudSaves& cloud = m_modelManager->cloud();
  if (cloud.isTestersWorld()) {
    // The copies are looked at once the player's own game goes on.
    co_return confirmLink();
  }
  // Whoever left the game for the sign-in has a copy on its way there.
  while (cloud.isCloudSaving()) co_await Injection::Need<World>().nextFrame;
  const Request<CloudModels> copies = co_await answerOf(cloud.CloudLoadAllModels());
  if (copies->isError()) {
    co_return fail(copies->error(),
                   "code-login-error-account-cloudsavefailed",
                   "Failed to load cloud model for player's linked account: ");
  }
  Log::MessageRelease("Loaded cloud save from player account");
  bool comesFromAccount = false;
  if (cloud.FindConflicts(copies->GetResponseData()).empty()) {
    // What this very game has left there is older, and no other one.
    cloud.ChooseLocalModelsOverCloud("CloudLoad_ForcedLocalEqual");
  } else {
    // True means that the cloud's models were committed, false that the local ones were kept, and
    // nothing that the question went unanswered. In that last case the link itself stands, since
    // followAccount has recorded it above.
    const std::optional<bool> choice =
        co_await ResolveCloudCopies(copies->GetResponseData(), CloudSaveOccasion::SignIn);
    if (!choice) co_return;  // it is asked again
    comesFromAccount = *choice;
  }
  // Another game says by itself that it has worked.
  comesFromAccount ? finishIdentityChange() : confirmLink();
}

// ---- Signing out

void CloudSaveManager::ForgetSignIn() {
  // Changes this device alone: no unlink request goes to the backend.
  if (IAuthenticationService* social = socialAuthentication()) social->Logout();
  setLinkage(IdentityLinkageState::IdentityNotLinked, IdentityLinkProviderType::None);
}

Async<> CloudSaveManager::UnlinkIdentity() {
  if (m_identity->state != IdentityLinkageState::IdentityLinked) {
    co_return Log::Error("Identity is not linked to a 3rd party provider");
  }
  const Busy busy(*this);
  // It may be tied in more than one way, each on another phone.
  while (m_identity->state == IdentityLinkageState::IdentityLinked) {
    // Each pass removes the one link that the model shows, and followAccount below brings up the
    // next. With a phone and a social link, the backend may report the phone first, then the
    // social network, then None, which ends the loop.
    const bool isPhone = m_identity->providerType == IdentityLinkProviderType::PhonePlatform;
    const auto type =
        isPhone ? IdentityProviderType::SignInWithPhonePlatform : IdentityProviderType::SocialNetwork;
    const Request<bool> unlinked = co_await answerOf(unlinkIdentity(type));
    // A link that is gone already, perhaps untied from another device, counts as removed.
    if (unlinked->isError() &&
        unlinked->error().frameworkError != FrameworkError::IdentityLink_AccountNotLinked) {
      logError("Unable to unlink 3rd party identity from player account: ", unlinked->error());
      // No attempt was written to the model here, so it still says linked and needs no reset as in
      // fail.
      co_return ShowErrorPopup(unlinked->error(), "");
    }
    if (!isPhone && socialAuthentication()) socialAuthentication()->Logout();
    Log::MessageRelease("Unlinked 3rd party identity from player account");
    followAccount();
    tellLinkageChange(type, false);
  }
}

}  // namespace mirrowen

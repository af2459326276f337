/*
 * Drives the backend, the social network and the phone platform by hand and writes what came of it
 * to a status box. A sign-in checks its service and a running flag, starts a request and reports
 * from the callback, which also refreshes the shown ids. Linking and unlinking go through the
 * backend's own service. Cloud loading takes two steps: CloudLoad fetches the models and prints
 * both players' figures, and CommitCloudLoad then puts the loaded models to use.
 */
#include "debug/BackendTestPopup.h"

#include <charconv>

#include "economy/CurrencyManager.h"
#include "engine/ComponentType.h"
#include "engine/Device.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/Injection.h"
#include "meta/story/ProgressionManager.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "save/player/PlayerModel.h"
#include "services/ServiceManager.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

SCREEN_TYPE(BackendTestPopup,
            PopupBase,
            (m_backendId,
             m_socialNetworkId,
             m_statusTextbox,
             m_levelTextbox,
             m_gemsTextbox,
             m_dayTextbox,
             m_taskTextbox,
             m_statusScrollView),
            (Refresh,
             ClearStatus,
             BackendSignInWithDeviceId,
             BackendSignInWithSocialNetwork,
             BackendSignInWithPhonePlatform,
             SocialNetworkSignIn,
             SocialNetworkSignOut,
             PhonePlatformSignIn,
             PhonePlatformSignOut,
             CloudSave,
             CloudLoad,
             CommitCloudLoad,
             LinkSocialNetwork,
             LinkDeviceId,
             LinkPhonePlatform,
             UnlinkSocialNetwork,
             UnlinkDeviceId,
             UnlinkPhonePlatform,
             SetValues,
             CopyBackendId,
             CopySocialNetworkId))

static ProviderBackend* backend() { return Injection::Need<ServiceManager>().GetProvider<ProviderBackend>(); }

// Null where the game has no such provider.
static IAuthenticationService* accountsOf(std::string_view provider) {
  const AbstractProvider* found = Injection::Need<ServiceManager>().GetProvider(provider);
  return found ? found->GetService<IAuthenticationService>() : nullptr;
}
static IAuthenticationService* socialNetwork() { return accountsOf("SocialNetwork"); }
static IAuthenticationService* phonePlatform() { return accountsOf("PhonePlatform"); }

// Refresh writes through the widget references, so these must be bound by the time the popup is
// placed.
void BackendTestPopup::DoPlace() {
  PopupBase::DoPlace();
  Refresh();
}

void BackendTestPopup::Refresh() {
  const BackendUser* user = backend() ? backend()->loggedInUser() : nullptr;
  m_backendId->m_text = user ? user->providerId : "<none>";
  const User* member = socialNetwork() ? socialNetwork()->GetLoggedInUser() : nullptr;
  m_socialNetworkId->m_text = member ? member->providerId : "<none>";
  const auto* progression = Injection::Get<ProgressionManager>();
  const ProgressionValues values = progression ? progression->GetProgressionValues() : ProgressionValues();
  m_levelTextbox->setText(std::to_string(values.level));
  m_dayTextbox->setText(std::to_string(values.gameDay));
  m_taskTextbox->setText(std::to_string(values.task));
}

// m_status holds the whole text and the box gets a copy of it. ClearStatus therefore empties both;
// otherwise the old lines would come back with the next AddStatus.
void BackendTestPopup::AddStatus(const std::string& line) {
  m_status += line + "\n";
  m_statusTextbox->m_text = m_status;
}

void BackendTestPopup::ClearStatus() {
  m_status.clear();
  m_statusTextbox->m_text.clear();
}

// Each failed check adds a status line and ends the call without a request. Only a sign-in that
// really starts touches the flag, so a refused one cannot lower it for the one still running.
void BackendTestPopup::signIn(AuthenticationMethod method) {
  auto* service = backend() ? backend()->GetService<IAuthenticationService>() : nullptr;
  if (!service) return AddStatus("There is no backend");
  if (m_isSigningIn) return AddStatus("A sign-in is running already");
  if (service->IsLoggedIn()) return AddStatus("Already signed in");
  // Raised before Login, so that a request which completes at once can still lower it in the
  // callback. Raised afterwards, it would stay up and block further sign-ins.
  m_isSigningIn = true;
  AddStatus("Signing in to the backend");
  service->Login({method, false})->OnComplete(*this, [this](ServiceRequest<User>& request) {
    m_isSigningIn = false;
    AddStatus(request.isSuccess() ? "Signed in: " + request.GetResponseData().providerId
                                  : request.error().ToString());
    Refresh();
  });
}

// The caller hands in the flag of its own provider, so a running social network sign-in does not
// hold up one on the phone platform. Unlike signIn, it does not ask whether somebody is logged in
// already.
void BackendTestPopup::signInTo(IAuthenticationService* service, const std::string& name, bool& isSigningIn) {
  if (!service) return AddStatus("There is no " + name);
  if (isSigningIn) return AddStatus("A sign-in is running already");
  isSigningIn = true;
  AddStatus("Signing in to the " + name);
  service->Login({})->OnComplete(*this, [this, &isSigningIn](ServiceRequest<User>& request) {
    isSigningIn = false;
    AddStatus(request.isSuccess() ? "Signed in: " + request.GetResponseData().providerId
                                  : request.error().ToString());
    Refresh();
  });
}

// Without a service it only refreshes. Nothing waits for Logout here, so the id shown is the one
// the service reports right after the call.
void BackendTestPopup::signOutOf(IAuthenticationService* service) {
  if (service) service->Logout();
  Refresh();
}

void BackendTestPopup::SocialNetworkSignIn() {
  signInTo(socialNetwork(), "social network", m_isSigningInToSocialNetwork);
}
void BackendTestPopup::SocialNetworkSignOut() { signOutOf(socialNetwork()); }
void BackendTestPopup::PhonePlatformSignIn() {
  signInTo(phonePlatform(), "phone platform", m_isSigningInToPhonePlatform);
}
void BackendTestPopup::PhonePlatformSignOut() { signOutOf(phonePlatform()); }

void BackendTestPopup::CloudSave() {
  auto* models = Injection::Get<ModelManager>();
  if (!models) return AddStatus("There are no models yet");
  models->cloud().CloudSave(CloudSavePriority::Low, this, [this](const CloudSaveDelegateArgs& result) {
    // Success is recognised by an empty error text.
    const std::string error = result.error.ToString();
    AddStatus(error.empty() ? "Saved models" : "Error encountered saving cloud models: " + error);
  });
}

void BackendTestPopup::CloudLoad() {
  Injection::Need<ModelManager>().cloud().CloudLoadAllModels()->OnComplete(
      *this, [this](ServiceRequest<CloudModels>& request) {
        if (request.isError()) return AddStatus("Error loading models: " + request.error().ToString());
        if (request.GetResponseData().empty()) return AddStatus("Empty response to loading cloud models");
        // The level is printed one lower than CurrentPlayerLevel returns it: 8 with 25 gems gives
        // "Current: L=7, C=25". Both lines use the same form, so they can be compared at a glance.
        const auto tell = [this](const char* name, PlayerModel& player) {
          AddStatus(name + std::to_string(player.CurrentPlayerLevel() - 1) +
                    ", C=" + std::to_string(int32_t(player.currency.GetValue(CurrencyId::Gems))));
        };
        for (const Ref<IPersistentModel>& model : request.GetResponseData()) {
          // The response can hold models of other types. Only a PlayerModel has the level and the
          // gems to print, so the rest are passed over, and a response without one adds no line.
          auto* loaded = dynamic_cast<PlayerModel*>(model.get());
          if (!loaded) continue;
          tell("Current: L=", Injection::Need<PlayerModel>());
          tell("Loaded : L=", *loaded);
          AddStatus("Press commit to overwrite local save with cloud save");
        }
      });
}

// Belongs after a CloudLoad that has reported its figures, because it commits the models loaded
// then. It adds no status line of its own.
void BackendTestPopup::CommitCloudLoad() {
  Injection::Need<ModelManager>().cloud().CommitCloudLoadedModels("CloudLoad_UseCloudChosen");
}

// The type only picks which identity is tied. The service asked is the backend's for each type, so
// the social network and the phone platform are not looked up here.
void BackendTestPopup::link(IdentityProviderType type) {
  auto* service = backend() ? backend()->GetService<IIdentityLinkingService>() : nullptr;
  if (!service) return AddStatus("There is no backend");
  service->LinkIdentity(type, false)->OnComplete(*this, [this](ServiceRequest<bool>& request) {
    AddStatus(request.isError()
                  ? "Link failed: " + request.error().ToString()
                  : "Identity link complete.  This identity will be used to login on startup from "
                    "now on.");
  });
}

void BackendTestPopup::unlink(IdentityProviderType type) {
  auto* service = backend() ? backend()->GetService<IIdentityLinkingService>() : nullptr;
  if (!service) return AddStatus("There is no backend");
  service->UnlinkIdentity(type)->OnComplete(*this, [this](ServiceRequest<bool>& request) {
    AddStatus(request.isError()
                  ? "Unlink failed: " + request.error().ToString()
                  : "Identity unlink complete.  Login will revert back to DeviceId from now on");
  });
}

void BackendTestPopup::SetValues() {
  const std::string& text = m_gemsTextbox->m_text;
  int32_t gems = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), gems);
  // from_chars stops at the first character that does not fit: "12a" parses as 12 with end at the
  // "a", and comparing end with the end of the text rejects it. Empty text, a leading blank and
  // values beyond int32_t come back through error.
  if (error != std::errc() || end != text.data() + text.size()) return AddStatus("Not a number: " + text);
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->SetValue(float(gems), true);
}

void BackendTestPopup::CopyBackendId() { Device::copyToClipboard(m_backendId->m_text); }

void BackendTestPopup::CopySocialNetworkId() { Device::copyToClipboard(m_socialNetworkId->m_text); }

}  // namespace mirrowen

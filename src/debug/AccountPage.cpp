/*
 * Fills a debug page with account tools: it shows the backend identity and the cloud save state,
 * and offers actions that clear player data, force a cloud save, load a model from typed text or
 * open account popups. The actions look services up when they run, while the social network
 * provider is fetched once, as the page is built. The popup buttons are added last, under a
 * heading of their own.
 */
#include <algorithm>
#include <cctype>

#include "content/framework/VeskJson.h"
#include "debug/BackendTestPopup.h"
#include "debug/DebugOptions.h"
#include "debug/DebugPanel.h"
#include "engine/Device.h"
#include "engine/Hash.h"
#include "engine/Links.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelSettings.h"
#include "meta/accounts/AccountPopups.h"
#include "meta/accounts/CloudSaveManager.h"
#include "meta/accounts/ShowAccountPopup.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "services/IPlayerDataService.h"
#include "services/ISocialProfileService.h"
#include "services/PlayerDataKeys.h"
#include "services/ServiceManager.h"
#include "services/backend/ProviderBackend.h"
#include "services/providers/ProviderSocialNetwork.h"
#include "state/environment/EnvironmentModel.h"
#include "state/models/IPersistentModel.h"

namespace mirrowen {
namespace {

std::string backendId() {
  const BackendUser* user = Injection::Need<ServiceManager>().GetProvider<ProviderBackend>()->loggedInUser();
  return user && !user->providerId.empty() ? user->providerId : "<none>";
}

std::string backendInUse() {
  std::string name = Injection::Need<EnvironmentModel>().environmentId();
  // toupper is undefined for negative values other than EOF, so each char goes through uint8_t
  // first.
  std::ranges::transform(name, name.begin(), [](char c) { return char(std::toupper(uint8_t(c))); });
  return "BACKEND: " + name;
}

void clearPlayerData() {
  auto* data = IServiceManager::Find<IPlayerDataService>();
  if (!data) return;
  for (const PlayerDataKey* key : PlayerDataKeys::GetAll()) {
    data->ClearPlayerDataValue(*key);
    // One key can stand for several stored values; each of those is cleared under the key it
    // carries itself.
    for (const UserDataValue& value : data->TryGetRepeatedData(*key)) data->ClearPlayerDataValue(value.Key);
  }
}

// "Player { … }", as it stands in a report to support.
void loadModel(const std::string& text) {
  ModelManager& models = Injection::Need<ModelManager>();
  // For "Player { … }" the name is "Player" and the rest, from the space on, goes to the JSON
  // reader. Without a space the whole text is the name and the reader gets an empty string.
  const std::string name = text.substr(0, text.find(' '));
  for (const Ref<IPersistentModel>& model : models.GetAllModels()) {
    if (model->name() != name) continue;
    const Ref<VeskItem> record = model->GetDtoType().create();
    VeskJson::Read(*record, text.substr(name.size()));
    models.LoadFromDto(name, record);
    return;
  }
  Log::Error("There is no model " + name);
}

void writePopups(DebugPage& page) {
  page.heading("Popups");
  page.action("BackendDebugMenu", [] {
    DebugPanel::Hide();
    Injection::Need<MoravelUIPopupController>().ShowPopup<BackendTestPopup>(
        guidOfPath("templates/debug/BackendTestPopup"));
  });
  page.action("PhonePlatformSignIn", [] { (void)Injection::Need<CloudSaveManager>().PhonePlatformSignIn(); });
  page.action("ForceLinkPopup", [] {
    DebugPanel::Hide();
    showAccountPopup<CloudSaveForceLinkConfirmationPopup>(&UISettings::m_confirmAccountLinkForced, {});
  });
  page.action("ConflictConfirmationPopup", [] {
    DebugPanel::Hide();
    showAccountPopup<CloudSaveConflictResolutionConfirmationPopup>(
        &UISettings::m_cloudSaveConflictConfirmationPopup,
        [](auto& popup) { popup.Init(IdentityProviderType::SocialNetwork, 12, 340, 5600); });
  });
}

}  // namespace

void accountPage(DebugPage& page) {
  page.show("BackendId", backendId());
  page.display("ShowBackend", backendInUse, {1, 0, 0, 1});
  page.action("CopyBackendIdToClipboard", [] { Device::copyToClipboard(backendId()); });
  page.action("OpenDevSkerrinForLoggedInPlayer", [] {
    Links::open(Injection::Need<MoravelSettings>().GetText("support.console", "https://mirrowen.example") +
                "/playeroverview/" + Links::percentEncoded(backendId()));
  });
  page.action("ResetSocialProfile",
              [] {
                if (auto* profile = IServiceManager::Find<ISocialProfileService>())
                  profile->UpdateSocialProfile("__RESET__", "__RESET__");
              })
      .isFinal = true;
  page.action("BackendClearPlayerData", clearPlayerData).isFinal = true;
  const ModelManager& models = Injection::Need<ModelManager>();
  // The state appears as the enum's number, read once while the page is built.
  page.show("CloudSaveState", std::to_string(int32_t(models.cloud().cloudSaveState())));
  page.action("CloudSave",
              [] { Injection::Need<ModelManager>().cloud().CloudSave(CloudSavePriority::Critical); });
  page.text("LoadModel", "", loadModel).isFinal = true;
  // Without a name the player turns back.
  auto* network = Injection::Need<ServiceManager>().GetProvider<ProviderSocialNetwork>();
  // An edit writes straight into the provider and starts no sign-in. The raw pointer is captured,
  // so the provider must outlive the page.
  page.text("SocialNetworkMember", network->member, [network](const std::string& member) {
    network->member = member;
  });
  writePopups(page);
}

}  // namespace mirrowen

#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "content/framework/VeskJson.h"
#include "debug/BackendTestPopup.h"
#include "debug/DebugOptions.h"
#include "engine/Hash.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/accounts/AccountPopups.h"
#include "meta/accounts/ShowAccountPopup.h"
#include "save/ModelManager.h"
#include "services/ServiceManager.h"
#include "services/backend/ProviderBackend.h"
#include "state/models/IPersistentModel.h"

namespace mirrowen {

// "Player { … }", as it stands in a report to support.
static void loadModel(const std::string& text) {
  ModelManager& models = Injection::Need<ModelManager>();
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

void accountPage(DebugPage& page) {
  const ModelManager& models = Injection::Need<ModelManager>();
  const BackendUser* user = Injection::Need<ServiceManager>().GetProvider<ProviderBackend>()->loggedInUser();
  page.show("Account", user ? user->masterAccountId : "none");
  page.show("CloudSaveState", std::to_string(int32_t(models.cloudSaveState())));
  page.action("CloudSave", [] { Injection::Need<ModelManager>().CloudSave(CloudSavePriority::Critical); });
  page.text("LoadModel", "", loadModel);
  page.action("BackendTest", [] {
    Injection::Need<MoravelUIPopupController>().ShowPopup<BackendTestPopup>(
        guidOfPath("templates/BackendTestPopup"));
  });
  const UISettings& popups = *CMS::settings()->m_uiSettings;
  page.action("ForceLinkPopup", [&popups] {
    showAccountPopup<CloudSaveForceLinkConfirmationPopup>(popups.m_confirmAccountLinkForced, {});
  });
  page.action("ConflictConfirmationPopup", [&popups] {
    showAccountPopup<CloudSaveConflictResolutionConfirmationPopup>(
        popups.m_cloudSaveConflictConfirmationPopup,
        [](auto& popup) { popup.Init(IdentityProviderType::SocialNetwork, 12, 340, 5600); });
  });
}

}  // namespace mirrowen

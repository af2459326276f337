#pragma once

#include "content/CMSService.h"
#include "content/data/settings/SaveSystemSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "foundation/MoravelSettings.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "save/SavedModels.h"
#include "services/IAuthenticationService.h"
#include "services/StorageServiceSaveResponse.h"
#include "services/backend/ProviderBackend.h"
#include "services/providers/ProviderEngine.h"
#include "services/providers/ProviderSocialNetwork.h"
#include "shell/IMetaReloader.h"
#include "state/environment/EnvironmentModel.h"
#include "state/features/FeatureModel.h"
#include "support/Services.h"

namespace mirrowen {

// One run of the game as far as saves are concerned: the next one in the same folder finds what this one
// left. Changes are written after a second, at the latest after five. Games with the same backend file can
// share an account: those of the same player do, and one without a player has an id of its own.
class SavedGame {
 public:
  explicit SavedGame(const std::filesystem::path& folder,
                     const std::filesystem::path& backendFile = {},
                     const std::string& player = "player")
      : services(folder) {
    if (!backendFile.empty()) {
      backend = &services.add<ProviderBackend>(backendFile, Json::object());
      services.add<ProviderSocialNetwork>();
    }
    services.add<ProviderEngine>();
    services.manager->Initialize({});
    Injection::Map<Clock>(services.clock);
    Injection::Map<ServiceManager>(services.manager);
    Injection::Map<IServiceManager>(services.manager);
    Injection::Map<IMetaReloader>(m_reloader);
    Injection::Map<FeatureModel>();
    const auto settings = make<SaveSystemSettings>();
    settings->m_saveBufferTimeInMS = 1000;
    settings->m_maxSaveBufferTimeInMS = 5000;
    CMSService::Initialize();
    CMS::settings()->m_saveSystemSettings = settings;
    Injection::Map<ModelManager>(models);
    MakeSavedModels(*models);
    if (!backend) return;
    services.manager->aggregates.authentication.SetEnvironment(EnvironmentModel(
        Json::parse(R"([{ "m_environmentId": "prod", "m_backendTitleId": "TITLE" }])"), MoravelSettings()));
    player.empty() ? signIn() : signInAs(player);
  }
  ~SavedGame() {
    models->setEnableSaving(false);
    services.finishWork();
    Injection::DestroyProvider(InjectionContext::Shell);
    CMSService::Dispose();
  }

  // As the game does at each start.
  void signIn() {
    login(false);
    if (!backend->loggedInUser()) login(true);
  }
  // As the game does before it shows the town.
  void load() {
    if (models->cloud().pendingCloudSaveCommit()) {
      models->setEnableSaving(true);
      models->cloud().ApplyCloudLoadedModels();
      models->ForceSave(true);
      services.runFrames(10);
    }
    const auto verified = models->VerifySave();
    services.runFrames();
    const Async<> loading = models->Load();
    services.runFrames();
    const Async<> migrating = models->MigrateModels();
    services.runFrames();
    models->setEnableSaving(true);
  }
  // The town is built anew, if somebody has asked for it.
  bool reload() {
    if (!std::exchange(m_reloader->isAsked, false)) return false;
    models->setEnableSaving(false);
    models->Reset();
    load();
    return true;
  }
  // Frames without a change.
  void wait(double seconds) {
    for (; seconds > 0; seconds -= 0.1) {
      services.clock->advance(TimeSpan::fromSeconds(0.1));
      models->Update();
    }
    services.runFrames();
  }

  Services services;
  ProviderBackend* backend = nullptr;
  const Ref<EventDispatcher> bus = mappedBus();
  const Ref<ModelManager> models = make<ModelManager>();

 private:
  static Ref<EventDispatcher> mappedBus() {
    const auto bus = make<EventDispatcher>();
    Injection::Map<EventDispatcher>(bus);
    return bus;
  }
  struct Reloader final : Object, IMetaReloader {
    void TryReload() override { isAsked = true; }
    bool isAsked = false;
  };

  void login(bool canCreateNewAccount) {
    services.finish(IServiceManager::Find<IAuthenticationService>()->Login(
        {AuthenticationMethod::Default, canCreateNewAccount}));
  }
  void signInAs(const std::string& player) {
    ProviderStorage& device = services.manager->storage().GetStorage("Device");
    if (device.GetString(StorageKeys::DeviceId).empty()) device.Set(StorageKeys::DeviceId, player);
    login(true);
  }

  const Ref<Reloader> m_reloader = make<Reloader>();
};

}  // namespace mirrowen

#pragma once

#include "content/CMSService.h"
#include "content/data/settings/SaveSystemSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "foundation/Injection.h"
#include "save/ModelManager.h"
#include "save/SavedModels.h"
#include "services/StorageServiceSaveResponse.h"
#include "services/providers/ProviderEngine.h"
#include "support/Services.h"

namespace mirrowen {

// One run of the game as far as saves are concerned: the next one in the same folder finds what this one
// left. Changes are written after a second, at the latest after five.
class SavedGame {
 public:
  explicit SavedGame(const std::filesystem::path& folder) : services(folder) {
    services.add<ProviderEngine>();
    services.manager->Initialize({});
    Injection::Map<Clock>(services.clock);
    Injection::Map<IServiceManager>(services.manager);
    const auto settings = make<SaveSystemSettings>();
    settings->m_saveBufferTimeInMS = 1000;
    settings->m_maxSaveBufferTimeInMS = 5000;
    CMSService::Initialize();
    CMS::settings()->m_saveSystemSettings = settings;
    MakeSavedModels(*models);
  }
  ~SavedGame() {
    models->setEnableSaving(false);
    Injection::DestroyProvider(InjectionContext::Shell);
    CMSService::Dispose();
  }

  // As the game does before it shows anything.
  void load() {
    models->VerifySave();
    services.manager->worker().finish();
    const Async<> loading = models->Load();
    services.manager->worker().finish();
    const Async<> migrating = models->MigrateModels();
    services.manager->worker().finish();
    models->setEnableSaving(true);
  }
  // Frames without a change.
  void wait(double seconds) {
    for (; seconds > 0; seconds -= 0.1) {
      services.clock->advance(TimeSpan::fromSeconds(0.1));
      models->Update();
    }
    services.manager->worker().finish();
  }

  Services services;
  const Ref<ModelManager> models = make<ModelManager>();
};

}  // namespace mirrowen

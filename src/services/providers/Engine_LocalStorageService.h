#pragma once

#include "services/AbstractProvider.h"
#include "services/ILocalStorageService.h"
#include "services/providers/SaveFolder.h"

namespace mirrowen {

class ProviderEngine;
class VeskVersionWrapper;

// Each persistent model has a file in the folder "Models": its record in a version wrapper, then zeros up to
// a multiple of the model's size unit. How they are written, SaveFolder tells.
//
// Models that ask for it have backups of the days on which they were last loaded, as Player_5-3-2024.dat; two
// of them are kept. One takes the place of a file that is damaged or missing.
class Engine_LocalStorageService final : public ServiceBase<ProviderEngine>, public ILocalStorageService {
 public:
  explicit Engine_LocalStorageService(ProviderEngine& provider);

  SaveRequests VerifySave(const Models& models) override;
  SaveRequests SaveModelLocal(const Models& models) override;
  Request<bool> LoadModelLocal(IPersistentModel& model) override;
  LocalStorageServiceHooks& Hooks() override { return m_hooks; }

 private:
  Async<> verify(Models models, SaveRequests requests);
  Async<std::optional<std::string>> findWhatLacks(Ref<IPersistentModel> model);
  Async<> write(std::vector<SaveFolder::File> files, SaveRequests requests);
  Async<> load(Ref<IPersistentModel> model, Request<bool> request);
  Async<Ref<VeskVersionWrapper>> findSoundBackup(Ref<IPersistentModel> model, std::string name);
  Async<Ref<VeskVersionWrapper>> readBackup(Ref<IPersistentModel> model, std::filesystem::path file);
  Async<> removeBackup(std::filesystem::path file);
  // The newest that is left; empty when there is none.
  Async<std::filesystem::path> TrimBackupSaveFiles(Ref<IPersistentModel> model);

  std::string nameFor(const IPersistentModel& model,
                      const LocalStorageServiceHooks::SaveNameHookDelegate& hook) const;
  std::filesystem::path pathOf(const std::string& name) const { return m_basePath / (name + ".dat"); }

  const std::filesystem::path m_basePath;
  LocalStorageServiceHooks m_hooks;
};

}  // namespace mirrowen

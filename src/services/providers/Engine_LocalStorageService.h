#pragma once

#include <vector>

#include "services/AbstractProvider.h"
#include "services/ILocalStorageService.h"

namespace mirrowen {

class ProviderEngine;
class VeskVersionWrapper;

// Each persistent model has a file in the folder "Models": its record in a version wrapper, then zeros up to
// a multiple of the model's size unit. A file never gets shorter, so that a later save finds its room on a
// full disk. It is replaced whole; what breaks a save off leaves the one before.
//
// Models that ask for it have backups of the days on which they were last loaded, as Player_5-3-2024.dat; two
// of them are kept.
class Engine_LocalStorageService final : public ServiceBase<ProviderEngine>, public ILocalStorageService {
 public:
  explicit Engine_LocalStorageService(ProviderEngine& provider);

  Request<StorageServiceFileSaveResponse> VerifySave(IPersistentModel& model) override;
  Request<StorageServiceFileSaveResponse> SaveModelLocal(IPersistentModel& model) override;
  Request<bool> LoadModelLocal(IPersistentModel& model) override;
  LocalStorageServiceHooks& Hooks() override { return m_hooks; }

 private:
  using SaveRequest = Request<StorageServiceFileSaveResponse>;

  Async<> verify(Ref<IPersistentModel> model, SaveRequest request);
  Async<> write(std::string bytes, SaveRequest request);
  Async<> load(Ref<IPersistentModel> model, Request<bool> request);
  Async<Ref<VeskVersionWrapper>> findSoundBackup(Ref<IPersistentModel> model, std::string name);
  Async<Ref<VeskVersionWrapper>> readBackup(Ref<IPersistentModel> model, std::filesystem::path file);
  Async<> removeBackup(std::filesystem::path file);
  Async<> TrimBackupSaveFiles(Ref<IPersistentModel> model);

  std::string nameFor(const IPersistentModel& model,
                      const LocalStorageServiceHooks::SaveNameHookDelegate& hook) const;
  std::filesystem::path pathOf(const std::string& name) const { return m_basePath / (name + ".dat"); }

  const std::filesystem::path m_basePath;
  LocalStorageServiceHooks m_hooks;
};

}  // namespace mirrowen

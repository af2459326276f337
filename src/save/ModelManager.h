#pragma once

#include <filesystem>
#include <optional>

#include "engine/Async.h"
#include "engine/Event.h"
#include "engine/Time.h"
#include "state/models/IPersistentModel.h"

namespace mirrowen {

class CloudSaves;
class SaveJournal;
class VeskItem;
class StorageServiceSaveResponse;

// When a model is saved by itself; flags.
enum class ModelPersistenceFrequencies : int32_t {
  OnDemand = 0,
  OnModuleChange = 1,
  OnChange = 4,
  OnQuit = 8,
};
constexpr ModelPersistenceFrequencies operator|(ModelPersistenceFrequencies a,
                                                ModelPersistenceFrequencies b) {
  return ModelPersistenceFrequencies(int32_t(a) | int32_t(b));
}

// Keeps what the player owns: every model registers here once and is then saved soon after it changes. While
// changes keep coming they are written together, at the latest after the maximum time of the save settings.
//
// A model that was neither loaded nor found missing is never saved: an empty one must not replace good
// progress.
class ModelManager final : public Object {
 public:
  ModelManager();
  ~ModelManager() override;

  // `staging` is a second model of the same class, into which copies from the cloud are read.
  void Register(const Ref<IPersistentModel>& model,
                ModelPersistenceFrequencies local,
                const Ref<IPersistentModel>& staging = nullptr);
  // It is not saved any more, not even what waits. What the cloud has of it stays there.
  void Deregister(Ref<IPersistentModel> model);
  CloudSaves& cloud() const;
  const std::vector<Ref<IPersistentModel>>& GetAllModels() const { return m_allModels; }
  // The registered one of that class, or null.
  template <class T>
  T* find() const {
    for (const Ref<IPersistentModel>& model : m_allModels) {
      if (auto* found = dynamic_cast<T*>(model.get())) return found;
    }
    return nullptr;
  }

  // Loading, in this order, with saving off. Makes sure that each model has a file with room to grow.
  Ref<StorageServiceSaveResponse> VerifySave();
  Async<> Load();
  // Takes a record in place of what the model of that name has.
  void LoadFromDto(const std::string& name, const Ref<VeskItem>& record);
  // Moves progress between models where an older version kept it elsewhere; once for each load.
  Async<> MigrateModels();

  // Off until the models are loaded. Switching it off writes what still waits.
  bool enableSaving() const { return m_enableSaving; }
  void setEnableSaving(bool enable);
  // Each frame while a module runs.
  void Update();
  // What waits, now.
  void SaveQueued() { performSaveLocal({}); }
  // All models, now.
  Ref<StorageServiceSaveResponse> ForceSave(bool includeMigration);
  void OnModuleChange();
  // Also when the game is left.
  void OnApplicationPause();
  // The account is deleted: so are all files, and but for the linkage nothing is saved any more.
  void DeleteAllModels();
  // As before anything was loaded; saving must be off.
  void Reset();

  // False for a save that has lost the board: it must not replace a good one.
  bool isBoardSound() const;

  // Whoever keeps changes back for a moment writes them into the models now: what came with them is saved.
  Event<> onSaving;
  // After each batch of saves, which may still be on their way to the disk.
  Event<StorageServiceSaveResponse&> onSaveResponse;

 private:
  struct Registration {
    Ref<IPersistentModel> model;
    ModelPersistenceFrequencies local;
  };
  using Models = std::vector<Ref<IPersistentModel>>;

  void saveOnChange(IPersistentModel& model);
  Ref<StorageServiceSaveResponse> performSaveLocal(Models models);
  Models modelsFor(ModelPersistenceFrequencies frequency) const;

  const Ref<CloudSaves> m_cloud;
  Models m_allModels, m_saveQueue;
  std::vector<Registration> m_registrations;
  std::optional<TimeSpan> m_firstChange, m_lastChange;   // of the batch that waits
  std::vector<Ref<StorageServiceSaveResponse>> m_saves;  // on their way to the disk
  bool m_enableSaving = false;
  bool m_isDeleted = false;
  bool m_hasLoaded = false;  // whatever became of it: since then a model without progress is a new one
  Ref<SaveJournal> m_journal;
};

// In one step: a game that is killed meanwhile must not find some of them.
void DeleteSaves(const std::filesystem::path& folder);

}  // namespace mirrowen

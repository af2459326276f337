#pragma once

#include <filesystem>
#include <optional>

#include "engine/Async.h"
#include "engine/Event.h"
#include "engine/Time.h"
#include "foundation/LockRefCounter.h"
#include "services/ICloudModelStorageService.h"

namespace mirrowen {

class CloudSaveMetadata;
class PlayerModel;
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

enum class CloudSavePriority : int32_t { Low = 0, Important = 1, Critical = 2 };
enum class CloudSaveState : int32_t { None = 0, LoadingToCheckConflicts = 1, HasConflicts = 2, Saving = 3 };

// Why the copy in the cloud must not simply be replaced.
struct CloudSaveResult {
  bool hasSequenceNumberConflict = false;  // it is newer
  bool hasForceRemoteOverwrite = false;    // every device has to take it
  bool hasDifferentDeviceId = false;
  Ref<IPersistentModel> remoteModel, localModel;
};

struct CloudSaveDelegateArgs {
  std::vector<CloudSaveResult> results;
  ServiceError error;
};
using CloudSaveDelegate = std::function<void(const CloudSaveDelegateArgs&)>;

// Keeps what the player owns: every model registers here once and is then saved soon after it changes. While
// changes keep coming they are written together, at the latest after the maximum time of the save settings.
//
// A model that was neither loaded nor found missing is never saved: an empty one must not replace good
// progress.
//
// Player, Gameplay and Registry are kept in the cloud too, all three or none. Before the first upload of a
// run, of an account, and after each conflict, the copies in the cloud are looked at: when any is newer or
// comes from another device, nothing is uploaded until somebody decides, see CloudSaveManager.
class ModelManager final : public Object {
 public:
  ModelManager();
  ~ModelManager() override;

  // `staging` is a second model of the same class, into which copies from the cloud are read.
  void Register(const Ref<IPersistentModel>& model,
                ModelPersistenceFrequencies local,
                const Ref<IPersistentModel>& staging = nullptr,
                ModelPersistenceFrequencies remote = ModelPersistenceFrequencies::OnDemand);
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
  // All models, now.
  Ref<StorageServiceSaveResponse> ForceSave(bool includeMigration);
  void OnModuleChange();
  // Also when the game is left.
  void OnApplicationPause();
  // The account is deleted: so are all files, and but for the linkage nothing is saved any more.
  void DeleteAllModels();
  // As before anything was loaded; saving must be off.
  void Reset();

  // Off until the town is shown.
  bool enableCloudSaving = false;
  // While anybody holds this, an account is being changed and nothing is uploaded by itself.
  LockRefCounter accountDecisions;
  // True when it was accepted: `done` then hears how it ended, of a conflict once more when that is over. Low
  // priority is accepted every thirty seconds.
  bool CloudSave(CloudSavePriority priority, const Object* owner = nullptr, CloudSaveDelegate done = {});
  CloudSaveState cloudSaveState() const { return m_cloudSaveState; }
  // Also while the copies in the cloud are looked at before.
  bool isCloudSaving() const { return m_isCloudSaving; }
  const std::vector<CloudSaveResult>& lastCloudSaveFailureResults() const { return m_conflicts; }
  // Reads the copies in the cloud aside. They can be committed until the next load.
  Request<CloudModels> CloudLoadAllModels();
  const CloudModels& loadedCopies() const { return m_loadedCopies; }
  // Which of the loaded copies are newer than what is here, or come from another device.
  std::vector<CloudSaveResult> FindConflicts(const CloudModels& copies) const;
  // Takes the loaded copies in place of what is on the device, with the meta game built anew.
  void CommitCloudLoadedModels(const std::string& reason);
  bool pendingCloudSaveCommit() const { return m_pendingCloudSaveCommit; }
  // What a reload does with a pending commit, before it loads the models; saving must be on.
  void ApplyCloudLoadedModels();
  // The same before there is a meta game.
  void CommitCloudLoadedModelsNoMetaReload();
  void ChooseLocalModelsOverCloud(const std::string& reason);
  // Set by a reload, so that the town doesn't save to the cloud what was just loaded.
  bool ignoreNextModuleChangeForCloudSave = false;

  // After each batch of saves, which may still be on their way to the disk.
  Event<StorageServiceSaveResponse&> onSaveResponse;

 private:
  struct Registration {
    Ref<IPersistentModel> model, staging;
    ModelPersistenceFrequencies local, remote;
  };
  using Models = std::vector<Ref<IPersistentModel>>;

  void saveOnChange(IPersistentModel& model);
  Ref<StorageServiceSaveResponse> performSaveLocal(const Models& models);
  void saveQueued();
  Models modelsFor(ModelPersistenceFrequencies frequency) const;
  static bool hasSeenBoard(const PlayerModel& player);
  bool isBoardSound() const;

  Models cloudModels() const;
  bool hasCloudChanges() const;
  bool mayUpload() const;
  void cloudSaveUnlessRemoteIsNewer();
  void checkConflicts(const ServiceRequest<CloudModels>& copies);
  void cloudSaveOverwrite(bool forceSave);
  void finishCloudSave(const ServiceError& error);
  void tellCloudSave(std::vector<CloudSaveResult> results, const ServiceError& error);
  void commit(IPersistentModel& copy);
  void commitLoadedCopies();

  Models m_allModels, m_saveQueue;
  std::vector<Registration> m_registrations;
  std::optional<TimeSpan> m_firstChange, m_lastChange;   // of the batch that waits
  std::vector<Ref<StorageServiceSaveResponse>> m_saves;  // on their way to the disk
  bool m_enableSaving = false;
  bool m_isDeleted = false;
  struct CloudSaveCaller {
    bool hasOwner = false;
    Weak<const Object> owner;
    CloudSaveDelegate done;
  } m_cloudSaveCaller;
  CloudSaveState m_cloudSaveState = CloudSaveState::None;
  std::vector<CloudSaveResult> m_conflicts;
  std::optional<DateTime> m_lastCloudSaveTime;
  CloudModels m_loadedCopies;
  std::string m_checkedAccount;  // whose copies were looked at without a conflict
  bool m_isCloudSaving = false, m_isCloudLoading = false;
  bool m_isCloudSaveWanted = false;  // what runs began before the game was left
  bool m_pendingCloudSaveCommit = false;
  bool m_hasLoaded = false;  // whatever became of it: since then a model without progress is a new one
  Ref<SaveJournal> m_journal;
};

// In one step: a game that is killed meanwhile must not find some of them.
void DeleteSaves(const std::filesystem::path& folder);

}  // namespace mirrowen

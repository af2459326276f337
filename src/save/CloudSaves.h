#pragma once

#include <optional>

#include "engine/Time.h"
#include "foundation/LockRefCounter.h"
#include "services/ICloudModelStorageService.h"

namespace mirrowen {

class ModelManager;

enum class CloudSavePriority : int32_t { Low = 0, Important = 1, Critical = 2 };
enum class CloudSaveState : int32_t { None = 0, LoadingToCheckConflicts = 1, HasConflicts = 2, Saving = 3 };

// Why the copy in the cloud must not simply be replaced.
struct CloudSaveResult {
  bool hasSequenceNumberConflict = false;  // it is newer
  bool hasForceRemoteOverwrite = false;    // every device has to take it
  bool hasDifferentDeviceId = false;       // or it is of another account
  Ref<IPersistentModel> remoteModel, localModel;
};

struct CloudSaveDelegateArgs {
  std::vector<CloudSaveResult> results;
  ServiceError error;
};
using CloudSaveDelegate = std::function<void(const CloudSaveDelegateArgs&)>;

// The copies in the cloud of Player, Gameplay and Registry: all three or none. Before the first upload of a
// run, of an account, after each conflict, and when another device has saved meanwhile, the copies in the
// cloud are looked at: when any is newer or comes from another device, nothing is uploaded until somebody
// decides, see CloudSaveResolution.
class CloudSaves final : public Object {
 public:
  explicit CloudSaves(ModelManager& models);

  // The second model of a class, into which the copy from the cloud is read.
  void AddStaging(const Ref<IPersistentModel>& staging) { m_staging.push_back(staging); }
  // When the game is left.
  void OnApplicationPause();

  // Off until the town is shown, and once the account is deleted.
  bool enableCloudSaving = false;
  // What is played there stays here: the copies in the cloud are of the player's own game.
  bool isTestersWorld() const;
  // While anybody holds this, an account is being changed and nothing is uploaded by itself.
  LockRefCounter accountDecisions;
  // True when it was accepted: `done` then hears how it ended, of a conflict once more when that is over. Low
  // priority is accepted every thirty seconds.
  bool CloudSave(CloudSavePriority priority, const Object* owner = nullptr, CloudSaveDelegate done = {});
  CloudSaveState cloudSaveState() const { return m_cloudSaveState; }
  // Also while the copies in the cloud are looked at before.
  bool isCloudSaving() const {
    return m_cloudSaveState == CloudSaveState::Saving ||
           m_cloudSaveState == CloudSaveState::LoadingToCheckConflicts;
  }
  const std::vector<CloudSaveResult>& lastCloudSaveFailureResults() const { return m_conflicts; }
  // Reads the copies in the cloud aside. They can be committed until the next load.
  Request<CloudModels> CloudLoadAllModels();
  const CloudModels& loadedCopies() const { return m_loadedCopies; }
  // A save has found that somebody has to decide.
  Event<> onConflict;
  // The device has come to this account with the game of another one, and nobody has decided yet.
  bool IsGameOfOtherAccount() const;
  // The models are loaded, and nothing has changed them yet.
  void OnLoad();
  // At a start: the loaded copies go on from the game here, with which nothing was done since. Whoever takes
  // them loses nothing.
  bool DoCopiesGoOn() const;
  // Which of the loaded copies are newer than what is here, or come from another device or account.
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

 private:
  using Models = std::vector<Ref<IPersistentModel>>;

  Models cloudModels() const;
  bool hasCloudChanges() const;
  bool mayUpload() const;
  void cloudSaveUnlessRemoteIsNewer();
  void checkConflicts(const ServiceRequest<CloudModels>& copies);
  // The game here takes the place of the loaded copies. `areTaken` where it was just made of them.
  void replaceCopies(bool areTaken = false);
  void cloudSaveOverwrite(bool forceSave);
  void finishCloudSave(const ServiceError& error);
  void tellCloudSave(std::vector<CloudSaveResult> results, const ServiceError& error);
  void commit(IPersistentModel& copy);
  void commitLoadedCopies();

  ModelManager& m_models;
  CloudModels m_staging;
  struct CloudSaveCaller {
    bool hasOwner = false;
    Weak<const Object> owner;
    CloudSaveDelegate done;
  } m_cloudSaveCaller;
  CloudSaveState m_cloudSaveState = CloudSaveState::None;
  std::vector<CloudSaveResult> m_conflicts;
  std::optional<TimeSpan> m_lastCloudSaveTime;
  CloudModels m_loadedCopies;
  std::string m_checkedAccount;  // whose copies were looked at without a conflict
  bool m_isCloudLoading = false;
  bool m_isCloudSaveWanted = false;  // what runs began before the game was left
  bool m_pendingCloudSaveCommit = false;
  bool m_wasCopied = false;  // all that was on this device when it was loaded had arrived in the cloud
};

}  // namespace mirrowen

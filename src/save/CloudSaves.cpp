/*
 * Uploads the cloud models and settles which game wins when the cloud holds another one. CloudSave
 * either uploads directly, when the logged-in account was already checked, or first loads the
 * copies and compares them. Without conflicts the upload follows; with conflicts the state stays
 * HasConflicts until a choice or a later save. m_loadedCopies carries the copies from a load to
 * that choice, and m_checkedAccount records that direct uploads are allowed. Each accepted save
 * ends in tellCloudSave.
 */
#include "save/CloudSaves.h"

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Hash.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/CloudSaveMetadataModel.h"
#include "save/CopyNotes.h"
#include "save/CoreEvents.h"
#include "save/ModelManager.h"
#include "save/SupportCase.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "services/IAuthenticationService.h"
#include "services/IServiceManager.h"
#include "shell/IMetaReloader.h"
#include "state/TimeUtil.h"
#include "state/environment/EnvironmentModel.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

// Pass only models that implement ICloudPersistentModel: the cast to a reference throws for
// others.
static CloudSaveMetadata& metadataOf(IPersistentModel& model) {
  return dynamic_cast<ICloudPersistentModel&>(model).cloudMetadata();
}

// Empty when there is no service or nobody is logged in.
static std::string currentAccount() {
  const auto* authentication = IServiceManager::Find<IAuthenticationService>();
  const User* user = authentication ? authentication->GetLoggedInUser() : nullptr;
  return user ? user->providerId : std::string();
}

// With nobody logged in, the owner noted before stays.
static void rememberOwner() {
  if (!currentAccount().empty()) CopyNotes().setOwner(currentAccount());
}

// Entering and leaving the core game both ask with Low priority, so quick switching falls under
// the thirty second limit.
CloudSaves::CloudSaves(ModelManager& models) : m_models(models) {
  if (auto* bus = Injection::Get<EventDispatcher>()) {
    bus->Add<GameEvents::PlayCore>(*this, [this](const auto&) { CloudSave(CloudSavePriority::Low); });
    bus->Add<GameEvents::CloseCore>(*this, [this](const auto&) { CloudSave(CloudSavePriority::Low); });
  }
}

void CloudSaves::OnApplicationPause() {
  if (FeatureModel::IsFeatureActive(GameFeature::ANRInvestigations_OnPause_DisableCloudSave)) return;
  // A save refused because another is still running is made up for in finishCloudSave. Refusals
  // for other reasons aren't remembered.
  m_isCloudSaveWanted = !CloudSave(CloudSavePriority::Important) && isCloudSaving();
}

// The order is that of GetAllModels. stateOf joins the records in this order, so a different order
// would give a different state for the same game.
CloudSaves::Models CloudSaves::cloudModels() const {
  Models models;
  for (const Ref<IPersistentModel>& model : m_models.GetAllModels()) {
    if (dynamic_cast<ICloudPersistentModel*>(model.get())) models.push_back(model);
  }
  return models;
}

bool CloudSaves::isTestersWorld() const {
  const auto* environments = Injection::Get<EnvironmentModel>();
  return environments && environments->IsTestConfigActive();
}

bool CloudSaves::CloudSave(CloudSavePriority priority, const Object* owner, CloudSaveDelegate done) {
  if (!enableCloudSaving || isCloudSaving() || m_isCloudLoading || accountDecisions.retainCount() > 0 ||
      isTestersWorld())
    return false;
  const TimeSpan now = Injection::Get<Clock>()->steadyNow();
  // Accepted saves of each priority restart the wait, but only Low ones are held back by it. After
  // a save at 100 s, a Low one at 120 s is refused and one at 130 s accepted; an Important one at
  // 120 s goes through and moves the next Low one to 150 s.
  if (priority == CloudSavePriority::Low && m_lastCloudSaveTime &&
      now - *m_lastCloudSaveTime < TimeSpan::fromSeconds(30)) {
    return false;
  }
  // Whether an owner was given is noted apart, since an empty weak reference alone can't tell
  // "none given" from "gone since".
  m_cloudSaveCaller = {owner != nullptr, owner, std::move(done)};
  m_lastCloudSaveTime = now;
  const std::string account = currentAccount();
  // The test for an empty account is needed: m_checkedAccount is empty too before a check, and the
  // two would count as equal.
  if (m_cloudSaveState == CloudSaveState::HasConflicts || account.empty() || account != m_checkedAccount) {
    cloudSaveUnlessRemoteIsNewer();
  } else {
    cloudSaveOverwrite(priority == CloudSavePriority::Critical);
  }
  return true;
}

// checkConflicts can lead into cloudSaveOverwrite, which gives up while m_isCloudLoading is set.
// The listener inside CloudLoadAllModels therefore has to run before this one.
void CloudSaves::cloudSaveUnlessRemoteIsNewer() {
  m_cloudSaveState = CloudSaveState::LoadingToCheckConflicts;
  CloudLoadAllModels()->OnComplete(
      *this, [this](const ServiceRequest<CloudModels>& copies) { checkConflicts(copies); });
}

Request<CloudModels> CloudSaves::CloudLoadAllModels() {
  auto* storage = IServiceManager::Find<ICloudModelStorageService>();
  // Emptied before the request, so a failed load leaves nothing behind that could be committed.
  m_loadedCopies.clear();
  m_checkedAccount.clear();  // until somebody has decided: the backend now lets this device replace them
  if (!storage) return failedRequest<CloudModels>(FrameworkError::NotSupported);
  m_isCloudLoading = true;
  Request<CloudModels> request = storage->LoadModelsCloud(m_staging);
  request->OnComplete(*this, [this](const ServiceRequest<CloudModels>& copies) {
    m_isCloudLoading = false;
    if (copies.isSuccess()) m_loadedCopies = copies.GetResponseData();
  });
  return request;
}

void CloudSaves::checkConflicts(const ServiceRequest<CloudModels>& copies) {
  m_conflicts.clear();
  if (!copies.isSuccess()) {
    Log::MessageRelease("Unable to load cloud models to attempt overwriting it.  Aborting save: " +
                        copies.error().ToString());
    m_cloudSaveState = CloudSaveState::None;
    return tellCloudSave({}, copies.error());
  }
  m_conflicts = FindConflicts(copies.GetResponseData());
  // The upload is forced from here, so it goes out even when the models have no changes waiting.
  if (m_conflicts.empty()) return replaceCopies();
  m_checkedAccount.clear();
  // Set before the caller and onConflict are told, so that listeners asking for the state already
  // find the conflict.
  m_cloudSaveState = CloudSaveState::HasConflicts;
  tellCloudSave(m_conflicts, {FrameworkError::CloudSerialization_RemoteVersionDoesNotMatchLocal, {}, 0, {}});
  onConflict.raise();
}

bool CloudSaves::IsGameOfOtherAccount() const {
  const std::string owner = CopyNotes().owner();
  // A noted owner also differs from an empty account: with "A" noted and nobody logged in, this is
  // true. Without a noted owner it is false.
  return !owner.empty() && owner != currentAccount();
}

std::vector<CloudSaveResult> CloudSaves::FindConflicts(const CloudModels& copies) const {
  const CopyNotes notes;
  const bool isOthers = IsGameOfOtherAccount();
  std::vector<CloudSaveResult> conflicts;
  for (const Ref<IPersistentModel>& copy : copies) {
    const CloudSaveMetadata& remote = metadataOf(*copy);
    const std::string& name = remote.lastSavedDeviceId();
    for (const Ref<IPersistentModel>& model : cloudModels()) {
      // Copies and models are paired by name; a copy without a partner here is no conflict.
      if (model->name() != copy->name()) continue;
      const CloudSaveMetadata& local = metadataOf(*model);
      // Only a higher number counts as newer: 7 in the cloud against 5 here conflicts, 5 against 5
      // doesn't. A forced copy stops conflicting once it is noted as taken. A copy without a
      // device name can't be looked up in the notes, so the owner of the game decides instead.
      const CloudSaveResult result{remote.cloudSaveSequenceNumber() > local.cloudSaveSequenceNumber(),
                                   remote.forceRemoteLoad() && !notes.isTaken(name),
                                   name.empty() ? isOthers : !notes.isKnown(name, local.lastSavedDeviceId()),
                                   copy,
                                   model};
      if (result.hasSequenceNumberConflict || result.hasForceRemoteOverwrite || result.hasDifferentDeviceId)
        conflicts.push_back(result);
    }
  }
  return conflicts;
}

bool CloudSaves::hasCloudChanges() const {
  // RemoteStorage has its own change mark, which cloudSaveOverwrite handles once an upload has
  // been started.
  return std::ranges::any_of(cloudModels(), [](const auto& model) {
    return model->HasChanges(ModelChangeObserverKeys::RemoteStorage);
  });
}

// Neither an empty player nor one who has lost the board may replace a good copy, and what isn't kept here
// isn't kept there either: the next start would find two games.
bool CloudSaves::mayUpload() const {
  // A model that isn't registered doesn't stand in the way; one that is has to be loaded.
  const auto* player = m_models.find<PlayerModel>();
  const auto* gameplay = m_models.find<GameplayModel>();
  return m_models.enableSaving() && (!player || player->IsLoaded()) && (!gameplay || gameplay->IsLoaded()) &&
         m_models.isBoardSound();
}

static std::string nameOf(const CloudModels& copies) {
  // The first copy speaks for the whole set, because cloudSaveOverwrite gives all models of an
  // upload the same name.
  return copies.empty() ? std::string() : metadataOf(*copies.front()).lastSavedDeviceId();
}

// Differs as soon as anything in the records does.
static std::string stateOf(const std::vector<Ref<VeskItem>>& records) {
  std::string all;
  for (const Ref<VeskItem>& record : records) {
    // One missing record makes the whole state empty, rather than a state of the remaining
    // records.
    if (!record) return {};
    const std::vector<uint8_t> bytes = record->ToBuffer();
    all.append(bytes.begin(), bytes.end());
  }
  return guidOfPath(all).toString();
}

void CloudSaves::OnLoad() {
  std::vector<Ref<VeskItem>> records;
  for (const Ref<IPersistentModel>& model : cloudModels()) records.push_back(model->loadedRecord());
  // Compares the records as loaded with the state noted after the last upload that succeeded.
  // Changes made before this call could hide that they match.
  m_wasCopied = CopyNotes().hasArrived(stateOf(records));
}

bool CloudSaves::DoCopiesGoOn() const {
  // The cloud copy's origin has to be the id of the game here. m_wasCopied is needed as well:
  // progress made here after the last upload would be missing from that copy.
  return m_wasCopied && CopyNotes::originOf(nameOf(m_loadedCopies)) == CopyNotes::idOf(nameOf(cloudModels()));
}

void CloudSaves::replaceCopies(bool areTaken) {
  // Read before m_loadedCopies is emptied below. A game just made of the copies continues from
  // their id, while a local game that replaces them keeps its own origin.
  const std::string replaced = nameOf(m_loadedCopies);
  CopyNotes().drawNextName(replaced,
                           areTaken ? CopyNotes::idOf(replaced) : CopyNotes::originOf(nameOf(cloudModels())));
  // What was given up isn't newer any more, also when the line is gone in this very moment.
  for (const Ref<IPersistentModel>& copy : m_loadedCopies) {
    for (const Ref<IPersistentModel>& model : cloudModels()) {
      if (model->name() != copy->name()) continue;
      CloudSaveMetadata& mine = metadataOf(*model);
      // With 5 here and 9 in the cloud this gives 9, and the upload below makes it 10. With 9 here
      // and 5 there it stays 9.
      mine.setCloudSaveSequenceNumber(
          std::max(mine.cloudSaveSequenceNumber(), metadataOf(*copy).cloudSaveSequenceNumber()));
    }
  }
  // From now on saves for this account upload directly, until a load or a mismatch clears the
  // mark.
  m_checkedAccount = currentAccount();
  m_loadedCopies.clear();
  m_conflicts.clear();
  cloudSaveOverwrite(true);
}

void CloudSaves::cloudSaveOverwrite(bool forceSave) {
  auto* storage = IServiceManager::Find<ICloudModelStorageService>();
  // These refusals end the save with an error, so the caller isn't left waiting and the state
  // doesn't stay busy.
  if (m_isCloudLoading || !mayUpload() || !storage) {
    m_cloudSaveState = CloudSaveState::None;
    return tellCloudSave({}, {FrameworkError::CloudSerialization_SerializationFailed, {}, 0, {}});
  }
  m_cloudSaveState = CloudSaveState::Saving;
  const std::string name = CopyNotes().nextName();
  CloudModels upload;
  // Without force or changes the list stays empty. The request is still made, but its success then
  // leaves the notes untouched.
  if (forceSave || hasCloudChanges()) upload = cloudModels();
  for (const Ref<IPersistentModel>& model : upload) {
    CloudSaveMetadata& metadata = metadataOf(*model);
    // Unchanged models count up as well, so that the whole set carries one name and each number
    // rises by one.
    metadata.setCloudSaveSequenceNumber(metadata.cloudSaveSequenceNumber() + 1);
    metadata.setLastSavedDeviceId(name);
    // A mark that forces other devices isn't passed on by an ordinary upload.
    metadata.setForceRemoteLoad(false);
    metadata.lastSavedDateTime = TimeUtil::now();
  }
  // First here: the next start must not find a copy in the cloud that is newer than the game it came from.
  m_models.SaveQueued();
  // Another account's game belongs here once it has arrived: somebody may have saved theirs a moment before.
  if (!IsGameOfOtherAccount()) rememberOwner();
  const Request<bool> request = storage->SaveModelsCloud(upload);
  std::vector<Ref<VeskItem>> records;
  for (const Ref<IPersistentModel>& model : upload) records.push_back(model->SaveToDto());
  // Worked out now and captured by value, because the game can go on while the request runs. It is
  // noted as arrived only on success.
  const std::string state = stateOf(records);
  // Handled before the answer comes, so that changes made during the upload count for the next
  // one. A failure registers the change again.
  for (const Ref<IPersistentModel>& model : upload)
    model->HandleChanges(ModelChangeObserverKeys::RemoteStorage);
  request->OnComplete(*this, [this, upload, name, state](const ServiceRequest<bool>& saved) {
    ServiceError error = saved.error();
    if (saved.isError()) {
      for (const Ref<IPersistentModel>& model : upload) model->RegisterChange();
      // Another device has saved since the copies were looked at.
      if (error.frameworkError == FrameworkError::CloudSerialization_RemoteVersionDoesNotMatchLocal) {
        m_checkedAccount.clear();
        // The copies that somebody is choosing from, or has chosen, stay as they are. While saving is off,
        // the start looks at them itself.
        if (accountDecisions.retainCount() == 0 && enableCloudSaving) return cloudSaveUnlessRemoteIsNewer();
      }
      // A failed request may carry no framework code, and None would tell the caller nothing of
      // the failure.
      if (error.frameworkError == FrameworkError::None) {
        error.frameworkError = FrameworkError::CloudSerialization_UploadFailed;
      }
    } else if (!upload.empty()) {
      CopyNotes notes;
      notes.forgetTaken();
      notes.setArrived(state);
      // The models may be empty by now, as the game is built anew.
      notes.drawNextName(name, CopyNotes::originOf(name));
      rememberOwner();
    }
    finishCloudSave(error);
  });
}

// The state is reset before the caller is told, so its callback can start another save. The wanted
// flag is cleared before the follow-up save, which would otherwise repeat itself after each
// finish.
void CloudSaves::finishCloudSave(const ServiceError& error) {
  m_cloudSaveState = CloudSaveState::None;
  tellCloudSave({}, error);
  if (std::exchange(m_isCloudSaveWanted, false)) CloudSave(CloudSavePriority::Important);
}

// Who heard of a conflict hears again when that is over.
void CloudSaves::tellCloudSave(std::vector<CloudSaveResult> results, const ServiceError& error) {
  // Works on a copy and clears the member before the call, since the callback may start a save
  // that registers a new caller. With conflicts the member is kept for the later answer. A caller
  // whose owner is gone isn't called.
  const CloudSaveCaller caller = m_cloudSaveCaller;
  if (results.empty()) m_cloudSaveCaller = {};
  if (caller.done && (!caller.hasOwner || caller.owner)) caller.done({std::move(results), error});
}

static void tellSupport(const std::string& reason, const char* otherwise) {
  GameEvents::SupportCase event;
  event.name = reason.empty() ? otherwise : reason;
  Log::MessageRelease("Progress of the cloud or of this device: " + event.name);
  if (auto* bus = Injection::Get<EventDispatcher>()) bus->Dispatch(event);
}

// Loads nothing into the models yet: it marks the commit as pending and asks for a reload, which
// is to call ApplyCloudLoadedModels. m_loadedCopies has to survive until then. Switching cloud
// saving off makes CloudSave refuse meanwhile.
void CloudSaves::CommitCloudLoadedModels(const std::string& reason) {
  m_pendingCloudSaveCommit = true;
  enableCloudSaving = false;
  tellSupport(reason, "CloudLoad_ForcedCloudSupport");
  if (IMetaReloader* reloader = Injection::Get<IMetaReloader>()) reloader->TryReload();
}

void CloudSaves::ApplyCloudLoadedModels() {
  // Has to come before replaceCopies, which empties m_loadedCopies. That goes to the upload
  // without asking enableCloudSaving, but mayUpload still needs saving to be on in the
  // ModelManager.
  commitLoadedCopies();
  replaceCopies(true);
  // Last: who is killed before the other game is on the disk has the former one, and is asked again.
  rememberOwner();
  m_pendingCloudSaveCommit = false;
}

// Uploads nothing and leaves the loaded copies in place, unlike ApplyCloudLoadedModels.
void CloudSaves::CommitCloudLoadedModelsNoMetaReload() {
  commitLoadedCopies();
  // Else the game would meet the copy that it goes on from as somebody else's.
  CopyNotes().drawNextName(nameOf(m_loadedCopies));
  rememberOwner();
  tellSupport({}, "CloudLoad_ForcedCloudSupport");
}

void CloudSaves::commitLoadedCopies() {
  for (const Ref<IPersistentModel>& copy : m_loadedCopies) {
    commit(*copy);
    const CloudSaveMetadata& metadata = metadataOf(*copy);
    // Noted by name, so FindConflicts doesn't demand the same forced copy again. The next upload
    // that succeeds forgets these notes.
    if (metadata.forceRemoteLoad()) CopyNotes().setTaken(metadata.lastSavedDeviceId());
  }
  m_conflicts.clear();
  m_cloudSaveState = CloudSaveState::None;
}

void CloudSaves::commit(IPersistentModel& copy) {
  auto* gameplay = dynamic_cast<GameplayModel*>(&copy);
  // The answer lies in the player's copy, so the whole loaded set is searched, not just the copy
  // being committed.
  const bool isNewGame = std::ranges::any_of(m_loadedCopies, [](const auto& other) {
    const auto* player = dynamic_cast<const PlayerModel*>(other.get());
    return player && !player->behaviour.properties().m_playerSeenCore;
  });
  // A gameplay copy without a generated board is believed only if the player's copy hasn't seen
  // the core game either. Otherwise it would replace the board here with an empty one.
  if (gameplay && !isNewGame && !gameplay->boards().defaultBoard().grid().initialBoardGenerated()) {
    return Log::Error(
        "Attempted to reset Gameplay model to default in CommitCloudLoadedModel.  How did this happen?");
  }
  for (const Ref<IPersistentModel>& model : cloudModels()) {
    if (model->name() != copy.name() || !copy.loadedRecord()) continue;
    const Ref<VeskVersionWrapper> wrapper = VeskDataVersion::Wrap(copy.loadedRecord());
    // The wrapper carries the version the copy was loaded with, not one assumed from the model
    // here.
    wrapper->m_version = copy.LoadedDataVersion();
    model->LoadFromDto(*wrapper);
    // The mark may have come in with the record and has done its work once the copy is taken.
    metadataOf(*model).setForceRemoteLoad(false);
  }
}

void CloudSaves::ChooseLocalModelsOverCloud(const std::string& reason) {
  tellSupport(reason, "CloudLoad_ForcedLocalBetter");
  Log::MessageRelease("Choosing local models over cloud");
  // No model is loaded here; the local game is lifted above the copies and uploaded. With 5 here
  // and 8 in the cloud it goes out as 9.
  replaceCopies();
  // A commit still pending is dropped, as its copies have just been given up.
  m_pendingCloudSaveCommit = false;
}

}  // namespace mirrowen

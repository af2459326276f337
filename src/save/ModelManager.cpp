/*
 * Gathers changed models in a queue and writes them to local storage in batches. A change reaches
 * saveOnChange() through the model's event, Update() waits for a pause or the time limit, and
 * performSaveLocal() does the writing for this and for the other occasions, such as a pause or a
 * module change. Loading fills the models, then lets the cloud part and the journal start;
 * migration may load a second time. The queue and its two times belong together: Update() does
 * nothing while the first time is unset.
 */
#include "save/ModelManager.h"

#include "content/CMSService.h"
#include "content/data/settings/SaveSystemSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/Clock.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/CloudSaveMetadataModel.h"
#include "save/CloudSaves.h"
#include "save/IdentityLinkageModel.h"
#include "save/SaveJournal.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "save/upgrades/ModelMigrations.h"
#include "services/ServiceManager.h"
#include "services/StorageServiceSaveResponse.h"

namespace mirrowen {

// OnDemand is 0 and so never matches. With flags 5, OnChange gives 5 & 4 = 4, which is true, and
// OnQuit gives 5 & 8 = 0.
static bool has(ModelPersistenceFrequencies flags, ModelPersistenceFrequencies flag) {
  return int32_t(flags) & int32_t(flag);
}

ModelManager::ModelManager() : m_cloud(make<CloudSaves>(*this)) {}
ModelManager::~ModelManager() = default;

CloudSaves& ModelManager::cloud() const { return *m_cloud; }

void ModelManager::Register(const Ref<IPersistentModel>& model,
                            ModelPersistenceFrequencies local,
                            const Ref<IPersistentModel>& staging) {
  m_allModels.push_back(model);
  m_registrations.push_back({model, local});
  if (staging) m_cloud->AddStaging(staging);
  // Only models that can go to the cloud get an observer for it; the others would gather changes
  // for nobody.
  if (dynamic_cast<ICloudPersistentModel*>(model.get())) {
    model->RegisterObserver(ModelChangeObserverKeys::RemoteStorage);
  }
  if (has(local, ModelPersistenceFrequencies::OnChange)) {
    // The listener lives in the model's own event, so it holds the model weakly: a strong
    // reference would keep the model alive through itself.
    model->onChange.add(*this, [this, weak = Weak(model.get())](AbstractModel&) { saveOnChange(*weak); });
  }
}

// Taken by value, since a caller may pass an element of m_allModels itself, which the erasing
// below would change under a reference.
void ModelManager::Deregister(Ref<IPersistentModel> model) {
  model->onChange.remove(*this);
  std::erase(m_allModels, model);
  std::erase(m_saveQueue, model);
  std::erase_if(m_registrations,
                [&](const Registration& registration) { return registration.model == model; });
}

void ModelManager::saveOnChange(IPersistentModel& model) {
  m_lastChange = Injection::Get<Clock>()->steadyNow();
  // The first time stays for the whole batch while the last one moves with each change, so
  // Update() can measure both the pause and the total wait.
  if (!m_firstChange) m_firstChange = m_lastChange;
  if (!contains(m_saveQueue, &model)) m_saveQueue.emplace_back(&model);
}

void ModelManager::Update() {
  if (m_journal) m_journal->Update();
  if (!m_firstChange || !m_enableSaving) return;
  const Ref<SaveSystemSettings>& settings = CMS::settings()->m_saveSystemSettings;
  const TimeSpan now = Injection::Get<Clock>()->steadyNow();
  const auto isOver = [&](TimeSpan since, int32_t milliseconds) {
    // Dividing by 1000.0 keeps fractions: 1500 becomes 1.5 seconds, not 1.
    return now - since > TimeSpan::fromSeconds(milliseconds / 1000.0);
  };
  // With a buffer of 2000 and a maximum of 10000, a change in each second never leaves a long
  // enough pause, but the batch is written once its first change is more than 10 seconds old.
  // Without settings it is written at once.
  if (!settings || isOver(*m_lastChange, settings->m_saveBufferTimeInMS) ||
      isOver(*m_firstChange, settings->m_maxSaveBufferTimeInMS)) {
    SaveQueued();
  }
}

Ref<StorageServiceSaveResponse> ModelManager::performSaveLocal(Models models) {
  const auto response = make<StorageServiceSaveResponse>();
  auto* storage = IServiceManager::Find<ILocalStorageService>();
  // An early return leaves the queue and its times as they are, so what waits is still there for a
  // later save.
  if (!m_enableSaving || !storage) return response;
  // Has to come before the queue is read: listeners may change models now, and those changes join
  // this batch.
  onSaving.tell();
  if (m_journal) m_journal->Update();
  isBoardSound();
  // All that has changed by now goes together: the next start finds all of it, or nothing.
  for (const Ref<IPersistentModel>& changed : m_saveQueue) {
    if (!contains(models, changed)) models.push_back(changed);
  }
  Models saved;
  for (const Ref<IPersistentModel>& model : models) {
    // Before Load() has ended, only a model that is loaded itself may be written; after that, one
    // without a file counts as new and is written too.
    if (!model->IsLoaded() && !m_hasLoaded) continue;
    if (m_isDeleted && !dynamic_cast<IdentityLinkageModel*>(model.get())) continue;
    if (auto* cloudModel = dynamic_cast<ICloudPersistentModel*>(model.get())) {
      cloudModel->cloudMetadata().setForceRemoteLoad(false);
    }
    saved.push_back(model);
  }
  for (auto& request : storage->SaveModelLocal(saved)) response->AddFileRequest(std::move(request));
  for (const Ref<IPersistentModel>& model : saved) {
    model->HandleChanges(ModelChangeObserverKeys::LocalStorage);
  }
  // Saving may have changed a model a last time: that is in the file already.
  std::erase_if(m_saveQueue, [&](const auto& model) { return contains(models, model); });
  // A change that came during the save to a model outside this batch is still queued. The times
  // then stay, or Update() would not see it.
  if (m_saveQueue.empty()) m_firstChange = m_lastChange = std::nullopt;
  // Progress that can't be written goes with the next save, which would hold the price of something without
  // it. All else waits until it changes again: files are written together or not at all.
  for (size_t i = 0; i < saved.size(); ++i) {
    if (!dynamic_cast<ICloudPersistentModel*>(saved[i].get())) continue;
    // Takes the request at i for the one of saved[i], so SaveModelLocal() must give one request
    // for each model, in the same order. A model that was deregistered meanwhile is not queued
    // again. No time is set here, so this alone doesn't make Update() try again.
    response->allRequests()[i]->OnError(*this, [this, model = saved[i]](auto&) {
      if (contains(m_allModels, model) && !contains(m_saveQueue, model)) m_saveQueue.push_back(model);
    });
  }
  if (response->allRequests().empty()) return response;
  std::erase_if(m_saves, [](const auto& save) { return save->AllRequestsComplete(); });
  m_saves.push_back(response);
  onSaveResponse.raise(*response);
  return response;
}

void ModelManager::setEnableSaving(bool enable) {
  // Has to run before the flag changes, since performSaveLocal() writes nothing while saving is
  // off.
  if (!enable) SaveQueued();
  m_enableSaving = enable;
}

Ref<StorageServiceSaveResponse> ModelManager::ForceSave(bool includeMigration) {
  if (includeMigration) (void)MigrateModels();
  return performSaveLocal(m_allModels);
}

ModelManager::Models ModelManager::modelsFor(ModelPersistenceFrequencies frequency) const {
  Models models;
  for (const Registration& registration : m_registrations) {
    if (has(registration.local, frequency)) models.push_back(registration.model);
  }
  return models;
}

void ModelManager::OnModuleChange() {
  performSaveLocal(modelsFor(ModelPersistenceFrequencies::OnModuleChange));
}

void ModelManager::OnApplicationPause() {
  SaveQueued();
  performSaveLocal(modelsFor(ModelPersistenceFrequencies::OnQuit));
  m_cloud->OnApplicationPause();
}

void DeleteSaves(const std::filesystem::path& folder) {
  // The path must not end in a slash: parent_path() would then give the folder itself, and the new
  // name would lie inside it.
  const std::filesystem::path gone = folder.parent_path() / "Models.deleted";
  // A run that was killed after the rename leaves this folder behind, and a rename onto a folder
  // that isn't empty fails.
  std::filesystem::remove_all(gone);
  if (std::filesystem::exists(folder)) std::filesystem::rename(folder, gone);
  std::filesystem::remove_all(gone);
}

void ModelManager::DeleteAllModels() {
  // Set before the save at the end, which thereby leaves out all but the linkage model.
  m_isDeleted = true;
  m_cloud->enableCloudSaving = false;
  auto* services = Injection::Get<ServiceManager>();
  if (!services) return;
  // After what is still on its way to the disk.
  (void)services->worker().run([folder = services->dataFolder() / "Models"] { DeleteSaves(folder); });
  performSaveLocal(m_allModels);
}

void ModelManager::Reset() {
  m_hasLoaded = false;
  for (const Ref<IPersistentModel>& model : m_allModels) model->Reset();
  // Cleared after the models are reset, because a reset may itself report changes, and empty
  // models must not wait for saving.
  m_saveQueue.clear();
  m_firstChange = m_lastChange = std::nullopt;
}

Ref<StorageServiceSaveResponse> ModelManager::VerifySave() {
  Ref<StorageServiceSaveResponse> response = make<StorageServiceSaveResponse>();
  auto* storage = IServiceManager::Find<ILocalStorageService>();
  if (!storage) return response;
  for (auto& request : storage->VerifySave(m_allModels)) response->AddFileRequest(std::move(request));
  return response;
}

Async<> ModelManager::Load() {
  auto* storage = IServiceManager::Find<ILocalStorageService>();
  std::vector<Request<bool>> requests;
  for (const Ref<IPersistentModel>& model : m_allModels) {
    if (storage) requests.push_back(storage->LoadModelLocal(*model));
  }
  // All requests were made before the first wait, so one slow file doesn't hold back asking for
  // the others. The answers themselves are not looked at.
  for (Request<bool>& request : requests) co_await answerOf(std::move(request));
  m_hasLoaded = true;
  m_cloud->OnLoad();
  m_journal = SaveJournal::Open(*this);
  if (!isBoardSound()) {
    Log::Error(
        "Save was loaded with a broken instance of gameplay model and with a plan to rebuild the board");
  }
}

void ModelManager::LoadFromDto(const std::string& name, const Ref<VeskItem>& record) {
  for (const Ref<IPersistentModel>& model : m_allModels) {
    if (model->name() == name) model->LoadFromDto(*VeskDataVersion::Wrap(record));
  }
}

Async<> ModelManager::MigrateModels() {
  // The text is carried out of the handler because C++ allows no co_await inside a catch block.
  // Loading again then replaces models that were migrated halfway.
  std::string error;
  try {
    if (MigrateLoadedModels(m_allModels)) performSaveLocal(m_allModels);
  } catch (const std::exception& exception) {
    error = exception.what();
  }
  if (!error.empty()) {
    Log::Error("Error while migrating models: " + error);
    co_await Load();
  }
  // Done after success and failure alike; the records are needed until here, as the migration may
  // read them.
  for (const Ref<IPersistentModel>& model : m_allModels) model->ForgetLoadedRecord();
}

// Whoever has opened the board has one: a save that says otherwise is broken. Levels tell nothing, since the
// story's first tasks come before the board.
bool ModelManager::isBoardSound() const {
  const auto* player = find<PlayerModel>();
  auto* gameplay = find<GameplayModel>();
  // Without both models, or before the player is loaded, nothing can be said against the save, so
  // it passes.
  if (!player || !gameplay || !player->IsLoaded()) return true;
  if (!player->behaviour.properties().m_playerSeenCore ||
      gameplay->boards().defaultBoard().grid().initialBoardGenerated())
    return true;
  Log::Error("Encountered the board not created save issue!");
  return false;
}

}  // namespace mirrowen

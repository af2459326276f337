/*
 * Saves models to the files of the player's account and loads them back. A save filters the models
 * by a hook, turns them into bytes, asks for upload addresses, sends the contents and finalizes; a
 * load lists the files, downloads them side by side and fills the models once all have been read.
 * m_isBusy keeps the two apart: a save that comes during other work is turned away, while a load
 * waits for a running save. m_knownSaves carries the count of saves from a load or a finalized
 * save into the next save, so the backend can compare it with its own.
 */
#include "services/backend/Backend_CloudModelStorageService.h"

#include "foundation/Log.h"
#include "services/ModelFile.h"
#include "services/backend/ProviderBackend.h"
#include "state/models/IPersistentModel.h"

namespace mirrowen {

// Upload names, the addresses in the answers and the list of files are all looked up by this name,
// so a change here loses touch with files already stored.
static std::string fileNameOf(const IPersistentModel& model) { return std::string(model.name()) + ".dat"; }

// Without a hook all models pass. The result may be empty, which saving and loading treat
// differently.
static CloudModels select(const CloudModels& models,
                          const std::function<bool(const IPersistentModel&)>& isWanted) {
  CloudModels selected;
  for (const Ref<IPersistentModel>& model : models) {
    if (!isWanted || isWanted(*model)) selected.push_back(model);
  }
  return selected;
}

// ---- Saving

Request<bool> Backend_CloudModelStorageService::SaveModelsCloud(const CloudModels& models) {
  const Request<bool> request = CreateServiceRequest<bool>();
  const CloudModels selected = select(models, m_hooks.ShouldSaveOverwrite);
  // The order decides the answer. An empty list succeeds even offline, but a list that the hook
  // has emptied succeeds only when the service is online and free.
  if (models.empty()) {
    request->RaiseSuccess();
  } else if (!m_provider.isOnline()) {
    request->RaiseError(FrameworkError::NotConnected);
  } else if (m_isBusy) {
    request->RaiseError(FrameworkError::Busy);
  } else if (selected.empty()) {
    request->RaiseSuccess();
  } else {
    (void)save(selected, request);
  }
  return request;
}

Async<> Backend_CloudModelStorageService::save(CloudModels models, Request<bool> request) {
  m_isBusy = true;
  // Lets load() tell a running save, which it waits for, from a running load, which it does not.
  m_runningSave = request;
  const std::optional<ServiceError> error = co_await upload(models);
  // Both are cleared before the request ends, so a listener can start the next save at once and a
  // waiting load finds the service free.
  m_runningSave.reset();
  m_isBusy = false;
  if (!error) {
    Log::MessageRelease("Finalize successful.  Cloud save complete");
    request->RaiseSuccess(true);
  } else {
    Log::MessageRelease("Cloud save failure - " + error->ToString());
    request->RaiseError(*error);
  }
}

Async<std::optional<ServiceError>> Backend_CloudModelStorageService::upload(CloudModels models) {
  Json names = Json::list();
  // All of the same moment, though they leave one after the other.
  std::vector<std::string> contents;
  // contents[i] belongs to models[i]. A model that can't be serialised ends the save before the
  // backend has heard of it, so no upload is left pending.
  for (const Ref<IPersistentModel>& model : models) {
    names.add(fileNameOf(*model));
    FrameworkError failure = FrameworkError::None;
    contents.push_back(serialise(*model, failure));
    if (failure != FrameworkError::None) co_return ServiceError{failure, {}, 0, {}};
  }
  const BackendResult initiated = co_await initiateUploads(names);
  if (initiated.error) {
    ServiceError error = HandleBackendError(*initiated.error);
    // When this is the initiate call's own error, it was refused twice, with a round of aborts
    // after each refusal.
    if (initiated.error->code == BackendError::EntityFileOperationPending) {
      error.frameworkError = FrameworkError::Unknown;
      error.message =
          "Error encountered saving models to Backend: Entity File Operation Pending.  ABORT SUCCESSFUL";
    } else if (initiated.error->code == BackendError::EntityFilesHaveChanged) {
      error.frameworkError = FrameworkError::CloudSerialization_RemoteVersionDoesNotMatchLocal;
    } else {
      error.frameworkError = FrameworkError::None;
      error.message = "Unknown error when attempting to init file uploads: " + error.message;
    }
    co_return error;
  }

  // The first failure leaves without finalizing. What was begun stays pending until the next save
  // runs into it and aborts it.
  for (size_t i = 0; i < models.size(); ++i) {
    Json call = Json::object();
    call.set("Address", initiated.data[fileNameOf(*models[i])]);
    call.set("Content", std::move(contents[i]));
    const BackendResult uploaded = co_await client().Call("Upload", std::move(call));
    if (uploaded.error) {
      co_return ServiceError{
          FrameworkError::CloudSerialization_UploadFailed,
          "Cloud save failure - File upload failed for model: " + std::string(models[i]->name()),
          uploaded.error->code,
          {}};
    }
  }

  Log::MessageRelease("All uploads complete.  Attempting to finalize");
  Json call = Json::object();
  call.set("Addresses", initiated.data);
  const BackendResult finalized = co_await client().Call("FinalizeFileUploads", std::move(call));
  if (finalized.error) co_return HandleBackendError(*finalized.error);
  // Our own save has moved the count on. With the old one, the next save would look as if another
  // device had saved in between.
  m_knownSaves = finalized.data["Saves"].integer();
  m_provider.OnSuccessfulResponse(finalized);
  co_return std::nullopt;
}

// What an earlier save has left unfinished is in the way, and given up, once.
Async<BackendResult> Backend_CloudModelStorageService::initiateUploads(Json names) {
  // At most two rounds: initiate, abort, initiate again, and if that is still pending, abort once
  // more and return the refusal.
  for (bool isRetry = false;; isRetry = true) {
    Json call = Json::object();
    call.set("Names", names);
    // Left out until a load or a save has told the count.
    if (m_knownSaves) call.set("Saves", *m_knownSaves);
    const BackendResult result = co_await client().Call("InitiateFileUploads", std::move(call));
    if (!result.error || result.error->code != BackendError::EntityFileOperationPending) co_return result;
    Log::MessageRelease(
        "Upload Init Failed because an operation is already pending.  Will attempt to abort that operation");
    // One call for each name, so a failure for one leaves the others to be tried.
    for (const Json& name : names.elements()) {
      Json one = Json::list();
      one.add(name);
      Json abort = Json::object();
      abort.set("Names", std::move(one));
      const BackendResult aborted = co_await client().Call("AbortFileUploads", std::move(abort));
      if (!aborted.error) continue;
      // Compares addresses to find the last element. Of three names, a failed abort of the first
      // is logged and passed over; one of the third ends the attempt with that error.
      if (&name == &names.elements().back()) co_return aborted;
      Log::MessageRelease("Error aborting file upload for " + name.text() + ".  Attempting next abort");
    }
    if (isRetry) co_return result;
    Log::MessageRelease("Abort was succesful.  Retrying InitiateFileUploads");
  }
}

// Touches `error` only on failure, so the caller has to pass it in as None.
std::string Backend_CloudModelStorageService::serialise(IPersistentModel& model,
                                                        FrameworkError& error) const {
  const std::string name(model.name());
  // A model that was not loaded would replace the cloud copy with a state the player never had.
  if (!model.IsLoaded()) {
    error = FrameworkError::NotInitialised;
    return {};
  }
  try {
    const Ref<VeskItem> dto = model.SaveToDto();
    if (!dto) {
      error = FrameworkError::LocalSerialization_DtoNull;
      return {};
    }
    std::string bytes = ModelFile::write(model, dto);
    // The size of a board without anything on it: no player has that.
    constexpr size_t brokenGameplaySize = 400;
    // A binary "Gameplay" model of 400 bytes is refused, one of 401 passes. The log entry is
    // written once per run, the refusal happens each time.
    if (model.persistenceType() == PersistenceType::Binary && name.find("Gameplay") != name.npos &&
        bytes.size() == brokenGameplaySize) {
      static bool isTold = false;
      if (!std::exchange(isTold, true)) {
        Log::Error(
            "A broken save file was about to be pushed to the cloud. The crash reports hold the details");
      }
      error = FrameworkError::LocalSerialization_DtoNull;
      return {};
    }
    // This is a report, not a limit: the bytes are still uploaded. By default 5,242,880 bytes pass
    // quietly and one more is logged.
    if (int64_t(bytes.size()) > m_uploadSizeThreshold) {
      Log::Error(name + " is over the size threshold, current size = " + std::to_string(bytes.size()) + "B");
    }
    return bytes;
  } catch (const std::exception& e) {
    Log::Exception("Unable to save cloud model: " + name, e);
    error = FrameworkError::CloudSerialization_SerializationFailed;
    return {};
  }
}

// ---- Loading

Request<CloudModels> Backend_CloudModelStorageService::LoadModelsCloud(const CloudModels& models) {
  const Request<CloudModels> request = CreateServiceRequest<CloudModels>();
  const CloudModels selected = select(models, m_hooks.ShouldLoadOverwrite);
  if (!models.empty() && !m_provider.isOnline()) {
    request->RaiseError(FrameworkError::NotConnected);
  } else if (selected.empty()) {
    // Unlike a save, a load with nothing to fetch is an error, also when the hook has turned
    // everything down.
    request->RaiseError();
  } else if (m_isBusy && !m_runningSave) {
    // Reached while another load runs.
    request->RaiseError(FrameworkError::Busy);
  } else {
    (void)load(selected, request);
  }
  return request;
}

// What the cloud has of some models, unless there is an error.
struct Backend_CloudModelStorageService::Copies {
  std::optional<ServiceError> error;
  // Set when the same unreadable bytes have come in two failed loads; the first failure just
  // remembers them.
  bool areDamaged = false;
  // A model without a file in the cloud has no entry here.
  std::vector<std::pair<Ref<IPersistentModel>, Ref<VeskVersionWrapper>>> files;
  int64_t saves = 0;  // of the account's files, when they were listed
};

Async<> Backend_CloudModelStorageService::load(CloudModels models, Request<CloudModels> request) {
  // After a save that is on its way: whoever signs in can't know of that.
  while (m_runningSave) co_await answerOf(m_runningSave);
  // Several loads may have waited for the same save. The first to go on takes the service, the
  // others end here.
  if (m_isBusy) {
    request->RaiseError(FrameworkError::Busy);
    co_return;
  }
  m_isBusy = true;
  Copies copies = co_await download(models);
  if (copies.areDamaged) {
    Log::Error("What can't be read in the cloud makes room for sound copies");
    Json names = Json::list();
    for (const Ref<IPersistentModel>& model : models) names.add(fileNameOf(*model));
    Json call = Json::object();
    call.set("Names", std::move(names));
    // Once the files are set aside, the error is dropped and the load succeeds with no models, but
    // keeps the count so that the next save can go through. If the call fails, the read error
    // stands.
    if (!(co_await client().Call("SetFilesAside", std::move(call))).error) copies = {.saves = copies.saves};
  }
  m_isBusy = false;
  if (copies.error) {
    Log::MessageRelease("Cloud load failure - " + copies.error->ToString());
    request->RaiseError(*copies.error);
    co_return;
  }
  CloudModels loaded;
  // Models are first touched here, so a failed download leaves them as they were.
  for (const auto& [model, file] : copies.files) {
    model->LoadFromDto(*file);
    loaded.push_back(model);
  }
  // Not taken over on failure: a save would then pass as up to date with files that this device
  // has never read.
  m_knownSaves = copies.saves;
  request->RaiseSuccess(std::move(loaded));
}

Async<Backend_CloudModelStorageService::Copies> Backend_CloudModelStorageService::download(
    CloudModels models) {
  const BackendResult listed = co_await client().Call("GetFiles");
  if (listed.error) co_return Copies{.error = HandleBackendError(*listed.error)};
  m_provider.OnSuccessfulResponse(listed);
  // All at once: the player waits for the slowest, not for one after the other.
  std::vector<std::pair<Ref<IPersistentModel>, Async<BackendResult>>> downloads;
  for (const Ref<IPersistentModel>& model : models) {
    const std::string name = fileNameOf(*model);
    // Not an error: a new account has no files yet, and its load succeeds with an empty list.
    if (!listed.data["Files"].has(name)) continue;
    Log::MessageRelease("Downloading file: " + name + ".  Current model: " + std::string(model->name()));
    Json call = Json::object();
    call.set("Address", listed.data["Files"][name]);
    downloads.emplace_back(model, client().Call("Download", std::move(call)));
  }
  Copies copies{.saves = listed.data["Saves"].integer()};
  for (const auto& [model, download] : downloads) {
    const BackendResult file = co_await download;
    if (file.error) {
      copies.error = ServiceError{
          FrameworkError::DownloadFailure,
          "Error encountered downloading models from Backend - Download Failed - " + file.error->message,
          file.error->code,
          {}};
      // Files read so far stay in `copies`, but load() ignores them because of the error.
      break;
    }
    try {
      copies.files.emplace_back(model, ModelFile::read(*model, file.data.text()));
    } catch (const std::exception& e) {
      Log::Exception("Error downloading cloud saves.  Files are invalid: " + fileNameOf(*model), e);
      copies.error = ServiceError{FrameworkError::CloudSerialization_DeserializationFailed, {}, 0, {}};
      // The same twice: it was not the way here that has damaged it.
      copies.areDamaged = std::exchange(m_unreadable, file.data.text()) == file.data.text();
      break;
    }
  }
  co_return copies;
}

}  // namespace mirrowen

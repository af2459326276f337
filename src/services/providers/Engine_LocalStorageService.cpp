/*
 * Saves models to files, loads them and keeps dated backups, with the file access done on the
 * worker through Disk. SaveModelLocal turns the models into bytes at once and hands them over as a
 * single write, whose end decides the requests it returned. VerifySave fills in missing files,
 * from a backup where there is one, and makes room for saves. It has to run before LoadModelLocal
 * for that to help, as a load that finds no file starts the model afresh. A successful load can
 * write the day's backup, and a failed one can fall back on earlier ones.
 */
#include "services/providers/Engine_LocalStorageService.h"

#include <algorithm>
#include <cstdio>
#include <system_error>

#include "engine/Files.h"
#include "foundation/Log.h"
#include "services/ModelFile.h"
#include "services/providers/ProviderEngine.h"
#include "state/models/IPersistentModel.h"

namespace mirrowen {
namespace {

namespace fs = std::filesystem;

// Rounds up to whole units, at least one: with a unit of 4096, a length of 5000 gives 8192, 4096
// stays as it is and 0 gives 4096. A unit below 1 means no padding.
int64_t paddedSize(const IPersistentModel& model, int64_t length) {
  const int64_t unit = model.RequiredSaveByteSize();
  if (unit < 1) return length;
  return unit * std::max<int64_t>(1, (length + unit - 1) / unit);
}

std::string toBytes(const IPersistentModel& model, const Ref<VeskItem>& dto) {
  std::string bytes = ModelFile::write(model, dto);
  // JSON gets a UTF-8 byte order mark and is not padded; anything else is filled up with zero
  // bytes.
  if (model.persistenceType() == PersistenceType::Json) return "\xEF\xBB\xBF" + bytes;
  bytes.resize(size_t(paddedSize(model, int64_t(bytes.size()))));
  return bytes;
}

struct Backup {
  fs::path file;
  int32_t date = 0;  // grows with the days; 0 for a name without one
};

// The year weighs most and the day least, so that plain numbers compare as dates do: 7 March 2024
// gives 20240307.
int32_t dateOf(int year, int month, int day) { return year * 10000 + month * 100 + day; }

// The newest first. The clock was wrong where one is of a day to come: that may be older than all others.
std::vector<Backup> findBackups(const fs::path& folder, const std::string& name, DateTime now) {
  const auto today = now.civil();
  std::vector<Backup> backups;
  // With an error code, a folder that can't be opened gives an empty list instead of an exception.
  std::error_code ignored;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder, ignored)) {
    // For a model named Core, Core_7-3-2024 is a backup, while Core_Diff_7-3-2024 has its last
    // underscore further on and is passed over.
    const std::string stem = entry.path().stem().string();
    // Another model's name may go on behind ours.
    if (entry.path().extension() != ".dat" || stem.rfind('_') != name.size() || !stem.starts_with(name))
      continue;
    int day = 0, month = 0, year = 0;
    // Each %2d takes one digit or two, as writeBackup puts no leading zeros before days and
    // months. Where nothing matches, the zeros stay and the date is 0.
    std::sscanf(stem.c_str() + name.size(), "_%2d-%2d-%4d", &day, &month, &year);
    const int32_t date = dateOf(year, month, day);
    backups.push_back({entry.path(), date > dateOf(today.year, today.month, today.day) ? 0 : date});
  }
  std::ranges::sort(backups, [](const Backup& a, const Backup& b) { return a.date > b.date; });
  return backups;
}

void writeBackup(const fs::path& folder, const std::string& name, DateTime today, std::string_view bytes) {
  // Drafts are named so that none is ever taken for a backup.
  const fs::path draft = folder / (name + ".backup");
  // Written in full under another ending and only then renamed, so that a write cut short does not
  // leave half a backup under a valid name. The rename replaces a backup of the same day, which
  // leaves one for each day.
  replaceFile(draft, bytes);
  const auto [year, month, day] = today.civil();
  const std::string date = std::to_string(day) + "-" + std::to_string(month) + "-" + std::to_string(year);
  fs::rename(draft, folder / (name + "_" + date + ".dat"));
}

// What the worker does.
struct Disk {
  // The lambdas below capture copies of what they need and not this, since a Disk is often a
  // temporary that may be gone before the worker gets to the task.
  Worker& worker;
  SaveFolder folder;
  // Taken when diskOf makes the Disk, so a backup is dated by when it was asked for and not by
  // when the worker writes it.
  DateTime now;

  // Ends in the error when it can't be done, as all of these do.
  Async<> save(std::vector<SaveFolder::File> files) const {
    return worker.run(
        [folder = folder, files = std::move(files)]() mutable { folder.Write(std::move(files)); });
  }
  Async<> recover() const {
    return worker.run([folder = folder] { folder.Recover(); });
  }
  Async<> reserve(std::string name) const {
    return worker.run([folder = folder, name = std::move(name)] { folder.Reserve(name); });
  }
  Async<> saveBackup(fs::path folder, std::string name, std::string bytes) const {
    return worker.run(
        [folder = std::move(folder), name = std::move(name), now = now, bytes = std::move(bytes)] {
          writeBackup(folder, name, now, bytes);
        });
  }
  // Nothing where there is no such file.
  Async<std::optional<std::string>> read(fs::path file) const {
    return worker.run([file = std::move(file)] { return readFile(file); });
  }
  Async<std::vector<Backup>> backups(fs::path folder, std::string name) const {
    return worker.run([folder = std::move(folder), name = std::move(name), now = now] {
      return findBackups(folder, name, now);
    });
  }
  Async<> remove(fs::path file) const {
    return worker.run([file = std::move(file)] { fs::remove(file); });
  }
  // Keeps the content of a file that can't be used but frees its name, so that a later VerifySave
  // finds the file missing and fills it in. The new ending also keeps it out of findBackups. A
  // failure is ignored, as load goes on to the backups either way.
  Async<> putAside(fs::path file) const {
    return worker.run([file = std::move(file)] {
      std::error_code ignored;
      fs::path aside = file;
      fs::rename(file, aside += ".damaged", ignored);
    });
  }
};

}  // namespace

Engine_LocalStorageService::Engine_LocalStorageService(ProviderEngine& provider)
    : ServiceBase(provider), m_basePath(provider.serviceManager().dataFolder() / "Models") {}

static Disk diskOf(const ProviderEngine& provider) {
  ServiceManager& services = provider.serviceManager();
  // This has to be the same folder as m_basePath: backups are sought and written there, while
  // saves reach the SaveFolder by file name alone.
  return {services.worker(), SaveFolder(services.dataFolder() / "Models"), services.clock().utcNow()};
}

// The hook may rename the file or return nothing, which leaves the model's own name. A name with a
// slash, a backslash or two dots in a row could lead out of the models folder, so it is logged and
// the own name is used instead.
std::string Engine_LocalStorageService::nameFor(
    const IPersistentModel& model, const LocalStorageServiceHooks::SaveNameHookDelegate& hook) const {
  const std::string own(model.name());
  const std::string name = hook ? hook(model).value_or(own) : own;
  if (name.find_first_of("/\\") == name.npos && name.find("..") == name.npos) return name;
  Log::Error("A save of " + own + " can't be named " + name);
  return own;
}

// Gives one request for each model, in the same order. A model that can't be turned into bytes
// fails alone: its request has already ended in an error when it is returned, and the others are
// still written.
Engine_LocalStorageService::SaveRequests Engine_LocalStorageService::SaveModelLocal(const Models& models) {
  SaveRequests requests, written;
  std::vector<SaveFolder::File> files;
  for (const Ref<IPersistentModel>& model : models) {
    const auto& request = requests.emplace_back(CreateServiceRequest<StorageServiceFileSaveResponse>());
    StorageServiceFileSaveResponse response{
        std::string(model->name()), 0, pathOf(nameFor(*model, m_hooks.SaveFileName))};
    // Set before anything can fail, so that whoever handles the error finds the name and the path.
    request->SetResponseData(response);
    const Ref<VeskItem> dto = model->SaveToDto();
    if (!dto) {
      request->RaiseError(FrameworkError::LocalSerialization_DtoNull);
      continue;
    }
    std::string bytes;
    try {
      bytes = toBytes(*model, dto);
      // A multiplier of 1 changes nothing; with 2, 4096 bytes grow to 8192, the new ones being
      // zeros.
      bytes.resize(bytes.size() * size_t(m_hooks.sizeMultiplier));
    } catch (const std::exception& e) {
      Log::Exception("Unable to save local model at " + response.file.string() + ".", e);
      request->RaiseError(FrameworkError::LocalSerialization_SerializationFailed);
      continue;
    }
    if (model->persistenceType() == PersistenceType::Binary) response.requiredSize = int64_t(bytes.size());
    request->SetResponseData(response);
    files.push_back({response.file.filename().string(), std::move(bytes)});
    // Grows in step with files, so that write ends just those requests whose bytes it was given.
    written.push_back(request);
  }
  (void)write(std::move(files), std::move(written));
  return requests;
}

// Takes its lists by value, as it goes on after SaveModelLocal has returned. The files are saved
// together, so a single outcome holds for all the requests.
Async<> Engine_LocalStorageService::write(std::vector<SaveFolder::File> files, SaveRequests requests) {
  FrameworkError error = FrameworkError::None;
  try {
    // Acts out a full disk, which the handler below reports as
    // LocalSerialization_SerializationFailed.
    if (m_hooks.failsToSave) throw std::system_error(std::make_error_code(std::errc::no_space_on_device));
    co_await diskOf(m_provider).save(std::move(files));
  } catch (const std::system_error& e) {
    for (const auto& request : requests) {
      Log::Exception("Unable to save local model at " + request->GetResponseData().file.string() + ".", e);
    }
    error = e.code() == std::errc::not_a_directory ? FrameworkError::LocalSerialization_FileWriteFailed
                                                   : FrameworkError::LocalSerialization_SerializationFailed;
  }
  for (const auto& request : requests) {
    error == FrameworkError::None ? request->RaiseSuccess() : request->RaiseError(error);
  }
}

// Uses the models' own names, without the hooks. The requests stand in the order of the models,
// and verify pairs the two by index.
Engine_LocalStorageService::SaveRequests Engine_LocalStorageService::VerifySave(const Models& models) {
  SaveRequests requests;
  for (const Ref<IPersistentModel>& model : models) {
    const std::string name(model->name());
    requests.push_back(CreateServiceRequest<StorageServiceFileSaveResponse>());
    requests.back()->SetResponseData({name, model->RequiredSaveByteSize(), pathOf(name)});
  }
  (void)verify(models, requests);
  return requests;
}

Async<> Engine_LocalStorageService::verify(Models models, SaveRequests requests) {
  const Disk disk = diskOf(m_provider);
  // Holds the error that a failure at the current stage would mean. It changes as the stages pass:
  // reading first, then writing and reserving, then None.
  FrameworkError error = FrameworkError::LocalSerialization_SerializationFailed;
  try {
    // Comes before any file is looked at, since findWhatLacks must judge the files as they are
    // after the recovery.
    co_await disk.recover();
    std::vector<Async<std::optional<std::string>>> lacking;
    // Begun for all models before the first is awaited, so that none has to wait for the one
    // before it to be finished here.
    for (const Ref<IPersistentModel>& model : models) lacking.push_back(findWhatLacks(model));
    std::vector<SaveFolder::File> files;
    for (size_t i = 0; i < models.size(); ++i) {
      std::optional<std::string> bytes = co_await lacking[i];
      if (!bytes) continue;
      StorageServiceFileSaveResponse response = requests[i]->GetResponseData();
      response.requiredSize = int64_t(bytes->size());
      requests[i]->SetResponseData(response);
      files.push_back({response.file.filename().string(), std::move(*bytes)});
    }
    error = FrameworkError::LocalSerialization_FileWriteFailed;
    if (m_hooks.failsToVerify) throw std::system_error(std::make_error_code(std::errc::no_space_on_device));
    if (!files.empty()) co_await disk.save(std::move(files));
    std::vector<Async<>> reserving;
    // Room is reserved for every model, also for those whose file lacked nothing and was not
    // written.
    for (const auto& request : requests) {
      reserving.push_back(disk.reserve(request->GetResponseData().file.filename().string()));
    }
    for (const Async<>& room : reserving) co_await room;
    error = FrameworkError::None;
  } catch (const std::system_error& e) {
    Log::Exception("Unable to read or make room for local models.", e);
    // Also what an earlier run has begun to write needs room.
    if (e.code() == std::errc::not_a_directory || e.code() == std::errc::no_space_on_device)
      error = FrameworkError::LocalSerialization_FileWriteFailed;
  }
  for (const auto& request : requests) {
    error == FrameworkError::None ? request->RaiseSuccess() : request->RaiseError(error);
  }
}

// It holds nothing but what analytics will be told.
static bool canBeginAnew(const IPersistentModel& model) { return model.name() == "CoreStateDiff"; }

// Its whole file, where that is missing or short of room.
Async<std::optional<std::string>> Engine_LocalStorageService::findWhatLacks(Ref<IPersistentModel> model) {
  const std::string name(model->name());
  // Done even when the save file turns out to be fine, as this is also where old backups are
  // cleared away.
  const fs::path backup = co_await TrimBackupSaveFiles(model);
  std::optional<std::string> bytes;
  try {
    bytes = co_await diskOf(m_provider).read(pathOf(name));
  } catch (const std::system_error& e) {
    // For any other model the error goes on to verify, which then fails all of its requests: a
    // file that can't be read must not be overwritten as if it were missing.
    if (!canBeginAnew(*model)) throw;
    Log::Exception(name + " begins anew", e);
  }
  if (!bytes && !backup.empty()) {
    Log::Error("The save file of model " + name + " is missing. Using " + backup.filename().string() + ".");
    co_return co_await diskOf(m_provider).read(backup);
  }
  // Neither a file nor a backup: the model gets a file made from a fresh DTO, already padded by
  // toBytes.
  if (!bytes) co_return toBytes(*model, model->GetDtoType().create());
  // With a unit of 4096, a file of 8192 bytes is left alone, while one of 5000 is written again
  // with 8192, its old content first.
  const auto size = size_t(paddedSize(*model, int64_t(bytes->size())));
  if (bytes->size() == size) co_return std::nullopt;
  bytes->resize(size);
  co_return std::move(bytes);
}

// Keeps the two newest backups that can be used and returns the newest, or an empty path if there
// is none. With backups from the 9th, 8th, 7th and 6th, the 8th being damaged, the 9th and 7th
// stay, readBackup removes the 8th, and the 6th goes unread.
Async<fs::path> Engine_LocalStorageService::TrimBackupSaveFiles(Ref<IPersistentModel> model) {
  const std::string name(model->name());
  const std::vector<Backup> backups = co_await diskOf(m_provider).backups(m_basePath, name);
  Log::MessageRelease("Attempting a backup file trim for model " + name + ". Found " +
                      std::to_string(backups.size()) + " backup files.");
  fs::path newest;
  int kept = 0;
  for (const Backup& backup : backups) {
    if (kept == 2) {
      Log::MessageRelease("Removing obsolete backup file " + backup.file.filename().string() + ".");
      co_await removeBackup(backup.file);
    } else if (co_await readBackup(model, backup.file)) {
      if (++kept == 1) newest = backup.file;
    }
  }
  co_return newest;
}

// Null for one that can't be used. It goes if it is damaged; what can't be read today may be readable
// tomorrow.
Async<Ref<VeskVersionWrapper>> Engine_LocalStorageService::readBackup(Ref<IPersistentModel> model,
                                                                      fs::path file) {
  std::optional<std::string> bytes;
  try {
    bytes = co_await diskOf(m_provider).read(file);
  } catch (const std::exception& e) {
    Log::Exception("Can't read backup file " + file.filename().string(), e);
  }
  // Gone or not readable now: it is neither used nor removed.
  if (!bytes) co_return nullptr;
  Ref<VeskVersionWrapper> wrapper;
  try {
    wrapper = ModelFile::read(*model, *bytes);
  } catch (const std::exception& e) {
    Log::Error("Removing corrupted backup file " + file.filename().string() + ". Load error: \n" + e.what());
  }
  // Stands behind the handler because co_await is not allowed inside one.
  if (!wrapper) co_await removeBackup(file);
  co_return wrapper;
}

// A backup that can't be removed is only logged, so that the trim or the load that met it goes on.
Async<> Engine_LocalStorageService::removeBackup(fs::path file) {
  try {
    co_await diskOf(m_provider).remove(file);
  } catch (const std::exception& e) {
    Log::Exception(e);
  }
}

Request<bool> Engine_LocalStorageService::LoadModelLocal(IPersistentModel& model) {
  // Returned while the load is still under way; the outcome arrives through the request.
  const Request<bool> request = CreateServiceRequest<bool>();
  (void)load(Ref(&model), request);
  return request;
}

Async<> Engine_LocalStorageService::load(Ref<IPersistentModel> model, Request<bool> request) {
  const std::string name = nameFor(*model, m_hooks.LoadFileName);
  const fs::path file = pathOf(name);
  Log::MessageRelease("[LOCAL STORAGE] Loading local models: " + name);
  std::optional<std::string> bytes;
  // Stays empty as long as nothing has failed. That tells a file that isn't there, where the model
  // starts afresh, from one that can't be read or parsed, where backups may be tried.
  std::string error;
  try {
    bytes = co_await diskOf(m_provider).read(file);
    // An empty file counts as lost, and the one with _new behind its name is read in its place. If
    // that is missing or empty too, the model starts afresh below.
    if (bytes && bytes->empty()) {
      Log::Error("Save file was corrupted and had 0 bytes.");
      bytes = co_await diskOf(m_provider).read(pathOf(name + "_new"));
    }
  } catch (const std::exception& e) {
    error = e.what();
  }

  if (error.empty() && (!bytes || bytes->empty())) {
    Log::MessageRelease("** Unable to load local model at " + file.string() +
                        ", File does not exist. Tell a dev if it's not the first run after an install.");
    // Goes through LoadFromDto with an empty DTO, as a saved model would, and then resets the
    // model. This counts as a success, so the caller can't tell a first run from the result.
    model->LoadFromDto(*VeskDataVersion::Wrap(model->GetDtoType().create()));
    model->Reset();
    model->SetLoaded(true);
    request->RaiseSuccess(true);
    co_return;
  }

  Ref<VeskVersionWrapper> wrapper;
  if (error.empty()) {
    try {
      wrapper = ModelFile::read(*model, *bytes);
    } catch (const std::exception& e) {
      error = e.what();
    }
  }
  const bool useBackups =
      m_hooks.CreateBackupOverride ? m_hooks.CreateBackupOverride(*model) : model->UseBackupFiles();
  if (wrapper) {
    model->LoadFromDto(*wrapper);
    // Raised before the backup is written, so that the caller neither waits for it nor fails with
    // it.
    request->RaiseSuccess(true);
    if (!useBackups) co_return;
    try {
      // Only bytes that have just been parsed get here, so a damaged save does not replace a good
      // backup. They are stored under the name that was loaded, by which findSoundBackup looks for
      // them.
      co_await diskOf(m_provider).saveBackup(m_basePath, name, std::move(*bytes));
    } catch (const std::exception& e) {
      Log::MessageRelease("Unable to create a backup copy for model " + name + "\n" + e.what());
    }
    co_return;
  }

  Log::Error("Failed to load file for model " + name + ". Error:\n" + error);
  // Done whether or not the model uses backups, and before one is sought.
  co_await diskOf(m_provider).putAside(file);
  if (useBackups) wrapper = co_await findSoundBackup(model, name);
  if (wrapper) {
    model->LoadFromDto(*wrapper);
    request->RaiseSuccess(true);
  } else {
    // The model has not been touched on this path, as LoadFromDto is called only with a wrapper
    // that was read.
    request->RaiseError();
  }
}

Async<Ref<VeskVersionWrapper>> Engine_LocalStorageService::findSoundBackup(Ref<IPersistentModel> model,
                                                                           std::string name) {
  const std::vector<Backup> backups = co_await diskOf(m_provider).backups(m_basePath, name);
  if (backups.empty()) {
    Log::Error("No backup files found for model " + name + ". Searching for files named '" + name +
               "_*'. Loading failed.");
  }
  // Newest first, so the least progress is lost. Damaged ones met on the way are removed by
  // readBackup, and the first sound one ends the search.
  for (const Backup& backup : backups) {
    Log::MessageRelease("Trying backup file " + backup.file.filename().string() + " for model " + name);
    const Ref<VeskVersionWrapper> wrapper = co_await readBackup(model, backup.file);
    if (wrapper) co_return wrapper;
  }
  co_return nullptr;
}

}  // namespace mirrowen

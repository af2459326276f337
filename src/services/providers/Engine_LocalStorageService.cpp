#include "services/providers/Engine_LocalStorageService.h"

#include <algorithm>
#include <cstdio>
#include <system_error>

#include "engine/Files.h"
#include "foundation/DirectoryUtils.h"
#include "foundation/Log.h"
#include "services/ModelFile.h"
#include "services/providers/ProviderEngine.h"
#include "state/models/IPersistentModel.h"

namespace mirrowen {
namespace {

namespace fs = std::filesystem;

int64_t paddedSize(const IPersistentModel& model, int64_t length) {
  const int64_t unit = model.RequiredSaveByteSize();
  if (unit < 1) return length;
  return unit * std::max<int64_t>(1, (length + unit - 1) / unit);
}

std::string toBytes(const IPersistentModel& model, const Ref<VeskItem>& dto) {
  std::string bytes = ModelFile::write(model, dto);
  if (model.persistenceType() == PersistenceType::Json) return "\xEF\xBB\xBF" + bytes;
  bytes.resize(size_t(paddedSize(model, int64_t(bytes.size()))));
  return bytes;
}

bool lacksRoom(const std::system_error& error) {
  return error.code() == std::errc::no_space_on_device || error.code().value() == EDQUOT;
}

void writeSave(const fs::path& file, std::string bytes) {
  if (!DirectoryUtils::EnsurePathExists(file.parent_path())) {
    throw std::system_error(std::make_error_code(std::errc::not_a_directory), file.parent_path().string());
  }
  std::error_code isNew;
  const auto length = fs::file_size(file, isNew);
  if (!isNew && length > bytes.size()) bytes.resize(length);
  try {
    replaceFile(file, bytes);
  } catch (const std::system_error& e) {
    if (!lacksRoom(e)) throw;
    overwriteFile(file, bytes);
  }
}

struct Backup {
  fs::path file;
  int32_t date = 0;  // grows with the days; 0 for a name without one
};

// The newest first.
std::vector<Backup> findBackups(const fs::path& folder, const std::string& name) {
  std::vector<Backup> backups;
  std::error_code ignored;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder, ignored)) {
    const std::string stem = entry.path().stem().string();
    // Another model's name may go on behind ours.
    if (entry.path().extension() != ".dat" || stem.rfind('_') != name.size() || !stem.starts_with(name))
      continue;
    int day = 0, month = 0, year = 0;
    std::sscanf(stem.c_str() + name.size(), "_%2d-%2d-%4d", &day, &month, &year);
    backups.push_back({entry.path(), year * 10000 + month * 100 + day});
  }
  std::sort(backups.begin(), backups.end(), [](const Backup& a, const Backup& b) { return a.date > b.date; });
  return backups;
}

void writeBackup(const fs::path& folder, const std::string& name, DateTime today, std::string_view bytes) {
  // Drafts are named so that none is ever taken for a backup.
  const fs::path draft = folder / (name + ".backup");
  replaceFile(draft, bytes);
  const auto [year, month, day] = today.civil();
  const std::string date = std::to_string(day) + "-" + std::to_string(month) + "-" + std::to_string(year);
  fs::rename(draft, folder / (name + "_" + date + ".dat"));
}

// What the worker does. (GCC 12 frees twice what a closure has captured within the expression that awaits it,
// so none is written there.)
struct Disk {
  Worker& worker;

  // Ends in the error when it can't be done.
  Async<> save(fs::path file, std::string bytes) const {
    return worker.run(
        [file = std::move(file), bytes = std::move(bytes)]() mutable { writeSave(file, std::move(bytes)); });
  }
  Async<> append(fs::path file, std::string bytes) const {
    return worker.run([file = std::move(file), bytes = std::move(bytes)] {
      writeSave(file, readFile(file).value_or("") + bytes);
    });
  }
  Async<> saveBackup(fs::path folder, std::string name, DateTime today, std::string bytes) const {
    return worker.run([folder = std::move(folder), name = std::move(name), today, bytes = std::move(bytes)] {
      writeBackup(folder, name, today, bytes);
    });
  }
  Async<std::optional<std::string>> read(fs::path file) const {
    return worker.run([file = std::move(file)] { return readFile(file); });
  }
  // -1 for one that is missing.
  Async<int64_t> sizeOf(fs::path file) const {
    return worker.run([file = std::move(file)] {
      std::error_code missing;
      const auto size = fs::file_size(file, missing);
      return missing ? int64_t(-1) : int64_t(size);
    });
  }
  Async<std::vector<Backup>> backups(fs::path folder, std::string name) const {
    return worker.run(
        [folder = std::move(folder), name = std::move(name)] { return findBackups(folder, name); });
  }
  Async<> remove(fs::path file) const {
    return worker.run([file = std::move(file)] { fs::remove(file); });
  }
  Async<> keepAside(fs::path file) const {
    return worker.run([file = std::move(file)] {
      std::error_code ignored;
      fs::path aside = file;
      fs::copy_file(file, aside += ".damaged", fs::copy_options::overwrite_existing, ignored);
    });
  }
};

}  // namespace

Engine_LocalStorageService::Engine_LocalStorageService(ProviderEngine& provider)
    : ServiceBase(provider), m_basePath(provider.serviceManager().dataFolder() / "Models") {}

static Disk diskOf(const ProviderEngine& provider) { return {provider.serviceManager().worker()}; }

std::string Engine_LocalStorageService::nameFor(
    const IPersistentModel& model, const LocalStorageServiceHooks::SaveNameHookDelegate& hook) const {
  const std::string own(model.name());
  const std::string name = hook ? hook(model).value_or(own) : own;
  if (name.find_first_of("/\\") == name.npos && name.find("..") == name.npos) return name;
  Log::Error("A save of " + own + " can't be named " + name);
  return own;
}

Request<StorageServiceFileSaveResponse> Engine_LocalStorageService::SaveModelLocal(IPersistentModel& model) {
  const SaveRequest request = CreateServiceRequest<StorageServiceFileSaveResponse>();
  StorageServiceFileSaveResponse response{
      std::string(model.name()), 0, pathOf(nameFor(model, m_hooks.SaveFileName))};
  request->SetResponseData(response);
  const Ref<VeskItem> dto = model.SaveToDto();
  if (!dto) {
    request->RaiseError(FrameworkError::LocalSerialization_DtoNull);
    return request;
  }
  std::string bytes;
  try {
    bytes = toBytes(model, dto);
  } catch (const std::exception& e) {
    Log::Exception("Unable to wrap model at " + response.file.string() + ".", e);
    request->RaiseError(FrameworkError::LocalSerialization_ModelWrapFailed);
    return request;
  }
  if (model.persistenceType() == PersistenceType::Binary) response.requiredSize = int64_t(bytes.size());
  request->SetResponseData(response);
  (void)write(std::move(bytes), request);
  return request;
}

Async<> Engine_LocalStorageService::write(std::string bytes, SaveRequest request) {
  const fs::path file = request->GetResponseData().file;
  FrameworkError error = FrameworkError::None;
  try {
    co_await diskOf(m_provider).save(file, std::move(bytes));
  } catch (const std::system_error& e) {
    Log::Exception("Unable to save local model at " + file.string() + ".", e);
    error = e.code() == std::errc::not_a_directory ? FrameworkError::LocalSerialization_FileWriteFailed
                                                   : FrameworkError::LocalSerialization_SerializationFailed;
  }
  if (error == FrameworkError::None) {
    request->RaiseSuccess();
  } else {
    request->RaiseError(error);
  }
}

Request<StorageServiceFileSaveResponse> Engine_LocalStorageService::VerifySave(IPersistentModel& model) {
  const SaveRequest request = CreateServiceRequest<StorageServiceFileSaveResponse>();
  request->SetResponseData({std::string(model.name()), 0, pathOf(std::string(model.name()))});
  (void)verify(Ref(&model), request);
  return request;
}

Async<> Engine_LocalStorageService::verify(Ref<IPersistentModel> model, SaveRequest request) {
  co_await TrimBackupSaveFiles(model);
  StorageServiceFileSaveResponse response = request->GetResponseData();
  const int64_t length = co_await diskOf(m_provider).sizeOf(response.file);
  std::string missingBytes;
  if (length < 0) {
    missingBytes = toBytes(*model, model->GetDtoType().create());
    response.requiredSize = int64_t(missingBytes.size());
  } else {
    response.requiredSize = paddedSize(*model, length);
    missingBytes.resize(size_t(response.requiredSize - length));
  }
  request->SetResponseData(response);
  if (missingBytes.empty()) {
    request->RaiseSuccess();
    co_return;
  }
  FrameworkError error = FrameworkError::None;
  try {
    co_await diskOf(m_provider).append(response.file, std::move(missingBytes));
  } catch (const std::exception& e) {
    Log::Exception("Unable to make room for local model at " + response.file.string() + ".", e);
    error = FrameworkError::LocalSerialization_FileWriteFailed;
  }
  if (error == FrameworkError::None) {
    request->RaiseSuccess();
  } else {
    request->RaiseError(error);
  }
}

Async<> Engine_LocalStorageService::TrimBackupSaveFiles(Ref<IPersistentModel> model) {
  const std::vector<Backup> backups =
      co_await diskOf(m_provider).backups(m_basePath, std::string(model->name()));
  int kept = 0;
  for (const Backup& backup : backups) {
    if (kept == 2) {
      Log::MessageRelease("Removing obsolete backup file " + backup.file.filename().string() + ".");
      co_await removeBackup(backup.file);
    } else if (co_await readBackup(model, backup.file)) {
      ++kept;
    }
  }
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
  if (!bytes) co_return nullptr;
  Ref<VeskVersionWrapper> wrapper;
  try {
    wrapper = ModelFile::read(*model, *bytes);
  } catch (const std::exception& e) {
    Log::Exception("Removing corrupted backup file " + file.filename().string() + ".", e);
  }
  if (!wrapper) co_await removeBackup(file);
  co_return wrapper;
}

Async<> Engine_LocalStorageService::removeBackup(fs::path file) {
  try {
    co_await diskOf(m_provider).remove(file);
  } catch (const std::exception& e) {
    Log::Exception(e);
  }
}

Request<bool> Engine_LocalStorageService::LoadModelLocal(IPersistentModel& model) {
  const Request<bool> request = CreateServiceRequest<bool>();
  (void)load(Ref(&model), request);
  return request;
}

Async<> Engine_LocalStorageService::load(Ref<IPersistentModel> model, Request<bool> request) {
  const std::string name = nameFor(*model, m_hooks.LoadFileName);
  const fs::path file = pathOf(name);
  std::optional<std::string> bytes;
  std::string error;
  try {
    bytes = co_await diskOf(m_provider).read(file);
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
    request->RaiseSuccess(true);
    if (!useBackups) co_return;
    try {
      const DateTime today = m_provider.serviceManager().clock().utcNow();
      co_await diskOf(m_provider).saveBackup(m_basePath, name, today, std::move(*bytes));
    } catch (const std::exception& e) {
      Log::MessageRelease("Unable to create a backup copy for model " + name + "\n" + e.what());
    }
    co_return;
  }

  Log::Error("Failed to load file for model " + name + ". Error:\n" + error);
  // The next save takes its place.
  co_await diskOf(m_provider).keepAside(file);
  if (useBackups) wrapper = co_await findSoundBackup(model, name);
  if (wrapper) {
    model->LoadFromDto(*wrapper);
    request->RaiseSuccess(true);
  } else {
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
  for (const Backup& backup : backups) {
    Log::MessageRelease("Trying backup file " + backup.file.filename().string() + " for model " + name);
    const Ref<VeskVersionWrapper> wrapper = co_await readBackup(model, backup.file);
    if (wrapper) co_return wrapper;
  }
  co_return nullptr;
}

}  // namespace mirrowen

/*
 * Keeps texts by key in one encrypted file for each provider. ServiceFrameworkStorage opens the
 * common key first and hands it to the storages, which load their files as they are made. Changes
 * stay in memory until Save, which leaves the writing to the worker. What is damaged is renamed to
 * make room for a fresh start; what the disk refuses is left in place and blocks saving, so that
 * nothing is written over it.
 */
#include "services/ProviderStorage.h"

#include <charconv>

#include "engine/Json.h"
#include "engine/Unicode.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"

namespace mirrowen {

namespace fs = std::filesystem;

static constexpr const char* typeTag = "$type";
static constexpr const char* dictionaryType = "ProviderStorageDictionary";

// It may be sound: another day, or for another user.
static bool isOutOfReach(const std::system_error& error) {
  return error.code() == std::errc::io_error || error.code() == std::errc::permission_denied;
}

static fs::path beside(fs::path file, const char* ending) { return file += ending; }

// Kept for whoever has to find out what happened.
static void putAside(const fs::path& file) {
  // If the renaming fails, the file just stays where it is.
  std::error_code ignored;
  fs::rename(file, beside(file, ".damaged"), ignored);
}

ProviderStorage::ProviderStorage(fs::path file,
                                 std::shared_ptr<const EncryptedSerializer> serializer,
                                 Worker& worker)
    : m_file(std::move(file)),
      m_safeSave(beside(m_file, "_new")),
      m_serializer(std::move(serializer)),
      m_worker(worker) {
  // The draft is a complete save if the game ended just before it was renamed. It isn't tried when
  // the main file is merely out of reach, since that one may still be good.
  if (!tryLoad(m_file) && !m_isUnreadable) tryLoad(m_safeSave);
}

bool ProviderStorage::tryLoad(const fs::path& file) {
  std::error_code ignored;
  if (!m_serializer || !fs::exists(file, ignored)) return false;
  try {
    const Json values = Json::parse(m_serializer->LoadEncrypted(file));
    if (!values.isObject()) throw std::runtime_error("no dictionary");
    // A file without the tag is only logged; its members are read in the same way.
    if (values[typeTag].text() != dictionaryType) {
      Log::MessageRelease("Provider storage load failed.  Attempting to load old dictionary");
    }
    for (const Json::Member& value : values.members()) {
      // The tag is no value of the provider; Save puts it in again.
      if (value.name != typeTag) m_values[value.name] = value.value.text();
    }
    // Values that came from the draft don't count as written, so the next Save brings them into
    // the main file even if nothing has changed.
    m_written = m_values;
    *m_isWritten = file == m_file;
    // This handler has to come before the one for std::exception, from which system_error derives.
    return true;
  } catch (const std::system_error& e) {
    m_isUnreadable = isOutOfReach(e);
    Log::Exception(e);
    if (!m_isUnreadable) putAside(file);
  } catch (const std::exception& e) {
    Log::Error("The provider storage " + file.filename().string() + " is damaged and is put aside");
    putAside(file);
  }
  return false;
}

void ProviderStorage::Save() {
  // Unchanged values are skipped only once the worker has finished them. After a failed write the
  // flag is still false, so the next Save tries again.
  if (!m_serializer || m_isUnreadable || (*m_isWritten && m_written == m_values)) return;
  m_written = m_values;
  *m_isWritten = false;
  Json values = Json::object();
  values.set(typeTag, dictionaryType);
  for (const auto& [key, value] : m_values) values.set(key, value);
  (void)m_worker.run(m_lastOnly([serializer = m_serializer,
                                 text = values.write(Json::Style::Indented),
                                 file = m_file,
                                 draft = m_safeSave,
                                 isWritten = m_isWritten] {
    // The old file stays whole until the draft is complete; only then does the renaming replace
    // it. The job works on copies and shared pointers and doesn't touch the storage itself.
    serializer->SaveEncrypted(draft, text);
    fs::rename(draft, file);
    *isWritten = true;
  }));
}

std::string ProviderStorage::GetString(const std::string& key) const {
  const auto found = m_values.find(key);
  return found == m_values.end() ? std::string() : found->second;
}

// Set writes "True", so the case must not matter.
bool ProviderStorage::GetBool(const std::string& key) const { return lowerCase(GetString(key)) == "true"; }

template <class T>
static T numberFrom(const std::string& text) {
  T value = 0;
  // Where no number can be read, or it doesn't fit the type, value stays 0. Text behind a number
  // is ignored: "12x" gives 12.
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

int32_t ProviderStorage::GetInt(const std::string& key) const { return numberFrom<int32_t>(GetString(key)); }

float ProviderStorage::GetFloat(const std::string& key) const { return numberFrom<float>(GetString(key)); }

void ProviderStorage::Set(const std::string& key, float value) { Set(key, MoravelStringUtil::Digits(value)); }

ServiceFrameworkStorage::ServiceFrameworkStorage(fs::path folder, Worker& worker)
    : m_folder(std::move(folder)), m_worker(worker) {
  openSerializer(m_folder / "key");
}

// Without the key that they were written with, no storage can be read; where it is damaged, a new one at
// least lets the game go on. There is none where nothing can be written.
void ServiceFrameworkStorage::openSerializer(const fs::path& keyFile) {
  // The second attempt is for after a damaged key has been put aside. A key that is out of reach
  // ends the loop, for a new one could not read the existing storages.
  for (int attempt = 0; attempt < 2 && !m_serializer && !m_isUnreadable; ++attempt) {
    std::error_code ignored;
    // Asked before the key is opened: a failure where there was no key doesn't make the storage
    // unreadable, as nothing is lost.
    const bool wasThere = fs::exists(keyFile, ignored);
    try {
      m_serializer = std::make_shared<EncryptedSerializer>(keyFile);
    } catch (const std::system_error& e) {
      Log::Exception("There is no key for the provider storage.", e);
      m_isUnreadable = wasThere && isOutOfReach(e);
      if (!m_isUnreadable) putAside(keyFile);
    } catch (const std::exception& e) {
      Log::Exception("The key for the provider storage is damaged.", e);
      putAside(keyFile);
    }
  }
}

// Who the player is; all others can be done without for a while.
static bool holdsAccount(const std::string& providerName) {
  return providerName == "Backend" || providerName == "Device" || providerName == "SocialNetwork";
}

ProviderStorage& ServiceFrameworkStorage::GetStorage(const std::string& providerName) {
  // The empty entry made here is filled once, so later calls get the same storage with its unsaved
  // changes.
  Ref<ProviderStorage>& storage = m_storages[providerName];
  if (!storage) {
    storage = make<ProviderStorage>(m_folder / (providerName + ".dat"), m_serializer, m_worker);
    // Once raised, the flag stays, whichever storages are loaded afterwards.
    m_isUnreadable |= holdsAccount(providerName) && storage->isUnreadable();
  }
  return *storage;
}

}  // namespace mirrowen

#include "services/ProviderStorage.h"

#include <charconv>

#include "engine/Json.h"
#include "engine/Unicode.h"
#include "foundation/Log.h"

namespace mirrowen {

namespace fs = std::filesystem;

static constexpr const char* typeTag = "$type";
static constexpr const char* dictionaryType = "ProviderStorageDictionary";

static fs::path beside(fs::path file, const char* ending) { return file += ending; }

// Kept for whoever has to find out what happened.
static void putAside(const fs::path& file) {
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
  if (!tryLoad(m_file)) tryLoad(m_safeSave);
}

bool ProviderStorage::tryLoad(const fs::path& file) {
  std::error_code ignored;
  if (!m_serializer || !fs::exists(file, ignored)) return false;
  try {
    const Json values = Json::parse(m_serializer->LoadEncrypted(file));
    if (!values.isObject()) throw std::runtime_error("no dictionary");
    if (values[typeTag].text() != dictionaryType) {
      Log::MessageRelease("Provider storage load failed.  Attempting to load old dictionary");
    }
    for (const Json::Member& value : values.members()) {
      if (value.name != typeTag) m_values[value.name] = value.value.text();
    }
    return true;
  } catch (const std::exception& e) {
    Log::Error("The provider storage " + file.filename().string() + " can't be read and is put aside");
    putAside(file);
    return false;
  }
}

void ProviderStorage::Save() {
  if (!m_serializer) return;
  Json values = Json::object();
  values.set(typeTag, dictionaryType);
  for (const auto& [key, value] : m_values) values.set(key, value);
  (void)m_worker.run(m_lastOnly([serializer = m_serializer,
                                 text = values.write(Json::Style::Indented),
                                 file = m_file,
                                 draft = m_safeSave] {
    serializer->SaveEncrypted(draft, text);
    fs::rename(draft, file);
  }));
}

std::string ProviderStorage::GetString(const std::string& key) const {
  const auto found = m_values.find(key);
  return found == m_values.end() ? std::string() : found->second;
}

bool ProviderStorage::GetBool(const std::string& key) const { return lowerCase(GetString(key)) == "true"; }

int32_t ProviderStorage::GetInt(const std::string& key) const {
  const std::string text = GetString(key);
  int32_t value = 0;
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

// Without the key that they were written with, no storage can be read; a new one at least lets the game go
// on. Null where nothing can be written either.
static std::shared_ptr<const EncryptedSerializer> openSerializer(const fs::path& keyFile) {
  for (int attempt = 0; attempt < 2; ++attempt) {
    try {
      return std::make_shared<EncryptedSerializer>(keyFile);
    } catch (const std::exception& e) {
      Log::Exception("There is no key for the provider storage.", e);
      putAside(keyFile);
    }
  }
  return nullptr;
}

ServiceFrameworkStorage::ServiceFrameworkStorage(fs::path folder, Worker& worker)
    : m_folder(std::move(folder)), m_worker(worker), m_serializer(openSerializer(m_folder / "key")) {}

ProviderStorage& ServiceFrameworkStorage::GetStorage(const std::string& providerName) {
  Ref<ProviderStorage>& storage = m_storages[providerName];
  if (!storage) storage = make<ProviderStorage>(m_folder / (providerName + ".dat"), m_serializer, m_worker);
  return *storage;
}

}  // namespace mirrowen

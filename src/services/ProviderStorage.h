#pragma once

#include <atomic>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/Worker.h"
#include "foundation/EncryptedSerializer.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The names under which providers remember things for each other.
struct StorageKeys {
  static constexpr const char* DeviceId = "DeviceId";
  static constexpr const char* FirstTimeInstallEventSent = "FTIESent";
  static constexpr const char* AuthenticationMethod = "AuthMethod";
  static constexpr const char* BackendMasterId = "BackendId";
  static constexpr const char* SocialNetworkAccessToken = "SNToken";
  static constexpr const char* SocialNetworkId = "SNId";
  static constexpr const char* SocialNetworkLimitedAuthenticationToken = "SNLimitedAuthToken";
  static constexpr const char* IsSocialNetworkLoginLimited = "IsSNLoginLimited";
  static constexpr const char* HasSentFirstPurchaseEvent = "Sent1stPurchase";
  static constexpr const char* HasSentFirstBankVisitEvent = "Sent1stBankTrip";
  static constexpr const char* HasSentGemsBelow50Event = "Sent1stGemsUnder50";
  static constexpr const char* HasSentGemsBelow10Event = "Sent1stGemsUnder10";
  static constexpr const char* TimesSpentGemsOnEnergy = "TimesSpentGemsOnEnergy";
};

// What one provider remembers from run to run: texts by name, in an encrypted file, since there are tokens
// among them. A change is written by Save(), while the game goes on.
class ProviderStorage final : public Object {
 public:
  // Loads what is there. What is damaged is put aside, and the storage begins empty.
  ProviderStorage(std::filesystem::path file,
                  std::shared_ptr<const EncryptedSerializer> serializer,
                  Worker& worker);

  void Save();
  // The disk does not give what is there. Then that is left alone.
  bool isUnreadable() const { return m_isUnreadable; }

  // Empty or zero where there is none.
  std::string GetString(const std::string& key) const;
  bool GetBool(const std::string& key) const;
  int32_t GetInt(const std::string& key) const;
  float GetFloat(const std::string& key) const;
  template <class Enum>
  Enum GetEnum(const std::string& key) const {
    return Enum(GetInt(key));
  }

  void Set(const std::string& key, std::string value) { m_values[key] = std::move(value); }
  void Set(const std::string& key, const char* value) { m_values[key] = value; }
  void Set(const std::string& key, bool value) { m_values[key] = value ? "True" : "False"; }
  void Set(const std::string& key, int32_t value) { m_values[key] = std::to_string(value); }
  void Set(const std::string& key, float value);
  template <class Enum>
  requires std::is_enum_v<Enum>
  void Set(const std::string& key, Enum value) { Set(key, int32_t(value)); }
  void Remove(const std::string& key) { m_values.erase(key); }
  void Clear() { m_values.clear(); }

 private:
  bool tryLoad(const std::filesystem::path& file);

  const std::filesystem::path m_file;
  // Written first, so that a whole file is there at every moment.
  const std::filesystem::path m_safeSave;
  // Shared with what is still being written.
  const std::shared_ptr<const EncryptedSerializer> m_serializer;
  Worker& m_worker;
  std::map<std::string, std::string> m_values;
  // As the file has them, once they have got there.
  std::map<std::string, std::string> m_written;
  const std::shared_ptr<std::atomic<bool>> m_isWritten = std::make_shared<std::atomic<bool>>(false);
  bool m_isUnreadable = false;
  const LastOnly m_lastOnly;
};

// The storages of all providers, by the providers' names.
class ServiceFrameworkStorage {
 public:
  ServiceFrameworkStorage(std::filesystem::path folder, Worker& worker);

  // Loaded when it is first asked for.
  ProviderStorage& GetStorage(const std::string& providerName);
  // Some of it; a new account in its place would be the end of the player's.
  bool isUnreadable() const { return m_isUnreadable; }

 private:
  void openSerializer(const std::filesystem::path& keyFile);

  const std::filesystem::path m_folder;
  Worker& m_worker;
  std::shared_ptr<const EncryptedSerializer> m_serializer;
  std::map<std::string, Ref<ProviderStorage>> m_storages;
  bool m_isUnreadable = false;
};

}  // namespace mirrowen
